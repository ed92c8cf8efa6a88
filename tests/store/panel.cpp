#include "device/Script.h"
#include "doors/SocialNetwork.h"
#include "doors/Store.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "records/SharedSpecs.h"
#include "server/ExperimentModel.h"
#include "store/CurrencyBuyView.h"
#include "store/GiftShopDialogView.h"
#include "store/OtherStores.h"
#include "store/ProductStoreSpec.h"
#include "store/Shop.h"
#include "support/game/Shown.h"

namespace {

view::BaseView& openShop(Shop& game)
{
    game.signal("DisplayGiftShopDialogViewSignal").dispatch();
    EXPECT_TRUE(game.waitFor([&] { return game.dialog("GiftShopDialogView"); }));
    game.seconds(1);
    return *game.dialog("GiftShopDialogView")->getControl<view::BaseView>("currencyTabContent");
}

// The social network's web page, which records its calls.
struct Page : service::IFacebookService {
    Names none;
    Value nothing, currency;
    std::string asked;
    void login() override { }
    void logout() override { }
    bool isLoggedIn() const override { return false; }
    std::string accessToken() const override { return ""; }
    const Value& user() const override { return nothing; }
    void loginWithReadPermissions(const Names&, Callback<bool>) override { }
    void loginWithPublishPermissions(const Names&, Callback<bool>) override { }
    const Names& permissions() const override { return none; }
    void loadFriends() override { }
    const Value& friends() const override { return nothing; }
    void loadInvitableFriends(Callback<bool, const Friends&>) override { }
    void loadAppRequests() override { }
    const Value& pendingRequests() const override { return nothing; }
    void deleteRequest(const std::string&) override { }
    void api(const std::string&, Answered answered, const Value&, const std::string&) override { answered(currency); }
    void publishFeed(const Value&) override { }
    void sendRequest(const Value&) override { }
    void ui(const std::string&, const Value&, Answered) override { }
    void trackPurchase(const std::string&, double, const std::string&) override { }
    void purchase(int32_t package) override { asked += std::to_string(package) + " "; }
    void gift(int32_t package, const std::string& friendId) override { asked += std::to_string(package) + ":" + friendId + " "; }
    void redeemGiftCard() override { asked += "card "; }
};

}

TEST(Store, SellsTheClubByTheMonth)
{
    Shop game;
    auto& panel = openShop(game);
    auto* button = panel.getButton("subButton");
    ASSERT_TRUE(button && button->visible());
    game.keepPicture("shop-subscription");
    game.tap(button);
    ASSERT_TRUE(game.waitFor([&] { return game.dialog("DailySubscriptionRewardView"); }, 10));
    game.seconds(1);
    game.dialog("DailySubscriptionRewardView")->getButton("collectButton")->dispatch(display::EventType::Triggered);
    game.seconds(3);
    ASSERT_TRUE(game.player().subInfo->hasActiveSubscription());
    EXPECT_FALSE(openShop(game).getButton("subButton")->visible()) << "once is enough";
    game.keepPicture("shop-subscribed");
    game.takeReported();
}

TEST(Store, LeadsToFreeChipsAndZolts)
{
    Shop game;
    auto& panel = openShop(game);
    EXPECT_TRUE(panel.getButton("getFreeChipsOffer")->visible());
    EXPECT_FALSE(panel.getButton("getFreeZoltsOffer")->visible());
    game.tap(game.dialog("GiftShopDialogView")->getButton("zoltsInactiveTab"));
    game.seconds(1);
    EXPECT_FALSE(panel.getButton("getFreeChipsOffer")->visible());
    game.tap(panel.getButton("getFreeZoltsOffer"));
    EXPECT_TRUE(game.waitFor([&] { return game.dialog("OfferwallView"); }));

    game.get<view::PopupManager>().clearAllPopups(true);
    game.get<model::ExperimentModel>().setTags({"exp.mobile_offerwall_v2.none"});
    game.seconds(1);
    EXPECT_FALSE(openShop(game).getButton("getFreeChipsOffer")->visible());
}

// The tab for beans tells where they come from, unless there are packages of them.
TEST(Store, SellsBeansIfItHasSome)
{
    Shop game;
    auto& panel = openShop(game);
    auto* shop = dynamic_cast<view::GiftShopDialogView*>(game.dialog("GiftShopDialogView"));
    for (const bool hasSome : {false, true}) {
        if (hasSome) {
            auto beans = make<dataModel::spec::PackageSpec>();
            beans->id = 22;
            beans->currency = "BINGO_BEANS";
            beans->priceTier = 5;
            game.get<model::IGameSpecs>().addSpec(beans);
            game.signal("GameSpecsLoadedSignal").dispatch();
        }
        shop->showTab("bingoBeans");
        game.seconds(1);
        game.keepPicture(hasSome ? "shop-beans" : "shop-no-beans");
        EXPECT_EQ(panel.getControl("noBeans")->visible(), !hasSome);
        EXPECT_EQ(panel.getControlFromGroup("bingoBeansIcon", 0)->visible(), hasSome);
    }
    game.tap(panel.getButtonFromGroup("buyButton", 0));
    auto* thanks = game.waitForDialog("PurchaseCompleteView");
    ASSERT_TRUE(thanks);
    EXPECT_TRUE(thanks->getControl("beans")->visible());
}

