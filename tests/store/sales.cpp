#include "core/ProcessManager.h"
#include "device/LifeCycle.h"
#include "doors/Accounts.h"
#include "doors/Offers.h"
#include "doors/Store.h"
#include "kit/Label.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/StartupData.h"
#include "store/ProductLists.h"
#include "store/Shop.h"

TEST(Store, OffersWhatTheBrokePlayerMayPay)
{
    const struct {
        std::vector<double> prices;
        double largest;
        std::vector<double> shown;
    } cases[] = {
        {{20, 1, 5, 2, 10}, 6, {2, 5, 10}},
        {{1, 2, 5, 10, 20}, 25, {5, 10, 20}},
        {{1, 2, 5, 10, 20}, 10, {5, 10, 20}},
        {{1, 2, 5, 10, 20}, 4, {1, 2, 5}},
        {{1, 2, 5, 10, 20}, unset, {1, 2, 5}},
        {{5, 1}, 20, {1, 5}},
        {{}, 20, {}},
    };
    for (const auto& [prices, largest, shown] : cases) {
        std::vector<Ref<store::Product>> offers;
        for (double price : prices) {
            offers.push_back(make<store::Product>());
            offers.back()->rawPrice = price;
        }
        std::vector<double> chosen;
        for (const auto& each : store::chooseBustOutOffers(offers, largest))
            chosen.push_back(each->rawPrice);
        EXPECT_EQ(chosen, shown) << largest;
    }
}

// The player loses the last bet, buys chips at a discount and gets the amount that the dialog has shown, or takes free chips.
// These aren't offered again so soon.
TEST(Store, WhoGoesBrokeFindsAWayOn)
{
    Shop game;
    game.sitDown();
    const struct {
        const char* picture;
        bool buys, isFree;
    } times[] = {{"sale-1-broke", true, true}, {"sale-2-broke again", false, true}, {"sale-2-broke too often", true, false}};
    for (const auto& [picture, buys, isFree] : times) {
        const double bet = game.machine()->getContextValue("totalBet").toNumber();
        ASSERT_GT(bet, 0);
        game.guest().chips = 2 * bet + 1;
        game.player().chips.set(2 * bet + 1);
        for (int spin = 0; spin < 2; ++spin) {
            ASSERT_TRUE(game.waitFor([&] { return game.state() == "idle"; }, 10));
            game.spin(Value::map({{"lose", true}})); // at once
        }
        auto* offer = game.waitForDialog("NewBustOutDialogView", 20);
        ASSERT_TRUE(offer);
        EXPECT_NE(game.state(), "bet_spin") << "the player sees how the last spin ends";
        game.seconds(1);
        game.keepPicture(picture);
        EXPECT_EQ(offer->getButton("freeChipsButton")->visible(), isFree);
        const double left = game.chipsAtHouse();
        if (buys) {
            auto* now = dynamic_cast<kit::Label*>(offer->getControlFromGroup("currChips", 1));
            ASSERT_TRUE(now);
            EXPECT_EQ(now->text(), "240,000");
            game.tap(offer->getControlFromGroup("buyButton", 1));
            ASSERT_TRUE(game.waitForDialog("PurchaseCompleteView"));
            EXPECT_EQ(game.chipsAtHouse(), left + 2 * chipsOfPackage);
            game.seconds(12);
        } else {
            game.tap(offer->getButton("freeChipsButton"));
            game.seconds(3);
            EXPECT_EQ(game.chipsAtHouse(), left + 1250);
            game.get<view::PopupManager>().clearAllPopups(true); // the wall of offers
        }
        EXPECT_FALSE(game.dialog("NewBustOutDialogView"));
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
    }
    EXPECT_EQ(game.ask("bj/claimBustOutChips")["status"].textOr(""), "FAIL") << "they are given once";

    game.player().removePackageBonusesBySource("BUST_OUT_CHIPS");
    game.get<view::PopupManager>().open("NewBustOutDialogView");
    auto* offer = game.waitForDialog("NewBustOutDialogView");
    ASSERT_TRUE(offer);
    EXPECT_TRUE(offer->getButton("freeChipsButton")->visible()) << "a server may say nothing about them";
}

