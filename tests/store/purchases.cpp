#include "collections/CollectionServices.h"
#include "data/Json.h"
#include "device/Billing.h"
#include "device/Files.h"
#include "device/Script.h"
#include "device/Spinner.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/Store.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "server/ServiceHub.h"
#include "store/PurchaseDialogs.h"
#include "store/Shop.h"
#include "support/game/tapBefore.h"

TEST(Store, APlayerBuysChipsAndSeesThem)
{
    Shop game;
    game.signal("DisplayGiftShopDialogViewSignal").dispatch();
    ASSERT_TRUE(game.waitFor([&] { return game.dialog("GiftShopDialogView"); }));
    auto* shop = game.dialog("GiftShopDialogView");
    auto* panel = shop->getControl<view::BaseView>("currencyTabContent");
    ASSERT_TRUE(panel);
    const Point place = Hand::pixel(*panel->getButtonFromGroup("buyButton", 1));
    tapBefore(game.hand, place);
    game.seconds(0.8);
    game.hand.tap(place); // meant for what lay there before
    game.seconds(1);
    ASSERT_EQ(game.chips(), chipsAtStart);
    game.keepPicture("shop-1-chips");
    shop->getButton("zoltsInactiveTab")->dispatch(display::EventType::Triggered);
    game.seconds(1);
    game.keepPicture("shop-2-zolts");
    shop->getButton("chipsInactiveTab")->dispatch(display::EventType::Triggered);

    auto* button = panel->getButtonFromGroup("buyButton", 1);
    EXPECT_EQ(game.get<device::Billing>().offers["12"], "“A heap of chips” (USD\u00a04.99)");
    game.get<device::Script>().once("billing.purchase", Value::map({{"answer", "failed"}, {"text", ""}}));
    button->dispatch(display::EventType::Triggered);
    game.seconds(1);
    EXPECT_EQ(game.dialog("GiftShopDialogView"), shop) << "who changes their mind stays in the shop";
    EXPECT_EQ(game.chips(), chipsAtStart);

    button->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return game.dialog("PurchaseCompleteView"); }));
    game.seconds(2);
    game.keepPicture("shop-3-bought");
    EXPECT_FALSE(game.dialog("GiftShopDialogView"));
    EXPECT_EQ(game.chips(), chipsAtStart + chipsOfPackage);
    EXPECT_FALSE(game.get<device::Billing>().details("12")) << "the store may forget it";
    game.seconds(10);
    EXPECT_FALSE(game.dialog("PurchaseCompleteView")) << "it closes by itself";

    game.get<signals::DisplayInsufficientFundsSignal>().dispatch("CHIPS");
    game.seconds(2);
    game.keepPicture("shop-4-funds");
    game.takeReported();
}

// After a logout all services start again, including the store.
TEST(Store, SellsToWhoeverComesNext)
{
    Shop game;
    game.signal("LogoutSignal").dispatch();
    game.seconds(4);
    game.get<service::ServiceHub>().startAllServices(); // as the login screen does
    logIn(game);
    game.seconds(4);
    game.get<service::IProductStoreService>().makePurchase(12);
    ASSERT_TRUE(game.waitForDialog("PurchaseCompleteView"));
    EXPECT_EQ(game.chips(), chipsAtStart + chipsOfPackage);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + chipsOfPackage);
    EXPECT_EQ(game.guest().spending.today(game.casino().now()), 4.99) << "it counts for the limit of the day";
    game.seconds(10);
    game.takeReported();
}

