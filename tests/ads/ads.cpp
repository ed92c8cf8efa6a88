#include "ads/AdServices.h"
#include "ads/OfferWalls.h"
#include "data/Json.h"
#include "device/Script.h"
#include "doors/Accounts.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/CurrencyType.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

namespace {

struct Ads : testing::Test {
    Application game;
    device::Script& script = game.get<device::Script>();

    void SetUp() override
    {
        game.open();
        game.seconds(2);
        logIn(game);
        guest().xp = 3000;
        refresh();
        ASSERT_GE(player().level(), 5);
    }
    house::Guest& guest() { return *game.casino().guest(player().playerId); }
    model::ZAZSlotsPlayerModel& player() { return game.get<model::ZAZSlotsPlayerModel>(); }
    void refresh()
    {
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(1.5);
    }
    int asked(std::string_view act) // calls since the last time
    {
        int count = 0;
        for (; _seen < script.journal().size(); ++_seen)
            count += script.journal()[_seen].act == act;
        return count;
    }
    // The server's answer to a spin, and the signal that the reels have stopped.
    void spin(double payout = 0, int32_t freeSpins = 0)
    {
        auto answer = make<data::betable::SlotsBetResponse>();
        answer->specId = 4101;
        answer->multiplier = 1;
        auto outcome = make<data::betable::SlotsOutcome>();
        outcome->payout = payout;
        answer->outcomes = {outcome};
        answer->freeSpinsRemaining = freeSpins;
        game.get<signals::BetableSlotsBetResponseSignal>().dispatch(*answer);
        game.signal("SlotsReelsStopped").dispatch();
    }

private:
    size_t _seen = 0;
};

}

TEST_F(Ads, ComeWhenTheRulesAllowAndNeverOverAWin)
{
    auto& ads = game.get<service::IAdService>();
    Scope scope;
    std::string heard;
    ads.adEventSignal.add(scope.bind([&](bool isShown) { heard += isShown ? "+" : "-"; }));
    asked("");
    for (int i = 0; i < 19; ++i)
        spin();
    EXPECT_EQ(asked("ads.interstitial"), 0);
    spin(500);
    spin(0, 3);
    EXPECT_EQ(asked("ads.interstitial"), 0) << "it is due, and waits";
    ads.inFreeSpins = true;
    spin();
    ads.inFreeSpins = false;
    EXPECT_EQ(asked("ads.interstitial"), 0);
    spin();
    EXPECT_EQ(asked("ads.interstitial"), 1);
    game.seconds(2);
    EXPECT_EQ(heard, "++-");
    for (int i = 0; i < 46; ++i)
        spin();
    EXPECT_EQ(asked("ads.interstitial"), 0);
    spin();
    EXPECT_EQ(asked("ads.interstitial"), 1) << "fifty spins later";
    game.seconds(2);

    // When the player leaves a game, an ad comes at the first and then at every second time.
    std::string exits;
    for (int i = 0; i < 4; ++i) {
        game.signal("LeaveTableCommandSignal").dispatch();
        game.seconds(0.1);
        exits += std::to_string(asked("ads.interstitial"));
        game.seconds(2);
    }
    EXPECT_EQ(exits, "1010");

    // An ad network without an answer or without ads doesn't block the game.
    for (const char* answer : {"never", "nothing"}) {
        script.once("ads.interstitial", device::outcome(answer));
        game.signal("LeaveTableCommandSignal").dispatch();
        game.seconds(31);
        game.signal("LeaveTableCommandSignal").dispatch();
    }
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(0.1);
    EXPECT_EQ(asked("ads.interstitial"), 3);

    player().buyer = true;
    for (int i = 0; i < 60; ++i)
        spin();
    game.signal("LeaveTableCommandSignal").dispatch();
    EXPECT_EQ(asked("ads.interstitial"), 0) << "who pays is left alone";
}

