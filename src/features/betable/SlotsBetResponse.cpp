#include "betable/SlotsBetResponse.h"
#include "reflect/Describe.h"

namespace data::betable {

void SlotsBetResponse::describe(Describe<SlotsBetResponse>& c)
{
    using T = SlotsBetResponse;
    c.fields<&T::window, &T::stops, &T::payout, &T::xp, &T::specId, &T::reelSetName, &T::spinType, &T::spinNumber, &T::gameId,
        &T::date, &T::startingChips, &T::wager, &T::lineBet, &T::endingChips, &T::finalChips, &T::endingXp>();
    c.fields<&T::freeSpinsRemaining, &T::freeSpinsAwarded, &T::collectedSocialSpins, &T::socialSpinsRemaining, &T::multiplier,
        &T::totalFreeSpinWinnings, &T::freeSpinWager, &T::mysteryBonus, &T::ogRewardSignedData>();
}

}
