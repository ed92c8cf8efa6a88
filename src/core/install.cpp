#include "core/install.h"
#include "Kernel.h"
#include "core/FPSTracker.h"
#include "core/PreloaderProgressTracker.h"
#include "core/ProcessManager.h"
#include "core/ProgressTrackerModel.h"
#include "doors/GameSignals.h"
#include "games/ActionCommands.h"
#include "games/BaseGameData.h"
#include "games/FSMLoggerModel.h"
#include "games/SlotsUtil.h"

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
