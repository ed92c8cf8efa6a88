#include "Kernel.h"
#include "command/DisplayNativeNetworkErrorPopupCommand.h"
#include "dataModel/MessagePopupContent.h"
#include "dataModel/Response.h"
#include "dataModel/StartupData.h"
#include "dataModel/spec/Experiment.h"
#include "dataModel/spec/GameSettings.h"
#include "dataModel/spec/SharedSpecs.h"
#include "model/CookieModel.h"
#include "model/ExperimentModel.h"
#include "model/GameSpecs.h"
#include "model/IsInteractive.h"
#include "model/LoginModel.h"
#include "model/PlayerEventModel.h"
#include "model/VersionModel.h"
#include "service/Forward.h"
#include "service/GameSpecService.h"
#include "service/ServerUrlBuilder.h"
#include "service/ServiceHub.h"
#include "service/StatsController.h"
#include "util/ErrorManager.h"

void service::installServices(Kernel& k)
{
    k.classes.add<dataModel::Response, dataModel::LeaveResponse, dataModel::event::playerEvents::PlayerEvent>();
    k.classes.add<dataModel::StartupData, dataModel::Extras, dataModel::spec::GameSettings>();
    k.classes.add<dataModel::spec::RewardSetSpec, dataModel::spec::Theme, dataModel::spec::EmailCampaignSpec,
        dataModel::spec::Experiment>();

    k.injector.singleton<model::IsInteractive>();
    k.injector.singleton<model::LoginModel>();
    k.injector.singleton<model::PlayerEventModel>();
    k.injector.bind<model::ICookieModel, model::NullCookieModel>();
    k.injector.singleton<model::ExperimentModel>();
    k.injector.singleton<model::VersionModel>();
    k.injector.singleton<util::ErrorManager>();
    k.injector.singleton<ServerUrlBuilder>();
    k.injector.singleton<ServiceHub>();
    k.injector.bind<model::IGameSpecs, model::GameSpecs>();
    k.injector.singleton<GameSpecService>();
    k.injector.singleton<NetworkMonitorService>();
    k.injector.bind<IStatsController, StatsController>();
    k.injector.singleton<signals::DisplayMessagePopupSignal>();

    for (const char* name : {"StopProcessingActions", "ReloadClientSignal", "ReauthSuccessSignal", "LoginSuccessSignal",
             "LogoutSignal", "GameInteractiveSignal", "InitialDataBarrier", "PendingResetSignal", "ProcessPlayerEventsSignal",
             "MapViralServiceSignal", "StartupDataLoadedSignal", "GameSpecsLoadedSignal"})
        k.injector.singleton<BaseSignal>(name);

    k.commands.map<signals::DisplayNativeNetworkErrorPopupSignal, command::DisplayNativeNetworkErrorPopupCommand>(
        "DisplayNativeNetworkErrorPopupSignal");
}
