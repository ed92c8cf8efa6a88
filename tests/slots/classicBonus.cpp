#include "AtClassic.h"
#include "games/MasterControlProgram.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"
#include "viewLayout/ILayoutDataModel.h"

namespace {

struct Game : view::BonusScreen {
    explicit Game(std::string layout)
        : BonusScreen("HarbourLights", std::move(layout))
    {
    }
    void registerResources(resources::ResourceBundle& bundle) override
    {
        if (viewLayoutUrl() == "lateGame.json")
            bundle.addTextureAtlas("Board", "images2/nowhere.jxr", {.deferrable = false});
    }
};

std::string layoutOfGame; // empty: the theme has no bonus game
Weak<Game> shownGame;

struct HarbourMediator : mediator::SlotsWindowMediator {
    void displayBonusGame() override
    {
        if (layoutOfGame.empty())
            return SlotsWindowMediator::displayBonusGame();
        auto game = make<Game>(layoutOfGame);
        shownGame = Weak<Game>(game.get());
        bonus().show(game);
    }
};

}

TEST(ClassicBonus, IsPaidOnceHoweverItEnds)
{
    AtClassic<HarbourMediator> game;
    const Value layout = json::read(R"({"controls": [{"_type": "display.Quad", "id": "board", "width": 100, "height": 100}]})");
    for (const char* name : {"game.json", "lateGame.json"})
        game.get<model::ILayoutDataModel>().addLayoutData(name, layout);
    game.sitDown();
    auto& machine = *game.machine();
    auto& mediator = game.mediator();

    const struct {
        const char *layout, *signal; // the signal that ends the game
    } ends[] = {{"", ""}, {"nowhere.json", ""}, {"lateGame.json", ""}, {"game.json", "DisplayBonusGameEndTransitionSignal"},
        {"game.json", "RemoveBonusGameSignal"}};
    for (const auto& [name, signal] : ends) {
        SCOPED_TRACE(std::string(name) + " " + signal);
        layoutOfGame = name;
        const double before = game.chips();
        game.spin(R"({"bonus": [3, 5, 1, 2, 8]})");
        ASSERT_TRUE(game.waitFor([&] { return mediator.bonus().isOpen() || game.chips() > before; }, 30));
        if (*signal) {
            ASSERT_TRUE(game.waitFor([&] { return shownGame && shownGame->isLoaded(); }, 30));
            game.seconds(1);
            EXPECT_FALSE(machine.visible()) << "it is behind the game";
            EXPECT_LT(game.chips(), game.chipsAtHouse()) << "nobody knows yet what was won";
            game.signal(signal).dispatch();
        }
        ASSERT_TRUE(game.waitFor([&] { return !mediator.bonus().isOpen(); }, 60));
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
        EXPECT_TRUE(machine.visible());
        ASSERT_TRUE(game.waitFor([&] { return mediator.gate().isOpen(); }, 30));
        game.spin(R"({"lose": true})");
        game.seconds(5);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
    }

    // The player leaves in the middle of the game.
    layoutOfGame = "game.json";
    game.spin(R"({"bonus": [3, 5, 1, 2, 8]})");
    ASSERT_TRUE(game.waitFor([&] { return shownGame && shownGame->isLoaded(); }, 30));
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.machine(); }, 30));
    EXPECT_FALSE(shownGame);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
}

TEST(ClassicSpins, FreeOnesWaitForThePlayer)
{
    AtClassic<> game;
    game.sitDown();
    game.spin(R"({"freeSpins": true})");
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 60));
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return !game.machine() && game.find<view::LobbyMapSlotsView>(); }, 30));
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.seconds(2);
    game.sitDown();
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 30)) << "they begin behind the intro";
    game.mediator().onFreeSpinsButtonClicked();
    EXPECT_TRUE(game.waitForRest(300));
    EXPECT_FALSE(game.mediator().hasFreeSpins());
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.spin(R"({"lose": true})");
}
