#include "ads/RewardedVideo.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"

namespace service {

namespace {

constexpr double longestWait = 600; // seconds; after that the message about the chips must have been lost

}

int32_t videoQuota(model::IGameSpecs& specs)
{
    const int32_t quota = specs.settings().appLovinV4VCQuota;
    return quota == 0 ? dataModel::spec::GameSettings().appLovinV4VCQuota : quota;
}

void AppLovinV4VCService::postConstruct()
{
    _network->initialize();
    preload();
    listen((*_network)->display, &AppLovinV4VCService::displayed);
    listen((*_network)->loaded, &AppLovinV4VCService::loaded);
    listen((*_network)->rewarded, &AppLovinV4VCService::rewarded);
    if (_logout)
        listen(*_logout, &AppLovinV4VCService::leave);
    if (_granted)
        listen(*_granted, [this] { _waitsSince.reset(); });
}

void AppLovinV4VCService::leave()
{
    _user = NO_USER;
    _waitsSince.reset();
}

void AppLovinV4VCService::tellUser()
{
    if (_user != NO_USER)
        return;
    _user = _player->playerId;
    (*_network)->setUserName(_user);
}

void AppLovinV4VCService::preload()
{
    if (!std::exchange(_isLoading, true))
        (*_network)->preloadRewarded();
}

// If a video couldn't be loaded before, tries it again.
bool AppLovinV4VCService::isVideoAvailable(const std::string&)
{
    tellUser();
    const bool isReady = (*_network)->isRewardedReady();
    if (!isReady && !_closed)
        preload();
    return isReady;
}

bool AppLovinV4VCService::isGrantApproved() const
{
    return !_waitsSince || now() - *_waitsSince > longestWait;
}

void AppLovinV4VCService::displayVideo(const std::string& currency, Callback<> closed)
{
    if (!isVideoAvailable(currency))
        return;
    _closed = std::move(closed);
    (*_network)->showRewarded();
}

void AppLovinV4VCService::displayed(device::AdKind kind, device::AdDisplay display)
{
    if (kind != device::AdKind::Rewarded)
        return;
    if (display == device::AdDisplay::Displayed) {
        _stats->event({"AppLovin", "rewardedVideo", "displayed"});
        log(Level::MESSAGE, "AppLovin video displayed");
    } else if (const Callback<> closed = std::exchange(_closed, {})) {
        tellUser();
        preload();
        closed();
    }
}

void AppLovinV4VCService::loaded(device::AdKind kind, bool isLoaded, int code, bool hadNothing)
{
    if (kind != device::AdKind::Rewarded)
        return;
    _isLoading = false;
    if (isLoaded)
        return log(Level::TRACE, "AppLovin - ad Loaded!");
    log(Level::TRACE, "AppLovin - error code ( " + std::to_string(code) + " )!");
    log(Level::TRACE, hadNothing ? "AppLovin - could not load add!" : "AppLovin - load failed!");
}

void AppLovinV4VCService::rewarded(device::Reward reward, const std::string&, double amount, int code)
{
    using device::Reward;
    switch (reward) {
    case Reward::Accepted:
        return accept(amount);
    case Reward::OverQuota:
        return log(Level::WARNING, "AppLovin - user over quota.");
    case Reward::Rejected:
        return log(Level::ERROR, "AppLovin - Reward Rejected!");
    case Reward::Declined:
        preload();
        return log(Level::MESSAGE, "AppLovin - User Decline To View Ad, reloading video.");
    case Reward::Failed:
        return log(Level::ERROR, "AppLovin - error code: " + std::to_string(code));
    }
}

void AppLovinV4VCService::accept(double amount)
{
    log(Level::MESSAGE, "AppLovin video validated by SDK");
    _stats->event({"AppLovin", "rewardedVideo", "awarded"}, toUint32(amount));
    auto& watched = _player->lastWatchedApplovin;
    watched.push_back({epochNow()});
    const size_t quota = size_t(std::max(0, videoQuota(*_specs)));
    while (watched.size() > quota)
        watched.erase(watched.begin());
    _waitsSince = now();
    constexpr double untilPaid = 1; // seconds
    later(untilPaid, [this] { _players->checkPlayerEvents(); });
}

}
