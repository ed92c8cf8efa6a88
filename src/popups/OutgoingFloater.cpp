#include "popups/OutgoingFloater.h"
#include "animations/AnimationUtil.h"
#include "ui/controls/ZAZImage.h"

namespace view {

OutgoingFloater::OutgoingFloater(std::string giftPicture)
    : BaseView("starFloaterOutgoingLayout.json")
    , _giftPicture(std::move(giftPicture))
{
    setAlpha(0);
    setTouchable(false);
    _showActivity = false;
}

void OutgoingFloater::viewLoaded(resources::ResourceBundle&)
{
    auto* picture = getZAZImage("giftPic");
    if (!picture || _giftPicture.empty())
        return;
    if (_giftPicture.find('.') == std::string::npos) {
        layout().skinControl("giftPic", _giftPicture);
        return;
    }
    picture->setImageUrl(_giftPicture, bind([picture] {
        picture->fillParent(0.8, 0.8);
        if (auto* group = dynamic_cast<ui::controls::LayoutGroup*>(picture->parent()))
            group->invalidate();
    }));
}

void OutgoingFloater::layoutComplete()
{
    later(0, &OutgoingFloater::appear);
}

void OutgoingFloater::appear()
{
    Tween::to(*this, 0.3, {{"alpha", 1}}, {.onComplete = bind([this](Animation&) {
        const auto* parent = getControl("floaterParent");
        sendFloaterTo(1.5, {0, parent ? parent->y() : 0}, 0.3);
    })});
}

void OutgoingFloater::sendFloaterTo(double seconds, Point end, double curve)
{
    _allSounds->playSoundFromList("Floater_Whoosh");
    playAnimation("blastOff");
    auto* star = getControl("floaterParent");
    if (!star) {
        vanish();
        return;
    }
    processManager().tweens.addUntracked(animations::AnimationUtil::arcTo(*star, seconds, {star->x(), star->y()}, end,
        {.ease = ease::circIn,
            .onUpdate = bind([this](Animation&) { playAnimation("moveParticles"); }),
            .onComplete = bind([this](Animation&) { vanish(); })},
        {.curvePercent = curve, .curvePercentVariance = 0}));
}

void OutgoingFloater::vanish()
{
    Tween::to(
        *this, 0.1, {{"alpha", 0}}, {.ease = ease::linear, .onComplete = bind([this](Animation&) { removeFromParent(true); })});
}

}
