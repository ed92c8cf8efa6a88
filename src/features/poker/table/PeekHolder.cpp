#include "poker/table/PeekHolder.h"
#include "animations/AnimationUtil.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ProfilePic.h"

namespace view {

using animations::AnimationUtil;
using ui::controls::AnimatedDisplayObjectContainer;

std::string emojiTexture(const std::string& icon)
{
    return icon.starts_with("Emojis/") ? icon : "Emojis/" + icon;
}

PeekHolder::PeekHolder(BaseView& view, display::DisplayObject* holder)
    : _view(view)
    , _holder(dynamic_cast<AnimatedDisplayObjectContainer*>(holder))
{
    listen(_holder ? _holder->getChildByNameR("peekQuad") : nullptr, display::EventType::Touch, &PeekHolder::touched);
}

void PeekHolder::play(const char* animation)
{
    if (_holder && _holder->hasAnimation(animation))
        _holder->play(animation, false);
}

void PeekHolder::show(Ref<display::Texture> who, const std::string& icon, bool isEmoji)
{
    if (!_holder)
        return;
    if (auto* picture = dynamic_cast<display::Image*>(_holder->getChildByNameR("peekerImage"))) {
        picture->setTexture(std::move(who));
        ui::controls::roundOff(*picture);
        picture->setVisible(true);
    }
    setShown(_holder->getChildByNameR("peekerFrame"), true);
    setShown(_holder->getChildByNameR("peekQuad"), isEmoji);
    setIcon(icon);
    play(isEmoji ? "increaseIconSize" : "resetIconSize");
    flash();
}

void PeekHolder::showIcon(const std::string& icon)
{
    if (!_holder)
        return;
    for (const char* part : {"peekerImage", "peekerFrame"}) { // of an earlier notice
        setShown(_holder->getChildByNameR(part), false);
    }
    setIcon(icon);
    play("enlargeIcon");
    flash();
}

void PeekHolder::setIcon(const std::string& icon)
{
    auto* image = _holder->getChildByNameR("actionIcon");
    if (!image)
        return;
    image->setVisible(true);
    _view.layout().skinDisplayObject(image, emojiTexture(icon));
}

void PeekHolder::flash()
{
    _isShowing = true;
    AnimationUtil::animate(_holder.get(), "flash", bind(&PeekHolder::gone));
}

void PeekHolder::gone()
{
    _isShowing = false;
    if (auto* area = _holder ? _holder->getChildByNameR("peekQuad") : nullptr)
        area->setVisible(false);
}

void PeekHolder::shiftUp()
{
    constexpr double lowest = -30;
    if (_holder)
        play(_holder->y() >= lowest ? "shiftUp" : "shiftUp2");
}

double PeekHolder::height() const
{
    return _holder ? -_holder->y() : 0;
}

void PeekHolder::touched(const display::TouchEvent& event)
{
    if (!event.touch(event.currentTarget(), display::TouchPhase::Ended) || !_holder)
        return;
    const auto* picture = _holder->getChildByNameR("peekerImage");
    play(picture && picture->visible() ? "increaseIconSize" : "resetIconSize");
}

}
