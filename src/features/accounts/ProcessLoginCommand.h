#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

class Injector;

namespace device {
struct DeviceInfo;
}
namespace model {
class IEncryptedStorage;
class LoginModel;
class PreloaderProgressTracker;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct TrackWithKesIdSignal;
}
namespace service {
class IPlayerService;
class IProductStoreService;
class StatsController;
}

namespace command::login {

// Runs when a player has logged in, before the record is requested: resumes purchases, starts the statistics, and sends the
// link that opened the game.
class ProcessLoginCommand : public Command {
public:
    void execute();

private:
    void count() const;
    void tellLoss() const;
    void sendLink();

    Inject<Injector> _injector;
    InjectOptional<service::IProductStoreService> _store;
    Inject<service::IPlayerService> _player;
    Inject<service::StatsController> _stats;
    Inject<model::LoginModel> _login;
    Inject<model::IEncryptedStorage> _storage;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<device::DeviceInfo> _device;
    Inject<BaseSignal> _loginProcessed{"LoginProcessedSignal"};
    Inject<signals::TrackWithKesIdSignal> _trackLogin{"TrackLoginSignal"}, _trackInstall{"TrackInstallSignal"};
};

}
