#include "promotion/LobbyAdButton.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "reflect/Describe.h"

namespace ui::controls::lobbyAdButtons {

LobbyAdButton::LobbyAdButton(std::string layout)
    : BaseView(std::move(layout))
{
    _showActivity = false;
}

void LobbyAdButton::layoutComplete()
{
    listen(getControl("hitarea"), display::EventType::Touch, &LobbyAdButton::touchedByPlayer);
    addCustomLayoutComplete();
}

void LobbyAdButton::touchedByPlayer(const display::TouchEvent& event)
{
    const auto* area = getControl("hitarea");
    const display::Touch* touch = area ? event.touch(area, display::TouchPhase::Ended) : nullptr;
    if (!touch || !area->bounds(area).contains(touch->position(area)))
        return;
    _allSounds->playSoundFromList(sounds::clickSound);
    const Ref<LobbyAdButton> held = this; // keep the button alive: the click may close the lobby
    onClickMainButton();
    if (!isDisposed())
        leaveStrip();
}

void LobbyAdButton::show(bool isShown)
{
    constexpr double untilFace = 0.1; // seconds until the picture changes
    if (auto* area = getControl("hitarea", true))
        area->setTouchable(isShown);
    setVisible(isShown);
    _fading = later(untilFace, [this, isShown] {
        if (auto* face = getControl("adButton", true))
            face->setAlpha(isShown ? 1 : 0);
    });
}

void LobbyAdButton::describe(Describe<LobbyAdButton>& c)
{
    using T = LobbyAdButton;
    c.base<BaseView>();
    c.fields<&T::expireTime, &T::orderType, &T::priority>();
}

}
