#include "doors/Ads.h"
#include "slots/machine/MachinePart.h"
#include "slots/machine/SlotsBets.h"

namespace mediator {

namespace {

// Tells who shows ads what a slot machine is doing, and stops the spins that follow by themselves while one covers it.
class AdBreaks : public MachinePart {
public:
    explicit AdBreaks(SlotsTemplateMediator& machine)
        : MachinePart(machine)
    {
        for (const char* state : {"free_spins_intro", "free_spins_spin"})
            onEnter(state, [this] { play(true, false); });
        onEnter("social_spins_spin", [this] { play(false, true); });
        for (const char* state : {"idle", "bet_spin", "show_paylines", "continue_auto_spins"})
            onEnter(state, [this] { play(false, false); });
    }

    void setUp() override
    {
        listen(_ads->adEventSignal, [this](bool isShown) {
            if (isShown && _machine.bets().isAutoSpinning())
                _machine.bets().killAutoSpin();
        });
        _lastAds->loadInterstitial();
    }

private:
    void play(bool inFreeSpins, bool inSocialSpins)
    {
        _ads->inFreeSpins = inFreeSpins;
        _ads->inSocialSpins = inSocialSpins;
    }
    void disposing() override
    {
        play(false, false);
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
