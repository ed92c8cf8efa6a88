#include "AtClassic.h"
#include "games/MasterControlProgram.h"
#include "slots/machine/WinDisplay.h"

using mediator::AfterSpin;
using mediator::WhatFollows;
using mediator::whatFollows;

TEST(ClassicMachine, GoesOnInOneOrder)
{
    using F = WhatFollows;
    AfterSpin now{.pays = true, .hasJackpot = true, .hasBonusGame = true, .freeSpins = 2, .socialSpins = 1, .autoSpins = 5};
    EXPECT_EQ(whatFollows(now), (F{F::AllForEver, F::Jackpot})) << "the player reads of it while the lines flash";
    now.pays = now.hasJackpot = false;
    EXPECT_EQ(whatFollows(now), (F{F::WhatBringsBonusGame, F::BonusGame}));
    now.hasBonusGame = false;
    EXPECT_EQ(whatFollows(now), (F{F::WhatBringsFreeSpins, F::StartFreeSpins}));
    now.isInFreeSpins = true;
    EXPECT_EQ(whatFollows(now), (F{F::None, F::FreeSpin, F::Breath}));
    now.freeSpins = 0;
    now.pays = true;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::EndFreeSpins})) << "no spin of another kind before the series has told its sum";
    now.isInFreeSpins = false;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::SocialSpin}));
    now.socialSpins = 0;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::AutoSpin}));
    now.autoSpins = 0;
    EXPECT_EQ(whatFollows(now), (F{F::AllForEver, F::Rest}));

    now = {.autoSpins = 1};
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Breath})) << "one sees that the last one has lost";
    now.since = AfterSpin::SeriesIsTold;
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Second}));
}

// What other features add to machines: here the tray of a collection, which opens before the win shows.
TEST(ClassicMachine, HasThePartsOfAllMachines)
{
    AtClassic<> game;
    game.sitDown();
    game.keepPicture("classic-1-seated");
    auto& machine = *game.machine();
    auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    const int before = popups.numChildren();

    game.casino().plan().read(
        Value::map({{"spins", Value::list({Value::map({{"symbols", "3xShip"}, {"collectible", 410112}})})}}));
    game.tap(machine.getButton("spinButton"));
    ASSERT_TRUE(game.waitFor([&] { return popups.numChildren() > before; }, 20));
    EXPECT_FALSE(machine.wins().isHighlightingPaylines());
    game.seconds(0.2);
    game.keepPicture("classic-2-found");
    ASSERT_TRUE(game.waitFor([&] { return machine.wins().isHighlightingPaylines(); }, 20));
    game.keepPicture("classic-3-won");
    EXPECT_EQ(game.chips(), game.chipsAtHouse());

    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.screen<view::LobbyMapSlotsView>() && !game.screen<BetweenKinds>(); }, 30));
}
