#include "startup/StartupCommands.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "device/DeviceInfo.h"
#include "device/Window.h"
#include "doors/Accounts.h"
#include "doors/Friends.h"
#include "doors/Languages.h"
#include "doors/Sharing.h"
#include "player/PlayerModel.h"
#include "resources/IAssetManifestService.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "server/EncryptedStorage.h"
#include "server/GameSpecService.h"
#include "sounds/ISoundManager.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataService.h"

namespace command::startup {

void InitializeGameCommand::execute()
{
    log(Level::DEBUG, "InitializeGameCommand::execute()");
    _preloader->incrementProgress();
    logDevice();
    using view::Layer;
    for (const char* layer : {Layer::GAME, Layer::HUD, Layer::OVERLAY, Layer::POPUP, Layer::FLOATER}) {
        if (!_layers->hasLayer(layer)) // they exist already if the start is repeated
            _layers->addLayer(layer);
    }
    stay();
    listenOnce(*_initializeGame, &InitializeGameCommand::finish); // another attempt takes over
    listenOnce(*_startupDataLoaded, &InitializeGameCommand::startupDataLoaded);
    _initializeStartupData->dispatch();
}

void InitializeGameCommand::logDevice() const
{
    const std::string gpu = _window->gpu();
    log(Level::MESSAGE,
        "*** " + _device->runtime + "; Debug Version: false; OS: " + _device->system + "; 3D Mode: " + gpu
            + "; 3D Profile: OpenGL ES 3; Build Type: RELEASE BUILD ***");
}

void InitializeGameCommand::startupDataLoaded()
{
    _preloader->incrementProgress();
    listenOnce(*_gameSpecsLoaded, &InitializeGameCommand::specsLoaded);
    _initializeGameSpecs->dispatch();
}

void InitializeGameCommand::specsLoaded()
{
    _preloader->incrementProgress();
    _complete->dispatch();
    finish();
}

void InitializeStartupDataCommand::execute()
{
    log(Level::DEBUG, "InitializeStartupDataCommand::execute()");
    _specs->loadStartupData();
}

void InitializeGameSpecsCommand::execute()
{
    log(Level::DEBUG, "InitializeGameSpecsCommand::execute()");
    _specs->loadGameSpecs();
}

void PreloadMobileAssetsCommand::execute()
{
    stay();
    int frames = 0;
    for (const std::string sheet : {"Common", "ComboSheet1", "SlotsCommon", "LobbyMain", "VIPSheet"})
        afterFrames(++frames, [this, sheet] { load("images2/" + sheet); });
    afterFrames(frames, &PreloadMobileAssetsCommand::finish);
}

void PreloadMobileAssetsCommand::load(const std::string& sheet)
{
    _resources->loadResource<resources::resourceTypes::TextureAtlasResource>({sheet + ".webp", sheet + ".json"}).keep();
}

void InitializeGameAssetsCommand::execute()
{
    log(Level::DEBUG, "InitializeGameAssetsCommand::execute()");
    _preloader->incrementProgress();
    if (_storage->getInt(model::LocalStorage::MUTED_KEY))
        _sounds->setSoundVolume(0); // until the player's settings are known
    _manifests->loadAssetManifest();
    _translations->loadTranslations();
    _layouts->loadLayoutData();
}

void InitializePlayerSettingsCommand::execute()
{
    if (const auto& settings = _player->settings) {
        _sounds->setSoundVolume(settings->soundVolume);
        _sounds->setMusicVolume(settings->musicVolume);
        _storage->setInt(model::LocalStorage::MUTED_KEY, settings->musicVolume == 0);
    }
}

void LoadPlayerCommand::execute()
{
    log(Level::DEBUG, "LoadPlayerCommand::execute()");
    constexpr int secondsBetweenRequests = 60;
    _player->updatePlayerData(true);
    _friends->getFriends();
    if (_viral)
        _viral->setCheckAppRequestInterval(secondsBetweenRequests);
}

}
