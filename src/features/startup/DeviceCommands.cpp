#include "startup/DeviceCommands.h"
#include "accounts/Reauthorization.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "device/Alerts.h"
#include "device/NativeLog.h"
#include "device/Vibration.h"
#include "display/Display.h"
#include "display/Quad.h"
#include "games/GameMessages.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/GameSpecService.h"
#include "server/LoginModel.h"
#include "server/NetworkMonitorService.h"
#include "server/ServiceHub.h"
#include "server/StatsController.h"
#include "server/VersionModel.h"
#include "view/PopupManager.h"
#include "viewLayout/ILayoutDataModel.h"

namespace command::startup {

void HandleContextLostCommand::execute()
{
    constexpr int duration = 3000;
    const Size size = _display->stage().size();
    const Point middle{size.width / 2, size.height / 2};
    auto cover = make<display::Quad>(size.width, size.height, 0x000000);
    cover->setAlpha(0.9);
    _display->stage().addChild(cover);
    _activityIndicator->dispatch(true, middle);
    stay();
    timeout(duration, [this, cover, middle] {
        _activityIndicator->dispatch(false, middle);
        cover->removeFromParent(true);
        finish();
    });
}

void DisplayNativePopupCommand::execute(const dataModel::NativePopupContent& content)
{
    stay();
    listenOnce(*_show, &DisplayNativePopupCommand::finish); // the next message replaces this one
    std::vector<std::string> buttons{content.button1Text};
    if (!content.button2Text.empty())
        buttons.push_back(content.button2Text);
    _alerts->show(content.title, content.message, std::move(buttons), bind([this, content](int pressed) {
        const Callback<> next = pressed == 0 ? content.button1callback : content.button2Callback;
        finish();
        next();
    }));
}

void NativeLogCommand::execute(const std::string& text)
{
    _log->write("RNX: " + text);
}

void VibrateCommand::execute(int32_t milliseconds)
{
    _vibration->vibrate(milliseconds);
}

void LowMemoryCommand::execute(const std::string& freeBytes)
{
    const double bytes = readNumber(freeBytes), megabytes = bytes * 9.54e-7;
    _stats->event({"LowMemory", "DeviceWarning", "device", *_device}, toUint32(bytes));
    char text[64];
    std::snprintf(text, sizeof text, megabytes < 100 ? "%.1f" : "%.0f", megabytes);
    log(Level::WARNING, std::string("Low Memory Warning! - Mem: ") + text + " MB");
}

void PendingResetCommand::execute()
{
    if (!_player->inGame)
        _versions->pendingReset();
}

void ReloadClientCommand::execute()
{
    // Otherwise the player has asked for it, or has read a message about it.
    const bool isCutOff
        = _hub->processingUnauthorized() || _hub->areStopped() || _hub->isCovered() || !_network->networkAvailable();
    if (!_reauthorization->isUnderWay()) // the connection may get lost several times during one login
        mayStay() ? _hub->pauseAllServices() : _hub->stopAllServices();
    stay();
    listenOnce(*_reloadClient, &ReloadClientCommand::finish); // another reload takes over
    const bool isAtStart = _login->userId.empty() && _hub->isCovered(); // the login screen would ask whom the game knows
    if (!hasData() || isAtStart) {
        _networkError->dispatch(bind(&ReloadClientCommand::tryAgain));
        return;
    }
    listenOnce(*_reauthorized, [this, isCutOff] {
        if (_hub->isSameSession())
            return finish();
        const bool isInGame = !_mcp->isCurrentStateLobby();
        _returnToLobby->dispatch();
        if (isCutOff && isInGame && _mcp->isCurrentStateLobby()) // otherwise the player goes back to a tournament
            games::tellOfReturn(*_showPopup);
        _specService->loadGameSpecs(); // the server may have been restarted with other prices
        finish();
    });
    const bool hasPlayer = !_login->userId.empty();
    isCutOff ? _reauthorization->renew() : _reauthorization->begin();
    if (!hasPlayer) { // the login screen takes over
        _popups->clearAllPopups(); // the message about a new release has no button to close it
        finish();
    }
}

// Whoever plays without a social network stays if only the session has expired, or the line was away for a moment. But what a
// new day brings comes with a new lobby.
bool ReloadClientCommand::mayStay() const
{
    const bool isOwn = _login->sn() == model::LoginModel::SN_ZAZ || _login->sn() == model::LoginModel::SN_GUEST;
    const auto dayOf = [](double time) { return std::floor(time / util::TimeUtil::dayToMsec(1)); };
    const bool hasNews = _mcp->isCurrentStateLobby() && dayOf(_processes->serverNow().milliseconds) > dayOf(_stats->startTime);
    const bool isExpired = _hub->processingUnauthorized() && !_hub->areStopped() && !_hub->isGameStopped();
    return _hub->arePaused() || (isOwn && isExpired && !hasNews && !_hub->isCovered());
}

bool ReloadClientCommand::hasData() const
{
    return _specs->isReady() && _layoutData->initialDataBarrierHit();
}

// The missing data may have arrived while the message was open. The login that followed was stopped with all services, so start
// it again.
void ReloadClientCommand::tryAgain()
{
    if (hasData()) {
        _reauthorization->beginAtStart();
    } else {
        _hub->startAllServices();
        _initializeGame->dispatch();
        _initializeAssets->dispatch();
        // Neither waits for the data, so it was stopped as well.
        (_login->userId.empty() ? _networkLogin : _loadPlayer)->dispatch();
    }
    finish();
}

}
