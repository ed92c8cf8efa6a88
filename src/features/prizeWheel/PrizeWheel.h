#pragma once
#include "records/BaseSpec.h"
#include "records/PendingReward.h"

// What the wheel pays: its wedge times the multipliers of the players club and of the days in a row, and a prize for friends.
namespace dataModel::spec {

struct PrizeWheelSpec : BaseSpec {
    std::vector<double> prizeWheelDayMultipliers; // by the day of the streak
    static void describe(Describe<PrizeWheelSpec>&);
};

}

namespace util {

struct PrizeWheel {
    static constexpr int numWedges = 20;
    static constexpr double wedge = 2 * std::numbers::pi / numWedges; // radians

    const dataModel::PrizeWheelPendingReward& reward;
    double vipMultiplier = 1; // whole
    double dayMultiplier = 1;

    static double dayMultiplierOf(const std::vector<double>& days, int32_t day); // the nearest for a day that is not in there
    static int wedgeAt(double rotation); // under the pointer
    static double restOf(int wedge) { return (4 * numWedges - wedge) * PrizeWheel::wedge; } // after four turns
    double value(int wedge) const;
    double total() const;
};

}
