#include "Kernel.h"
#include "core/ErrorManager.h"
#include "doors/Device.h"
#include "records/Experiment.h"
#include "records/GameSettings.h"
#include "records/MessagePopupContent.h"
#include "records/PendingReward.h"
#include "records/Response.h"
#include "records/SharedSpecs.h"
#include "server/CookieModel.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecService.h"
#include "server/GameSpecs.h"
#include "server/IsInteractive.h"
#include "server/LoginModel.h"
#include "server/NetworkMonitorService.h"
#include "server/PlayerEventModel.h"
#include "server/ServerUrlBuilder.h"
#include "server/ServiceHub.h"
#include "server/StartupData.h"
#include "server/StatsController.h"
#include "server/VersionModel.h"

namespace features {

void installServer(Kernel& k)
{
    using namespace service;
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
    using DisplayNativeNetworkErrorPopupCommand = CallCommand<&NetworkMonitorService::showError>;
    k.commands.map<signals::DisplayNativeNetworkErrorPopupSignal, DisplayNativeNetworkErrorPopupCommand>();
    k.injector.bind<IStatsController, StatsController>();
    k.injector.singleton<signals::DisplayMessagePopupSignal>();
    k.injector.singleton<signals::DisplayNativePopupCommandSignal>();
    k.injector.singleton<signals::NativeLogSignal>();

    for (const char* name : {"StopProcessingActions", "ReloadClientSignal", "ReauthSuccessSignal", "LoginSuccessSignal",
             "LogoutSignal", "GameInteractiveSignal", "InitialDataBarrier", "PendingResetSignal", "ProcessPlayerEventsSignal",
             "MapViralServiceSignal", "StartupDataLoadedSignal", "GameSpecsLoadedSignal"})
        k.injector.singleton<BaseSignal>(name);
}

}
