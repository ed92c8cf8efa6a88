#include "doors/Unlocks.h"
#include "accounts/PlayerService.h"
#include "core/Serialization.h"
#include "doors/Slots.h"
#include "doors/Store.h"
#include "games/MasterControlProgram.h"
#include "lobby/ThemeService.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "support/game/Shown.h"
#include "support/game/tapBefore.h"
#include "view/BaseView.h"

namespace {

struct Player : Shown {
    Player()
        : player(get<model::ZAZSlotsPlayerModel>())
        , toasters(get<model::GenericToasterModel>())
    {
        features::installUnlocks(*this);
        start();
        logIn(*this);
        seconds(1);
        auto startup = make<dataModel::StartupData>();
        auto machine = [](int id, int level, const char* name, Value more = Value::map()) {
            more.set("id", id);
            more.set("theme", name);
            more.set("name", name);
            more.set("minLevel", level);
            more.set("paylineCount", 20);
            more.set("mapSlot", true);
            more.set("validLineBetsByLevel", Value::map({{"0", Value::list({5})}}));
            return more;
        };
        startup->slotSpecs = dataModel::SpecList(Value::list({machine(1, 3, "Tide Pool"), machine(2, 3, "Old Pier"),
            machine(3, 4, "Far Isle", Value::map({{"releaseDate", 9e12}})), machine(4, 5, "Reef"),
            machine(5, 7, "Pearl", Value::map({{"releaseDate", casino.now() - 86'400'000}}))}));
        get<model::GameSpecs>().setStartupData(startup);
    }
    void reach(int level)
    {
        while (player.level() < level)
            player.setXp(player.xp() + 10);
    }
    model::ZAZSlotsPlayerModel& player;
    model::GenericToasterModel& toasters;
};

}

TEST(Unlocks, AreToldALittleLater)
{
    const struct {
        const char* what;
        int level, xp;
        double chips;
        std::vector<int32_t> bought;
        const char* first; // the machine that is named; empty: there is no message
        double others;
    } cases[] = {
        {"nobody has played on", 3, 10, 1000, {}, "", 0},
        {"two machines", 3, 11, 1000, {}, "Tide Pool", 1},
        {"one of them is open already", 3, 11, 1000, {1}, "Old Pier", 0},
        {"both are", 3, 11, 1000, {1, 2}, "", 0},
        {"too poor for one spin", 3, 11, 99, {}, "", 0},
        {"none at this level", 2, 11, 1000, {}, "", 0},
        {"one that is not there yet", 4, 11, 1000, {}, "", 0},
        {"a new one, featured from here on", 5, 11, 1000, {}, "Reef", 1},
        {"it has been open since then", 7, 11, 1000, {}, "", 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Player game;
        game.player.chips.set(each.chips);
        game.player.unlockedSpecs = each.bought;
        game.reach(each.level);
        while (game.toasters.hasNextToaster())
            game.toasters.getNextToaster(); // messages about earlier levels
        const auto base = game.player.xp();
        game.get<BaseSignal>("CheckUnlockedGames").dispatch();
        game.player.setXp(base + uint32_t(each.xp));
        ASSERT_EQ(game.toasters.hasNextToaster(), each.first[0] != '\0');
        if (!each.first[0])
            continue;
        const auto toaster = game.toasters.getNextToaster();
        EXPECT_EQ(toaster.labels[1].params[0], each.first);
        EXPECT_EQ(toaster.labels[1].params[1], each.others);
    }
}

TEST(Unlocks, LeadToTheMachine)
{
    Player game;
    game.player.chips.set(5000);
    game.reach(5);
    while (game.toasters.hasNextToaster())
        game.toasters.getNextToaster();
    int opened = 0;
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").add(game.scope.bind([&](int id) {
        opened = id;
    }));
    game.get<BaseSignal>("ShowLoadingViewSignal").add(game.scope.bind([&] {
        game.get<BaseSignal>("LoadingViewLoadedSignal").dispatchAsync();
    }));
    game.get<BaseSignal>("CheckUnlockedGames").dispatch();
    game.player.setXp(game.player.xp() + 11);
    ASSERT_TRUE(game.toasters.hasNextToaster());
    auto toaster = game.toasters.getNextToaster();
    ASSERT_EQ(toaster.buttons.size(), 1u);
    toaster.buttons[0].callback();
    toaster.onHideCallback();
    game.seconds(4.5);
    EXPECT_EQ(opened, 0);
    game.seconds(1);
    EXPECT_EQ(opened, 4);
    EXPECT_TRUE(game.get<model::IMasterControlProgram>().isCurrentStateSlots());
}

TEST(Unlocks, AreBoughtForTheirPrice)
{
    for (const double missing : {0., 1.}) {
        Player game;
        const int price = game.player.getThemeUnlockPrice();
        std::string asked;
        game.get<signals::DisplayInsufficientFundsSignal>().add(
            game.scope.bind([&](const std::string& currency) { asked = currency; }));
        game.player.zolts.set(price - missing);
        game.popups->open<view::MakeUnlockThemeView>(
            "UnlockThemeView", {.queueable = false}, "Tide Pool", 1, missing > 0, "images2/Collections/ClockworkGarden_01.png");
        game.seconds(0.2);
        auto* dialog = game.popups->find("UnlockThemeView");
        ASSERT_TRUE(dialog);
        tapBefore(game.hand, Hand::pixel(*dialog->getControl("unlockButton")));
        game.seconds(0.8);
        game.tap(dialog->getControl("unlockButton")); // a second press, meant for the tile that has opened the dialog
        ASSERT_TRUE(game.popups->isOpen("UnlockThemeView"));
        game.seconds(1);
        EXPECT_EQ(dialog->getControl("highLimitMedal")->visible(), missing > 0); // as on its tile
        game.keepPicture("unlock");
        game.tap(dialog->getControl("unlockButton"));
        EXPECT_FALSE(game.popups->isOpen("UnlockThemeView"));
        game.seconds(0.5);
        EXPECT_EQ(asked, missing ? "ZOL_TS" : "");
        EXPECT_EQ(std::ranges::count(game.casino.visits(), "common/buyThemeUnlock", &house::Visit::path), missing ? 0 : 1);
    }
}

TEST(ThemeStates, AreKeptUntilALobbyAsksAnew)
{
    Player game;
    auto& themes = game.get<service::ThemeService>();
    int updates = 0;
    themes.slotThemeStatesUpdatedSignal.add(game.scope.bind([&] { ++updates; }));
    EXPECT_FALSE(themes.slotThemeStateModels());
    themes.getAllSlotThemeStates();
    game.seconds(0.5);
    ASSERT_TRUE(themes.slotThemeStateModels() && themes.slotThemeStateModels()->contains(4103));
    EXPECT_GT(themes.slotThemeStateModels()->at(4103)->progressiveJackpot, 0);
    themes.getSlotThemeState(4101); // this machine has no jackpot; the states of the others must stay
    game.seconds(0.5);
    EXPECT_TRUE(themes.slotThemeStateModels()->contains(4103));
    EXPECT_EQ(updates, 2);
    themes.clearStates();
    EXPECT_FALSE(themes.slotThemeStateModels());
    themes.getAllVideoPokerThemeStates();
    game.seconds(0.5);
    EXPECT_TRUE(themes.videoPokerThemeStateModels() && !themes.videoPokerThemeStateModels()->empty());
}
