#pragma once
#include "wiring/Signal.h"

namespace dataModel {
struct OAuthData;
}

// What players and features ask for. Each runs the command of the same name.
namespace signals::command {

// The blackjack table.
struct BetCommandSignal : Signal<double> { }; // amount
struct InsuranceCommandSignal : Signal<bool> { }; // taken
struct SitAtSeatCommandSignal : Signal<int> { }; // seat
struct SitAtThemeCommandSignal : Signal<const std::string&> { }; // by its name; an empty one is the tutorial
struct SitAtTableCommandSignal : Signal<double, int> { }; // table, spec
struct SitAtTournamentTableCommandSignal : Signal<bool> { }; // back to the table that the player was at
struct SitAtPremiumTournamentTableCommandSignal : Signal<int> { }; // entry
struct SitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec
struct BuyTicketChipsCommandSignal : Signal<int> { }; // theme
struct UseTicketCommandSignal : Signal<int> { }; // theme

// Into a game, by its spec.
struct DisplayMapLobbyCommandSignal : Signal<int> { };
struct PlaySlotsCommandSignal : Signal<int> { };
struct PlayVideoPokerCommandSignal : Signal<int> { };
struct PlayBingoCommandSignal : Signal<int> { };
struct PlayKenoCommandSignal : Signal<int> { };
struct RestartPokerTournamentCommandSignal : Signal<int> { };
struct SlotsSitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec
struct SitAtTournamentSlotsCommandSignal : Signal<int, int> { }; // spec, next spec
struct SitAtTokenTournamentSlotsCommandSignal : Signal<int, int> { }; // spec, next spec
struct SitAtPremiumTournamentSlotsCommandSignal : Signal<int, int, int> { }; // entry, spec, next spec

struct SetLocaleCommandSignal : Signal<const std::string&> { }; // as the server calls it
struct BuyUnlockChestCommandSignal : Signal<int> { }; // quest

struct BetableAuthCommandSignal : Signal<const dataModel::OAuthData&> { }; // into the real-money service

}
