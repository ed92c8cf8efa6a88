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

void FreeSpins::describe(Describe<FreeSpins>& c)
{
    using T = FreeSpins;
    c.fields<&T::wager, &T::payLines, &T::spins, &T::totalWinnings>();
}

void SlotMachineState::describe(Describe<SlotMachineState>&) { }

void SlotsPlayer::describe(Describe<SlotsPlayer>& c)
{
    using T = SlotsPlayer;
    c.fields<&T::lastSpinTime, &T::vipSpecId, &T::freeSpins, &T::socialSpins>();
    c.field<&T::themeState>().family("dataModel.slots").elseDeclared();
}

}
