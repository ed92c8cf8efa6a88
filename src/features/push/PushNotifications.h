#pragma once
#include "device/Push.h"
#include "records/BaseSpec.h"
#include "server/BaseService.h"

class Time;

namespace dataModel::spec {

// A notification that the server may send.
struct PushNotificationSpec : BaseSpec {
    std::string title, message, sound;
    int32_t badgeCounter = 0, ttlSecs = 0;
    static void describe(Describe<PushNotificationSpec>&);
};

}

namespace service {

// Notifications that reach the player while the game is closed.
class IPushNotificationService {
public:
    virtual ~IPushNotificationService() = default;
    virtual void start() = 0; // after each login
    virtual std::string identifier() const = 0; // name of the delivery service, for the statistics
};

// The number on the game's icon. This base class is for devices that show none.
class ILocalNotificationService {
public:
    virtual ~ILocalNotificationService() = default;
    virtual int32_t iconBadgeCount() const { return 0; }
    virtual void setIconBadgeCount(int32_t) { }
};

// Tells the game server the address of this device for notifications.
class DeviceIdService : public BaseService {
public:
    void send(const std::string& registrationId);

private:
    Inject<Time> _time;
};

// Registers this device with the delivery service. If a notification opens the game, DeepLinks counts it.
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
