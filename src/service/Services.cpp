#include "Kernel.h"
#include "dataModel/MessagePopupContent.h"
#include "dataModel/Response.h"
#include "model/IsInteractive.h"
#include "model/LoginModel.h"
#include "model/PlayerEventModel.h"
#include "model/VersionModel.h"
#include "service/Forward.h"
#include "service/ServerUrlBuilder.h"
#include "service/ServiceHub.h"
#include "util/ErrorManager.h"

void service::installServices(Kernel& k)
{
    k.classes.add<dataModel::Response, dataModel::LeaveResponse, dataModel::event::playerEvents::PlayerEvent>();

    k.injector.singleton<model::IsInteractive>();
    k.injector.singleton<model::LoginModel>();
    k.injector.singleton<model::PlayerEventModel>();
    k.injector.singleton<model::VersionModel>();
    k.injector.singleton<util::ErrorManager>();
    k.injector.singleton<ServerUrlBuilder>();
    k.injector.singleton<ServiceHub>();
    k.injector.singleton<signals::DisplayMessagePopupSignal>();

    for (const char* name : {"StopProcessingActions", "ReloadClientSignal", "ReauthSuccessSignal", "LoginSuccessSignal",
             "LogoutSignal", "GameInteractiveSignal", "InitialDataBarrier", "PendingResetSignal", "ProcessPlayerEventsSignal",
             "MapViralServiceSignal"})
        k.injector.singleton<BaseSignal>(name);
}