TEST(Store, ASaleEndsWithItsTime)
{
    Shop game;
    game.guest().sales.begin("BUST_OUT", {12}, 2, game.casino().now(), 65'000);
    house::offerHelp(game.guest(), game.casino().now());
    game.get<service::IPlayerService>().checkPlayerEvents();
    auto* offer = game.waitForDialog("NewBustOutDialogView");
    ASSERT_TRUE(offer) << "in the lobby it comes by itself";
    EXPECT_NE(dynamic_cast<kit::Label&>(*offer->getControl("timeText")).text().find("01:0"), std::string::npos);
    EXPECT_FALSE(offer->getControlFromGroup("productItem", 1)->visible());
    const auto& amounts = game.get<util::IPackageUtil>();
    EXPECT_EQ(amounts.getSaleBonusAmount(12), chipsOfPackage) << "as much again";
    game.seconds(66);
    EXPECT_EQ(amounts.getSaleBonusAmount(12), 0);
    EXPECT_FALSE(game.dialog("NewBustOutDialogView"));
    EXPECT_TRUE(game.player().getPackageBonusesBySource("BUST_OUT").empty());
}

// A sale that has ended while its dialog was queued isn't shown.
TEST(Store, ASaleThatIsOverIsNotOffered)
{
    Shop game;
    auto& popups = game.get<view::PopupManager>();
    popups.open("HelpView");
    ASSERT_TRUE(game.waitForDialog("HelpView"));
    game.guest().sales.begin("BUST_OUT", {12}, 2, game.casino().now(), 5'000);
    house::offerHelp(game.guest(), game.casino().now());
    game.get<service::IPlayerService>().checkPlayerEvents();
    game.seconds(10);
    ASSERT_TRUE(popups.isOpen("NewBustOutDialogView"));
    popups.find("HelpView")->removeFromParent(true);
    game.seconds(3);
    EXPECT_FALSE(popups.isOpen("NewBustOutDialogView"));
    EXPECT_TRUE(game.player().getPackageBonusesBySource("BUST_OUT").empty());
}

// The server refuses the receipt twice, and the sale ends before it accepts.
TEST(Store, WhoHasPaidInTimeGetsWhatTheSalePromised)
{
    Shop game;
    game.guest().sales.begin("NON_BUYER", {12}, 2, game.casino().now(), 60'000);
    game.casino().plan().mishap({.path = "common/confirmGooglePlayPurchase", .kind = house::Mishap::Fail, .times = 2});
    game.get<service::IProductStoreService>().makePurchase(12);
    game.seconds(70);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(3);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart);
    game.get<service::IProductStoreService>().makePurchase(12); // already paid: the store repeats the receipt
    game.seconds(5);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + 2 * chipsOfPackage);
    EXPECT_EQ(game.guest().spending.total, 4.99);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.takeReported();
    game.takeFaults();
}

// The shop is open when a sale ends. Whoever has pressed the button at the last moment still gets the promised amount.
TEST(Store, TheShelvesChangeWithTheEndOfASale)
{
    Shop game;
    game.signal("DisplayGiftShopDialogViewSignal").dispatch();
    auto* shop = game.waitForDialog("GiftShopDialogView");
    ASSERT_TRUE(shop);
    auto* panel = shop->getControl<view::BaseView>("currencyTabContent");
    auto amount = [&] { return dynamic_cast<kit::Label&>(*panel->getControlFromGroup("totalValueText", 1)).text(); };
    for (const bool isAside : {true, false}) {
        game.guest().sales.begin("NON_BUYER", {12}, 1.5, game.casino().now(), 60'000);
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(3);
        EXPECT_EQ(amount(), "180,000");
        if (isAside) {
            game.get<device::LifeCycle>().deactivate();
            game.frames(1, 65);
            game.get<device::LifeCycle>().activate();
            game.seconds(3);
        } else
            game.seconds(65);
        EXPECT_EQ(amount(), "120,000") << isAside;
    }
    game.get<service::IProductStoreService>().makePurchase(12);
    auto* thanks = game.waitForDialog("PurchaseCompleteView");
    ASSERT_TRUE(thanks);
    game.seconds(1);
    game.keepPicture("sale-7-bought at the last moment");
    EXPECT_EQ(thanks->getLabel("collectAmount")->text(), "180,000");
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + 1.5 * chipsOfPackage);
}

TEST(Store, ASaleThatComesLeadsToTheShopOnlyWhenItIsThere)
{
    constexpr double minute = 60'000, hour = 60 * minute;
    Shop game;
    auto& live = const_cast<dataModel::StartupData&>(*game.get<model::IGameSpecs>().startupData()).liveConfigData;
    const double now = game.get<processes::ProcessManager>().serverNow().milliseconds;
    for (const bool isThere : {false, true}) {
        live.set("fbHarvestSaleStart", now + (isThere ? -hour : 26 * hour + 3.5 * minute));
        live.set("fbHarvestSaleEnd", now + 100 * hour);
        game.get<view::PopupManager>().open("FacebookHarvestDialogView");
        auto* dialog = game.waitForDialog("FacebookHarvestDialogView");
        ASSERT_TRUE(dialog);
        game.seconds(1);
        game.keepPicture(isThere ? "sale-6-harvest" : "sale-5-before the harvest");
        auto amount = [&](const char* id) { return dynamic_cast<kit::Label&>(*dialog->getControl(id)).text(); };
        EXPECT_EQ(
            amount("daysAmount") + ":" + amount("hoursAmount") + ":" + amount("minutesAmount"), isThere ? "4:3:59" : "1:2:3");
        game.tap(dialog->getButton("okButton"));
        game.seconds(2);
        EXPECT_EQ(bool(game.dialog("GiftShopDialogView")), isThere);
    }
}

TEST(Store, OnePackageIsOfferedForLess)
{
    Shop game;
    const double now = game.casino().now();
    const Value offers = game.guest().sales.begin("NON_BUYER", {12}, 1.5, now, 60'000);
    game.guest().tell(Value::map({{"_type", "OneProductSale"}, {"packageBonus", offers[0]}}));
    game.get<service::IPlayerService>().checkPlayerEvents();
    auto* offer = game.waitForDialog("OneProductSaleDialogView");
    ASSERT_TRUE(offer);
    game.seconds(1);
    game.keepPicture("sale-3-one package");
    game.tap(offer->getButton("buyButton"));
    ASSERT_TRUE(game.waitForDialog("PurchaseCompleteView"));
    EXPECT_FALSE(game.dialog("OneProductSaleDialogView"));
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + 1.5 * chipsOfPackage);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.seconds(12);

    game.get<model::ExperimentModel>().setTags({"exp.holiday_theme.Winter", "exp.holiday_theme.Fall"});
    game.get<view::PopupManager>().open("HolidaySaleDialogView");
    ASSERT_TRUE(game.waitForDialog("HolidaySaleDialogView"));
    game.seconds(1);
    game.keepPicture("sale-4-holiday");
}

// The season's sale waits until the sale of the week is over. It ends at midnight, also for a player who stays on the map.
TEST(Store, EasterHasASale)
{
    Shop game;
    game.guest().xp = 5'000;
    auto& offers = game.get<view::IInterstitialManager>();
    for (const auto& [date, sale] : {std::pair{"2021-04-02T12:00:00Z", "NON_BUYER"}, {"2021-04-03T11:00:00Z", "NON_BUYER"},
             {"2021-04-04T23:58:00Z", "HOLIDAY_50"}}) {
        EXPECT_FALSE(offers.holidaySaleAvailable());
        game.signal("LogoutSignal").dispatch();
        game.seconds(4);
        game.startsAt.milliseconds = Date::readW3C(date).milliseconds - game.now() * 1000;
        logIn(game);
        EXPECT_EQ(game.guest().sales.bonuses[0]["source"], sale) << date;
    }
    game.popups().clearAllPopups(true);
    offers.showSpecificInterstitial("holidaySale", true);
    auto* dialog = game.waitForDialog("HolidaySaleDialogView");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->getLabel("holidaySaleTitle")->text(), "Easter sale");
    game.get<service::IProductStoreService>().makePurchase(12);
    ASSERT_TRUE(game.waitForDialog("PurchaseCompleteView"));
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + 1.5 * chipsOfPackage);
    game.seconds(120);
    EXPECT_FALSE(offers.holidaySaleAvailable());
}
