#include "slots/SlotsBankData.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::slots {

void SlotMachinePlayer::removeDrink(uint32_t instanceId, const spec::SpecReference& reference)
{
    auto found = std::ranges::find_if(activeDrinks, [&](const auto& each) {
        return uint32_t(each->id) == instanceId && each->specReference && each->specReference->specId == reference.specId;
    });
    if (found != activeDrinks.end())
        activeDrinks.erase(found);
}

void SlotMachinePlayer::describe(Describe<SlotMachinePlayer>& c)
{
    using T = SlotMachinePlayer;
    c.base<PlayerIdentity>();
    c.fields<&T::playerId, &T::seatNumber, &T::chips, &T::xp, &T::level, &T::vipSpecId, &T::vipPoints, &T::tournamentClass,
        &T::tournamentEntryId, &T::foreshadowCollectible, &T::activeDrinks>();
}

void SlotsBankData::describe(Describe<SlotsBankData>& c)
{
    c.base<BaseGameData>();
    c.fields<&SlotsBankData::specId, &SlotsBankData::spinNumber, &SlotsBankData::players>();
}

}

namespace dataModel::action {

void SlotsSitAction::describe(Describe<SlotsSitAction>& c)
{
    c.base<ActionData>();
    c.fields<&SlotsSitAction::seatNumber, &SlotsSitAction::player>();
}

void SlotsLeaveAction::describe(Describe<SlotsLeaveAction>& c)
{
    c.base<ActionData>();
    c.fields<&SlotsLeaveAction::playerId, &SlotsLeaveAction::seatNumber>();
}

SpinAction::Summary SpinAction::summary() const
{
    Summary all;
    double best = 0;
    for (const auto& win : wins) {
        all.payout += win->payout;
        if (win->payout > best) {
            best = win->payout;
            if (!win->symbols.empty())
                all.symbol = win->symbols.front();
        }
        const Result special = win->bonusResult ? RESULT_BONUS : win->freeSpins > 0 ? RESULT_SCATTER : RESULT_LOSE;
        all.result = std::max(all.result, special);
    }
    const double bet = lineBet * linesPlayed;
    if (all.result == RESULT_LOSE && all.payout > bet)
        all.result = all.payout >= 2 * bet ? RESULT_BIG_WIN : RESULT_WIN;
    return all;
}

void SpinAction::describe(Describe<SpinAction>& c)
{
    using T = SpinAction;
    c.base<ActionData>();
    c.fields<&T::playerId, &T::seatNumber, &T::lineBet, &T::linesPlayed, &T::endingChips, &T::socialSpins, &T::seatSummaries>();
    c.field<&T::wins>().family("dataModel.slots");
}

}
