#include "Kernel.h"
#include "ads/AdServices.h"
#include "ads/OfferWalls.h"
#include "ads/RewardedVideo.h"

namespace features {

void installAdBreaks(Injector&);

namespace {

// The first film loads while the player looks around, and from then on his ways to and from all games count for the breaks.
class BeginAdsCommand : public Command {
public:
    void execute() { }

private:
    Inject<service::IAdService> _ads;
    Inject<service::IV4VCService> _videos;
};

template <class I, class T> void offer(Injector& injector, bool isOffered)
{
    if (isOffered)
        injector.bind<I, T>();
    else
        injector.singleton<I>();
}

}

// A game without the keys of the networks in its configuration has none of this.
void installAds(Kernel& k)
{
    using namespace service;
    const bool hasAds = k.injector.has<std::string>("appLovinSdkKey");
    k.injector.singleton<AdCounters>();
    k.injector.singleton<AdNetwork>();
    k.injector.singleton<IMoPubService>();
    offer<IAdService, AppLovinAdService>(k.injector, hasAds);
    offer<IV4VCService, AppLovinV4VCService>(k.injector, hasAds);
    k.injector.singleton<IHostPage>();
    if (k.injector.has<std::string>("trialpayWebAccount"))
        k.injector.bind<IOfferWallService, WebTrialpayService>();
    else
        offer<IOfferWallService, NativeTrialpayService>(k.injector, k.injector.has<std::string>("trialpayCoinsTouchpointName"));
    k.commands.map<BaseSignal, BeginAdsCommand>("GameInteractiveSignal");
    installAdBreaks(k.injector);
}

}
