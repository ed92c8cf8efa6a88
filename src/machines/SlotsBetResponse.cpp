#include "machines/SlotsBetResponse.h"
#include "reflect/Describe.h"
#include <algorithm>
#include <cmath>

namespace dataModel::slots {

void MachineExtraInfo::describe(Describe<MachineExtraInfo>&) { }

void OriginalWindow::describe(Describe<OriginalWindow>& c)
{
    c.base<MachineExtraInfo>();
    c.field<&OriginalWindow::window>();
}

void MultiplierFreeSpinsState::describe(Describe<MultiplierFreeSpinsState>& c)
{
    c.base<SlotMachineState>();
    c.field<&MultiplierFreeSpinsState::multiplier>();
}

}

namespace data::betable {

const SlotsBetResponse::Totals& SlotsBetResponse::totals() const
{
    if (_totals)
        return *_totals;
    Totals all;
    for (const auto& each : outcomes) {
        if (each->outcome == SlotsOutcome::JACKPOT)
            all.hasJackpot = true;
        else if (each->bonusResult)
            all.bonus += each->payout;
        else if (!each->mysteryBonus)
            all.spin += each->payout * each->multiplier * multiplier;
        all.isMystery |= each->mysteryBonus && each->outcome != SlotsOutcome::JACKPOT;
    }
    return _totals.emplace(all);
}

int SlotsBetResponse::linesPlayed() const
{
    return int(std::ranges::count_if(outcomes, [](const auto& each) { return each->payline.has_value(); }));
}

const dataModel::SeatSummary* SlotsBetResponse::getSeatSummary(std::string_view userId) const
{
    auto found
        = std::ranges::find_if(seatSummaries, [&](const auto& each) { return each->player && each->player->userId == userId; });
    return found == seatSummaries.end() ? nullptr : found->get();
}

double SlotsBetResponse::getTotalDrinkPayout() const
{
    double chips = 0;
    for (const auto& [drink, data] : drinks) {
        if (const double* grant = data->grants.find("CHIPS"))
            chips = std::trunc(chips + *grant);
    }
    return chips;
}

void SlotsBetResponse::describe(Describe<SlotsBetResponse>& c)
{
    using T = SlotsBetResponse;
    c.fields<&T::windowContext, &T::drinks, &T::window, &T::payout, &T::xp, &T::specId, &T::reelSetName, &T::spinType,
        &T::seatSummaries, &T::wager, &T::lineBet, &T::endingChips, &T::finalChips, &T::endingXp, &T::freeSpinsRemaining,
        &T::freeSpinsAwarded>();
    c.fields<&T::multiplier, &T::themeState, &T::totalFreeSpinWinnings, &T::freeSpinWager, &T::foreshadowCollectible,
        &T::mysteryBonus, &T::giftOpportunity, &T::ogRewardSignedData>();
    c.fields<&T::stops, &T::spinNumber, &T::gameId, &T::date, &T::startingChips, &T::collectedSocialSpins,
        &T::socialSpinsRemaining>();
    c.field<&T::machineExtraInfo>().family("dataModel.slots");
    c.field<&T::outcomes>().family("dataModel.slots");
    c.field<&T::machineState>().family("dataModel.slots");
    c.field<&T::spinResponseVariables>().family("dataModel.slots");
}

}
