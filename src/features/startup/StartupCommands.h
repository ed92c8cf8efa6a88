#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

namespace device {
struct DeviceInfo;
class Window;
}
namespace model {
class IEncryptedStorage;
class PlayerModel;
class PreloaderProgressTracker;
}
namespace resources {
class ResourceManager;
}
namespace service {
class GameSpecService;
class IAssetManifestService;
class IFriendService;
class ILayoutDataService;
class IPlayerService;
class ITranslationService;
class IViralService;
}
namespace sounds {
class ISoundManager;
}
namespace view {
class ViewLayerManager;
}

namespace command::startup {

// Creates the layers of the screen, then loads the startup data and the specs.
class InitializeGameCommand : public Command {
public:
    // Where the client runs: the start-up variable "client_environment".
    static constexpr const char *ENV_FB_CANVAS = "facebook_canvas", *ENV_GOOGLE = "google", *ENV_WEB = "web",
                                *ENV_MOBILE = "mobile", *ENV_DESKTOP = "desktop";
    void execute();

private:
    void logDevice() const;
    void startupDataLoaded();
    void specsLoaded();

    Inject<device::DeviceInfo> _device;
    Inject<device::Window> _window;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<BaseSignal> _startupDataLoaded{"StartupDataLoadedSignal"}, _gameSpecsLoaded{"GameSpecsLoadedSignal"},
        _initializeGame{"InitializeGameSignal"}, _initializeStartupData{"InitializeStartupDataSignal"},
        _initializeGameSpecs{"InitializeGameSpecsSignal"}, _complete{"InitializeGameCompleteSignal"};
};

class InitializeStartupDataCommand : public Command {
public:
    void execute();

private:
    Inject<service::GameSpecService> _specs;
};

class InitializeGameSpecsCommand : public Command {
public:
    void execute();

private:
    Inject<service::GameSpecService> _specs;
};

// Loads the texture sheets that nearly every screen uses, one per frame.
class PreloadMobileAssetsCommand : public Command {
public:
    void execute();

private:
    void load(const std::string& sheet);
    Inject<resources::ResourceManager> _resources;
};

// Loads everything that "InitializeGameAssetsSignal" stands for.
class StartMobileAssetInitCommand : public Command {
public:
    void execute() { _initializeAssets->dispatch(); }

private:
    Inject<BaseSignal> _initializeAssets{"InitializeGameAssetsSignal"};
};

class InitializeGameAssetsCommand : public Command {
public:
    void execute();

private:
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<service::IAssetManifestService> _manifests;
    Inject<service::ITranslationService> _translations;
    Inject<service::ILayoutDataService> _layouts;
    Inject<sounds::ISoundManager> _sounds;
    Inject<model::IEncryptedStorage> _storage;
};

// Applies the player's volume settings.
class InitializePlayerSettingsCommand : public Command {
public:
    void execute();

private:
    Inject<model::PlayerModel> _player;
    Inject<sounds::ISoundManager> _sounds;
    Inject<model::IEncryptedStorage> _storage;
};

class LoadPlayerCommand : public Command {
public:
    void execute();

private:
    Inject<service::IPlayerService> _player;
    Inject<service::IFriendService> _friends;
    InjectOptional<service::IViralService> _viral;
};

}
