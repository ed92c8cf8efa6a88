#include "machines/install.h"
#include "Kernel.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"

void dataModel::installMachines(Kernel& k)
{
    {
        using namespace spec;
        k.classes.add<SlotMachineSpec, DesignedReelSet, GeneratedReelSet, SpinTypeReelSets, WeightedReelSet, WeightedReelSets>();
    }
    {
        using namespace slots;
        k.classes.add<MoneyPayout, WageConditionalMoneyPayout, FreeSpinPayout, SocialSpinPayout, MultiplierPayout,
            ProgressiveJackpotPayout, Bonus, CollectibleOnChancePayout, MultiPayout>();
        k.classes.add<SlotsWin, SlotsLoss, SlotsColumnCountWin, OriginalWindow, MultiplierFreeSpinsState, SpinResponseVariable>();
    }
    using namespace slots::match;
    k.classes.add<LineMatch, LineMultiMatch, LineScatterMatch, SequenceMatch, ScatterMatch, BonusMatch, ColumnCountMatch>();
}
