#pragma once
#include "device/Push.h"
#include "records/BaseSpec.h"
#include "server/BaseService.h"

class Time;

namespace dataModel::spec {

// A notice that the server may send.
struct PushNotificationSpec : BaseSpec {
    std::string title, message, sound;
    int32_t badgeCounter = 0, ttlSecs = 0;
    static void describe(Describe<PushNotificationSpec>&);
};

}

namespace service {

// Notices that reach the player while the game is closed.
class IPushNotificationService {
public:
    virtual ~IPushNotificationService() = default;
    virtual void start() = 0; // with each login
    virtual std::string identifier() const = 0; // of the way that they take
};

// Tells the game server where notices reach this device.
class DeviceIdService : public BaseService {
public:
    void send(const std::string& registrationId);

private:
    Inject<Time> _time;
};

// Who opened the game by a notice is counted where the game is started.
class GCMPushNotificationService : public Scoped, public IPushNotificationService {
public:
    void start() override;
    std::string identifier() const override { return "google_play"; }

protected:
    void postConstruct() override;

private:
    Inject<device::Push> _push;
    Inject<DeviceIdService> _server;
    InjectOptional<std::string> _sender{"GCMSenderId"};
};

}
