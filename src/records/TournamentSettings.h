#pragma once
#include "records/BaseSpec.h"
#include <vector>

// Prices and prizes of the blackjack and slots tournaments. Lists are ordered by place, the winner first.
namespace dataModel::settings {

struct BlackjackTournamentPayouts : Record {
    int32_t lotteryContribution = 0;
    std::vector<double> chipMultiplier; // classic entry: multiples of the buy-in
    std::vector<int32_t> chipReward; // premium entry: chips
    std::vector<int32_t> xp, victoryTokens;
    std::vector<double> tokenToVTMultipliers; // token entry: multipliers
    static void describe(Describe<BlackjackTournamentPayouts>&);
};

struct StandardBlackjackTournamentSettings : Record {
    int32_t minBuyin = 1000, maxBuyin = 10000000;
    double buyinPercentage = 0.1;
    Ref<const BlackjackTournamentPayouts> payouts;
    static void describe(Describe<StandardBlackjackTournamentSettings>&);
};

struct PremiumBlackjackTournmentEntry : spec::BaseSpec {
    int32_t buyIn = 0; // in the premium currency
    Ref<const BlackjackTournamentPayouts> payouts;
    static void describe(Describe<PremiumBlackjackTournmentEntry>&);
};

struct PremiumBlackjackTournamentSettings : Record {
    std::vector<Ref<const PremiumBlackjackTournmentEntry>> entries;
    static void describe(Describe<PremiumBlackjackTournamentSettings>&);
};

struct TokenBlackjackTournamentSettings : Record {
    Ref<const BlackjackTournamentPayouts> payouts;
    static void describe(Describe<TokenBlackjackTournamentSettings>&);
};

struct BlackjackTournamentSettings : Record {
    int32_t startDelay = 50, rounds = 10;
    Ref<const StandardBlackjackTournamentSettings> standard;
    Ref<const PremiumBlackjackTournamentSettings> premium;
    Ref<const TokenBlackjackTournamentSettings> token;
    static void describe(Describe<BlackjackTournamentSettings>&);
};

struct SlotsTournamentSettings : Record {
    int32_t startDelay = 45, timeLength = 10; // seconds
    Ref<const StandardBlackjackTournamentSettings> standard;
    Ref<const PremiumBlackjackTournamentSettings> premium;
    Ref<const TokenBlackjackTournamentSettings> token;
    static void describe(Describe<SlotsTournamentSettings>&);
};

struct TournamentSettings : Record {
    Ref<const BlackjackTournamentSettings> blackjack;
    Ref<const SlotsTournamentSettings> slots;
    static void describe(Describe<TournamentSettings>&);
};

}
