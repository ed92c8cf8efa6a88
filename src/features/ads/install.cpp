#include "Kernel.h"
#include "ads/AdServices.h"
#include "ads/OfferWalls.h"
#include "ads/RewardedVideo.h"

namespace features {

void installAdBreaks(Injector&);

namespace {

// Creates the ad services as soon as the game can be played: they load the first video and start to count.
class BeginAdsCommand : public Command {
public:
    void execute() { }

private:
    Inject<service::IAdService> _ads;
    Inject<service::IV4VCService> _videos;
};

template <class I, class T, class Null> void offer(Injector& injector, bool isOffered)
{
    if (isOffered)
        injector.bind<I, T>();
    else
        injector.bind<I, Null>();
}

}

// Without the keys of the networks in the configuration, the game has no ads.
void installAds(Kernel& k)
{
    using namespace service;
    const bool hasAds = k.injector.has<std::string>("appLovinSdkKey");
    k.injector.singleton<AdCounters>();
    k.injector.singleton<AdNetwork>();
    k.injector.bind<IMoPubService, NullMoPubService>();
    offer<IAdService, AppLovinAdService, NullAdService>(k.injector, hasAds);
    offer<IV4VCService, AppLovinV4VCService, NullV4VCService>(k.injector, hasAds);
    k.injector.bind<IHostPage, NullHostPage>();
    k.injector.singleton<util::JSConsole>();
    if (k.injector.has<std::string>("trialpayWebAccount"))
        k.injector.bind<IOfferWallService, WebTrialpayService>();
    else
        offer<IOfferWallService, NativeTrialpayService, NullTrialpayService>(
            k.injector, k.injector.has<std::string>("trialpayCoinsTouchpointName"));
    k.commands.map<BaseSignal, BeginAdsCommand>("GameInteractiveSignal");
    installAdBreaks(k.injector);
}

}
