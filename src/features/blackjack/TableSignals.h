#pragma once
#include "wiring/Signal.h"

class Value;

// The player's decisions at a blackjack table. The others are plain signals with the names of their buttons: "HIT", "STAND",
// "DOUBLE_DOWN", "SPLIT", "SURRENDER" and "TIP_DEALER".
namespace signals::command {

struct BetCommandSignal : Signal<double> { }; // ignored unless the table waits for bets
struct InsuranceCommandSignal : Signal<bool> { }; // true: the player accepts
struct SitAtSeatCommandSignal : Signal<int32_t> { }; // another seat at the same table

}

// From the server's actions to the screen, for everything that isn't part of the table's state.
namespace signals {

struct HideTimeRemainingSignal : Signal<> { };
struct DisplayActionMessageSignal : Signal<int32_t, int32_t, const std::string&, bool> { // seat, hand, message, is it an outcome
    static constexpr const char *DOUBLE_DOWN = "DoubleDown", *BLACKJACK = "Blackjack", *INSURANCE_PAY_OUT = "InsurancePayOut",
                                *WIN = "Win", *SPLIT = "Split", *PUSH = "Push", *BUST = "Bust", *LOSE = "Lose", *HIT = "Hit",
                                *TWENTY_ONE = "21", *STAND = "Stand", *SHUFFLING = "Shuffling", *SURRENDER = "Surrender",
                                *PARTYMODE = "PartyMode", *TOURNAMENT_STARTED = "TournamentStarted";
};
struct HideHandIndicatorSignal : Signal<bool> { }; // true: the hand is lost
struct DealerCheckCardSignal : Signal<const Callback<>&> { }; // called when the screen has shown it
struct WinChipsSignal : Signal<int32_t, int32_t, double, const std::string&> {
}; // seat, hand, amount, signed data to share the win
struct LoseChipsSignal : Signal<int32_t, int32_t> { }; // seat, hand
struct PushSignal : Signal<int32_t, int32_t> { };
struct HandLostSignal : Signal<int32_t, int32_t> { };
struct CardShownSignal : Signal<const std::string&> { }; // card
struct ClearSeatSignal : Signal<BaseSignal*, double> { }; // dispatched when the seat is clear; seat
struct ResolveInsuranceSignal : Signal<int32_t, double> { }; // seat, amount; 0 or less: the stake is lost

// Each answer that the table's service has handled, except those about leaving: the request's path, and the answer; none if the
// request was aborted.
struct TableServiceResponseSignal : Signal<const std::string&, const Value&> { };

}
