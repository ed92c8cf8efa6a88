#include "doors/Ads.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

namespace {

// Tells the ad service what a slot machine is doing, and stops automatic spins when an ad appears.
class AdBreaks : public MachinePart {
public:
    explicit AdBreaks(SlotMachineMediator& machine)
        : MachinePart(machine)
    {
    }

    void setUp() override
    {
        listen(_ads->adEventSignal, [this](bool isShown) {
            if (isShown)
                machine().stopAutoSpins();
        });
        _lastAds->loadInterstitial();
    }
    void turnsTo(SpinKind kind) override
    {
        _ads->inFreeSpins = kind == SpinKind::Free;
        _ads->inSocialSpins = kind == SpinKind::Social;
    }

private:
    void disposing() override
    {
        turnsTo(SpinKind::Bet);
        _lastAds->displayInterstitial();
        MachinePart::disposing();
    }

    Inject<service::IAdService> _ads;
    Inject<service::IMoPubService> _lastAds;
};

}

}

namespace features {

void installAdBreaks(Injector& injector)
{
    mediator::addMachinePart<mediator::AdBreaks>(injector);
}

}
