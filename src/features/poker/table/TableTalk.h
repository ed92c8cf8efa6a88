#pragma once
#include "core/CountedSignal.h"
#include <string>

namespace view {

// What the mediator of a hold'em table, the player's panels and the seats tell each other. None of them needs to know who
// listens.
struct TableTalk {
    bool playerRevealed = false; // the player's cards, in this hand
    bool playerTimerVisible = true;
    int idleHandsCount = 0; // that he has let pass
    int currentTurnSeat = -1; // in this hand
    bool _showBothTriggered = false, _showLeftTriggered = false, _showRightTriggered = false,
         _muckBothTriggered = false; // chosen before he was asked

    // From the panels and seats.
    Signal<> standUpSignal, leaveSignal, imBackButtonSignal;
    Signal<int> sitButtonSignal; // seat
    signals::CountedSignal pokerTableViewChildLoadedSignal{2}; // betting and info controls are there
    Signal<> pocketCardsPeekSignal, preShowMuckSignal, showMuckSignal;
    Signal<> resetPreActionSignal, preFoldButtonSignal, preCheckButtonSignal, preCheckFoldButtonSignal, preCallButtonSignal,
        preCallAnyButtonSignal;
    Signal<double> onBetSignal; // all that he then has bet in this round
    Signal<> onFoldSignal;
    Signal<int> showProfileSignal, sendGiftSignal, stackPeekButtonSignal; // seat
    Signal<int, const std::string&, int> sendEmojiButtonSignal; // seat, texture, emoji
    Signal<> showSNGWaitingInfoSignal, restartActionsSignal;
    Signal<> spectatePlayButtonSignal;
    Signal<bool> showHandStrengthSignal;

    // To them.
    Signal<> seatsUpdatedSignal, foldControlsUpdateSignal;
    Signal<int> actionControlsUpdateSignal; // one of PokerEnums::ACTSTATE_
    Signal<uint32_t, int, int> preActionControlsUpdateSignal; // chosen, enabled and selected ones; -1: as they are
    Signal<int, const std::string&> handStrengthUpdatedSignal; // percent and words; -1: none
    Signal<double> balanceUpdatedSignal;
    Signal<int, double> playerActionUpdatedSignal; // one of PokerEnums::SEATACT_ and chips; -1: he has stood up
    Signal<double> onTimerUpdatedSignal; // seconds; 0: he has let it run out, -1: it is over
    Signal<uint32_t> gameStatusUpdateSignal;
    Signal<int> showCardsSignal; // one of PokerEnums::POCKETCARDS_REVEAL_
    Signal<bool> updateSpectatePlaySignal; // whether he may sit down
};

}
