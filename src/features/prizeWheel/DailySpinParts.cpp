#include "prizeWheel/DailySpinParts.h"
#include "animations/AnimationUtil.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZFrameClip.h"
#include <numbers>

namespace view {

namespace {

// The text on a wedge runs from top to bottom.
std::string onWedge(double value)
{
    std::string lines;
    for (char sign : util::LocUtil::numberToCurrency(value, false, false, 4, 0, false))
        lines += lines.empty() ? std::string(1, sign) : std::string("\n") + sign;
    return lines;
}

}

// Wheel

DailySpinWheel::DailySpinWheel()
    : BaseView("dailySpinWheelLayout.json")
{
}

void DailySpinWheel::setPrizeValues(const std::vector<double>& wedges)
{
    for (size_t i = 0; i < wedges.size(); ++i)
        write(getLabelFromGroup("wedgeLabel", int(i), true), onWedge(wedges[i]));
}

void DailySpinWheel::setVipMultipliers(const std::vector<double>& ascending, int ownTier)
{
    constexpr int numVipWedges = 8;
    for (int i = 0; i < getControlGroupLength("vipMultiplier") && size_t(i) < ascending.size(); ++i)
        getLabelFromGroup("vipMultiplier", i)->setText("x " + numberText(ascending[size_t(i)]));
    if (auto* ring = getControl("vipWedges", true))
        ring->setRotation(-ownTier * 2 * std::numbers::pi / numVipWedges);
}

void DailySpinWheel::updateSpinButtonState(bool isLit)
{
    layout().skinDisplayObject(getButton("spinButton", true),
        isLit ? "DailySpinNew/SpinButton_Selected" : "DailySpinNew/SpinButton_NonFocus", "defaultSkin");
}

void DailySpinWheel::changeToStopButton()
{
    auto* button = getButton("spinButton", true);
    if (!button)
        return;
    layout().skinButtonControl("spinButton", "DailySpinNew/StopButton");
    layout().skinDisplayObject(button, "DailySpinNew/StopButton_Selected", "downSkin");
    button->setLabel("{UI.daily_spin_stop}");
    button->setEnabled(true);
}

void DailySpinWheel::setLight(int light, double brightness)
{
    if (auto* lamp = getControlFromGroup("lightOn", light, true))
        lamp->setAlpha(brightness);
}

void DailySpinWheel::celebrate()
{
    if (auto* clip = getControl<ui::controls::ZAZFrameClip>("wedgeAnimation", true)) {
        clip->setVisible(true);
        clip->stop();
        clip->play();
        listenOnce(*clip, display::EventType::Complete, [clip] {
            clip->setVisible(false);
            clip->stop();
        });
    }
    animations::AnimationUtil::animate(getControl("outsideWheel", true), "winAnim");
}

void DailySpinWheel::describe(Describe<DailySpinWheel>& c)
{
    c.base<BaseView>();
}

// Bonuses

DailySpinBonusTower::DailySpinBonusTower()
    : BaseView("dailySpinBonusTowerLayout.json")
{
}

void DailySpinBonusTower::show(Box box, const std::string& amount)
{
    write(getLabelFromGroup("bonusBoxPay", box, true), amount);
}

void DailySpinBonusTower::updateSpinButtonState(bool isLit)
{
    setShown(getControlFromGroup("bonusBoxPay", Prize, true), !isLit);
}

void DailySpinBonusTower::showTotal(const std::string& amount)
{
    if (auto* label = getLabel("totalSpinPayout", true)) {
        label->setText(amount);
        label->setVisible(!amount.empty());
    }
}

void DailySpinBonusTower::describe(Describe<DailySpinBonusTower>& c)
{
    c.base<BaseView>();
}

// Days in a row

DailySpinStreak::DailySpinStreak()
    : BaseView("dailySpinStreakLayout.json")
{
}

void DailySpinStreak::initStreaks(const std::vector<double>& multipliers, int today)
{
    for (int day = 0; size_t(day) < multipliers.size(); ++day) {
        write(getLabelFromGroup("bonusBoxPay", day, true), numberText(multipliers[size_t(day)]) + " x");
        setShown(getControlFromGroup("alphaPane", day, true), day != today);
        setShown(getControlFromGroup("checkMark", day, true), day == today);
    }
}

void DailySpinStreak::describe(Describe<DailySpinStreak>& c)
{
    c.base<BaseView>();
}

// Total

DailySpinTotalDisplay::DailySpinTotalDisplay()
    : BaseView("dailySpinTotalDisplayLayout2.json")
{
}

void DailySpinTotalDisplay::initDisplay(bool isLevelUp, bool mayShare)
{
    setShownIfThere("levelUp", isLevelUp);
    setShownIfThere("dailySpin", !isLevelUp);
    setShownIfThere("openGraphShare", mayShare);
    setShownIfThere("noShare", !mayShare);
}

void DailySpinTotalDisplay::describe(Describe<DailySpinTotalDisplay>& c)
{
    c.base<BaseView>();
}

}
