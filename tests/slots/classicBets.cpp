#include "AtClassic.h"
#include "device/Input.h"
#include "doors/Celebrations.h"
#include "doors/ResponsibleGaming.h"
#include "games/MasterControlProgram.h"
#include "records/PlayerSettingsData.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/machine/WinDisplay.h"

using mediator::Spins;

namespace {

using device::Key;

struct Keys : AtClassic<> {
    void press(int code, bool shift = false)
    {
        for (const bool isDown : {true, false})
            get<device::Input>().keys.dispatch({.isDown = isDown, .code = code, .shift = shift});
        frames(2);
    }
};

}

TEST(ClassicBets, AreChosenByKeysAndLevels)
{
    Keys game;
    game.sitDown();
    game.player().validLineBets = {100, 200, 500, 1000};
    auto& bets = game.mediator().bets();
    while (bets.lineBet() != 100)
        game.press(Key::KeypadPlus);
    const int all = bets.lines();

    const struct {
        int key;
        bool shift;
        int lineBet, lines;
    } presses[] = {{Key::Comma, false, 100, all}, {Key::Period, false, 200, all}, {Key::Period, false, 500, all},
        {Key::KeypadPlus, false, 1000, all}, {Key::KeypadPlus, false, 100, all}, {Key::KeypadTimes, false, 1000, all},
        {Key::Period, false, 1000, all}, {Key::Comma, false, 500, all}, {Key::Comma, true, 500, all - 1},
        {Key::Period, true, 500, all}, {Key::Period, true, 500, all}};
    for (const auto& press : presses) {
        game.press(press.key, press.shift);
        EXPECT_EQ(bets.lineBet(), press.lineBet) << press.key;
        EXPECT_EQ(bets.lines(), press.lines) << press.key;
    }
    for (int i = 0; i <= all; ++i)
        game.press(Key::Comma, true);
    EXPECT_EQ(bets.lines(), 1);
    EXPECT_EQ(bets.totalBet(), 500);
    EXPECT_EQ(bets.paylines().size(), 1u);

    // Some levels change the possible bets: the player keeps the bet, or gets the next higher one.
    const auto& byLevel = game.machine()->spec().validLineBetsByLevel;
    game.player().onLevelChanged.dispatch(6);
    EXPECT_EQ(game.player().validLineBets, *byLevel.find(6));
    game.player().validLineBets = *byLevel.find(10);
    while (bets.lineBet() != 20)
        game.press(Key::KeypadPlus);
    game.player().onLevelChanged.dispatch(16);
    EXPECT_EQ(game.player().validLineBets, *byLevel.find(15))
        << "the house takes no others, though the player has jumped over that level";
    EXPECT_EQ(bets.lineBet(), 25);
}

TEST(ClassicBets, EachPressDoesWhatItPromises)
{
    Keys game;
    game.sitDown();
    auto& machine = game.mediator();
    const auto text = [&] { return game.machine()->getContextValue("spinButtonText").toText(); };
    const std::string spins = text();

    // A quick stop and a new spin: it starts as soon as the server allows.
    game.spin(R"({"lose": true})");
    EXPECT_NE(text(), spins);
    const double before = game.now();
    game.press(Key::Space);
    ASSERT_TRUE(game.waitFor([&] { return !game.turns(); }, 5));
    game.frames(2);
    EXPECT_LT(game.now() - before, Spins::MIN_TIME_BETWEEN_SPINS) << "the player needn't wait for it";
    EXPECT_EQ(text(), spins);
    game.press(Key::Space);
    EXPECT_NE(text(), spins) << "it is heard";
    EXPECT_FALSE(game.turns());
    ASSERT_TRUE(game.waitFor([&] { return game.turns(); }, 2));
    ASSERT_TRUE(game.waitForRest());

    // While something holds back spins, automatic spins aren't used up.
    const double spinsBefore = game.player().counters["Slots.spin"];
    {
        auto hold = machine.gate().hold("somebody's show");
        machine.autoSpins().start(3);
        game.seconds(3);
        EXPECT_EQ(machine.autoSpins().left(), 3);
        game.press(Key::Comma);
    }
    ASSERT_TRUE(game.waitFor([&] { return machine.autoSpins().left() == 0 && !game.turns(); }, 90));
    game.seconds(5);
    EXPECT_EQ(game.player().counters["Slots.spin"], spinsBefore + 3);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
}

