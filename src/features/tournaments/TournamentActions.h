#pragma once
#include "games/ActionData.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// One row of the results.
struct TournamentResult : PlayerSummary {
    int32_t place = 0; // 0 or less: the player did not take part
    double balance = unset; // tournament chips at the end; 0 is not shown
    int32_t xpWon = 0, victoryTokensWon = 0;
    double chipsWon = unset;
    std::string signedData; // the server's signature for sharing the result; empty: the dialog doesn't offer that
    static void describe(Describe<TournamentResult>&);
};

}

// The server's messages about tournaments, at tables and at slot machines.
namespace dataModel::action {

struct TournamentSoonAction : ActionData {
    uint32_t startingChips = 0;
    Date deadline; // the start, in server time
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
    Date tournamentEndTime; // in server time
    std::string action() const override { return "SlotsTournamentStartedAction"; }
    std::string params() const override { return std::to_string(startingChips); }
    static void describe(Describe<SlotsTournamentStartedAction>&);
};

using TournamentResults = std::vector<Ref<const TournamentResult>>; // entries may be null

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
