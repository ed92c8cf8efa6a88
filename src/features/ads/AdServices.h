#pragma once
#include "ads/AdNetwork.h"
#include "ads/AdServiceListener.h"

namespace model {
class ExperimentModel;
}

namespace service {

// Shows an ad that is due in the next moment that is good for it: never over a win, and not while the machine plays by itself.
class AppLovinAdService : public AdServiceListener {
public:
    void displayInterstitial() override;
    bool onSpin() override;
    bool onHand() override;
    bool onVideoPokerHand(int32_t won) override;
    bool onTableLeave() override;

protected:
    void postConstruct() override;

private:
    bool isReady() const;
    void heard(device::AdKind, device::AdDisplay);

    bool _displayed = false, _queued = false, _queuedForVideoPoker = false; // a queued one waits for its moment

    Inject<AdNetwork> _network;
    Inject<model::ExperimentModel> _experiments;
    InjectOptional<BaseSignal> _enableSpin{"EnableSpinSignal"};
};

// Within a web page, which has ads of its own: here they are only counted.
class WebAdService : public AdServiceListener {
public:
    void displayInterstitial() override;
    bool onSpin() override;
    bool onHand() override;

protected:
    void postConstruct() override;
    bool enabled() const override { return mayBeInterrupted(); }

private:
    bool _queued = false;
};

}
