#pragma once
#include "records/BaseSpec.h"
#include "records/Drink.h"
#include "records/Response.h"

namespace dataModel {

namespace spec {

// A keno game and its paytable.
struct KenoSpec : BaseSpec {
    std::string theme, themeName, themeType;
    int32_t minLevel = 5, minPicks = 1, maxPicks = 15;
    int32_t matchFirstMultiplier = 1, matchLastMultiplier = 1; // the win is multiplied if the first or last ball is a catch
    // Row n - 1 is for n marked numbers. It contains the pay per chip of the bet, by number of catches.
    std::vector<std::vector<int32_t>> paytable;
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // allowed bets per number, by the level from which they apply
    const std::string& getThemeName() const { return themeName.empty() ? theme : themeName; }
    static void describe(Describe<KenoSpec>&);
};

}

// The server's answer to a bet: the drawn numbers and the win.
struct KenoDrawResponse : Response {
    double perPickWager = unset, totalWager = unset, prizeAmount = unset, multiplier = 1, newBalance = unset;
    uint32_t xp = 0, endingXp = 0;
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    std::vector<Ref<const DrinksData>> newDrinks;
    std::vector<int32_t> draws, picks, catches;
    static void describe(Describe<KenoDrawResponse>&);
};

}
