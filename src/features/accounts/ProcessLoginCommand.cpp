#include "accounts/ProcessLoginCommand.h"
#include "accounts/SessionService.h"
#include "base/Log.h"
#include "core/DeviceProfile.h"
#include "core/PreloaderProgressTracker.h"
#include "device/DeviceInfo.h"
#include "doors/Accounts.h"
#include "doors/Store.h"
#include "doors/Tracking.h"
#include "records/MessagePopupContent.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/StatsController.h"
#include "texts/Translation.h"
#include "wiring/Injector.h"

namespace command::login {

void ProcessLoginCommand::execute()
{
    const std::string userId = _login->userId;

    if (_store)
        _store->checkPendingPurchases();
    _loginProcessed->dispatch();
    _stats->startReports();
    _preloader->incrementProgress();
    _stats->reached(service::StatsController::LOAD_FUNNEL_LOGIN);
    _trackLogin->dispatch(userId);
    _injector->value(userId, "userId");
    count();
    if (_storage->takeLoss())
        tellLoss();
    stay();
    later(0, &ProcessLoginCommand::sendLink); // if this login has renewed a session, the services start only now
}

// The link is sent with the first login only.
void ProcessLoginCommand::sendLink()
{
    const std::string link = service::startText(*_injector, "appLinkData"),
                      signature = service::startText(*_injector, "appLinkSignature");
    _injector->value("", "appLinkData");
    _injector->value("", "appLinkSignature");
    _player->appLink(link, signature);
    finish();
}

// Without storage on this device, the account is lost when the game ends. Tell the player early.
void ProcessLoginCommand::tellLoss() const
{
    using util::i18n::Translation;
    _showPopup->tell({.title = Translation::get("UI", "storageLost_1"),
        .message = Translation::get("UI", "storageLost_2"),
        .persist = true}); // stays open while the lobby loads
}

void ProcessLoginCommand::count() const
{
    const std::string &userId = _login->userId, width = std::to_string(_device->screen.width),
                      height = std::to_string(_device->screen.height);
    const util::DeviceProfile* profile = util::DeviceProfile::current;
    const std::string profileName(profile ? profile->name : "");
    _stats->event(service::StatsController::SCREEN_DIMENSIONS.withLabel(width + "x" + height));
    _stats->event(service::StatsController::DEVICE_PROFILE.withLabel(profileName));
    log(Level::DEBUG, "Screen Dimensions // X: " + width + "Y: " + height);
    log(Level::DEBUG, "Using Device Profile: " + profileName);

    if (_device->isNewInstall)
        _trackInstall->dispatch(userId);
    if (!_storage->hasKey(model::LocalStorage::ONE_TIME_STAT_KEY)) {
        _stats->event({"User", "app_start", userId});
        _storage->setString(model::LocalStorage::ONE_TIME_STAT_KEY, userId);
        _login->firstLoad = true;
    }
    if (const std::string device = service::startText(*_injector, "deviceString"); !device.empty())
        _stats->event({"UserAgent", "client", "device", device});
}

}
