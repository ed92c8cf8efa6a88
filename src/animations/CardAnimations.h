#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// What card animations can be told. Places are those of the card's container, angles radians; eases are named as in layouts.
class CardAnimation : public BaseAnimation {
public:
    Ref<display::Image> image;
    Ref<display::Texture> startTexture, endTexture; // before and after the card turns over
    bool skipFlip = false;
    double beginFlipDurationPercent = 0.75, endFlipDurationPercent = 0.25; // of the two halves of a flip
    int x = 0, y = 0;
    double startRotation = 0, endRotation = 0;
    std::string beginFlipEase = "Quad.easeOut", endFlipEase = beginFlipEase, moveEase = beginFlipEase, noFlipEase = beginFlipEase;

    double delay = 0; // of a discard
    double endScale = 1, endScaleX = 1, endScaleY = 1, endAlpha = 1;
    double startScaleX = 1, startScaleY = 1; // of a fan
    Color startColor = 0xFFFFFF;
    Ref<display::Image> image2; // the card behind it, and where both lie
    Ref<display::Container> cards;

    static void describe(Describe<CardAnimation>&);

protected:
    bool isEquipped() const override { return bool(image); }
    Then turnOver() const;
};

// A card travels to its place while it turns face up.
class BasicCardDealAnimation : public CardAnimation {
    void build() override;
};

// It spins on its way and turns where it lands.
class SpinCardDealAnimation : public CardAnimation {
    void build() override;
};

class BasicPlayerCardFlipAnimation : public CardAnimation {
    void build() override;
};

// The dealer lifts the card aside, turns it and puts it back.
class BasicDealerCardFlipAnimation : public CardAnimation {
    void build() override;
};

// The card is turned over on its left edge, beside the one that follows it.
class DealerSpatulaCardFlipAnimation : public CardAnimation {
    bool isEquipped() const override { return image && image2; }
    void build() override;
};

// The dealer looks under a corner.
class BasicDealerCheckCardAnimation : public CardAnimation {
    void build() override;
};

class BasicDiscardAnimation : public CardAnimation {
public:
    BasicDiscardAnimation()
    {
        beginFlipDurationPercent = 0.25;
        endFlipDurationPercent = 0.75;
    }

private:
    void build() override;
};

// From an old place into that where the card is now.
class BasicCardFanAnimation : public CardAnimation {
    void build() override;
};

}
