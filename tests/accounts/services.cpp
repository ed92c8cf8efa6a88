#include "PlayerTest.h"
#include "accounts/User.h"
#include "accounts/ZAZSlotsPlayerService.h"
#include "core/ProcessManager.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "popups/GenericToasterModel.h"
#include "records/PlayerEvents.h"
#include "records/SocialEvents.h"
#include "server/DelayedEventsModel.h"
#include "server/PlayerEventModel.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"

using Lines = std::vector<std::string>;

namespace {

class ServiceTest : public PlayerTest {
protected:
    ServiceTest()
    {
        get<model::LoginModel>().userId = "1";
        kernel.injector.singleton<model::GenericToasterModel>();
        for (const char* name : {"PlayerDataLoadedSignal", "InitializePlayerSettingsSignal", "AppLinkProcessedSignal",
                 "MapTicketNextStageSignal", "ClaimFreeChipsToasterSignal", "UseMysteryChestKeySuccess",
                 "UseMysteryChestKeyFailed", "UnlockChestAcquiredSignal", "ReloadClientSignal", "viral_requests_loaded"})
            watch(kernel.injector.get<BaseSignal>(name));
    }
    service::ZAZSlotsPlayerService& service() { return get<service::ZAZSlotsPlayerService>(); }
    void answerWith(const char* json)
    {
        server->answerWith([json](const net::WireRequest&) { return says(json); });
    }
};

template <class S> void hear(Kernel& kernel, Scope& scope, Lines& heard, const char* name, const char* prefix = "")
{
    kernel.injector.singleton<S>(name);
    kernel.injector.get<S>(name).add(scope.bind([&heard, line = std::string(prefix) + name] { heard.push_back(line); }));
}

}

// Each method's request and the signal at its end. All answers contain a player record.
TEST_F(ServiceTest, AsksAndTells)
{
    auto& s = service();
    const char* answer = R"({"status": "OK", "player": {"chips": 5, "lastFreeChipsClaimAmount": 2500.75}, "keyGiven": true})";
    answerWith(answer);
    s.forceUpdatePlayerData();
    kernel.seconds(0.1);
    EXPECT_TRUE(s.isReady());
    takeAsked();
    takeHeard();

    dataModel::social::SendGiftData gift(9, std::vector<std::string>{"4", "5"});
    gift.recipientId = "4";
    gift.setGift("DRINK", 3);
    const Lines settings{"InitializePlayerSettingsSignal"}, loaded{"InitializePlayerSettingsSignal", "PlayerDataLoadedSignal"};
    auto after = [](const char* own, const Lines& others) {
        Lines lines{own};
        lines.insert(lines.end(), others.begin(), others.end());
        return lines;
    };
    const struct {
        std::function<void()> ask;
        const char* request;
        Lines heard;
    } requests[] = {
        {[&] { s.forceUpdatePlayerData(); }, "/common/playerData dummy=999", after("viral_requests_loaded", loaded)},
        {[&] { s.checkPlayerEvents(); }, "/common/checkPlayerEvents dummy=999", loaded},
        {[&] { s.updateCustomProfileFields("Oslo", "", "hi"); },
            "/common/social/updateProfile birthday=&location=Oslo&status=hi&rrid", loaded},
        {[&] { s.claimFreeChips(true); }, "/common/claimFreeChips asPending=true&rrid",
            after("ClaimFreeChipsToasterSignal 2500", loaded)},
        {[&] { s.setEmailOptout(false); }, "/common/emailoptout optout=false&rrid", loaded},
        {[&] { s.setLocale("fr_FR"); }, "/common/setlocale locale=fr_FR&rrid", after("ReloadClientSignal", loaded)},
        {[&] {
             s.updateViewedMOTDs({7, 12, 3});
         },
            "/common/viewedMOTDs motdList=7%2C12%2C3&rrid", loaded},
        {[&] { s.updateViewedMOTDs({}); }, "/common/viewedMOTDs motdList=&rrid", loaded},
        {[&] { s.sendInGameGift(gift); },
            "/common/social/sendInGameGift giftOfferId=9&acceptedIds=4%2C5&recipientId=4&giftType=DRINK&specId=3&quantity=1&rrid",
            loaded},
        {[&] { s.blockUser("4"); }, "/common/social/ignoreUser kesId=4&ignore=true&rrid", loaded},
        {[&] { s.followUser("4", false); }, "/common/social/followUser kesId=4&follow=false&rrid", loaded},
        {[&] { s.directMessage("4", ""); }, "/common/social/directMessage kesId=4&message=&rrid", loaded},
        {[&] { s.useMysteryChestKey("4", "HEARTS", 2); },
            "/common/social/giveMysteryKey recipientId=4&suit=HEARTS&keyNumber=2&rrid",
            after("UseMysteryChestKeySuccess", loaded)},
        {[&] { s.redeemInventory("MapTicketSpec", 1, 2, 3); },
            "/common/redeemInventory inventory=MapTicketSpec&specId=1&count=2&minInvent=3&rrid", loaded},
        {[&] { s.buyInventory("MapTicketSpec", 1, "ZOL_TS"); },
            "/common/buyInventory inventory=MapTicketSpec&specId=1&currencyType=ZOL_TS&rrid",
            {"InitializePlayerSettingsSignal", "MapTicketNextStageSignal"}},
        {[&] { s.appLink("link", "sig"); }, "/common/appLink appLink=link&sig=sig&rrid", after("AppLinkProcessedSignal", loaded)},
        {[&] { s.buyUnlockChest(5); }, "/bj/buyChestKey questId=5&rrid", after("UnlockChestAcquiredSignal", loaded)},
    };
    for (const auto& each : requests) {
        each.ask();
        EXPECT_EQ(takeAsked(), Lines{each.request});
        kernel.seconds(0.1);
        Lines heard = takeHeard();
        if (!heard.empty() && heard[0].starts_with("UnlockChest"))
            heard[0] = "UnlockChestAcquiredSignal";
        EXPECT_EQ(heard, each.heard) << each.request;
    }
    s.savePlayerSettings();
    EXPECT_EQ(takeAsked(), Lines{}) << "there are none";
    take(Value::map({{"settings", Value::map({{"soundVolume", 0.25}, {"seenHelp", Value::list({"lobby"})}})}}));
    s.savePlayerSettings();
    const std::string saved = takeAsked().at(0);
    EXPECT_TRUE(saved.starts_with("/common/saveSettings settings=%7B%22soundVolume%22%3A0.25%2C")) << saved;
    EXPECT_NE(saved.find("%22seenHelp%22%3A%5B%22lobby%22%5D%2C%22rg%22%3A%7B%22sessionTimeLimit%22%3A0"), saved.npos) << saved;
    kernel.seconds(0.1);
    EXPECT_EQ(takeHeard(), settings);
    s.appLink("", "sig");
    EXPECT_EQ(takeHeard(), Lines{"AppLinkProcessedSignal"});
}

