#pragma once
#include "core/CountedSignal.h"
#include <string>

namespace view {

// Signals and flags that the mediator, the player's panels and the seats of a hold'em table share. None of them needs to know who
// listens.
struct TableTalk {
    bool playerRevealed = false; // the player's cards were shown in this hand
    bool playerTimerVisible = true;
    int idleHandsCount = 0; // hands that started while the player was idle
    int currentTurnSeat = -1; // -1: nobody's
    // Chosen before the server asks which cards to show.
    bool _showBothTriggered = false, _showLeftTriggered = false, _showRightTriggered = false, _muckBothTriggered = false;
    void forgetCards() // they belong to an earlier hand
    {
        playerRevealed = _showBothTriggered = _showLeftTriggered = _showRightTriggered = _muckBothTriggered = false;
    }

    // From the panels and seats
    Signal<> standUpSignal, leaveSignal, imBackButtonSignal;
    Signal<int> sitButtonSignal; // seat
    signals::CountedSignal pokerTableViewChildLoadedSignal{2}; // the action buttons and the player's info panel have loaded
    Signal<> pocketCardsPeekSignal, preShowMuckSignal, showMuckSignal;
    Signal<> resetPreActionSignal, preFoldButtonSignal, preCheckButtonSignal, preCheckFoldButtonSignal, preCallButtonSignal,
        preCallAnyButtonSignal;
    Signal<double> onBetSignal; // the player's whole bet in this betting round
    Signal<> onFoldSignal;
    Signal<int> showProfileSignal, sendGiftSignal, stackPeekButtonSignal; // seat
    Signal<int, const std::string&, int> sendEmojiButtonSignal; // seat, texture, emoji
    Signal<> showSNGWaitingInfoSignal, restartActionsSignal;
    Signal<> spectatePlayButtonSignal;
    Signal<bool> showHandStrengthSignal;

    // To the panels and seats
    Signal<> seatsUpdatedSignal, foldControlsUpdateSignal;
    Signal<int> actionControlsUpdateSignal; // one of PokerEnums::ACTSTATE_
    Signal<uint32_t, int, int> preActionControlsUpdateSignal; // chosen action, enabled buttons, selected button; -1: unchanged
    Signal<int, const std::string&> handStrengthUpdatedSignal; // percent, description; -1: none
    Signal<bool> cardPeekAvailableUpdateSignal; // the player has cards to look at
    Signal<double> balanceUpdatedSignal;
    Signal<int, double> playerActionUpdatedSignal; // PokerEnums::SEATACT_, chips; -1: has stood up
    Signal<double> onTimerUpdatedSignal; // seconds; 0: the player has let the time run out, -1: the turn is over
    Signal<uint32_t> gameStatusUpdateSignal;
    Signal<int> showCardsSignal; // one of PokerEnums::POCKETCARDS_REVEAL_
    Signal<bool> updateSpectatePlaySignal; // whether the player may take a seat
};

}
