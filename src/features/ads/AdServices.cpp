#include "ads/AdServices.h"
#include "base/Log.h"
#include "doors/ResponsibleGaming.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"

namespace service {

bool AdNetwork::initialize()
{
    if (std::exchange(_isInitialized, true))
        return false;
    _ads->start(*_key);
    return true;
}

// AppLovinAdService

void AppLovinAdService::postConstruct()
{
    AdServiceListener::postConstruct();
    if (_network->initialize())
        log(Level::DEBUG, "ApplovinAdService Initialization");
    listen((*_network)->display, &AppLovinAdService::heard);
    listen(videoPokerHandSignal, &AppLovinAdService::onVideoPokerHand);
    listen(leaveSinglePlayerGameSignal, &AppLovinAdService::onTableLeave);
}

bool AppLovinAdService::isReady() const
{
    const bool isOn = _experiments->variant(enums::ActiveExperiments::APPLOVIN_SHOW_ADS) == "v1";
    log(Level::DEBUG, std::string("Applovin experiment: ") + (isOn ? "true" : "false"));
    return isOn && !_displayed && !_login->isLeaving && !_login->userId.empty() && !inFreeSpins && !inSocialSpins
        && !(_playingTime && _playingTime->isOver());
}

void AppLovinAdService::displayInterstitial()
{
    constexpr double untilSpin = 1; // seconds
    if (!isReady())
        return;
    (*_network)->showInterstitial();
    _displayed = true;
    adEventSignal.dispatch(true);
    if (_queued && _enableSpin)
        later(untilSpin, [this] { _enableSpin->dispatch(); });
    log(Level::DEBUG, "AppLovinAdService Display Ad");
}

bool AppLovinAdService::onTableLeave()
{
    const bool isDue = AdServiceListener::onTableLeave();
    if (isDue)
        displayInterstitial();
    return isDue;
}

bool AppLovinAdService::onVideoPokerHand(double won)
{
    const bool isDue = AdServiceListener::onVideoPokerHand(won);
    _queuedForVideoPoker |= isDue;
    if (_queuedForVideoPoker && won == 0) {
        _queuedForVideoPoker = false;
        (*_network)->showInterstitial();
    }
    return isDue;
}

void AppLovinAdService::heard(device::AdKind kind, device::AdDisplay display)
{
    if (kind != device::AdKind::Interstitial)
        return;
    _queued = false;
    _displayed = display == device::AdDisplay::Displayed;
    adEventSignal.dispatch(_displayed);
}

// WebAdService

void WebAdService::postConstruct()
{
    AdServiceListener::postConstruct();
    listen(leaveSinglePlayerGameSignal, &WebAdService::onTableLeave);
}

void WebAdService::displayInterstitial()
{
    if (!inFreeSpins && !inSocialSpins)
        _queued = false;
}

}
