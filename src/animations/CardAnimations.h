#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// Settings of card animations. Positions are in the card's container, angles in radians, and eases are named as in layouts.
class CardAnimation : public BaseAnimation {
public:
    Ref<display::Image> image;
    Ref<display::Texture> startTexture, endTexture; // the card's faces before and after the flip
    bool skipFlip = false;
    double beginFlipDurationPercent = 0.75, endFlipDurationPercent = 0.25; // shares of the two halves of a flip
    int x = 0, y = 0;
    double startRotation = 0, endRotation = 0;
    std::string beginFlipEase = "Quad.easeOut", endFlipEase = beginFlipEase, moveEase = beginFlipEase, noFlipEase = beginFlipEase;

    double delay = 0; // for discards
    double endScale = 1, endScaleX = 1, endScaleY = 1, endAlpha = 1;
    double startScaleX = 1, startScaleY = 1; // for fans
    Color startColor = 0xFFFFFF;
    Ref<display::Image> image2; // the card behind it, and the container of both
    Ref<display::Container> cards;

    static void describe(Describe<CardAnimation>&);

protected:
    bool isEquipped() const override { return bool(image); }
    Then turnOver() const;
};

// A card moves to its place and turns face up on the way.
class BasicCardDealAnimation : public CardAnimation {
    void build() override;
};

// The card spins on its way and turns face up at its place.
class SpinCardDealAnimation : public CardAnimation {
    void build() override;
};

class BasicPlayerCardFlipAnimation : public CardAnimation {
    void build() override;
};

// The dealer moves the card aside, turns it and puts it back.
class BasicDealerCardFlipAnimation : public CardAnimation {
    void build() override;
};

// The card is turned over its left edge, beside the next card.
class DealerSpatulaCardFlipAnimation : public CardAnimation {
    bool isEquipped() const override { return image && image2; }
    void build() override;
};

// The dealer looks under a corner of the card.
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

// Moves a card from an old position to its current one.
class BasicCardFanAnimation : public CardAnimation {
    void build() override;
};

}