// A package can be given with a message. The device's own store can't sell gifts, so another way of payment is needed.
TEST(Store, GivesAPackageToAFriend)
{
    Shop game;
    auto marlow = make<dataModel::PlayerSummary>();
    marlow->userId = "901";
    marlow->setFirstName("Marlow");
    auto shop = make<view::GiftShopDialogView>();
    shop->playerIdentity = marlow;
    game.get<view::PopupManager>().addPopup(shop);
    game.seconds(2);
    game.keepPicture("shop-for-a-friend");
    game.tap(shop->getControl<view::BaseView>("currencyTabContent")->getButtonFromGroup("buyButton", 1));
    ASSERT_TRUE(game.waitFor([&] { return game.dialog("CustomBuyDialogView"); }));
    game.seconds(1);
    game.keepPicture("shop-gift-letter");
    game.tap(game.dialog("CustomBuyDialogView")->getButton("acceptButton"));
    game.seconds(2);
    const auto& visits = game.casino().visits();
    EXPECT_EQ(std::ranges::count_if(visits, [](const auto& visit) { return visit.path == "common/social/sendInGameGift"; }), 1);
    EXPECT_EQ(game.chips(), chipsAtStart);
}

TEST(Store, OpensAlthoughAShopWaits)
{
    Shop game;
    auto& popups = game.get<view::PopupManager>();
    popups.open("PlayersClubDialogView");
    ASSERT_TRUE(game.waitForDialog("PlayersClubDialogView"));
    game.keepPicture("club");
    game.signal("DisplayGiftShopFreeChipsDialogViewSignal").dispatch();
    game.seconds(1);
    EXPECT_FALSE(game.dialog("GiftShopDialogView"));
    openShop(game);
    game.tap(game.dialog("GiftShopDialogView")->getButton("drinksInactiveTab"));
    game.seconds(2);
    game.keepPicture("shop-drinks");
}

TEST(Store, HasASlimShelfToo)
{
    Shop game;
    auto shelf = make<view::CurrencyBuyViewV2>();
    auto& layer = game.get<view::ViewLayerManager>().layer(view::Layer::OVERLAY);
    layer.addChild(shelf);
    game.seconds(2);
    ASSERT_TRUE(shelf->isLoaded());
    shelf->setProductType("ZOL_TS");
    game.seconds(1);
    EXPECT_FALSE(shelf->getControlFromGroup("chipIcon", 0)->visible());
    shelf->setProductType("CHIPS");
    game.seconds(1);
    game.keepPicture("shop-slim");
    game.tap(shelf->getButtonFromGroup("buyButton", 1));
    EXPECT_TRUE(game.waitFor([&] { return game.chips() > chipsAtStart; }, 10));
    game.takeReported();
}

TEST(Store, SellsOnThePageOfTheNetwork)
{
    Page page;
    page.currency = Value::map({{"currency", Value::map({{"user_currency", "EUR"}, {"usd_exchange_inverse", 0.5}})}});
    Shown game;
    game.injector.share<service::IFacebookService>(page);
    features::installOtherStore(game, "web");
    game.classes.add<dataModel::spec::ProductStoreSpec, dataModel::spec::PackageSpec>();
    game.start();
    logIn(game);
    auto& store = game.get<service::IProductStoreService>();
    game.seconds(1);
    ASSERT_TRUE(store.productsReady());
    const auto products = store.getProductsList();
    EXPECT_EQ(products.at(12)->price, "EUR\u00A04.49") << "as the page says";
    EXPECT_DOUBLE_EQ(products.at(14)->rawPrice, 19.99 / 2) << "as the network changes it";

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    player.settings->rg = make<std::remove_cvref_t<decltype(*player.settings->rg)>>();
    player.settings->rg->dailyPurchaseLimit = 0;
    store.makePurchase(12);
    store.makeGiftPurchase(12, "77");
    EXPECT_EQ(page.asked, "12:77 ") << "the limit doesn't hold for gifts";
    player.settings->rg->dailyPurchaseLimit = -1;
    game.get<model::LoginModel>().platform = model::LoginModel::PLATFORM_WEB;
    store.makePurchase(12);
    store.makePurchase(999);
    store.redeemGiftCard();
    EXPECT_EQ(page.asked, "12:77 12 card ");
}

TEST(Store, PretendsToSellWhereThereIsNoStore)
{
    Application game;
    game.injector.value(std::string("simulator"), "productStore");
    game.open();
    game.seconds(2);
    logIn(game);
    auto& store = game.get<service::IProductStoreService>();
    ASSERT_TRUE(game.waitFor([&] { return store.productsReady(); }));
    EXPECT_EQ(store.getProductsList().size(), 21u);
    int32_t bought = 0;
    Scope scope;
    store.purchaseCompletedSignal.add(
        scope.bind([&](const dataModel::event::playerEvents::PurchaseComplete& purchase) { bought = purchase.productId; }));
    store.makePurchase(1003);
    game.seconds(0.9);
    EXPECT_EQ(bought, 0);
    game.seconds(0.2);
    EXPECT_EQ(bought, 1003);
}
