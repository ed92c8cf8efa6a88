#include "games/MasterControlProgram.h"
#include "kit/Label.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/Celebrations.h"
#include "slots/machine/WinDisplay.h"
#include "themes/AtTheme.h"

namespace {

struct Restless : AtTheme {
    using AtTheme::AtTheme;
    bool isAtBoard() { return find<view::BonusScreen>(); }
    void startSeries()
    {
        ASSERT_TRUE(waitFor([&] { return mediator().freeSpins().awaitsStart(); }, 40));
        seconds(1);
        if (window()->getControlGroupLength("freeSpinMonsterPick") > 0)
            tap(window()->getControlFromGroup("freeSpinMonsterPick", 1));
        else
            mediator().onFreeSpinsButtonClicked();
    }
    void comeBack(int machine) // the balance must match the server's on the way out and back
    {
        get<model::ZAZSlotsPlayerModel>().buyer = true; // buyers see no ads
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

// A player who leaves during free spins or a bonus game finds the spins again, and already has the prize.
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
        if (machine == 4120) { // the others also count what has won the series
            EXPECT_EQ(game.get<model::SlotsBankModel>().getFreeSpins(machine).totalWinnings, series.winnings);
        }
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

// Players who leave at any moment of a spin keep what they have won, and can play when they come back.
TEST(Leaving, CostsNobodyAnything)
{
    struct Moment {
        const char *name, *wish;
        std::function<bool(AtTheme&)> isThere;
    };
    constexpr const char *small = "4xHerring", *great = "5xPuffin"; // or an equal win at another machine
    const auto turns = [](AtTheme& game) { return !game.spins().areReelsAtRest(); };
    const auto shows
        = [](AtTheme& game) { return game.spins().areReelsAtRest() && game.window()->wins().isHighlightingPaylines(); };
    const Moment moments[] = {
        {"turning", R"({"lose": true})", turns},
        {"win", small, shows},
        {"frame", great, [](AtTheme& game) { return game.mediator().wins().frame().isShown(); }},
        {"free spins won", R"({"freeSpins": true})", [](AtTheme& game) { return game.mediator().freeSpins().awaitsStart(); }},
        {"free spins", R"({"freeSpins": true})",
            [](AtTheme& game) {
                if (game.mediator().freeSpins().awaitsStart())
                    game.mediator().onFreeSpinsButtonClicked();
                return game.spins().kind() == mediator::SpinKind::Free && !game.spins().areReelsAtRest();
            }},
        {"bonus game", R"({"bonus": true})", [](AtTheme& game) { return game.mediator().bonus().isOpen(); }},
        {"auto spins", R"({"lose": true}, {"lose": true})",
            [](AtTheme& game) {
                if (game.mediator().autoSpins().left() == 0)
                    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(5);
                return game.mediator().autoSpins().left() == 3 && !game.spins().areReelsAtRest();
            }},
    };
    for (const int machine : {4120, 4118}) {
        AtTheme game("leaving " + std::to_string(machine), themeScreens[machine % 4 / 2].second);
        auto& way = game.get<model::IMasterControlProgram>();
        for (const Moment& moment : moments) {
            SCOPED_TRACE(std::to_string(machine) + " " + moment.name);
            if (machine == 4118 && moment.wish == std::string(R"({"bonus": true})"))
                continue; // the machine has no bonus game
            way.setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
            game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
            ASSERT_TRUE(game.waitFor(
                [&] { // choose a hero first; free spins from the last visit also come first
                    auto* hero = game.window() ? game.window()->getControl("characterSelectPrincess", true) : nullptr;
                    if (!game.window())
                        return false;
                    game.get<view::PopupManager>().clearAllPopups(true); // offers to friends
                    if (hero && game.isSeen(*hero))
                        game.tap(hero);
                    if (game.mediator().freeSpins().awaitsStart())
                        game.mediator().onFreeSpinsButtonClicked();
                    game.goOnFromFrame();
                    return !game.mediator().hasFreeSpins() && game.mediator().gate().isOpen();
                },
                300));
            game.seconds(2);
            std::string wish = moment.wish;
            if (wish == small || wish == great)
                wish = R"({"symbols": ")" + (machine == 4120 ? wish : wish == small ? "4xKelp" : "5xHelmet") + "\"}";
            game.spin(wish.c_str());
            ASSERT_TRUE(game.waitFor(
                [&] {
                    game.get<view::PopupManager>().clearAllPopups(true); // the question for a rating
                    return moment.isThere(game);
                },
                60));
            game.seconds(0.7);
            game.look(moment.name);
            way.executeAction("back");
            ASSERT_TRUE(game.waitFor([&] { return way.isCurrentStateLobby() && !game.window(); }, 30));
            game.seconds(4);
            EXPECT_EQ(game.chips(), game.guest().chips);
        }
        game.look("lobby");
    }
}

// Whoever leaves before beginning the series reads the same total as everyone else.
TEST(Leaving, KeepsTheWinThatStartedTheSeries)
{
    for (const int machine : {4111, 4116, 4117}) {
        SCOPED_TRACE(machine);
        Restless game("started " + std::to_string(machine));
        game.sitDown(machine);
        game.spinToEnd(R"({"freeSpins": true})");
        const double started = game.mediator().answer->payout;
        ASSERT_GT(started, 0);
        ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().isInSeries(); }, 40));
        EXPECT_FALSE(game.mediator().freeSpins().awaitsStart());
        game.comeBack(machine);
        std::string losses = R"({"spins": [{"lose": true})";
        for (int i = 1; i < game.guest().slots.freeSpins[machine].spins; ++i)
            losses += R"(, {"lose": true})";
        game.casino().plan().read(json::read(losses + "]}"));
        const std::string total = numberText(started);
        if (machine == 4117) {
            ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 40));
            EXPECT_EQ(static_cast<kit::Label&>(*game.window()->getChildByNameR("payout")).text(), "1,200");
        }
        game.startSeries();
        ASSERT_TRUE(game.waitFor([&] { return game.mediator().wins().frame().isShown(); }, 400));
        EXPECT_TRUE(game.waitFor([&] { return game.window()->getLabel("payoutAmount", true)->text() == total; }, 10));
        game.waitUntilFree();
    }
}

// Otherwise the machine would promise a spin that the server refuses, and send the player away.
TEST(Leaving, ForgetsTheLastFreeSpinAlsoIfItsAnswerIsLost)
{
    constexpr int machine = 4120;
    Restless game("lost");
    game.sitDown(machine);
    game.spinToEnd(R"({"freeSpins": true})");
    house::SlotPlayer::Series& series = game.guest().slots.freeSpins[machine];
    series.spins = 2;
    game.casino().plan().mishap({.path = "slots/dospin", .kind = house::Mishap::Silence, .after = 1});
    game.startSeries();
    ASSERT_TRUE(game.waitFor([&] { return series.spins == 0; }, 60));
    game.comeBack(machine);
    EXPECT_FALSE(game.mediator().hasFreeSpins());
    game.waitUntilFree();
    game.goOnPlaying();
}
