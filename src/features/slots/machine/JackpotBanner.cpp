#include "slots/machine/JackpotBanner.h"
#include "doors/Slots.h"
#include "games/Jackpots.h"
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
    if (const auto* known = _bank->jackpot())
        _jackpots->hear(*known);
    every(0, &JackpotBanner::update);
    listen(*_answered, &JackpotBanner::follow);
}

void JackpotBanner::update()
{
    const double known = _jackpots->amount(spec().id), amount = isSet(known) ? known : spec().progressiveInitialAmount;
    view().setContextValue("progressiveJackpotBannerLabel", util::LocUtil::numberToCurrency(amount, false, false));
}

// Answers to free and social spins have no new amounts.
void JackpotBanner::follow(const Answer& answer)
{
    if (answer.themeState && answer.spinType != Answer::SPINTYPE_FREE && answer.spinType != Answer::SPINTYPE_SOCIAL)
        _jackpots->hear(*answer.themeState);
}

}
