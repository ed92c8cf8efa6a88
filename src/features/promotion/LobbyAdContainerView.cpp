#include "promotion/LobbyAdContainerView.h"
#include "promotion/AdButtons.h"
#include "reflect/Describe.h"
#include <ranges>

namespace ui::controls {

LobbyAdContainerView::LobbyAdContainerView()
    : BaseView("lobbyAdContainerViewLayout.json")
{
    _showActivity = false;
}

// Called after the buttons have loaded their layouts.
void LobbyAdContainerView::layoutComplete()
{
    _shortButtonList = collect("lobbyAdButton");
    _longButtonList = collect("lobbyAdButtonLong");
    for (Button* button : _longButtonList | std::views::drop(MAX_AD_BUTTONS_LONG))
        button->hideButton();
    showButtons();
    listen(*_remove, &LobbyAdContainerView::remove);
    listen(*_showCollectChips, &LobbyAdContainerView::removeFirst<lobbyAdButtons::FreeChipsCountdownAdButton>);
    listen(*_showBustOutSale, &LobbyAdContainerView::showButtons);
    if (_chipsClaimed)
        listen(*_chipsClaimed, &LobbyAdContainerView::removeFirst<lobbyAdButtons::FreeChipsCollectAdButton>);
}

LobbyAdContainerView::Buttons LobbyAdContainerView::collect(const char* group) const
{
    Buttons buttons;
    for (int i = 0; i < getControlGroupLength(group); ++i) {
        if (auto* button = getFromGroup<Button>(group, i))
            buttons.push_back(button);
    }
    std::ranges::stable_sort(buttons, [](const Button* one, const Button* other) {
        return one->isStatic() != other->isStatic() ? one->isStatic() : one->priority < other->priority;
    });
    return buttons;
}

void LobbyAdContainerView::showButtons()
{
    hideAll();
    fill();
    for (Button* button : Buttons(_currentButtonList))
        button->displayButton();
    _updateTimerCall = later(ROTATION_TIME, &LobbyAdContainerView::showButtons);
    if (auto* holder = getControl<kit::Control>("buttonHolder"))
        holder->invalidate();
}

void LobbyAdContainerView::hideAll()
{
    for (Button* button : _shortButtonList) {
        if (button->isStatic() && button->canBeDisplayed())
            continue;
        button->hideButton();
        std::erase(_currentButtonList, button);
    }
}

// Continues after the last button of the previous turn, and checks each button at most once.
void LobbyAdContainerView::fill()
{
    const size_t numButtons = _shortButtonList.size();
    const size_t wanted = std::min(
        MAX_AD_BUTTONS, size_t(std::ranges::count_if(_shortButtonList, [](Button* button) { return button->canBeDisplayed(); })));
    for (size_t visited = 0; visited < numButtons && _currentButtonList.size() < wanted; ++visited) {
        Button* button = _shortButtonList[_lastStartIndex % numButtons];
        _lastStartIndex = (_lastStartIndex + 1) % numButtons;
        if (!std::ranges::count(_currentButtonList, button) && button->canBeDisplayed())
            _currentButtonList.push_back(button);
    }
}

void LobbyAdContainerView::remove(Button& button)
{
    if (std::erase(_currentButtonList, &button))
        button.hideButton();
    showButtons();
}

template <class B> void LobbyAdContainerView::removeFirst()
{
    const auto found = std::ranges::find_if(_currentButtonList, [](const Button* each) { return dynamic_cast<const B*>(each); });
    if (found != _currentButtonList.end()) {
        (*found)->hideButton();
        _currentButtonList.erase(found);
    }
    showButtons();
}

void LobbyAdContainerView::describe(Describe<LobbyAdContainerView>& c)
{
    c.base<BaseView>();
}

}
