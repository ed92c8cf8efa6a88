#pragma once
#include "records/BaseSpec.h"
#include "records/Drink.h"
#include "records/Response.h"

namespace dataModel {

namespace spec {

// A keno game, and what it pays.
struct KenoSpec : BaseSpec {
    std::string theme, themeName, themeType;
    int32_t minLevel = 5, minPicks = 1, maxPicks = 15;
    int32_t matchFirstMultiplier = 1, matchLastMultiplier = 1; // for a catch on that ball
    std::vector<std::vector<int32_t>> paytable; // for n numbers in row n - 1: by catches, for each chip on a number
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // on each number, from that level on
    const std::string& getThemeName() const { return themeName.empty() ? theme : themeName; }
    static void describe(Describe<KenoSpec>&);
};

}

// What the server has drawn.
struct KenoDrawResponse : Response {
    double perPickWager = unset, totalWager = unset, prizeAmount = unset, multiplier = 1, newBalance = unset;
    uint32_t xp = 0, endingXp = 0;
    Dictionary<std::string, Ref<const DrinksData>> drinkData;
    std::vector<Ref<const DrinksData>> newDrinks;
    std::vector<int32_t> draws, picks, catches;
    static void describe(Describe<KenoDrawResponse>&);
};

}
