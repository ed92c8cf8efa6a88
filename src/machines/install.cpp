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
        k.classes.add<SlotMachineSpec, BJSlotMachineSpec, DungeonSlotMachineSpec, PaytableMatch>();
        k.classes.add<DesignedReelSet, GeneratedReelSet, SpinTypeReelSets, WeightedReelSet, WeightedReelStripDefinition,
            WeightedReelSets, WeightedReelElement>();
    }
    {
        using namespace slots;
        k.classes.add<MoneyPayout, WageConditionalMoneyPayout, FreeSpinPayout, SocialSpinPayout, MultiplierPayout,
            ProgressiveJackpotPayout, Bonus, PickBonusGame, CollectibleOnChancePayout, MultiPayout>();
        k.classes.add<SlotMachineState, SlotsWin, SlotsLoss, SlotsColumnCountWin, OriginalWindow, MultiplierFreeSpinsState,
            SpinResponseVariable>();
        k.classes.add<BJSlotsOutcome, BJSlotsWin, BJSlotsLoss, InfectedSpinOutcome, VorevClientState, DazeveriMachineState,
            RomanGloryMachineState, WildPairClientState>();
    }
    k.classes.add<data::betable::SlotsBetResponse, data::betable::BJSlotsBetResponse, data::betable::SlotsOutcome,
        data::betable::SlotsWinData>();
    k.classes.add<spec::SlotsSpec, spec::BonusGame, spec::BonusGameStage, spec::BonusGamePrize>();
    k.classes.add<bonus::BonusOutcome, bonus::PickBonusGameOutcome, bonus::PickGamePrize, bonus::BurgerBuilderOutcome,
        bonus::BurgerBuilderData>();
    using namespace slots::match;
    k.classes.add<LineMatch, LineMultiMatch, LineScatterMatch, SequenceMatch, ScatterMatch, BonusMatch, ColumnCountMatch,
        BlackjackMatch>();
}

}