// After some purchases the next one is free. Here the player taps repeatedly, the first answer is lost, and the player's record,
// which comes before the second one, knows of no free package any more.
TEST(Store, WhatIsOfferedFreeCostsNothing)
{
    Shop game;
    const int32_t tier = game.get<model::IGameSpecs>().getSpec<dataModel::spec::PackageSpec>(12)->priceTier;
    game.guest().spending.towardsFree["CHIPS"][tier] = -1;
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(3);
    game.signal("DisplayGiftShopDialogViewSignal").dispatch();
    auto* shop = game.waitForDialog("GiftShopDialogView");
    ASSERT_TRUE(shop);
    game.seconds(1);
    game.keepPicture("shop-5-free");
    auto* button = shop->getControl<view::BaseView>("currencyTabContent")->getButtonFromGroup("buyButton", 1);
    game.casino().plan().mishap({.path = "common/freePurchase", .kind = house::Mishap::HangUp});
    for (int taps = 0; taps < 600 && game.dialog("GiftShopDialogView"); ++taps) {
        game.tap(button);
        game.frames(1);
        if (taps == 60)
            game.signal("LoadPlayerSignal").dispatch();
    }
    EXPECT_TRUE(game.waitForDialog("PurchaseCompleteView"));
    game.seconds(10);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + chipsOfPackage);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.takeReported();
    game.takeFaults();

    for (const auto& [sale, dialog] :
        {std::pair{"BUST_OUT", "NewBustOutDialogView"}, {"NON_BUYER", "OneProductSaleDialogView"}}) {
        const double before = game.chipsAtHouse();
        game.guest().spending.towardsFree["CHIPS"][tier] = -1;
        game.guest().sales.begin(sale, {12}, 2, game.casino().now(), 60'000);
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        game.seconds(3);
        game.popups().open(dialog, {.once = true});
        auto* offer = game.waitForDialog(dialog);
        ASSERT_TRUE(offer);
        auto* button = offer->getControlFromGroup("buyButton", 0, true);
        game.tap(button ? button : offer->getControl("buyButton"));
        EXPECT_TRUE(game.waitForDialog("PurchaseCompleteView"));
        game.seconds(10);
        EXPECT_EQ(game.chipsAtHouse(), before + 2 * chipsOfPackage);
    }
    EXPECT_EQ(game.guest().spending.total, 0);
}

TEST(Store, WhateverIsShortThereIsAWayToMore)
{
    Shop game;
    auto askFor = [&](const char* currency) {
        game.get<signals::DisplayInsufficientFundsSignal>().dispatch(currency);
        game.get<signals::DisplayInsufficientFundsSignal>().dispatch(currency);
        game.seconds(2);
        auto* dialog = game.get<view::PopupManager>().getPopupByClass<view::InsufficientFundsView>();
        game.keepPicture((std::string("shop-6-") + currency).c_str());
        game.tap(dialog->getButton("sendButton"));
        EXPECT_FALSE(game.get<view::PopupManager>().isPopupShown<view::InsufficientFundsView>()) << "it comes once";
    };
    askFor("ZOL_TS");
    auto* shop = game.waitForDialog("GiftShopDialogView");
    ASSERT_TRUE(shop);
    EXPECT_TRUE(shop->getButton("zoltsActiveTab")->visible());
    game.signal("DisplayGiftShopDialogViewSignal").dispatch();
    EXPECT_TRUE(shop->getButton("chipsActiveTab")->visible()) << "the same shop shows the chips";
    askFor("VICTORY_TOKENS");
    EXPECT_FALSE(game.dialog("GiftShopDialogView"));
    EXPECT_TRUE(game.waitForDialog("TournamentBuyInDialogView"));
    game.seconds(1);
    game.keepPicture("shop-7-tournament");
}

// The game ends at any moment of a purchase: the next start completes it, and it is credited once.
TEST(Store, APurchaseSurvivesTheEndOfTheGame)
{
    bool isOver = false;
    int numPaid = 0;
    for (int frames = 0; !isOver; ++frames) {
        ASSERT_LT(frames, 60) << "it never ends";
        TestHome device;
        TestKernel clock;
        house::Casino casino(packedShelf(), clock.time);
        auto ownsIt = [&](Shop& game) {
            const auto store = game.get<device::Files>().read(device::Place::Data, "store.json", 1 << 20);
            return store && store->text().find("productId") != std::string_view::npos;
        };
        bool isPaid = false;
        {
            Shop game(&device, &casino);
            game.get<service::IProductStoreService>().makePurchase(12);
            game.frames(frames);
            const bool isCredited = game.chipsAtHouse() > chipsAtStart;
            isPaid = isCredited || ownsIt(game);
            isOver = isCredited && !ownsIt(game);
            EXPECT_LE(game.chips(), game.chipsAtHouse()) << "nothing counts before the server says so";
        }
        Shop again(&device, &casino);
        again.seconds(5);
        EXPECT_EQ(again.chipsAtHouse(), chipsAtStart + isPaid * chipsOfPackage) << "ended after " << frames << " frames";
        EXPECT_EQ(again.chips(), again.chipsAtHouse()) << "ended after " << frames << " frames";
        EXPECT_FALSE(ownsIt(again));
        numPaid += isPaid;
    }
    EXPECT_GT(numPaid, 2);
}

