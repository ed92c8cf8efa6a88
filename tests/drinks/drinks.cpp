#include "doors/Drinks.h"
#include "data/Json.h"
#include "doors/Celebrations.h"
#include "drinks/DrinkShop.h"
#include "kit/ListSource.h"
#include "popups/BaseHelpView.h"
#include "records/IGameSpecs.h"
#include "slots/SlotsBankModel.h"
#include "store/Shop.h"
#include "support/game/tapBefore.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "viewLayout/ILayoutDataModel.h"

namespace {

constexpr int sips = 10; // of the first drink
constexpr double price = 400;

struct Bar : Shop {
    Bar() { sitDown(); }
    view::BaseView* open()
    {
        get<signals::DisplayBuyDrinksDialogViewSignal>().dispatch(-1);
        auto* shop = waitForDialog("GiftShopDialogView");
        seconds(1);
        return shop ? shop->getControl<view::BaseView>("drinksTabContent") : nullptr;
    }
    void buyFirst(view::BaseView& bar)
    {
        auto* list = bar.getControl<ui::controls::ZAZList>("purchasableList");
        auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(0));
        ASSERT_TRUE(row);
        for (int hasty = 0; hasty < 2; ++hasty) // the second tap buys nothing
            hand.tap(row->getButton("buyWithChipsButton"));
        seconds(2);
    }
    void close()
    {
        tap(dialog("GiftShopDialogView")->getButton("closeButton"));
        seconds(0.5);
    }
    void lose()
    {
        spin(Value::map({{"lose", true}}));
        frames(5);
        ASSERT_TRUE(waitFor([&] { return state() == "idle"; }, 20)) << state();
        if (auto* level = waitForDialog("LevelUpDialogView", 1)) { // it must be closed before the next bet
            tap(level->getButton("laterButton"));
            seconds(1);
        }
    }
};

}

// A drink costs its price, lasts for its number of spins, and what it wins is added. After each spin the balance must match the
// server's.
TEST(Drinks, LastForTheirSpins)
{
    Bar game;
    auto* bar = game.open();
    ASSERT_TRUE(bar);
    game.keepPicture("drinks-1-bar");
    const double before = game.chipsAtHouse();
    game.buyFirst(*bar);
    game.keepPicture("drinks-2-bought");
    EXPECT_EQ(bar->getLabel("chipsToSpend")->text(), "19,600") << "the bar on top is covered";
    EXPECT_EQ(game.chipsAtHouse(), before - price);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    ASSERT_EQ(game.player().activeDrinks.size(), 1u);
    game.close();

    double won = 0;
    for (int spin = 1; spin <= sips; ++spin) {
        game.lose();
        ASSERT_EQ(game.guest().drinks.glasses.size(), 1u);
        const Value& glass = game.guest().drinks.glasses[0];
        EXPECT_EQ(glass["remainingActionCount"].toInt32(), sips - spin);
        EXPECT_EQ(game.chips(), game.chipsAtHouse()) << "after spin " << spin;
        if (spin == 3) {
            const auto* deck = game.open()->getControl<view::DrinkCharmInventoryView>("drinkDeck");
            const std::string left = deck->getLocLabelFromGroup("usesLeft", 0)->text();
            EXPECT_NE(left.find(std::to_string(sips - spin)), std::string::npos) << "the bar says " << left;
            game.close();
        }
        if (const double now = glass["totalWinnings"]["CHIPS"].numberOr(0); now > won) {
            won = now;
            game.keepPicture("drinks-3-wins");
        }
    }
    EXPECT_GT(won, 0);
    game.lose();
    EXPECT_TRUE(game.guest().drinks.glasses.empty());
    game.seconds(3);
    EXPECT_TRUE(game.player().activeDrinks.empty());

    game.lose();
    game.get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
    game.seconds(1.5);
    const auto* seated = game.get<model::SlotsBankModel>().playerAt(game.player().seatNumber());
    EXPECT_EQ(seated->activeDrinks.size(), 1u) << "nobody waits at the bar";

    game.spin(Value::map({{"lose", true}}));
    game.frames(5);
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(5);
    ASSERT_TRUE(game.find<view::LobbyMapSlotsView>());
    game.get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
    game.seconds(2);
    EXPECT_EQ(game.chips(), game.chipsAtHouse()) << "the reels of a machine that was left don't stop any more";
}

