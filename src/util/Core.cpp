#include "Kernel.h"
#include "command/action/ActionCommands.h"
#include "dataModel/BaseGameData.h"
#include "model/FSMLoggerModel.h"
#include "model/PreloaderProgressTracker.h"
#include "model/ProgressTrackerModel.h"
#include "processes/ProcessManager.h"
#include "signals/GameSignals.h"
#include "util/FPSTracker.h"
#include "util/Forward.h"
#include "util/SlotsUtil.h"

void util::installCore(Kernel& k)
{
    k.classes.add<dataModel::BaseGameData, dataModel::SeatSummary, dataModel::PlayerIdentity, dataModel::TablePlayer>();

    k.injector.singleton<processes::ProcessManager>();
    k.injector.singleton<FPSTracker>();
    k.injector.singleton<SlotsUtil>();
    k.injector.singleton<model::ConsoleModel>();
    k.injector.singleton<model::FSMLoggerModel>();
    k.injector.singleton<model::PreloaderProgressTracker>();
    k.injector.singleton<model::ProgressTrackerModel>();
    k.injector.singleton<model::ActionModel>();

    k.commands.map<BaseSignal, command::action::ProcessActionCommand>("ProcessNextActionSignal");
    k.commands.map<signals::ActionCommandSignal, command::action::DefaultActionCommand>(model::ActionModel::DEFAULT_ACTION_ID);
}
