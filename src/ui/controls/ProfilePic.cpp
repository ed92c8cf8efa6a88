#include "ui/controls/ProfilePic.h"
#include "display/Canvas.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/Profiles.h"
#include "kit/Label.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/showFace.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace ui::controls {

ProfilePicBase::ProfilePicBase(std::string viewLayoutUrl)
    : BaseView(std::move(viewLayoutUrl))
{
    _showActivity = false;
}

void ProfilePicBase::setPlayerId(Ref<const dataModel::PlayerIdentity> player)
{
    _playerId = std::move(player);
    invalidate(kit::Dirty::Data);
}

void ProfilePicBase::layoutComplete()
{
    if (touchable())
        listen(*this, display::EventType::Touch, &ProfilePicBase::touchedByPlayer);
    invalidate(kit::Dirty::Data);
}

void ProfilePicBase::setNameBannerVisible(bool isVisible)
{
    if (std::exchange(_showsName, isVisible) != isVisible)
        invalidate(kit::Dirty::Data);
}

void ProfilePicBase::draw()
{
    BaseView::draw();
    if (!isInvalid(kit::Dirty::Data) || !isLoaded())
        return;
    setVisible(true);
    showFace(layout(), getControl(CONTROLID_PROFILEPIC), _playerId ? _playerId->imageUrl : "");
    setShownIfThere(CONTROLID_NAMEGROUP, _playerId && _showsName);
    if (auto* name = getLabel(CONTROLID_NAMELABEL, true)) // names chosen by players are never translated
        name->setPlainText(_playerId ? _playerId->abbreviatedName() : "");
    setShown("frame", profileFrameVisible);
}

void ProfilePicBase::touchedByPlayer(const display::TouchEvent& event)
{
    const display::Touch* touch = event.touch(this, display::TouchPhase::Ended);
    if (!touch || !_playerId || !stage() || listItemRenderer::BaseListItemRenderer::hasParentScrolled(*this))
        return;
    const DisplayObject* under = stage()->hitTest(touch->position());
    if (under && under->isInside(*this))
        onClick();
}

void roundOff(display::DisplayObject& picture, double part)
{
    Ref<display::Canvas> circle = dynamic_cast<display::Canvas*>(picture.mask().get());
    if (!circle)
        picture.setMask(circle = make<display::Canvas>());
    const double middle = picture.width() / picture.scaleX() / 2;
    circle->clear();
    circle->circle(middle, middle, middle * part);
}

void ProfilePicBase::describe(Describe<ProfilePicBase>& c)
{
    using T = ProfilePicBase;
    c.base<BaseView>();
    c.property<&T::nameBannerVisible, &T::setNameBannerVisible>();
    c.fields<&T::profileFrameVisible>();
    c.property<&T::playerId, &T::setPlayerId>();
    c.operation<&T::forceVisible>();
}

void ProfilePic::layoutComplete()
{
    ProfilePicBase::layoutComplete();
    if (ZAZImage* picture = circularMask ? getZAZImage(CONTROLID_PROFILEPIC) : nullptr)
        roundOff(*picture);
}

void ProfilePic::onClick()
{
    if (openProfileOnClick && _profiles)
        _profiles->getPlayerProfile(playerId()->userId, true);
}

void ProfilePic::describe(Describe<ProfilePic>& c)
{
    c.base<ProfilePicBase>();
    c.fields<&ProfilePic::openProfileOnClick, &ProfilePic::circularMask>();
}

}
