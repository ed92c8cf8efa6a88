#include "MapScreen.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "doors/Drinks.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ViralData.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecService.h"
#include "sharing/NullViralService.h"
#include "ui/controls/ZAZTextInput.h"

using model::MasterControlProgram;

namespace {

struct HudScreen : MapScreen {
    explicit HudScreen(const std::function<void(MapScreen&)>& prepare = {})
        : player(get<model::ZAZSlotsPlayerModel>())
        , mcp(get<model::IMasterControlProgram>())
    {
        if (prepare)
            prepare(*this);
        enter();
    }
    std::string value(const char* name) { return hud->getContextValue(name).toText(); }
    display::DisplayObject* control(const char* id) { return hud->getControl(id); }
    void press(display::DisplayObject* button)
    {
        tap(button);
        seconds(0.5);
    }
    long countSaved() const { return std::ranges::count(casino.visits(), "common/saveSettings", &house::Visit::path); }

    model::ZAZSlotsPlayerModel& player;
    model::IMasterControlProgram& mcp;
};

}

TEST(HUD, ShowsWhatThePlayerHas)
{
    HudScreen game;
    ASSERT_TRUE(game.hud->isLoaded());
    EXPECT_EQ(game.value("chipsAmount"), "20,000");
    EXPECT_EQ(game.value("levelXp"), "Level 1");
    game.keepPicture("hud");

    const struct {
        double chips;
        const char* shown;
    } cases[] = {{9'999'999, "9,999,999"}, {12'345'678, "12.35M"}, {0, "0"}};
    for (const auto& [chips, shown] : cases) {
        game.player.chips.set(chips);
        EXPECT_EQ(game.value("chipsAmount"), shown);
    }
    EXPECT_EQ(game.value("chipProgress"), "12345678") << "only what the player wins runs up";
    game.player.zolts.set(123'456);
    EXPECT_EQ(game.value("zoltsAmount"), "123.5K");

    game.player.tableCurrency = "TOURNAMENT_CHIPS";
    game.player.tournamentChips.set(500);
    game.player.chips.set(7);
    EXPECT_EQ(game.value("chipsAmount"), "500") << "at a tournament other chips count";
    game.player.leaveTable();
    EXPECT_EQ(game.value("chipsAmount"), "7") << "but nowhere else";

    game.player.setXp(game.player.xp() + 100'000);
    EXPECT_EQ(game.value("levelNumber"), std::to_string(game.player.level()));
    const double progress = game.hud->getContextValue("levelProgress").toNumber();
    EXPECT_TRUE(progress >= 0 && progress < 1) << progress;
}

TEST(HUD, TellsWhoKeepsThePlayerWaiting)
{
    HudScreen game;
    game.seconds(1);
    EXPECT_FALSE(game.control("networkIndicator")->visible());
    game.casino.plan().mishap({.path = "data/startup.json", .kind = house::Mishap::Slow, .seconds = 5});
    game.get<service::GameSpecService>().loadStartupData();
    game.seconds(4);
    EXPECT_TRUE(game.control("networkIndicator")->visible());
    game.keepPicture("hud-slow-network");
    game.seconds(3);
    EXPECT_FALSE(game.control("networkIndicator")->visible());
}

namespace {

struct Post : service::NullViralService {
    const Requests& requests() const override { return waiting; }
    void add(const char* type, const char* gift)
    {
        const Value record = Value::map({{"r", Value::list({Value::map({{"_t", gift}})})}});
        auto request = make<dataModel::ViralRequestData>();
        request->type = type;
        request->data = "house." + hash::base64(Bytes(json::write(record)));
        waiting.push_back(request);
    }
    Requests waiting;
};

}

TEST(HUD, CountsGiftsOfOneKindOnce)
{
    const auto post = make<Post>();
    HudScreen game([&](MapScreen& screen) { screen.injector.share<service::IViralService>(*post); });
    EXPECT_EQ(game.value("notifCount"), "0");
    for (const char* gift : {"torch", "torch", "drink"})
        post->add("sendRewardSpec", gift);
    post->add("sendFreeChips", "chips");
    post->add("sendFreeChips", "chips");
    game.get<BaseSignal>("viral_requests_loaded").dispatch();
    EXPECT_EQ(game.value("notifCount"), "4");
    game.frames(1);
    EXPECT_TRUE(game.control("notif")->visible());
    game.press(game.control("menuBtn"));
    post->add("sendFreeChips", "chips");
    game.get<BaseSignal>("viral_requests_loaded").dispatch();
    game.frames(1);
    EXPECT_FALSE(game.control("notif")->visible()) << "the menu has badges of its own";
    EXPECT_FALSE(game.hud->miniMenu()->dailyChallenge()->visible()) << "only for those who have it";
    game.keepPicture("hud-menu-badges");
}

TEST(HUD, SlidesOnePanelOutAtATime)
{
    HudScreen game;
    auto* menu = game.hud->miniMenu();
    ASSERT_TRUE(menu);
    const double in = menu->x();
    game.press(game.control("menuBtn"));
    EXPECT_GT(menu->x(), in);
    EXPECT_TRUE(game.player.enteringChatText) << "the keys are not for the game now";
    game.keepPicture("hud-menu");

    game.press(menu->mute());
    ASSERT_TRUE(game.player.settings);
    EXPECT_EQ(game.player.settings->soundVolume, 0);
    EXPECT_EQ(menu->mute()->label(), "Unmute");
    game.keepPicture("hud-muted");
    game.press(menu->mute());
    EXPECT_EQ(game.player.settings->musicVolume, 0.6);
    EXPECT_EQ(game.countSaved(), 2);
    EXPECT_GT(menu->x(), in) << "it stays out";

    game.press(game.control("playerBtn"));
    EXPECT_EQ(menu->x(), in);
    EXPECT_EQ(game.control("concurrentsView")->x(), 0);
    game.keepPicture("hud-players");
    auto* search = game.hud->getControl<view::BaseView>("concurrentsView")->getTextInput("searchBoxTextInput");
    search->setFocus();
    search->clearFocus();
    EXPECT_TRUE(game.player.enteringChatText) << "the panel is still out";
    game.hand.tap({300, 400}); // outside of the panel
    game.seconds(0.5);
    EXPECT_GT(game.control("concurrentsView")->x(), 0);
    EXPECT_EQ(game.control("blurImage")->alpha(), 0);
    EXPECT_FALSE(game.player.enteringChatText);

    game.get<model::ExperimentModel>().setTags({"exp.daily_challenges.on"});
    game.press(game.control("menuBtn"));
    EXPECT_TRUE(menu->dailyChallenge()->visible()) << "a new day, and a new login";
    game.hud->removeFromParent(true);
    EXPECT_FALSE(game.player.enteringChatText) << "a reload takes the menu along";
}

TEST(HUD, OpensTheSettings)
{
    HudScreen game;
    game.player.settings = make<dataModel::PlayerSettingsData>();
    game.press(game.control("menuBtn"));
    game.press(game.hud->miniMenu()->settings());
    game.seconds(1);
    auto* panel = game.popups->find("SettingsView");
    ASSERT_TRUE(panel && panel->isLoaded());
    EXPECT_FALSE(game.player.enteringChatText) << "the menu has gone";
    game.keepPicture("settings");
    auto press = [&](const char* id) { game.press(panel->getControl(id)); };
    press("keyboardShortcuts");
    EXPECT_FALSE(game.player.settings->keyboardEnabled);
    EXPECT_EQ(panel->getButton("keyboardShortcuts")->label(), "Off");
    EXPECT_EQ(panel->getButton("profanityFilter")->label(), "On");
    press("closeButton");
    EXPECT_EQ(game.countSaved(), 1);
    EXPECT_FALSE(game.popups->isOpen("SettingsView"));
}

TEST(HUD, LeadsBackWhereThereIsAWay)
{
    HudScreen game([](MapScreen& screen) { screen.injector.value(std::vector<std::string>{"map:4001"}, "availableGames"); });
    auto* back = game.control("backBtnContainer");
    EXPECT_FALSE(back->visible()) << "the map is the only lobby";
    game.get<BaseSignal>("HideHudContentSignal").dispatch();
    EXPECT_FALSE(game.control("content")->visible());
    game.mcp.setState(MasterControlProgram::STATE_MAP_SLOTS_GAME);
    EXPECT_TRUE(game.control("content")->visible()) << "each state shows it again";
    EXPECT_TRUE(back->visible());
    game.hand.key(device::Key::KeypadMinus);
    EXPECT_NE(game.mcp.currentState(), MasterControlProgram::STATE_MAP_SLOTS_GAME);
}

namespace {

struct Bar : model::IDrinksModel, service::IDrinkStoreService {
    Ref<const dataModel::spec::DrinkSpec> getSpec(int32_t specId) const override { return specId == spec->id ? spec : nullptr; }
    const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const override { return seat == 2 ? &served : nullptr; }
    void updateDrinkState(const dataModel::spec::DrinkSpec&, const dataModel::DrinkKing&) override { }
    void playedRound(const Dictionary<std::string, Ref<const dataModel::DrinksData>>&, bool) override { }
    void getDrinkStates() override { }
    void buyDrink(int32_t specId, const std::string& currency) override { bought = std::to_string(specId) + " " + currency; }

    Ref<dataModel::spec::DrinkSpec> spec = make<dataModel::spec::DrinkSpec>();
    std::vector<Ref<dataModel::Drink>> served;
    std::string bought;
};

}

TEST(HUD, ServesDrinks)
{
    Bar bar;
    bar.spec->id = 5;
    bar.spec->iconName = "images2/Map/Sky1.webp";
    bar.spec->purchaseOptions["CHIPS"] = 300;
    bar.spec->maxActionCount = 10;
    HudScreen game([&](MapScreen& screen) {
        screen.injector.share<model::IDrinksModel>(bar);
        screen.injector.share<service::IDrinkStoreService>(bar);
    });
    auto drink = make<dataModel::Drink>();
    drink->id = 71;
    drink->remainingActionCount = 4;
    auto reference = make<dataModel::StatefulInventoryReference>(&classOf<dataModel::spec::DrinkSpec>(), 5, 71);
    drink->specReference = reference;
    bar.served = {drink};
    game.player.setSeatNumber(2);
    bar.onDrinkAdd.dispatch(2);
    game.seconds(0.5);
    auto at = [&](const char* group, int slot) { return game.hud->getControlFromGroup(group, slot); };
    EXPECT_EQ(game.value("numActiveDrinks"), "1");
    EXPECT_TRUE(at("drinkImageContainer", 0)->visible());
    EXPECT_FALSE(at("drinkImageContainer", 1)->visible());
    EXPECT_NEAR(at("sipsRemainingBar", 0)->width(), 16, 0.01) << "four sips of ten";

    model::IDrinksModel::Rewards rewards;
    rewards["CHIPS"] = 250;
    bar.onDrinkTrigger.dispatch(2, *reference, rewards, nullptr);
    game.seconds(0.5);

    game.press(at("leftDrink", 0));
    EXPECT_GT(at("drinkDropdown", 0)->y(), -100);
    game.keepPicture("hud-drink");
    game.press(at("dropdownBuyButton", 0));
    EXPECT_EQ(bar.bought, "5 CHIPS");
    EXPECT_LT(at("drinkDropdown", 0)->y(), -100) << "it closes behind the purchase";
    game.press(at("leftDrink", 0));
    game.seconds(6);
    EXPECT_LT(at("drinkDropdown", 0)->y(), -100) << "and by itself";

    bar.served = {drink, drink};
    bar.onDrinkAdd.dispatch(2);
    game.press(at("rightDrink", 0));
    game.press(at("leftDrink", 0));
    game.press(at("dropdownBuyButton", 0));
    EXPECT_LT(at("drinkDropdown", 0)->y(), -100) << "the last one opened lies above the other";
    EXPECT_GT(at("drinkDropdown", 1)->y(), -100);
}
