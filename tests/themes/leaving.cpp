#include "games/MasterControlProgram.h"
#include "slots/classic/BonusScreen.h"
#include "themes/AtTheme.h"

namespace {

struct Restless : AtTheme {
    using AtTheme::AtTheme;
    bool isAtBoard()
    {
        display::Container& layer = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = 0; i < layer.numChildren(); ++i) {
            if (auto* board = dynamic_cast<view::BonusScreen*>(layer.childAt(i)); board && board->isLoaded())
                return true;
        }
        return false;
    }
    void startSeries()
    {
        ASSERT_TRUE(waitFor([&] { return mediator().freeSpins().awaitsStart(); }, 40));
        seconds(1);
        if (window()->getControlGroupLength("freeSpinMonsterPick") > 0)
            tap(window()->getControlFromGroup("freeSpinMonsterPick", 1));
        else
            mediator().onFreeSpinsButtonClicked();
    }
    void comeBack(int machine) // he has what the house says, wherever he stands
    {
        get<model::ZAZSlotsPlayerModel>().buyer = true; // no advertisement on his way out
        auto& state = get<model::IMasterControlProgram>();
        state.setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
        state.executeAction("back");
        ASSERT_TRUE(waitFor([&] { return !window() && !isAtBoard(); }, 20));
        seconds(3);
        EXPECT_EQ(chips(), guest().chips);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        ASSERT_TRUE(waitFor([&] { return window() && spins().areReelsAtRest(); }, 60));
        seconds(3);
    }
    int litCells() // at The Midnight Picture House
    {
        display::Container& place = *window()->clip().parent();
        int lit = 0;
        for (int i = 0; i < place.numChildren(); ++i)
            lit += place.childAt(i)->name() == "varodoriRadidivFreeSpinWild";
        return lit;
    }
    void goOnPlaying()
    {
        spinToEnd(R"({"lose": true})");
        waitUntilFree();
        EXPECT_EQ(chips(), guest().chips);
    }
};

}

// Who leaves before his free spins or his bonus game are over loses nothing: the spins wait for him, the prize he has already.
TEST(Leaving, TakesNothingFromThePlayer)
{
    for (const int machine : {4114, 4116, 4117, 4120}) {
        SCOPED_TRACE(machine);
        Restless game("restless " + std::to_string(machine));
        game.sitDown(machine);
        game.spinToEnd(R"({"freeSpins": true})");
        house::SlotPlayer::Series& series = game.guest().slots.freeSpins[machine];
        if (machine == 4114)
            game.casino().plan().read(json::read(R"({"spins": [{"show": "Major1Wildb", "times": 1}]})"));
        game.startSeries();
        ASSERT_TRUE(game.waitFor([&] { return series.spins < 5; }, 120));
        game.seconds(1);
        game.comeBack(machine);
        EXPECT_GT(series.spins, 0);
        game.casino().plan().read(json::read(R"({"spins": [{"lose": true}]})"));
        game.startSeries();
        if (machine == 4114) {
            EXPECT_TRUE(game.waitFor([&] { return game.litCells() > 0; }, 10));
            EXPECT_EQ(game.litCells(), std::popcount(unsigned(series.marks.wilds))) << "that count as wild";
        }
        game.seconds(1);
        game.look("again");
        ASSERT_TRUE(game.waitFor([&] { return !game.mediator().freeSpins().isInSeries(); }, 200));
        game.waitUntilFree();
        game.goOnPlaying();

        game.spin(R"({"bonus": true})");
        ASSERT_TRUE(game.waitFor([&] { return game.isAtBoard(); }, 40));
        game.seconds(4);
        game.comeBack(machine);
        game.waitUntilFree();
        game.goOnPlaying();
    }
}
