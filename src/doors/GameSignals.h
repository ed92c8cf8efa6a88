#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <algorithm>

namespace data::betable {
struct SlotsBetResponse;
}
namespace dataModel {
struct PlayerIdentity;
}
namespace dataModel::action {
struct ActionData;
}

// What features tell each other.
namespace signals {

// An action of the game server; one instance under the name of each action that has a command.
struct ActionCommandSignal : Signal<const dataModel::action::ActionData&> { };

// The names of one or several properties that a model has changed.
struct PropertyChangedSignal : Signal<const Value&> {
    static bool contains(std::string_view property, const Value& changed)
    {
        return changed == property || std::ranges::any_of(changed.items(), [&](const Value& each) { return each == property; });
    }
};

// The blackjack table.
struct DisplayActionMessageSignal : Signal<int, int, const std::string&, bool> { // seat, hand, message, whether it is an outcome
    static constexpr const char *DOUBLE_DOWN = "DoubleDown", *BLACKJACK = "Blackjack", *INSURANCE_PAY_OUT = "InsurancePayOut",
                                *WIN = "Win", *SPLIT = "Split", *PUSH = "Push", *BUST = "Bust", *LOSE = "Lose", *HIT = "Hit",
                                *TWENTY_ONE = "21", *STAND = "Stand", *SHUFFLING = "Shuffling", *SURRENDER = "Surrender",
                                *PARTYMODE = "PartyMode", *TOURNAMENT_STARTED = "TournamentStarted";
};
struct HideHandIndicatorSignal : Signal<bool> { }; // messy
struct TableServiceResponseSignal : Signal<const std::string&, const Value&> { }; // request, answer; null when it was aborted

// Slot machines.
struct BetableSlotsBetResponseSignal : Signal<const data::betable::SlotsBetResponse&> { };
struct SlotsBetFailure : Signal<const std::string&> { }; // message
struct StartAutoSpinSignal : Signal<int> { }; // spins

struct DisplayBuyDrinksDialogViewSignal : Signal<int> { }; // drink to show
struct DisplayInsufficientFundsSignal : Signal<const std::string&> { }; // currency
struct OpenDirectMessageDialogSignal : Signal<const dataModel::PlayerIdentity&> { }; // to that player
struct GetNewPokerTableSignal : Signal<int> { }; // spec

// The device.
struct LowFPSSignal : Signal<int> { };
struct LowMemorySignal : Signal<const std::string&> { }; // free bytes

}
