#include "Kernel.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"

namespace features {

void installMachines(Kernel& k)
{
    using namespace dataModel;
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
    k.classes.add<bonus::BonusOutcome>();
    using namespace slots::match;
    k.classes.add<LineMatch, LineMultiMatch, LineScatterMatch, SequenceMatch, ScatterMatch, BonusMatch, ColumnCountMatch>();
}

}
