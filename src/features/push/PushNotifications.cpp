#include "push/PushNotifications.h"
#include "Kernel.h"
#include "reflect/Describe.h"
#include "server/ServiceHub.h"
#include "time/Time.h"

void dataModel::spec::PushNotificationSpec::describe(Describe<PushNotificationSpec>& c)
{
    using T = PushNotificationSpec;
    c.base<BaseSpec>();
    c.fields<&T::title, &T::message, &T::badgeCounter, &T::sound, &T::ttlSecs>();
}

namespace service {

void DeviceIdService::send(const std::string& registrationId)
{
    if (hub->userId().empty()) // the next login sends it
        return;
    const int hoursWest = -_time->zoneMinutes({_time->epochMilliseconds()}) / 60;
    post("common/gcmDeviceID", {{"deviceId", registrationId}, {"timeZoneOffset", hoursWest}}, {.mayFail = true});
}

void GCMPushNotificationService::postConstruct()
{
    listen(_push->registered, [this](const std::string& id) { _server->send(id); });
}

void GCMPushNotificationService::start()
{
    constexpr std::string_view known = "registrationID:";
    const std::string answer = _push->registerDevice(*_sender);
    if (answer.find(known) != answer.npos)
        _server->send(answer.substr(answer.find(':') + 1));
}

}

namespace features {

void installPush(Kernel& k)
{
    k.classes.add<dataModel::spec::PushNotificationSpec>();
    k.injector.singleton<service::DeviceIdService>();
    k.injector.bind<service::IPushNotificationService, service::GCMPushNotificationService>();
    using StartPushNotificationsCommand = CallCommand<&service::IPushNotificationService::start>;
    k.commands.map<BaseSignal, StartPushNotificationsCommand>("LoginSuccessSignal");
}

}
