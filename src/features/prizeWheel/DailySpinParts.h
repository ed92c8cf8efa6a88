#pragma once
#include "view/BaseView.h"

// The parts of the prize wheel's dialog, each with a layout of its own. All their controls are optional.
namespace view {

class DailySpinWheel : public BaseView {
public:
    DailySpinWheel();
    void setPrizeValues(const std::vector<double>& wedges);
    void setVipMultipliers(const std::vector<double>& ascending, int ownTier); // the own one is at the top
    void updateSpinButtonState(bool isLit); // while the wheel waits for the player
    void changeToStopButton();
    int getNumLights() const { return getControlGroupLength("lightOn"); }
    void setLight(int light, double brightness);
    void celebrate(); // the winning wedge, which is at the top
    static void describe(Describe<DailySpinWheel>&);
};

// What makes up the prize.
class DailySpinBonusTower : public BaseView {
public:
    enum Box { Club, Streak, Prize, Friends };
    DailySpinBonusTower();
    void show(Box, const std::string& amount);
    void updateSpinButtonState(bool isLit); // the prize alternates with the button
    void showTotal(const std::string& amount);
    int getNumCovers() const { return getControlGroupLength("alphaPane"); }
    display::DisplayObject* cover(int box) const { return getControlFromGroup("alphaPane", box, true); } // until it is counted
    static void describe(Describe<DailySpinBonusTower>&);
};

class DailySpinStreak : public BaseView {
public:
    DailySpinStreak();
    void initStreaks(const std::vector<double>& multipliers, int today);
    static void describe(Describe<DailySpinStreak>&);
};

class DailySpinTotalDisplay : public BaseView {
public:
    DailySpinTotalDisplay();
    void initDisplay(bool isLevelUp, bool mayShare);
    static void describe(Describe<DailySpinTotalDisplay>&);
};

}
