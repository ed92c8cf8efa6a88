#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// A shine slides across a button. It goes on whatever happens to the view's other animations.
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

// Comes, shines, stays for a moment and goes.
class ToasterAnimation : public BaseAnimation {
public:
    double shineDuration = 0; // it stays as long
    void stop() override;
    void complete(Animation::Events = Animation::Silent) override;
    void kill() override;
    static void describe(Describe<ToasterAnimation>&);

protected:
    using Shines = std::vector<Ref<BaseAnimation>>;
    virtual Shines shines() const = 0;
    bool isTracked() const override { return false; }
    // The first object moves the message's background: when it is there, the shines begin.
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
    int popX = 0, popY = 0, endX = 0, endY = 0; // ways, not places
    static void describe(Describe<SentToasterAnimation>&);

private:
    void build() override;
    bool isEquipped() const override { return toasterBackground && sentLabel; }
    Shines shines() const override { return {shineAnimation}; }
};

}