TEST(Drinks, ANeighbourGetsOne)
{
    Bar game;
    auto* bar = game.open();
    ASSERT_TRUE(bar);
    game.tap(bar->getControlFromGroup("recipientButton", 1));
    game.seconds(0.5);
    game.keepPicture("drinks-4-for a neighbour");
    const double before = game.chipsAtHouse();
    game.buyFirst(*bar);
    EXPECT_EQ(game.chipsAtHouse(), before - price);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    EXPECT_TRUE(game.guest().drinks.glasses.empty()) << "it is not for the player";
    game.close();
    game.seconds(2);
    game.keepPicture("drinks-6-thanks");

    auto& bank = game.get<model::SlotsBankModel>();
    auto drinking = [&]() -> dataModel::Drink* {
        for (const auto& player : bank.players()) {
            if (player && player->playerId != game.player().playerId && !player->activeDrinks.empty())
                return player->activeDrinks[0].get();
        }
        return nullptr;
    };
    ASSERT_TRUE(game.waitFor(drinking, 20));
    game.seconds(1.5);
    game.keepPicture("drinks-5-a neighbour drinks");
    EXPECT_TRUE(game.waitFor([&] { return drinking() && drinking()->remainingActionCount < sips; }, 60)) << "with each spin";
}

// The answer to the purchase is lost and requested again.
TEST(Drinks, ArePaidOnce)
{
    Bar game;
    auto* bar = game.open();
    ASSERT_TRUE(bar);
    const double before = game.chipsAtHouse();
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "slots/buyDrink", "kind": "HangUp"}]})"));
    game.buyFirst(*bar);
    game.seconds(10);
    EXPECT_EQ(game.chipsAtHouse(), before - price);
    EXPECT_EQ(game.guest().drinks.glasses.size(), 1u);
    game.takeReported();
    game.takeFaults();
}

// The session is renewed before the answer comes. The lobby, which asks for other drinks then, must not cut it off.
TEST(Drinks, ArePaidForDuringALogin)
{
    Bar game;
    auto* bar = game.open();
    ASSERT_TRUE(bar);
    game.seconds(30); // the lobby doesn't ask more often
    game.casino().plan().mishap({.path = "slots/buyDrink", .kind = house::Mishap::Slow, .seconds = 15});
    game.buyFirst(*bar);
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(8);
    game.guest().chips -= price; // the order has been late, too: the record that came with the login didn't know it
    game.seconds(8);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
}

// With tokens, the most expensive affordable drink is suggested. Help explains the tokens once.
TEST(Drinks, AreSoldForTokens)
{
    Shop game;
    game.guest().victoryTokens = 7; // the next player record must have them too
    game.player().victoryTokens.set(7);
    for (const bool isFirst : {true, false}) {
        game.signal("DisplayBuyVictoryTokenDrinksCommand").dispatch();
        auto* shop = game.waitForDialog("GiftShopDialogView");
        ASSERT_TRUE(shop);
        auto* list = shop->getControl<view::BaseView>("drinksTabContent")->getControl<ui::controls::ZAZList>("purchasableList");
        const Point place = Hand::pixel(*list, {0.5, 0.9});
        tapBefore(game.hand, place);
        game.seconds(0.8);
        game.hand.tap(place);
        game.seconds(1.5);
        EXPECT_EQ(game.guest().victoryTokens, 7) << "the tap was meant for the lobby";
        game.keepPicture(isFirst ? "drinks-7-tokens" : "drinks-8-tokens again");
        EXPECT_EQ(shop->getControl<view::BaseView>("drinksTabContent")->getButton("vtFilterButton")->label(), "7") << "to spend";
        EXPECT_EQ(list->dataProvider()->length(), 3);
        EXPECT_EQ(list->selectedIndex(), 1);
        EXPECT_FALSE(list->canPageBack()) << "all are in sight";
        view::BaseHelpView* help = nullptr;
        for (int i = 0; i < shop->numChildren(); ++i) {
            if (auto* overlay = dynamic_cast<view::BaseHelpView*>(shop->childAt(i)))
                help = overlay;
        }
        EXPECT_EQ(bool(help), isFirst);
        if (help)
            game.tap(help->getButton("exitButton"));
        else if (auto* row = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(list->rowFor(1))) {
            game.hand.tap(row->getButton("buyWithVictoryTokensButton"));
            game.seconds(1);
            EXPECT_EQ(game.guest().victoryTokens, 7 - 5);
            EXPECT_EQ(game.guest().drinks.glasses.size(), 1u);
            auto* tab = shop->getControl<view::BaseView>("drinksTabContent");
            for (const auto& [filter, numDrinks] :
                {std::pair{"zoltsFilterButton", 2}, {"chipsFilterButton", 6}, {"chipsFilterButton", 11}, {"vtFilterButton", 3}}) {
                game.tap(tab->getButton(filter));
                game.seconds(0.5);
                EXPECT_EQ(list->dataProvider()->length(), numDrinks) << filter;
                EXPECT_EQ(list->selectedIndex(), -1) << "the frame was around another drink";
                EXPECT_FALSE(tab->getButton("purchasableLeftArrowButton")->isEnabled()) << filter;
                game.tap(tab->getButton("purchasableRightArrowButton"));
                game.seconds(1);
            }
            game.tap(tab->getButton("vtFilterButton"));
            game.seconds(0.5);
            const Point drink = Hand::pixel(*list, {0.8, 0.3});
            game.hand.drag(drink, drink - Point{200, 0});
            game.seconds(1);
            EXPECT_TRUE(list->canPageBack()) << "a finger turns the pages, too";
            for (int swipe = 0; swipe < 10; ++swipe) { // further than there are drinks
                game.hand.drag(drink, drink - Point{200, 0});
                game.seconds(0.5);
            }
            const double end = list->horizontalScrollPosition();
            game.tap(tab->getButton("purchasableLeftArrowButton"));
            game.seconds(1);
            EXPECT_LT(list->horizontalScrollPosition(), end);
        }
        game.seconds(1);
        game.tap(shop->getButton("closeButton"));
        game.seconds(1);
    }
    EXPECT_NE(game.guest().settings["seenHelp"], Value()) << "the server knows it";
}

