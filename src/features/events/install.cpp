#include "Kernel.h"
#include "base/Log.h"
#include "doors/Events.h"
#include "events/DailySubscriptionPoller.h"
#include "events/DelayedEventCommands.h"
#include "events/EventCommands.h"
#include "events/PlayerEventCommands.h"
#include "events/SocialEventCommands.h"
#include "games/IMasterControlProgram.h"
#include "player/CTRLimiterModel.h"
#include "popups/GenericFloaterData.h"
#include "records/CrossPromoSpecs.h"
#include "records/DrinkSpec.h"
#include "records/SharedSpecs.h"
#include "records/SocialEvents.h"
#include "server/BaseService.h"
#include "server/LoginModel.h"
#include "server/SocialEventModel.h"

namespace dataModel::event::playerEvents {

// The player has used an offer in another app. The reward comes with an event of its own.
struct AppLinkPlayerEvent : PlayerEvent { };

}

namespace command::event {

class AppLinkPlayerEventCommand : public Command {
public:
    void execute(const events::AppLinkPlayerEvent&) { log(Level::INFO, "AppLinkPlayerEvent received"); }
};

// In a lobby no other request would bring what friends send meanwhile.
class NewsService : public service::BaseService {
public:
    void wait() { _next = later(betweenNews, &NewsService::ask); }

private:
    static constexpr double betweenNews = 30; // seconds
    void ask()
    {
        if (!halt && !_login->userId.empty())
            post("common/checkPlayerEvents", &NewsService::answered, {.isQuiet = true, .mayFail = true});
        wait();
    }
    void answered(const Value&)
    {
        if (_mcp->isCurrentStateLobby()) // in a game, what would disturb waits for the end of a round
            _showing = later(0, [this] { _delayedEvents->processDelayedEvents(dataModel::event::FLAG_SWITCH_LOBBY); });
    }
    Call _next, _showing;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
};

}

namespace features {

void installEventQueues(Kernel& k)
{
    using namespace command::event;
    k.injector.singleton<model::SocialEventModel>();
    k.commands.map<BaseSignal, ProcessPlayerEventsCommand>("ProcessPlayerEventsSignal");
    k.commands.map<BaseSignal, ProcessSocialEventsCommand>("ProcessSocialEventsSignal");
    k.commands.map<BaseSignal, ProcessGameSocialEventsCommand>("ProcessGameSocialEventsSignal");
    k.commands.map<signals::ProcessDelayedEventsCommandSignal, ProcessDelayedEventsCommand>();
    k.commands.map<signals::SocialEventCommandSignal, HaaaaySocialEventCommand>("Haaaay");
    k.commands.map<signals::SocialEventCommandSignal, MoversListChangeSocialEventCommand>("MoversListChange");
    k.commands.map<signals::SocialEventCommandSignal, NowPlayingSocialEventCommand>("NowPlaying");
}

void installEvents(Kernel& k)
{
    installEventQueues(k);
    using namespace command::event;
    using namespace dataModel;
    k.classes.add<SocialGiftPendingReward, FreeChipDripPendingReward, PlayerSubscriptionPendingReward, MysteryBoxPendingReward>();
    k.classes.add<spec::CrossPromoSpec, spec::DrinkSpec, spec::PackageSpec>();
    k.injector.singleton<model::CTRLimiterModel>();
    k.injector.singleton<model::DailySubscriptionPoller>();
    k.injector.singleton<CollectionNews>();
    k.injector.singleton<NewsService>();
    k.commands.map<BaseSignal, CallCommand<&NewsService::wait>>("PlayerDataLoadedSignal");
    for (const char* name : {"ShowSlotsBustOutSignal", "GameInteractiveSignal", "DelayedCollectibleEvent", "ObtainedCollectible",
             "ObtainedCollection"})
        k.injector.singleton<BaseSignal>(name);

    using Now = signals::PlayerEventCommandSignal;
    k.classes.add<events::AppLinkPlayerEvent>();
    k.commands.map<Now, AppLinkPlayerEventCommand>("AppLinkPlayerEvent");
    k.commands.map<Now, BegEventPlayerEventCommand>("BegEvent");
    k.commands.map<Now, BustOutPlayerEventCommand>("BustOut");
    k.commands.map<Now, BustOutPlayerEventCommand>("BustOutBonus");
    k.commands.map<Now, CrossPromoClaimEventCommand>("CrossPromoClaimEvent");
    k.commands.map<Now, DirectMessagePlayerEventCommand>("DirectMessage");
    k.commands.map<Now, DrinkKingEventPlayerEventCommand>("DrinkKingEvent");
    k.commands.map<Now, MissionProgressPlayerEventCommand>("MissionProgressPlayerEvent");
    k.commands.map<Now, MoversListChangePlayerEventCommand>("MoversListChange");
    k.commands.map<Now, MysteryChestGrantedPlayerEventCommand>("MysteryChestGranted");
    k.commands.map<Now, NewMissionEventPlayerEventCommand>("NewMissionEvent");
    k.commands.map<Now, ObtainedCollectiblePlayerEventCommand>("ObtainedCollectible");
    k.commands.map<Now, ObtainedCollectionPlayerEventCommand>("ObtainedCollection");
    k.commands.map<Now, OneProductSalePlayerEventCommand>("OneProductSale");
    k.commands.map<Now, PlayerLimitEventPlayerEventCommand>("PlayerLimitEvent");
    k.commands.map<Now, PurchaseCompletePlayerEventCommand>("PurchaseComplete");
    k.commands.map<Now, QuestUpdatePlayerEventCommand>("QuestUpdate");
    k.commands.map<Now, SocialSpinsCollectionEventCommand>("SocialSpinsCollectionEvent");
    k.commands.map<Now, ThirdPartyIncentiveGrantCommand>("ThirdPartyIncentiveGrant");

    using Later = signals::DelayedEventCommandSignal;
    k.commands.map<Later, ObtainedCollectibleDelayedEventCommand>("ObtainedCollectible");
    k.commands.map<Later, ObtainedCollectionDelayedEventCommand>("ObtainedCollection");
    k.commands.map<Later, PendingRewardNotificationPlayerEventCommand>("PendingRewardNotification");
}

}
