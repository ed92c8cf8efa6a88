#include "app/Features.h"
#include "display/Quad.h"
#include "doors/MakeView.h"
#include "doors/Store.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "offers/InterstitialManager.h"
#include "offers/MOTD.h"
#include "offers/MOTDModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecService.h"
#include "server/LoginModel.h"
#include "sharing/ViralCommands.h"
#include "support/game/Shown.h"
#include "view/BaseView.h"
#include "viewLayout/ILayoutDataModel.h"

using dataModel::spec::MOTD;

namespace {

// The features behind the offers are replaced by a quad or a signal.
struct Offers : Shown {
    explicit Offers(std::initializer_list<const char*> features)
    {
        for (const char* feature : features) {
            if (std::string_view(feature).ends_with("Signal"))
                count(feature);
            else
                injector.value(view::MakeView([] { return make<display::Quad>(100, 100, 0x336699); }), feature);
        }
        get<service::GameSpecService>().loadStartupData();
        seconds(0.5);
        get<service::GameSpecService>().loadGameSpecs();
        seconds(0.5);
        player.settings = make<dataModel::PlayerSettingsData>();
        player.chips.set(1e9);
    }
    // The dialog that was shown, or "-".
    std::string ask(const char* name, bool force = false)
    {
        const bool isShown = offers.showSpecificInterstitial(name, force);
        popups->clearAllPopups(true);
        return isShown ? offers.lastInterstitialShown() : "-";
    }

    struct Store : service::IProductStoreService {
        bool productsReady() const override { return true; }
        void checkPendingPurchases() override { }
    } store;
    view::InterstitialManager& install()
    {
        injector.share<service::IProductStoreService>(store);
        features::installFriends(*this);
        features::installSharing(*this);
        features::installOffers(*this);
        return dynamic_cast<view::InterstitialManager&>(get<view::IInterstitialManager>());
    }
    view::InterstitialManager& offers = install();
    model::ZAZSlotsPlayerModel& player = get<model::ZAZSlotsPlayerModel>();
};

constexpr uint32_t level6 = 1500;

}

TEST(Interstitials, ComeEverMoreRarely)
{
    view::OfferPace pace;
    std::string passed;
    for (int attempt = 1; attempt <= 35; ++attempt) {
        if (pace.allows(false)) {
            pace.shown();
            passed += std::to_string(attempt) + " ";
        }
    }
    EXPECT_EQ(passed, "1 2 3 4 6 8 12 15 18 20 24 28 30 34 35 ");
    EXPECT_TRUE(pace.allows(true)) << "the player has asked for it";
}

TEST(Interstitials, AreForWhoWantsThem)
{
    Offers game({"DailyChallengeView", "DisplayGiftShopDialogViewSignal", "HolidaySaleDialogView"});
    EXPECT_EQ(game.ask("dailyChallenge"), "-") << "a beginner";
    EXPECT_EQ(game.ask("dailyChallenge", true), "dailyChallenge");
    game.player.setXp(level6);
    EXPECT_EQ(game.ask("dailyChallenge"), "-") << "twice the same";
    EXPECT_EQ(game.ask("dailyChallenge", true), "dailyChallenge");
    EXPECT_EQ(game.ask("inbox", true), "-") << "nobody can show it";
    EXPECT_EQ(game.ask("something"), "-");

    // The first offer to buy chips can open the holiday sale instead, and then counts as that. The sale is tried once.
    EXPECT_EQ(game.ask("buyChips"), "holidaySale");
    EXPECT_EQ(game.count("DisplayGiftShopDialogViewSignal"), 1);
    for (int package = 1; package <= 6; ++package)
        game.player.setPackageBonus(package, 1.5, {}, dataModel::PackageBonus::SOURCE_HOLIDAY_50);
    EXPECT_FALSE(game.offers.holidaySaleAvailable());
    game.get<model::ExperimentModel>().setTags({"exp.holiday_bonus_amount_nonbuyer.p50"});
    EXPECT_TRUE(game.offers.holidaySaleAvailable());
    EXPECT_EQ(game.ask("buyChips"), "buyChips");
    EXPECT_EQ(game.count("DisplayGiftShopDialogViewSignal"), 2);
    EXPECT_EQ(game.ask("holidaySale", true), "holidaySale");

    game.player.settings->showPopups = false;
    EXPECT_EQ(game.ask("buyChips"), "-");
    EXPECT_EQ(game.ask("buyChips", true), "buyChips");

    // Offers about friends need the network; a single dialog says so.
    EXPECT_FALSE(game.offers.showSpecificInterstitial("sendGifts", true));
    EXPECT_TRUE(game.popups->isOpen("FacebookRequiredDialogView"));
    game.popups->find("FacebookRequiredDialogView")->removeFromParent(true);
    EXPECT_FALSE(game.popups->isModalShown());
}

