#include "slots/machine/JackpotBanner.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "texts/LocUtil.h"

namespace mediator {

JackpotBanner::JackpotBanner(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void JackpotBanner::setUp()
{
    constexpr double delay = 3; // seconds
    later(delay, &JackpotBanner::show);
}

void JackpotBanner::show()
{
    auto* banner = view().getControl("progressiveJackpotBanner", true);
    view().controls().progressiveEnabled = banner && spec().hasJackpot();
    if (!view().controls().progressiveEnabled)
        return;
    banner->setVisible(true);
    _amount = spec().progressiveInitialAmount;
    if (const auto* known = _bank->jackpot()) {
        _lastWinner = known->lastWinnerWinTime;
        _amount = known->pjCachedTwoMinute;
        _growth = std::abs(known->pjCachedOneMinute - known->pjCachedTwoMinute) / 60;
    }
    if (std::isnan(_growth))
        _growth = 0;
    _lastGrowth = now();
    every(0, &JackpotBanner::grow);
    listen(*_answered, &JackpotBanner::follow);
}

void JackpotBanner::grow()
{
    const double passed = now() - std::exchange(_lastGrowth, now());
    _amount += _growth * passed;
    view().setContextValue("progressiveJackpotBannerLabel", util::LocUtil::numberToCurrency(std::trunc(_amount), false, false));
}

// After a win of the jackpot the amount drops. Answers to free and social spins have no new amounts.
void JackpotBanner::follow(const Answer& answer)
{
    constexpr double newWinnerDelay = 5; // seconds
    const auto& state = answer.themeState;
    if (!state || answer.spinType == Answer::SPINTYPE_FREE || answer.spinType == Answer::SPINTYPE_SOCIAL)
        return;
    if (!state->lastWinnerWinTime.isSet() || state->lastWinnerWinTime == _lastWinner) {
        const double growth = std::abs(state->pjCachedOneMinute - _amount) / 60;
        _growth = _amount > state->pjCachedOneMinute || std::isnan(growth) ? 0 : growth;
        return;
    }
    _lastWinner = state->lastWinnerWinTime;
    later(newWinnerDelay, [this, amount = state->pjCachedTwoMinute] {
        _amount = amount;
        _growth = 0;
    });
}

}