TEST_F(ServiceTest, LateAnswersBringNoFormerSettings)
{
    take(Value::map({{"settings", Value::map({{"privateProfile", false}})}}));
    bool isFirst = true;
    server->answerWith([&isFirst](const net::WireRequest&) {
        const std::string saved = std::exchange(isFirst, false) ? "true" : "false";
        return says(R"({"status": "OK", "player": {"settings": {"privateProfile": )" + saved + "}}}", 2);
    });
    for (const bool isPrivate : {true, false}) {
        player.settings->privateProfile = isPrivate;
        service().savePlayerSettings();
        kernel.seconds(1.5);
    }
    EXPECT_FALSE(player.settings->privateProfile) << "the next change would save it with the others";
    kernel.seconds(1);
    answerWith(R"({"status": "OK", "player": {"settings": {"privateProfile": true}}})");
    service().forceUpdatePlayerData();
    kernel.seconds(1);
    EXPECT_TRUE(player.settings->privateProfile) << "it was chosen on another device";
}

// The line is down when settings change, and only a new login brings it back.
TEST_F(ServiceTest, SettingsAreSavedWhenTheirPlayerReturns)
{
    auto& login = get<model::LoginModel>();
    auto& hub = get<service::ServiceHub>();
    for (const char* next : {"1", "2"}) {
        login.expect("1");
        take(Value::map({{"settings", Value::map({{"privateProfile", true}})}}));
        server->answerWith([](const net::WireRequest&) { return fails(500); });
        service().savePlayerSettings();
        kernel.seconds(0.5);
        hub.stopAllServices();
        takeAsked();

        login.expect(next);
        login.userId = next;
        answerWith(R"({"status": "OK", "player": {"chips": 5}})");
        hub.startAllServices();
        service().updatePlayerData(true);
        kernel.seconds(1);
        const Lines asked = takeAsked();
        EXPECT_EQ(std::ranges::count_if(asked, [](const auto& line) { return line.starts_with("/common/saveSettings"); }),
            next == std::string_view("1"))
            << "player " << next;
    }
}