TEST_F(Ads, AFilmPaysOnceAlthoughItsAnswerIsLost)
{
    auto& popups = game.get<view::PopupManager>();
    const double before = guest().chips;
    auto watch = [&] {
        popups.clearAllPopups(true);
        for (int i = 0; i < 20
             && !(popups.find("OfferwallView") && popups.find("OfferwallView")->getControl("videoOffersLayout")->visible());
             ++i) {
            popups.clearAllPopups(true);
            // The dialog shows the tasks one at a time.
            popups.open<view::MakeOfferwallView>("OfferwallView", {}, enums::CurrencyType::CHIPS);
            game.seconds(1);
        }
        auto* dialog = popups.find("OfferwallView");
        ASSERT_TRUE(dialog);
        game.keepPicture("free chips");
        const Point place = Hand::pixel(*dialog->getButton("videoOffers"));
        for (int hasty = 0; hasty < 2; ++hasty)
            game.hand.tap(place);
        EXPECT_FALSE(popups.isPopupShown<view::MessagePopupDialogView>()) << "there is a film, so nothing is missing";
        game.seconds(10);
        EXPECT_FALSE(popups.isOpen("OfferwallView")) << "it goes with the film";
    };
    game.casino().plan().mishap({.path = "kits/reward", .kind = house::Mishap::HangUp});
    watch();
    game.keepPicture("free chips are here");
    EXPECT_TRUE(popups.isPopupShown<view::MessagePopupDialogView>()) << "the player hears of them";
    EXPECT_EQ(guest().chips, before + 500);
    EXPECT_EQ(player().chips, before + 500);

    // The event about the second film is lost, but the next record has the right balance.
    game.casino().plan().mishap({.path = "common/checkPlayerEvents", .kind = house::Mishap::HangUp});
    watch();
    refresh();
    EXPECT_EQ(guest().chips, before + 1000);
    EXPECT_EQ(player().chips, before + 1000);
    EXPECT_EQ(player().lastWatchedApplovin.size(), 2u);

    // The film was rejected, or ended early.
    for (const char* answer : {"rejected", "declined"}) {
        script.once("ads.rewarded", device::outcome(answer));
        game.seconds(601); // after the pause between films
        watch();
    }
    refresh();
    EXPECT_EQ(player().chips, before + 1000);

    // Another player on the same device doesn't get the reward.
    game.signal("LogoutSignal").dispatch();
    game.seconds(4);
    game.get<service::ServiceHub>().startAllServices(); // as the login screen does
    logIn(game);
    game.seconds(2);
    EXPECT_EQ(player().lastWatchedApplovin.size(), 2u);
}

TEST_F(Ads, TheWallKnowsWhoComesForWhat)
{
    auto& wall = game.get<service::IOfferWallService>();
    Scope scope;
    int closed = 0;
    script.once("wall.open", Value::map({{"answer", "taken"}, {"amount", 200}}));
    const double zolts = guest().zolts;
    wall.showZoltsOfferwall(scope.bind([&] { ++closed; }));
    game.seconds(4);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(guest().zolts, zolts + 200);
    EXPECT_EQ(player().zolts, zolts + 200);
    std::string users;
    for (const auto& entry : script.journal()) {
        if (entry.act == "wall.setUser")
            users += entry.fields["sid"].toText();
    }
    EXPECT_EQ(users, player().playerId + ":B");
}

// On the web, the page around the game opens the wall and reports its end.
TEST_F(Ads, AWebPageOpensItsOwnWall)
{
    struct Page : service::IHostPage {
        std::vector<std::string> arguments;
        Callback<> close;
        bool isThere() const override { return true; }
        void call(const std::string& function, const std::vector<std::string>& all) override
        {
            arguments = all;
            arguments.insert(arguments.begin(), function);
        }
        void offer(const std::string&, Callback<> function) override { close = function; }
    } page;
    game.injector.share<service::IHostPage>(page);
    game.injector.value(std::string("vendor"), "trialpayWebAccount");
    game.injector.singleton<service::WebTrialpayService>();
    auto* wall = &game.get<service::WebTrialpayService>();
    EXPECT_FALSE(wall->available());
    game.get<model::ExperimentModel>().setTags({"exp.trialpay_canvas.mid"});
    EXPECT_TRUE(wall->available());
    Scope scope;
    int closed = 0;
    wall->showZoltsOfferwall(scope.bind([&] { ++closed; }));
    const std::string server = TestGame::server;
    EXPECT_EQ(page.arguments,
        (std::vector<std::string>{"trialPayPopup", game.get<std::string>("appId"), "fbdirect", "vendor", server + "trialpay",
            server + "products/30101", player().playerId + ":B", "30101"}));
    page.close();
    page.close();
    EXPECT_EQ(closed, 1);
}
