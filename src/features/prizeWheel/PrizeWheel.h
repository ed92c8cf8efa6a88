#pragma once
#include "records/BaseSpec.h"
#include "records/PendingReward.h"

// The prize is the value of the wedge, multiplied for the club tier and for the days in a row, plus a prize for active friends.
namespace dataModel::spec {

struct PrizeWheelSpec : BaseSpec {
    std::vector<double> prizeWheelMultipliers, prizeWheelDayMultipliers; // the latter by the day of the streak
    std::vector<std::string> prizeWheelTextures;
    static void describe(Describe<PrizeWheelSpec>&);
};

}

namespace util {

struct PrizeWheel {
    static constexpr int numWedges = 20;
    static constexpr double wedge = 2 * std::numbers::pi / numWedges; // radians

    const dataModel::PrizeWheelPendingReward& reward;
    double vipMultiplier = 1; // a whole number
    double dayMultiplier = 1;

    static double dayMultiplierOf(const std::vector<double>& days, int32_t day); // days outside of the list use the nearest entry
    static int wedgeAt(double rotation); // the wedge under the pointer
    // The angle at which the wheel stops, after four turns.
    static double restOf(int wedge) { return (4 * numWedges - wedge) * PrizeWheel::wedge; }
    double value(int wedge) const;
    double total() const;
};

}