TEST_F(ServiceTest, ARefusedPurchaseIsTakenBack)
{
    auto& s = service();
    answerWith(R"({"status": "FAIL", "message": "Too dear"})");
    s.buyInventory("MapTicketSpec", 1, "ZOL_TS");
    kernel.seconds(0.1);
    const Lines asked = takeAsked(), heard = takeHeard();
    EXPECT_EQ(asked.back(), "/common/playerData dummy=999");
    EXPECT_EQ(std::ranges::count(heard, "MapTicketNextStageSignal"), 0);
}

TEST_F(ServiceTest, RefreshesAreRareAndActionsAreCarriedThrough)
{
    answerWith(R"({"status": "OK", "player": {"chips": 5}})");
    kernel.SteppedTime::zone = 120;
    service().updatePlayerData(true);
    EXPECT_EQ(takeAsked(), Lines{"/common/playerData timezoneOffsetMinutes=-120"});
    kernel.seconds(1);
    service().updatePlayerData();
    EXPECT_EQ(takeAsked(), Lines{}) << "too soon";
    kernel.seconds(3);
    service().disablePlayerUpdate(true);
    service().updatePlayerData();
    EXPECT_EQ(takeAsked(), Lines{});
    service().disablePlayerUpdate(false);
    kernel.seconds(0.1);
    EXPECT_EQ(takeAsked(), Lines{"/common/playerData dummy=999"}) << "it was only held back";

    // The player buys something, and the settings are saved before the answer arrives.
    server->answer("/common/buyInventory", says(R"({"status": "OK", "player": {"chips": 6, "zolts": 3}})", 1));
    service().buyInventory("MapTicketSpec", 1, "ZOL_TS");
    service().checkPlayerEvents();
    service().directMessage("4", "");
    takeHeard();
    kernel.seconds(0.5);
    EXPECT_EQ(player.chips, 5);
    kernel.seconds(1);
    EXPECT_EQ(player.zolts, 3);
    EXPECT_EQ(std::ranges::count(takeHeard(), "MapTicketNextStageSignal"), 1);
    EXPECT_EQ(takeAsked(),
        (Lines{"/common/buyInventory inventory=MapTicketSpec&specId=1&currencyType=ZOL_TS&rrid",
            "/common/social/directMessage kesId=4&message=&rrid", "/common/playerData dummy=999"}))
        << "the record in the late answer is older than the one before";

    // The first record after a login isn't merged with others and isn't delayed.
    get<model::LoginModel>().logout();
    service().updatePlayerData(true);
    EXPECT_EQ(takeAsked(), Lines()) << "nobody is there";
    get<model::LoginModel>().userId = "2";
    server->answer("/common/playerData", says(R"({"status": "OK", "player": {"zolts": 7}})", 1));
    service().updatePlayerData(true);
    service().directMessage("4", "");
    kernel.seconds(2);
    EXPECT_EQ(player.zolts, 7);
}

TEST_F(ServiceTest, FreeChipsAreClaimedAlsoIfTheSessionHadEnded)
{
    answerWith(R"({"status": "OK"})");
    service();
    player.playerId = "1";
    get<service::ServiceHub>().stopAllServices();
    take(Value::map({{"lastFreeChipsClaim", kernel.time.epochMilliseconds() - 5000}}));
    kernel.seconds(1);
    EXPECT_EQ(takeAsked(), Lines{});
    get<service::ServiceHub>().startAllServices();
    kernel.seconds(60);
    EXPECT_EQ(takeAsked(), Lines{"/common/claimFreeChips asPending=true&rrid"});
}

TEST_F(ServiceTest, NobodyHasNoRecord)
{
    get<model::LoginModel>().userId.clear();
    service().forceUpdatePlayerData(); // a late wish of the former player
    kernel.seconds(0.1);
    EXPECT_TRUE(takeAsked().empty());
}