TEST(Interstitials, SuitWhatThePlayerNeeds)
{
    Offers game({"DisplayGiftShopDialogViewSignal", "DisplayInboxViewSignal"});
    game.player.setXp(level6);
    auto pick = [&] {
        game.offers.showInterstitial();
        return game.offers.lastInterstitialShown();
    };
    game.offers.inAppEntryMode = true;
    EXPECT_EQ(pick(), "none");
    game.offers.inAppEntryMode = false;
    game.player.pendingRewards = {make<dataModel::AdminPendingReward>()};
    EXPECT_EQ(pick(), "inbox");
    EXPECT_EQ(pick(), "inbox") << "it was the last, and with a full purse nobody needs the shop";
    EXPECT_EQ(game.count("DisplayGiftShopDialogViewSignal"), 0);
    game.player.setHighestMinBetPlayed(1'000'000'000);
    EXPECT_EQ(pick(), "holidaySale");
    EXPECT_EQ(pick(), "inbox");
    game.player.pendingRewards.clear();
    EXPECT_EQ(pick(), "buyChips");
}

TEST(MessagesOfTheDay, AreForSomePlayers)
{
    Offers game({});
    game.player.setXp(level6);
    game.get<model::LoginModel>().platform = "mobile";
    game.get<model::ExperimentModel>().setTags({"exp.a.on"});
    game.player.previouslyViewedMOTDs = {97};
    const double now = game.time.epochMilliseconds();

    // The client's version is 1.0.0.
    const struct {
        const char* why;
        bool isShown;
        std::function<void(MOTD&)> change;
    } cases[] = {
        {"for everybody", true, [](MOTD&) {}},
        {"no end", true, [](MOTD& m) { m.endDate = 0; }},
        {"over", false, [&](MOTD& m) { m.endDate = now - 1000; }},
        {"still to come", false, [&](MOTD& m) { m.startDate = now + 60'000; }},
        {"has begun", true, [&](MOTD& m) { m.startDate = now - 1000; }},
        {"of the player's level", true, [](MOTD& m) { m.minLevel = m.maxLevel = 6; }},
        {"for others", false, [](MOTD& m) { m.minLevel = 7; }},
        {"for beginners", false, [](MOTD& m) { m.maxLevel = 5; }},
        {"on the web", false, [](MOTD& m) { m.platform = "web"; }},
        {"on phones", true, [](MOTD& m) { m.platform = "mobile"; }},
        {"for older clients", false, [](MOTD& m) { m.belowVersion = "1.0.0"; }},
        {"from this client on", true, [](MOTD& m) { m.aboveVersion = "1.0.0"; }},
        {"for newer clients", false, [](MOTD& m) { m.aboveVersion = "1.0.1"; }},
        {"for this client", true, [](MOTD& m) { m.clientVersion = "1.0.0"; }},
        {"for another", false, [](MOTD& m) { m.clientVersion = "0.9.9"; }},
        {"of the player's experiment", true,
            [](MOTD& m) {
                m.experiments = {"exp.b.on", "exp.a.on"};
            }},
        {"of another", false, [](MOTD& m) { m.experiments = {"exp.a.off"}; }},
        {"a machine on offer", true,
            [](MOTD& m) {
                m.slotsSpecIds = {1, 4102};
            }},
        {"none on offer", false, [](MOTD& m) { m.slotsSpecIds = {1}; }},
    };
    auto& specs = game.get<model::IGameSpecs>();
    auto& model = game.get<model::MOTDModel>();
    for (const auto& each : cases) {
        auto message = make<MOTD>();
        message->id = 97;
        each.change(*message);
        auto queue = make<dataModel::spec::MOTDQueue>();
        queue->id = 2;
        queue->queue = {96, 97};
        specs.addSpec(message);
        specs.addSpec(queue);
        model.loadMOTDs(false);
        EXPECT_EQ(model.motds().size(), size_t(each.isShown)) << each.why;
        model.loadMOTDs();
        EXPECT_TRUE(model.motds().empty()) << "seen before";
        specs.removeSpec(*message);
        specs.removeSpec(*queue);
    }
}

TEST(MessagesOfTheDay, TurnTheirPagesInPlainLayouts)
{
    for (const char* type : {"ui.controls.ZAZButton", "Radio", "ui.controls.LayoutGroup"}) {
        Offers game({});
        auto& layouts = game.get<model::ILayoutDataModel>();
        Value layout = layouts.getLayoutData("motdDialogViewLayout.json"), styles = layout["styles"];
        styles.set("page", Value::map({{"_type", type}, {"width", 24}, {"height", 24}, {"visible", false}}));
        styles.set("heading", Value::map({{"_type", "Label"}}));
        layout.set("styles", styles);
        layouts.addLayoutData("motdDialogViewLayout.json", layout);

        auto& model = game.get<model::MOTDModel>();
        model.loadMOTDs(false);
        ASSERT_GE(model.motds().size(), 2u);
        game.popups->open("MOTDDialogView");
        game.seconds(0.5);
        auto* news = game.popups->find("MOTDDialogView");
        ASSERT_TRUE(news) << type;
        const bool hasIndicators = news->getControlFromGroup("piButton", 1)->visible();
        EXPECT_EQ(hasIndicators, news->getFromGroup<kit::Button>("piButton", 1) != nullptr);
        game.tap(hasIndicators ? news->getControlFromGroup("piButton", 1) : news->getControl("rightPageButton"));
        game.frames(2);
        EXPECT_EQ(news->getLabel("motdTitle")->text(), model.motds()[1]->title.get()) << type;
    }
}
