#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// A shine that moves across a button. It isn't stopped with the view's other animations.
class BasicButtonShineAnimation : public BaseAnimation {
public:
    double delay = 0;
    Ref<display::Image> image;
    int startX = 0, startY = 0, endX = 0, endY = 0;
    double startAlpha = 0, endAlpha = 0;
    static void describe(Describe<BasicButtonShineAnimation>&);

private:
    void build() override;
    bool isEquipped() const override { return bool(image); }
    bool isTracked() const override { return false; }
};

// A message that appears, shines, stays for a moment and disappears.
class ToasterAnimation : public BaseAnimation {
public:
    double shineDuration = 0; // the message stays at least as long
    void stop() override;
    void complete(Animation::Events = Animation::Silent) override;
    void kill() override;
    static void describe(Describe<ToasterAnimation>&);

protected:
    using Shines = std::vector<Ref<BaseAnimation>>;
    virtual Shines shines() const = 0;
    bool isTracked() const override { return false; }
    // The first object is the message's background; the shines start when it has arrived.
    void comeAndGo(const std::vector<Ref<display::DisplayObject>>&, std::vector<Change> coming, std::vector<Change> going);
};

class InvitesSentToasterAnimation : public ToasterAnimation {
public:
    Ref<display::DisplayObject> toasterBackground, inviteCountLabel, inviteLabel;
    Ref<BaseAnimation> topShineAnimation, bottomShineAnimation;
    static void describe(Describe<InvitesSentToasterAnimation>&);

private:
    void build() override;
    bool isEquipped() const override { return toasterBackground && inviteCountLabel && inviteLabel; }
    Shines shines() const override { return {topShineAnimation, bottomShineAnimation}; }
};

class SentToasterAnimation : public ToasterAnimation {
public:
    Ref<display::DisplayObject> toasterBackground, sentLabel;
    Ref<BaseAnimation> shineAnimation;
    int startX = 0, startY = 0, labelOffSetX = 0, labelOffSetY = 0;
    int popX = 0, popY = 0, endX = 0, endY = 0; // distances, not positions
    static void describe(Describe<SentToasterAnimation>&);

private:
    void build() override;
    bool isEquipped() const override { return toasterBackground && sentLabel; }
    Shines shines() const override { return {shineAnimation}; }
};

}
