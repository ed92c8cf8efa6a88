#include "Kernel.h"
#include "machines/BlackjackSlots.h"
#include "machines/HandBuiltMachines.h"
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"

namespace features {

void installMachines(Kernel& k)
{
    using namespace dataModel;
    {
        using namespace spec;
        k.classes.add<SlotMachineSpec, BJSlotMachineSpec, DungeonSlotMachineSpec, DesignedReelSet, GeneratedReelSet,
            SpinTypeReelSets, WeightedReelSet, WeightedReelSets, PaytableMatch>();
    }
    {
        using namespace slots;
        k.classes.add<MoneyPayout, WageConditionalMoneyPayout, FreeSpinPayout, SocialSpinPayout, MultiplierPayout,
            ProgressiveJackpotPayout, Bonus, PickBonusGame, CollectibleOnChancePayout, MultiPayout>();
        k.classes.add<SlotsWin, SlotsLoss, SlotsColumnCountWin, OriginalWindow, MultiplierFreeSpinsState, SpinResponseVariable>();
        k.classes.add<BJSlotsOutcome, BJSlotsWin, BJSlotsLoss, InfectedSpinOutcome, VorevClientState, DazeveriMachineState,
            RomanGloryMachineState, WildPairClientState>();
    }
    k.classes.add<data::betable::BJSlotsBetResponse>();
    k.classes.add<spec::SlotsSpec, spec::BonusGame, spec::BonusGameStage, spec::BonusGamePrize>();
    k.classes.add<bonus::BonusOutcome, bonus::PickBonusGameOutcome, bonus::PickGamePrize, bonus::BurgerBuilderOutcome,
        bonus::BurgerBuilderData>();
    using namespace slots::match;
    k.classes.add<LineMatch, LineMultiMatch, LineScatterMatch, SequenceMatch, ScatterMatch, BonusMatch, ColumnCountMatch,
        BlackjackMatch>();
}

}