TEST_F(ServiceTest, RecordsReachTheirModels)
{
    answerWith(R"({"status": "OK", "emailOptedIn": true, "totalPurchasedToday": "7",
        "player": {"appAssociations": {"POKER": 1}}})");
    service().forceUpdatePlayerData();
    kernel.seconds(0.1);
    EXPECT_TRUE(player.emailOptedIn);
    EXPECT_EQ(player.totalPurchasedToday, 7);
    EXPECT_TRUE(get<dataModel::User>().appAssociations.has("POKER"));

    answerWith(R"({"status": "OK", "player": {"appAssociations": {}}})");
    service().useTicket(3);
    kernel.seconds(0.1);
    EXPECT_TRUE(get<dataModel::User>().appAssociations.has("POKER")) << "tickets say nothing of that";
    service().forceUpdatePlayerData();
    kernel.seconds(0.1);
    EXPECT_EQ(get<dataModel::User>().appAssociations.size(), 0u);
}

// Cards are dealt long after the answer that brought them, and other requests were sent meanwhile.
TEST_F(ServiceTest, WhatATablePaysLaterCounts)
{
    answerWith(R"({"status": "OK", "player": {"chips": 100}})");
    service().forceUpdatePlayerData();
    kernel.seconds(0.1);
    service().directMessage("4", "");
    player.spend("CHIPS", 10);
    player.setTableBalance(130);
    EXPECT_EQ(player.chips, 130);
}

TEST_F(ServiceTest, EventsWaitForTheLobbyAndForTheirMoments)
{
    using signals::DelayedEventCommandSignal, signals::PlayerEventCommandSignal;
    for (const char* name : {"PurchaseComplete", "ObtainedCollectible", "MoversListChange"})
        hear<PlayerEventCommandSignal>(kernel, scope, heard, name);
    for (const char* name : {"ObtainedCollectible", "ObtainedCollection", "PendingRewardNotification"})
        hear<DelayedEventCommandSignal>(kernel, scope, heard, name, "later ");
    int64_t amount = 0;
    kernel.injector.get<DelayedEventCommandSignal>("PendingRewardNotification").add(scope.bind([&](const auto& event) {
        const auto& reward = dynamic_cast<const dataModel::event::playerEvents::PendingRewardNotification&>(event).pendingReward;
        amount = int64_t(dynamic_cast<const dataModel::MoversListPendingReward&>(*reward).xp);
    }));
    answerWith(
        R"({"status": "FAIL", "playerEvents": [{"_type": "com.x.PurchaseComplete", "productId": 3}, {"_type": "com.x.Unheard"},
        {"_type": "com.x.TicketUsed"}, {"_type": "com.x.Outer$MoversListChange"},
        {"_type": "com.x.PendingRewardNotification", "pendingReward": {"_type": "com.x.MoversListPendingReward", "xp": 12}},
        {"_type": "com.x.ObtainedCollectible"}, {"_type": "com.x.ObtainedCollection"}]})");
    service().seenAutoPopInviteMFS();
    kernel.seconds(1);
    takeHeard();
    get<model::PlayerEventModel>().startProcessingEvents();
    EXPECT_EQ(takeHeard(), Lines{});
    kernel.frames(1);
    EXPECT_EQ(takeHeard(), (Lines{"PurchaseComplete", "MoversListChange", "ObtainedCollectible"}));

    auto& later = get<model::DelayedEventsModel>();
    using namespace dataModel::event;
    const std::pair<uint32_t, Lines> moments[] = {
        {FLAG_ONNONTOURNAMENTREELSSTOP, {}},
        {FLAG_ONAWARD, {"later ObtainedCollectible", "later ObtainedCollection"}},
        {FLAG_ONREELSSTOP, {"later PendingRewardNotification"}},
        {FLAG_SWITCH_LOBBY, {}},
    };
    for (const auto& [moment, shown] : moments) {
        later.processDelayedEvents(moment);
        EXPECT_EQ(takeHeard(), shown) << moment;
    }
    EXPECT_EQ(amount, 12);

    later.addDelayedEvent(make<playerEvents::PendingRewardNotification>());
    later.addDelayedEvent(make<playerEvents::ObtainedCollectible>());
    EXPECT_TRUE(later.getDelayedEvent<playerEvents::ObtainedCollectible>());
    EXPECT_TRUE(later.getDelayedEventAndProcess<playerEvents::ObtainedCollectible>());
    EXPECT_FALSE(later.getDelayedEventAndProcess<playerEvents::ObtainedCollectible>());
    EXPECT_EQ(takeHeard(), Lines{"later ObtainedCollectible"});
}

