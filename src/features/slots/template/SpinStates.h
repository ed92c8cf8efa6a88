#pragma once
#include "base/Value.h"
#include "games/ZAZState.h"
#include "machines/SlotsBetResponse.h"

// States of template machines that keep data. content/states/slots_state_machine.json names them.
namespace states::slots {

// The reels turn.
struct SlotsBaseSpinState : util::statemachine::ZAZState {
    using ZAZState::ZAZState;
    std::function<void()> spinServiceCallFunction; // sends the request for this kind of spin
    Ref<const data::betable::SlotsBetResponse> spinResponse; // null until the server has answered; a quick stop may come before
    int32_t collectibleId = -1; // a find that the player sees before the win of this spin; -1: none

protected:
    void clearLocalVars() override { spinResponse = nullptr; }
};
struct SlotsFreeSpinState : SlotsBaseSpinState {
    using SlotsBaseSpinState::SlotsBaseSpinState;
};
struct SlotsSocialSpinState : SlotsBaseSpinState {
    using SlotsBaseSpinState::SlotsBaseSpinState;
};
struct SlotsQuickStopRequestedState : util::statemachine::ZAZState {
    using ZAZState::ZAZState;
};

// The player sees what was won.
struct SlotsShowPaylinesState : util::statemachine::ZAZState {
    using ZAZState::ZAZState;
    std::function<void()> highlightOutcomesHandler; // shows the lines, and continues the play after them
};
struct SlotsBigWinState : SlotsShowPaylinesState {
    using SlotsShowPaylinesState::SlotsShowPaylinesState;
    double feedAmount = 0; // chips
    Value openGraphObject; // what the player's page would say about the win

protected:
    void clearLocalVars() override
    {
        feedAmount = 0;
        openGraphObject = {};
    }
};
struct SlotsJackpotWinState : SlotsBigWinState {
    using SlotsBigWinState::SlotsBigWinState;
};

}