// If the server doesn't answer, disconnects or refuses, the store keeps the paid purchase until it is credited.
TEST(Store, TroubleOnTheWayCostsNothing)
{
    Shop game;
    for (const char* kind : {"HangUp", "Garbled", "Html"}) {
        const double before = game.chipsAtHouse();
        game.casino().plan().read(
            json::read(std::string(R"({"mishaps": [{"path": "common/confirmGooglePlayPurchase", "kind": ")") + kind + "\"}]}"));
        game.get<service::IProductStoreService>().makePurchase(12);
        game.seconds(20);
        EXPECT_EQ(game.chipsAtHouse(), before + chipsOfPackage) << kind;
        EXPECT_EQ(game.chips(), game.chipsAtHouse()) << kind;
        EXPECT_FALSE(game.get<device::Billing>().details("12")) << kind;
        game.takeReported();
        game.takeFaults();
    }
}

// A paid purchase arrives by itself, also if the store doesn't give its receipt at first.
TEST(Store, ReceiptsMayBeLate)
{
    Shop game;
    for (const char* kind : {"failed", "never", "unsigned"}) {
        const double before = game.chipsAtHouse();
        if (std::string_view(kind) == "unsigned")
            game.casino().plan().mishap({.path = "kits/store/sign", .times = 2});
        else
            game.get<device::Script>().once("billing.restore", device::outcome(kind));
        game.get<service::IProductStoreService>().makePurchase(12);
        EXPECT_TRUE(game.waitFor([&] { return game.get<view::PopupManager>().isModalShown(); }, 130)) << "it says what happens";
        game.seconds(70);
        EXPECT_EQ(game.chips(), before + chipsOfPackage) << kind;
        EXPECT_EQ(game.chips(), game.chipsAtHouse()) << kind;
        game.get<view::PopupManager>().clearAllPopups(true);
        game.takeReported();
        game.takeFaults();
    }
    game.get<device::Billing>().purchased.dispatch("12"); // once more
    game.seconds(3);
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown()) << "nothing is owed any more";
}

// The game was closed before the store had given its receipt, and at the next start the store is out of reach at first.
TEST(Store, APaidPurchaseArrivesInTheNextSession)
{
    TestHome device;
    TestKernel clock;
    house::Casino casino(packedShelf(), clock.time);
    const char* unsignedYet = R"({"mishaps": [{"path": "kits/store/sign", "kind": "HangUp", "times": -1}]})";
    {
        Shop game(&device, &casino, unsignedYet);
        game.get<service::IProductStoreService>().makePurchase(12);
        game.seconds(5);
        EXPECT_EQ(game.chipsAtHouse(), chipsAtStart);
    }
    Shop again(&device, &casino, unsignedYet);
    again.seconds(5);
    EXPECT_EQ(again.chipsAtHouse(), chipsAtStart);
    casino.plan().clearMishaps();
    again.seconds(60);
    EXPECT_EQ(again.chipsAtHouse(), chipsAtStart + chipsOfPackage);
    EXPECT_EQ(again.chips(), again.chipsAtHouse());
    again.takeReported();
    again.takeFaults();
}

// A purchase that ends at the login screen waits for the next login, and leaves that login alone.
TEST(Store, APurchaseMayOutliveTheLogout)
{
    Shop game;
    game.get<device::Script>().once("billing.purchase", Value::map({{"answer", "purchased"}, {"after", 5}}));
    game.get<service::IProductStoreService>().makePurchase(12);
    game.frames(3);
    game.signal("LogoutSignal").dispatch();
    game.seconds(10);
    EXPECT_EQ(game.asked("common/confirmGooglePlayPurchase"), 0);
    logIn(game);
    game.seconds(5);
    EXPECT_EQ(game.chips(), chipsAtStart + chipsOfPackage);

    game.casino().plan().mishap({.path = "common/confirmGooglePlayPurchase", .kind = house::Mishap::Slow, .seconds = 40});
    game.get<service::IProductStoreService>().makePurchase(12);
    game.seconds(1);
    game.signal("LogoutSignal").dispatch();
    game.seconds(4);
    EXPECT_FALSE(game.get<device::Spinner>().isShown()) << "nothing is loading any more";
}