TEST_F(ServiceTest, SocialEventsAreShownOnceAndInTime)
{
    using dataModel::event::socialEvents::SocialEventsData;
    hear<signals::SocialEventCommandSignal>(kernel, scope, heard, "Chat");
    hear<signals::SocialEventCommandSignal>(kernel, scope, heard, "MoversListChange");
    auto& events = get<model::SocialEventModel>();
    const double now = kernel.time.epochMilliseconds() - 600'000; // the clock of this device is fast
    get<processes::ProcessManager>().setServerTime({now});
    auto event = [&](const char* type, double time) { return Value::map({{"type", type}, {"time", now + time}}); };
    const Value answer = Value::map({{"events",
        Value::list({event("com.x.Chat", -1), event("com.x.MoversListChange", 1), event("com.x.NowPlaying", 3),
            event("com.x.Chat", 2), event("com.x.PurchaseComplete", 4), event("com.x.Chat", 4), event("com.x.Chat", 4)})}});
    const auto data = get<service::ServiceHub>().serializer.fromObject<SocialEventsData>(answer);
    events.processSocialEvents(data->events);
    EXPECT_EQ(takeHeard(), (Lines{"MoversListChange", "Chat"}));
    EXPECT_EQ(events.lastSocialEventTime().milliseconds, now + 4);
}

TEST_F(ServiceTest, FriendsAreAnnounced)
{
    using namespace dataModel::event::socialEvents;
    auto sender = make<dataModel::PlayerIdentity>();
    sender->setFirstName("Ada");
    sender->imageUrl = "https://x.example/ada.png";
    double time = kernel.time.epochMilliseconds();
    auto tell = [&](auto event, int place = 0, const char* game = "") {
        event->sender = sender;
        event->time = {++time};
        if constexpr (requires { event->game; }) {
            event->nextMoversIndex = place;
            event->game = game;
        }
        get<model::SocialEventModel>().processSocialEvents({event});
        Lines shown;
        for (auto& toasters = get<model::GenericToasterModel>(); toasters.hasNextToaster();) {
            const auto toaster = toasters.getNextToaster();
            shown.push_back(toaster.labels.at(0).translation->source() + " " + toaster.labels[0].params[0].toText());
        }
        return shown;
    };
    EXPECT_EQ(tell(make<Haaaay>()), Lines{"{UI.friendOnlineToaster} Ada"});
    EXPECT_EQ(tell(make<MoversListChange>(), 7, "SLOTS"), Lines{});
    EXPECT_EQ(tell(make<MoversListChange>(), 0, "SLOTS"), Lines{});
    EXPECT_EQ(tell(make<MoversListChange>(), 5, "SLOTS"), Lines{"{UI.leaderboardToaster_friend_slots} Ada"});
    kernel.seconds(30);
    EXPECT_EQ(tell(make<MoversListChange>(), 4, "BLACKJACK"), Lines{});
    kernel.seconds(150);
    EXPECT_EQ(tell(make<MoversListChange>(), 4, ""), Lines{"{UI.leaderboardToaster_friend} Ada"});
}

TEST_F(ServiceTest, RoomsHaveEventsOfTheirOwn)
{
    struct Places : model::IMasterControlProgram {
        std::string state = "slots_game";
        void reset() override { }
        const std::string& currentState() const override { return state; }
        const std::string& previousState() const override { return state; }
        void setState(std::string_view) override { }
        void executeAction(std::string_view) override { }
        bool travelTo(std::string_view) override { return true; }
        util::statemachine::ZAZState* getStateByName(std::string_view) const override { return nullptr; }
        Signal<const Value&>* getStateEnteredSignalByName(std::string_view) const override { return nullptr; }
        Signal<const Value&>* getStateTearDownSignalByName(std::string_view) const override { return nullptr; }
    } places;
    kernel.injector.share<model::IMasterControlProgram>(places);
    kernel.injector.singleton<model::BaseGameModel>("SLOTS");
    hear<signals::SocialEventCommandSignal>(kernel, scope, heard, "Chat");

    auto& room = kernel.injector.get<model::BaseGameModel>("SLOTS");
    auto chat = make<dataModel::event::socialEvents::Chat>();
    chat->time = {kernel.time.epochMilliseconds() + 1};
    room.processSocialEvents({chat});
    EXPECT_EQ(takeHeard(), Lines{"Chat"});
    places.state = "map_slots_game";
    room.processSocialEvents({chat});
    EXPECT_EQ(takeHeard(), Lines{}) << "there is no such room";
}
