#pragma once
#include "games/ActionData.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// One line of the board at the end.
struct TournamentResult : PlayerSummary {
    int32_t place = 0; // 0 or less: he did not take part
    double balance = unset; // his tournament chips at the end; 0 is not shown
    int32_t xpWon = 0, victoryTokensWon = 0;
    double chipsWon = unset;
    std::string signedData; // for a story about it; empty: there is none to tell
    static void describe(Describe<TournamentResult>&);
};

}

// What the server tells of a tournament, at a table or at a slot machine.
namespace dataModel::action {

struct TournamentSoonAction : ActionData {
    uint32_t startingChips = 0;
    Date deadline; // of the server: the start
    std::string action() const override { return "TournamentSoonAction"; }
    std::string params() const override { return deadline.text(); }
    static void describe(Describe<TournamentSoonAction>&);
};

struct SlotsTournamentSoonAction : TournamentSoonAction {
    std::string action() const override { return "SlotsTournamentSoonAction"; }
    static void describe(Describe<SlotsTournamentSoonAction>&);
};

struct TournamentStartedAction : ActionData {
    int32_t roundsRemaining = 0, startingChips = 0;
    std::string action() const override { return "TournamentStartedAction"; }
    std::string params() const override { return std::to_string(roundsRemaining) + " " + std::to_string(startingChips); }
    static void describe(Describe<TournamentStartedAction>&);
};

struct SlotsTournamentStartedAction : ActionData {
    uint32_t startingChips = 0;
    Date tournamentEndTime; // of the server
    std::string action() const override { return "SlotsTournamentStartedAction"; }
    std::string params() const override { return std::to_string(startingChips); }
    static void describe(Describe<SlotsTournamentStartedAction>&);
};

using TournamentResults = std::vector<Ref<const TournamentResult>>; // some may be missing

struct TournamentBustOutAction : ActionData {
    std::string playerId;
    int32_t seat = 0;
    TournamentResults results;
    std::string action() const override { return "TournamentBustOutAction"; }
    std::string params() const override { return std::to_string(seat); }
    static void describe(Describe<TournamentBustOutAction>&);
};

struct TournamentEndedAction : ActionData {
    TournamentResults results;
    std::string action() const override { return "TournamentEndedAction"; }
    std::string params() const override { return std::to_string(results.size()); }
    static void describe(Describe<TournamentEndedAction>&);
};

struct SlotsTournamentEndedAction : TournamentEndedAction {
    std::string action() const override { return "SlotsTournamentEndedAction"; }
    static void describe(Describe<SlotsTournamentEndedAction>&);
};

}
