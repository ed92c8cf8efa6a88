#pragma once
#include "ads/AdNetwork.h"
#include "ads/AdServiceListener.h"

namespace model {
class ExperimentModel;
class IPlayingTime;
class LoginModel;
}

namespace service {

// Shows the ads of the network.
class AppLovinAdService : public AdServiceListener {
public:
    void displayInterstitial() override;
    bool onVideoPokerHand(double won) override;
    bool onTableLeave() override;

protected:
    void postConstruct() override;

private:
    bool isReady() const;
    void heard(device::AdKind, device::AdDisplay);

    bool _displayed = false, _queuedForVideoPoker = false;

    Inject<AdNetwork> _network;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::LoginModel> _login;
    InjectOptional<model::IPlayingTime> _playingTime;
    InjectOptional<BaseSignal> _enableSpin{"EnableSpinSignal"};
};

// For builds within a web page. The page has ads of its own, so this service only counts.
class WebAdService : public AdServiceListener {
public:
    void displayInterstitial() override;

protected:
    void postConstruct() override;
    bool enabled() const override { return mayBeInterrupted(); }
};

}
