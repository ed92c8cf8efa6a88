#include "doors/Tracking.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "doors/Accounts.h"
#include "doors/Rating.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GiftOffer.h"
#include "server/ServiceHub.h"
#include "support/game/Application.h"
#include "tracking/Trackers.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

// Records all calls.
struct Tracker : service::IKontagentService, service::IAdXService, service::INanigansService {
    std::vector<std::string> heard;
    void applicationStart() override { heard.push_back("start"); }
    void sessionStart(Text id) override { heard.push_back("in " + id); }
    void sessionEnd(Text id) override { heard.push_back("out " + id); }
    void iapSuccess(Text, Text package, int32_t cents) override { heard.push_back(package + " " + std::to_string(cents)); }
    void reportAppResume() override { heard.push_back("resume"); }
    void reportAppEvent(const std::string& event, const std::string& price, const std::string& currency) override
    {
        heard.push_back(event + " " + price + " " + currency);
    }
    void trackEvent(const std::string&, const std::string& type, const std::string& name, const std::string& value) override
    {
        heard.push_back(type + " " + name + " " + value);
    }
};

struct Tracking : testing::Test {
    Tracker tracker;
    Application game;
    device::Script& script = game.get<device::Script>();

    void SetUp() override
    {
        game.injector.share<service::IKontagentService>(tracker);
        game.injector.share<service::IAdXService>(tracker);
        game.injector.share<service::INanigansService>(tracker);
        game.open();
        game.seconds(2);
        logIn(game);
    }
    void comeAgain()
    {
        game.signal("LogoutSignal").dispatch();
        game.seconds(4);
        game.get<service::ServiceHub>().startAllServices(); // as the login screen does
        logIn(game);
    }
    model::ZAZSlotsPlayerModel& player() { return game.get<model::ZAZSlotsPlayerModel>(); }
    std::string tracked() // events sent to the attribution network since the last call
    {
        std::string events;
        for (; _seen < script.journal().size(); ++_seen) {
            const auto& entry = script.journal()[_seen];
            if (entry.act == "attribution.track")
                events += entry.fields["token"].toText()
                    + (entry.fields["revenue"].truth() ? " " + entry.fields["revenue"].toText() : "") + " ";
        }
        return events;
    }

private:
    size_t _seen = 0;
};

}

TEST_F(Tracking, FollowsAPlayerFromTheStartToThePurchases)
{
    const std::string id = player().playerId;
    EXPECT_EQ(tracked(), "lcst01 ");
    EXPECT_EQ(tracker.heard, (std::vector<std::string>{"start", "in " + id, "visit dau ", "install main "}));
    tracker.heard.clear();

    game.get<signals::TrackPurchaseSignal>().dispatch({id, "com.zix.wvtslots.chips1", 1799, "EUR", 19.99});
    EXPECT_EQ(tracker.heard, (std::vector<std::string>{"sale 17.99 EUR", "chips1 1999", "purchase chips1 1999"}));
    EXPECT_EQ(tracked(), "lcrv02 1999 ");
    tracker.heard.clear();

    auto& adjust = game.get<service::IAdjustService>();
    for (const int bets : {1, 2, 9, 10, 11, 100}) {
        player().counters["Slots.spin"] = bets;
        adjust.trackBet();
    }
    EXPECT_EQ(tracked(), "lcbt01 lcbt10 lcbt99 ");
    dataModel::social::SendGiftData drink;
    drink.setGift(drink.GIFT_TYPE_DRINK, 501);
    drink.recipientId = "901";
    auto& players = game.get<service::IPlayerService>();
    players.sendGift(drink);
    game.seconds(1);
    players.forceUpdatePlayerData();
    game.seconds(1);
    EXPECT_EQ(tracked(), "lcso01 ");
    player().counters = {}; // as at the next start
    players.forceUpdatePlayerData();
    game.seconds(1);
    EXPECT_EQ(tracked(), "") << "the same gift again";

    // The first campaign with a real name is kept.
    for (const char* campaign : {"null", "(null)", "lighthouse", "other"}) {
        script.raise("attribution.campaign", Value::map({{"text", campaign}}));
        game.frames(2);
    }
    EXPECT_EQ(adjust.campaignName(), "lighthouse");

    game.get<device::LifeCycle>().invoke({"notification", {"hello"}});
    game.frames(2);
    comeAgain();
    const std::string next = player().playerId;
    EXPECT_EQ(tracker.heard, (std::vector<std::string>{"resume", "out " + id, "in " + next, "visit dau "}))
        << "installed only once";
}

// The device's id is sent to the server once after each login.
TEST_F(Tracking, NoticesFindTheirDevice)
{
    auto told = [&] {
        return std::ranges::count_if(
            game.casino().visits(), [](const house::Visit& visit) { return visit.path == "common/gcmDeviceID"; });
    };
    game.seconds(1);
    EXPECT_EQ(told(), 1);
    for (int logins = 2; logins < 4; ++logins) {
        comeAgain();
        EXPECT_EQ(told(), logins);
    }
}

TEST_F(Tracking, StarsAreAskedForWhenThePlayerIsPleased)
{
    auto& popups = game.get<view::PopupManager>();
    game.seconds(4);
    if (auto* exit = view::BaseView::findChildByNameR("exitButton", game.get<view::ViewLayerManager>().layer(view::Layer::GAME)))
        exit->dispatch(display::EventType::Triggered); // closes the map's tutorial
    auto& rating = game.get<service::IAppRatingService>();
    auto isAsked = [&] {
        popups.clearAllPopups(true);
        for (int i = 0; i < 24 && !popups.find("AppRatingView"); ++i) {
            popups.clearAllPopups(true); // other dialogs that have opened meanwhile
            game.seconds(4);
        }
        return popups.find("AppRatingView") != nullptr;
    };
    auto press = [&](const char* button) {
        popups.find("AppRatingView")->getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    };
    for (const auto& [level, pleases] : {std::pair(14, false), {15, true}, {39, true}, {40, false}, {42, false}, {43, true}}) {
        rating.onLevelUp(level);
        EXPECT_EQ(isAsked(), pleases) << level;
    }
    rating.onTournamentWin(2);
    EXPECT_FALSE(isAsked());
    rating.onTournamentWin(1);
    rating.onBigWin(5000);
    ASSERT_TRUE(isAsked());
    game.keepPicture("stars");
    game.hand.tap(popups.find("AppRatingView")->getControl("stars"));
    EXPECT_FALSE(popups.find("AppRatingView")) << "they are as good as the button";
    game.seconds(1);
    house::Guest& guest = *game.casino().guest(player().playerId);
    EXPECT_FALSE(guest.seen.mayBeAskedForStars);
    rating.onBigWin(5000);
    EXPECT_FALSE(isAsked()) << "the player has given them";

    guest.seen.mayBeAskedForStars = player().elligibleForRatingPrompt = true;
    rating.initialize();
    rating.onBigWin(5000);
    ASSERT_TRUE(isAsked());
    press("remindLaterButton");
    rating.onBigWin(5000);
    EXPECT_FALSE(isAsked()) << "not for five days";

    rating.initialize();
    game.step(5 * 86'400);
    game.seconds(10);
    rating.onBigWin(5000);
    EXPECT_TRUE(isAsked());

    rating.onBigWin(5000);
    game.signal("LogoutSignal").dispatch();
    EXPECT_FALSE(isAsked()) << "nobody is logged in";
}
