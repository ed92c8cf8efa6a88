#include "AtClassic.h"
#include "games/MasterControlProgram.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"

using mediator::AfterSpin;
using mediator::WhatFollows;
using mediator::whatFollows;

TEST(ClassicMachine, GoesOnInOneOrder)
{
    using F = WhatFollows;
    AfterSpin now{
        .pays = true, .hasJackpot = true, .hasBonusGame = true, .isInSocialSpins = true, .freeSpins = 2, .autoSpins = 5};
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
    now.isInSocialSpins = false;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::AutoSpin}));
    now.autoSpins = 0;
    EXPECT_EQ(whatFollows(now), (F{F::AllForEver, F::Rest}));

    now = {.autoSpins = 1};
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Breath})) << "one sees that the last one has lost";
    now.since = AfterSpin::SeriesIsTold;
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Second}));
}

// Other features add parts to machines: here a collection's tray, which opens when the win has been seen.
TEST(ClassicMachine, HasThePartsOfAllMachines)
{
    AtClassic<> game;
    game.sitDown();
    game.keepPicture("classic-1-seated");
    auto& machine = *game.machine();
    auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    const int before = popups.numChildren();

    machine.playReelStopSound(11);
    EXPECT_TRUE(machine.localSoundManager()->getTrackBySoundId("sounds/SlotThemes/HarbourLights/reelStop1.mp3"))
        << "a reel without a sound of its own has the common one";

    game.casino().plan().read(
        Value::map({{"spins", Value::list({Value::map({{"symbols", "3xShip"}, {"collectible", 410112}})})}}));
    game.tap(machine.getButton("spinButton"));
    ASSERT_TRUE(game.waitFor([&] { return machine.wins().isHighlightingPaylines(); }, 20));
    EXPECT_EQ(popups.numChildren(), before);
    game.keepPicture("classic-2-won");
    ASSERT_TRUE(game.waitFor([&] { return popups.numChildren() > before; }, 20));
    game.seconds(0.2);
    game.keepPicture("classic-3-found");
    EXPECT_EQ(game.chips(), game.chipsAtHouse());

    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<BetweenKinds>(); }, 30));
}

TEST(ClassicMachine, TellsWhenItsPanelsHaveMoved)
{
    AtClassic<> game;
    game.sitDown();
    view::SlotsControls& controls = game.machine()->controls();
    std::string told;
    Scope scope;
    const std::pair<Signal<>&, const char*> signals[] = {{controls.hideControlsCompleteSignal, "main gone "},
        {controls.showControlsCompleteSignal, "main here "}, {controls.showFreeSpinControlsCompleteSignal, "free spins here "},
        {controls.hideFreeSpinControlsCompleteSignal, "free spins gone "}};
    for (const auto& [signal, what] : signals)
        signal.add(scope.bind([&told, what = what] { told += what; }));
    controls.hide(view::SlotsControls::Main);
    controls.hide(view::SlotsControls::Main);
    controls.show(view::SlotsControls::FreeSpins);
    EXPECT_EQ(told, "");
    game.seconds(1);
    EXPECT_TRUE(told == "main gone free spins here " || told == "free spins here main gone ") << told;
    told.clear();
    controls.hide(view::SlotsControls::FreeSpins);
    controls.show(view::SlotsControls::FreeSpins); // shown again at once, so it never disappears
    game.seconds(1);
    EXPECT_EQ(told, "free spins here ");
}