TEST(Drinks, AreOfferedBack)
{
    Shop game;
    const auto item = make<view::DrinkCharmInventoryItemView>();
    game.get<view::ViewLayerManager>().layer(view::Layer::GAME).addChild(item);
    const auto drink = make<dataModel::StatefulInventoryReference>(&Class::of<dataModel::spec::DrinkSpec>(), 501, 7);
    Ref<const dataModel::StatefulInventoryReference> removed;
    Scope scope;
    game.signal("DrinkListItemRenderer_removeDrinkSignal").add(scope.bind([&](const Value& which) {
        removed = which.as<const dataModel::StatefulInventoryReference>();
    }));
    ASSERT_TRUE(game.waitFor([&] { return item->isLoaded(); }, 5));
    game.tap(item->getButton("removeButton"));
    EXPECT_FALSE(removed) << "there is none yet";
    item->setData(drink);
    game.tap(item->getButton("removeButton"));
    EXPECT_EQ(removed, drink);
    EXPECT_NE(item->getLocLabel("drinkTitle")->text(), "");
}

// Whoever plays on for hours sees no offers. A pause brings one, not all that were due.
TEST(Drinks, AreOfferedOnceAfterALongGame)
{
    Bar game;
    game.player().setXp(500'000);
    game.player().slotsSpinCount = 60;
    int offers = 0;
    Scope scope;
    game.get<signals::DisplayImpulseBuyToasterSignal>().add(scope.bind([&] { ++offers; }));
    const auto play = [&](int rounds) {
        const view::Stage busy = game.get<view::ICelebrations>().take();
        for (int i = 0; i < rounds; ++i)
            game.signal("UpdateImpulseBuyCommandSignal").dispatch();
    };
    play(5);
    EXPECT_EQ(offers, 1);
    game.seconds(10);
    play(1);
    EXPECT_EQ(offers, 2) << "the first one has been shown";
}

// A glass whose picture can't be loaded leaves the invitation to get a drink.
TEST(Drinks, StandInTheirSlots)
{
    Shop game;
    constexpr int known = 501, withoutPicture = 599;
    auto spec = make<dataModel::spec::DrinkSpec>();
    spec->id = withoutPicture;
    spec->iconName = "images2/Drinks/missing.png";
    game.get<model::IGameSpecs>().addSpec(spec);
    std::vector<Ref<dataModel::Drink>> drinks;
    for (const int id : {withoutPicture, known}) {
        auto reference = make<dataModel::spec::SpecReference>();
        reference->specClass = &Class::of<dataModel::spec::DrinkSpec>();
        reference->specId = id;
        drinks.push_back(make<dataModel::Drink>());
        drinks.back()->specReference = reference;
        drinks.back()->remainingActionCount = 7;
    }
    const auto deck = make<view::DrinkCharmInventoryView>();
    game.get<view::ViewLayerManager>().layer(view::Layer::GAME).addChild(deck);
    deck->acceptData(drinks);
    ASSERT_TRUE(game.waitFor([&] { return deck->isLoaded(); }, 5));
    game.seconds(2);
    const auto isOffered = [&](int slot) { return deck->getControlFromGroup("getDrinkImage", slot)->visible(); };
    EXPECT_TRUE(isOffered(0));
    EXPECT_FALSE(isOffered(1));
    drinks[1]->remainingActionCount = 3;
    game.signal("PlayerDataLoadedSignal").dispatch();
    EXPECT_NE(deck->getLocLabelFromGroup("usesLeft", 1)->text().find('3'), std::string::npos);
    deck->clearAll();
    EXPECT_TRUE(isOffered(1));
}

TEST(Drinks, SayWhatTheyMayWin)
{
    using namespace dataModel::spec;
    auto outcome = make<WeightedRandomGrantOutcome>();
    EXPECT_EQ(outcome->averageElement(), 0);
    EXPECT_EQ(outcome->largestElement(), 0);
    for (const auto& [element, weight] : {std::pair{100., 3.}, {300., 1.}}) {
        auto entry = make<WeightedCollectionNumberEntry>();
        entry->element = element;
        entry->weight = weight;
        outcome->entries.emplace_back(entry.get());
    }
    EXPECT_EQ(outcome->averageElement(), 150);
    EXPECT_EQ(outcome->largestElement(), 300);
    EXPECT_EQ(outcome->smallestElement(), 100);
    auto drink = make<DrinkSpec>();
    drink->outcomes = {outcome.get(), outcome.get()};
    EXPECT_EQ(drink->expectedChipPayout(), 300);

    const Shop game; // has the texts
    for (const std::string kind : {"CHIPS", "ZOLTS", "ZOL_TS", "VICTORY_TOKENS", "BINGO_BEANS", "XP"}) {
        outcome->grantType = kind;
        EXPECT_TRUE(outcome->description(5).starts_with("Up to 1,500 ")) << outcome->description(5);
    }
}

// The shop's layout may show them on the shelf for gifts.
TEST(Drinks, AreSoldFromTheGiftShelf)
{
    Bar game;
    constexpr std::string_view layout = "giftShopDialogViewLayout.json", usual = "view.PurchasableBuyView";
    auto& layouts = game.get<model::ILayoutDataModel>();
    std::string shop = json::write(layouts.getLayoutData(layout));
    shop.replace(shop.find(usual), usual.size(), "view.GiftSelector2View");
    layouts.addLayoutData(layout, json::read(shop));
    auto* shelf = game.open();
    ASSERT_TRUE(shelf);
    game.tap(shelf->getButton("chipsFilterButton"));
    const double before = game.chipsAtHouse();
    for (int hasty = 0; hasty < 2; ++hasty) // the second tap buys nothing
        game.hand.tap(shelf->getButton("commonBuyButton"));
    game.seconds(2);
    game.keepPicture("drinks-9-shelf");
    EXPECT_EQ(game.chipsAtHouse(), before - price);
    EXPECT_EQ(game.player().activeDrinks.size(), 1u);
    EXPECT_EQ(shelf->getLocLabel("countYouHaveLabel")->text(), "1");
    EXPECT_TRUE(shelf->getControl("kingImage")->mask()) << "the picture of who has won most is round";
}

// The layout of a row may show the price on a button of its own.
TEST(Drinks, HaveOnePriceInAnyLayout)
{
    Bar game;
    constexpr std::string_view layout = "drinkListItemLayout.json";
    auto& layouts = game.get<model::ILayoutDataModel>();
    std::string row = json::write(layouts.getLayoutData(layout));
    row.insert(row.rfind(']'),
        R"(, {"style": "price", "id": "buyButton", "textureId": "Common/Button_Blue", "y": 196, "visible": true})");
    layouts.addLayoutData(layout, json::read(row));
    auto* bar = game.open();
    ASSERT_TRUE(bar);
    auto* drink = dynamic_cast<ui::listItemRenderer::BaseListItemRenderer*>(
        bar->getControl<ui::controls::ZAZList>("purchasableList")->rowFor(0));
    ASSERT_TRUE(drink);
    auto *priced = drink->getButton("buyButton"), *chips = drink->getButton("buyWithChipsButton");
    const double before = game.chipsAtHouse();
    game.hand.press(Hand::pixel(*priced));
    EXPECT_EQ(chips->state(), kit::ButtonState::Down) << "they look pressed together";
    game.keepPicture("drinks-10-pressed");
    game.hand.release(Hand::pixel(*priced));
    game.hand.tap(chips); // the second tap buys nothing
    game.seconds(2);
    EXPECT_EQ(game.chipsAtHouse(), before - price);
    game.seconds(2);
    EXPECT_EQ(priced->state(), kit::ButtonState::Up);
}
