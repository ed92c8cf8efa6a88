#include "records/SlotsPlayer.h"
#include "reflect/Describe.h"

namespace dataModel::slots {

Ref<FreeSpins> FreeSpins::clone() const
{
    auto copy = make<FreeSpins>();
    copy->wager = wager;
    copy->payLines = payLines;
    copy->spins = spins;
    copy->totalWinnings = totalWinnings;
    return copy;
}

FreeSpins* SlotsPlayer::getFreeSpins(int32_t specId) const
{
    const Ref<FreeSpins>* series = freeSpins.find(specId);
    return series ? series->get() : nullptr;
}

int32_t SlotsPlayer::getFreeSpinCount(int32_t specId) const
{
    const FreeSpins* series = getFreeSpins(specId);
    return series ? series->spins : 0;
}

Dictionary<int32_t, Ref<FreeSpins>> SlotsPlayer::cloneFreeSpinData() const
{
    Dictionary<int32_t, Ref<FreeSpins>> copy;
    for (const auto& [specId, series] : freeSpins) {
        if (series)
            copy[specId] = series->clone();
    }
    return copy;
}

void FreeSpins::describe(Describe<FreeSpins>& c)
{
    using T = FreeSpins;
    c.fields<&T::wager, &T::payLines, &T::spins, &T::totalWinnings>();
}

void SlotMachineState::describe(Describe<SlotMachineState>& c)
{
    c.alias("BJSlotMachineState"); // it has no data of its own
}

void SlotsPlayer::describe(Describe<SlotsPlayer>& c)
{
    using T = SlotsPlayer;
    c.fields<&T::lastSpinTime, &T::vipSpecId, &T::freeSpins, &T::socialSpins>();
    c.field<&T::themeState>().family("dataModel.slots").elseDeclared();
}

}