// The celebration of a new level is shown first; then the requested spin follows.
TEST(ClassicBets, AreNotForgottenOverANewLevel)
{
    Keys game;
    game.sitDown();
    game.spin(R"({"lose": true})");
    Scope scope;
    view::Stage stage;
    game.get<view::ICelebrations>().ask(
        view::ICelebrations::Level, scope.bind([&](view::Stage turn) { stage = std::move(turn); }));
    ASSERT_TRUE(game.waitFor([&] { return !game.turns(); }, 10));
    game.seconds(0.1);
    game.press(Key::Space);
    ASSERT_TRUE(game.waitFor([&] { return bool(stage); }, 2)) << "it comes at once";
    game.seconds(3);
    EXPECT_FALSE(game.turns());
    stage = nullptr;
    EXPECT_TRUE(game.waitFor([&] { return game.turns(); }, 1));
    ASSERT_TRUE(game.waitForRest());
    game.seconds(3);
    EXPECT_FALSE(game.turns()) << "one press is one spin";
}

TEST(ClassicBets, AreRefusedWithAWayOut)
{
    Keys game;
    game.sitDown();
    const double chips = game.chips();
    int32_t& limit = game.player().settings->rg->initialBetLimit;
    limit = 1;
    int limits = 0;
    Scope scope;
    game.get<signals::ResponsibleGamingDisplaySignal>().add(scope.bind([&] { ++limits; }));
    game.press(Key::Space);
    EXPECT_EQ(limits, 1);
    EXPECT_FALSE(game.turns());
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(1);

    game.watch({"DisplayGiftShopDialogViewSignal"});
    const std::vector<int32_t> lineBets = std::exchange(game.player().validLineBets, {int32_t(chips)});
    limit = -1;
    game.press(Key::Space);
    EXPECT_FALSE(game.turns());
    EXPECT_EQ(game.takeHeard().size(), 1u) << "the shop";
    EXPECT_EQ(game.chips(), chips);

    game.get<view::PopupManager>().clearAllPopups(true);
    game.player().validLineBets = lineBets;
    limit = int32_t(game.mediator().bets().totalBet());
    game.press(Key::Space);
    EXPECT_TRUE(game.waitFor([&] { return game.turns(); }, 2)) << "the player may bet up to the limit";
}

// The next spin may cost more than the player has, just after a win. The win stays in view, then comes what waits behind it.
TEST(ClassicBets, LeaveTheLastWinInView)
{
    for (const bool isAutomatic : {false, true}) {
        SCOPED_TRACE(isAutomatic ? "automatic spins" : "a press");
        Keys game;
        game.sitDown();
        game.wish(R"({"symbols": "3xShip", "collectible": 410112})");
        if (isAutomatic)
            game.mediator().autoSpins().start(3);
        else
            game.press(Key::Space);
        ASSERT_TRUE(game.waitFor([&] { return game.turns(); }, 5));
        ASSERT_TRUE(game.waitFor([&] { return !game.turns(); }, 20));
        game.frames(2);
        game.player().validLineBets = {int32_t(game.chips())};
        if (!isAutomatic)
            game.press(Key::Space);
        EXPECT_TRUE(game.waitFor([&] { return game.machine()->wins().isHighlightingPaylines(); }, 5));
        game.seconds(10);
        EXPECT_FALSE(game.turns());
        game.get<view::PopupManager>().clearAllPopups(true); // the shop
        bool isLevelShown = false;
        Scope scope;
        game.get<view::ICelebrations>().ask(
            view::ICelebrations::Level, scope.bind([&](const view::Stage&) { isLevelShown = true; }));
        EXPECT_TRUE(game.waitFor([&] { return isLevelShown; }, 10));
    }
}

// Sits down at a machine of either kind, and presses for a spin that costs this part of the chips.
template <class Game> static void pressFor(Game& game, double part)
{
    constexpr int lines = 20;
    game.tap(game.template find<view::LobbyMapSlotsView>()->getControlFromGroup("mapButton", 0));
    ASSERT_TRUE(game.waitFor([&] { return game.player().tableId() > 0; }, 60));
    game.seconds(8);
    game.player().validLineBets = {int32_t(game.chips() / lines * part)};
    if (part > 1)
        game.signal("ShowSlotsBustOutSignal").dispatch();
    for (const bool isDown : {true, false})
        game.template get<device::Input>().keys.dispatch({.isDown = isDown, .code = Key::Space});
}

// When the player has no chips left, the next press opens the server's offer, at both kinds of machines.
template <class Game> static void pressWithoutChips()
{
    Game game;
    pressFor(game, 20);
    EXPECT_TRUE(game.waitFor([&] { return game.template get<view::PopupManager>().isOpen("NewBustOutDialogView"); }, 1));
}

TEST(ClassicBets, LeadToAnOfferWhenTheChipsAreGone)
{
    pressWithoutChips<AtClassic<>>();
    pressWithoutChips<Shop>();
}

template <class Game> static void pressWithTheLastChips()
{
    Game game;
    pressFor(game, 1);
    EXPECT_TRUE(game.waitFor([&] { return game.chips() == 0; }, 1));
}

TEST(ClassicBets, MayTakeTheLastChips)
{
    pressWithTheLastChips<AtClassic<>>();
    pressWithTheLastChips<Shop>();
}
