#include "Kernel.h"
#include "reels/DropReel.h"
#include "reels/MultipleDrumReel.h"
#include "reels/SymbolStreakPlayer.h"

namespace features {

void installReels(Kernel& k)
{
    using namespace dataModel::scriptEngine;
    k.classes.add<ScriptEngine, SERule>();
    k.classes.add<SEEvent, SESymbolHitEvent, SESymbolStoppedEvent, SEReelStoppedEvent, SEReelsStartedEvent,
        SEAllReelsStoppedEvent, SEAllReelsStoppedWin>();
    k.classes.add<SECondition, SETrueCondition, SEReelSetCondition, SESymbolAtCondition, SEPairCheckCondition,
        SEPairNotMatchedCondition>();
    k.classes.add<SEAction, SEPlaySoundAction, SEPlayMusicAction, SEPlayAnimationAction, SEAnimateSymbolAction,
        SEAnimateVisibleSymbolByNameAction, SEInstantiateSymbolAction, SEInstantiateStyleAction, SEHideAllSymbolsOnReelAction>();
    k.classes.add<SEReplaceVisibleSymbolAction, SESetContextValueAction, SEModifyControlAction, SEKeepReelsSpinningAction,
        SELetReelsStopAction, SEFinishAction>();

    k.classes.add<util::DrumReel, util::MultipleDrumReel, util::DropReel>();
    k.classes.add<dataModel::SymbolStreakPlayer, dataModel::SymbolStreakData>();
    for (const char* signal : {"SlotsReelsStarted", "SlotsReelStopped", "SlotsReelsStopped"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<signals::SlotsSymbolStoppedSignal>("SlotsSymbolStopped");
    k.injector.singleton<signals::SlotsSymbolMatchedSignal>("SlotsSymbolMatched");
    k.injector.singleton<signals::SlotsAnticipationSignal>("SlotsAnticipation");
    k.injector.singleton<signals::SlotsFakeAnticipationSignal>("SlotsFakeAnticipation");
}

}