// If the session ends before or during the purchase, the game logs in again by itself.
TEST(Store, WhatIsPaidOutlivesTheSession)
{
    Shop game;
    for (const char* path : {"common/playerData", "common/confirmGooglePlayPurchase"}) {
        const double before = game.chipsAtHouse();
        game.casino().plan().mishap({.path = path, .status = 401});
        game.get<service::IPlayerService>().updatePlayerData();
        game.seconds(std::string_view(path) == "common/playerData" ? 10 : 0);
        game.get<service::IProductStoreService>().makePurchase(12);
        game.seconds(20);
        EXPECT_EQ(game.chipsAtHouse(), before + chipsOfPackage) << path;
        EXPECT_EQ(game.chips(), game.chipsAtHouse()) << path;
        EXPECT_FALSE(game.get<device::Billing>().details("12")) << path;
        game.takeReported();
        game.takeFaults();
    }
}

// At a machine all of it waits for the new login, and is paid once.
TEST(Store, WhatIsOrderedInAGameOutlivesTheSession)
{
    constexpr int drink = 501, piece = 410101, torch = 1;
    constexpr double prices = 500 + 1500, priceOfTorch = 20;
    for (const bool isInTunnel : {false, true}) {
        SCOPED_TRACE(isInTunnel);
        Shop game;
        game.guest().zolts = 50;
        game.sitDown();
        const double before = game.chipsAtHouse();
        const int torches = game.guest().count("MapTicketSpec", torch);
        game.spin(Value::map({{"lose", true}}));
        game.frames(10);
        const double bet = before - game.chipsAtHouse();
        if (isInTunnel)
            game.get<device::Script>().raise("network.lost");
        else
            game.guest().access.mustLogIn = true;
        game.get<service::IDrinkStoreService>().buyDrink(drink, "CHIPS");
        game.get<service::CollectionsStoreService>().buyCollectible(piece, "CHIPS");
        game.get<service::IPlayerService>().buyInventory("MapTicketSpec", torch, "ZOL_TS");
        game.get<service::IProductStoreService>().makePurchase(12);
        game.seconds(5);
        game.get<device::Script>().raise("network.back");
        game.seconds(20);
        EXPECT_EQ(game.chipsAtHouse(), before - bet - prices + chipsOfPackage);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
        EXPECT_EQ(game.guest().zolts, 50 - priceOfTorch);
        EXPECT_EQ(game.player().zolts, game.guest().zolts);
        EXPECT_EQ(game.guest().drinks.glasses.size(), 1u);
        EXPECT_EQ(game.guest().count("CollectibleSpec", piece), 1);
        EXPECT_EQ(game.guest().count("MapTicketSpec", torch), torches + 1);
        EXPECT_EQ(game.state(), "idle") << "the player is still at the machine";
        game.takeReported();
    }
}

// Quick taps must not get around the player's purchase limit.
TEST(Store, NobodyPaysMoreThanTheirLimit)
{
    Shop game;
    game.guest().settings.set("rg", Value::map({{"dailyPurchaseLimit", 5}}));
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(3);
    for (int taps = 0; taps < 300; ++taps) {
        game.get<service::IProductStoreService>().makePurchase(12);
        game.frames(1);
        if (taps % 50 == 0)
            game.get<view::PopupManager>().clearAllPopups(true);
    }
    game.seconds(5);
    EXPECT_EQ(game.guest().spending.total, 4.99);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + chipsOfPackage);

    game.guest().spending.day -= 1; // the next day begins during play
    for (int taps = 0; taps < 2; ++taps) {
        game.get<service::IProductStoreService>().makePurchase(12);
        game.seconds(5);
    }
    EXPECT_EQ(game.guest().spending.total, 2 * 4.99);
    game.takeReported();
}

// A torch that the map doesn't need is bought and exchanged for chips. Both answers are lost, and both requests count once.
TEST(Store, ALostAnswerChargesOnce)
{
    constexpr int torch = 1;
    constexpr double zolts = 50, priceOfTorch = 20, chipsForTorch = 1000;
    Shop game;
    game.guest().zolts = zolts;
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "common/buyInventory", "kind": "HangUp"},
        {"path": "common/redeemInventory", "kind": "HangUp"}]})"));
    const int before = game.guest().count("MapTicketSpec", torch);
    game.get<service::IPlayerService>().buyInventory("MapTicketSpec", torch, "ZOL_TS");
    game.seconds(10);
    EXPECT_EQ(game.guest().zolts, zolts - priceOfTorch);
    EXPECT_EQ(game.player().zolts, game.guest().zolts);
    EXPECT_EQ(game.guest().count("MapTicketSpec", torch), before);
    EXPECT_EQ(game.chipsAtHouse(), chipsAtStart + chipsForTorch);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.takeReported();
    game.takeFaults();
}
