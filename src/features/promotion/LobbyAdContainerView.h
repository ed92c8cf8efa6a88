#pragma once
#include "promotion/LobbyAdButton.h"

namespace ui::controls {

// Shows a few of the lobby's ad buttons at a time. They take turns.
class LobbyAdContainerView : public view::BaseView {
public:
    using Button = lobbyAdButtons::LobbyAdButton;
    static constexpr size_t MAX_AD_BUTTONS = 4, MAX_AD_BUTTONS_LONG = 0; // long buttons are no longer used
    static constexpr double ROTATION_TIME = 7; // seconds

    LobbyAdContainerView();
    const std::vector<Button*>& shown() const { return _currentButtonList; }
    static void describe(Describe<LobbyAdContainerView>&);

private:
    using Buttons = std::vector<Button*>; // children of this view
    void layoutComplete() override;
    Buttons collect(const char* group) const;
    void showButtons();
    void hideAll();
    void fill();
    void remove(Button&);
    template <class B> void removeFirst();

    Buttons _shortButtonList, _longButtonList, _currentButtonList;
    size_t _lastStartIndex = 0; // the first button of the next turn
    Call _updateTimerCall;

    Inject<signals::LobbyAdButtonRemove> _remove{"LobbyAdButtonRemove"};
    Inject<BaseSignal> _showCollectChips{"LobbyAdButtonShowCollectChips"}, _showBustOutSale{"LobbyAdButtonShowBustOutSale"};
    InjectOptional<BaseSignal> _chipsClaimed{"ClaimFreeChipsToasterSignal"};
};

}
