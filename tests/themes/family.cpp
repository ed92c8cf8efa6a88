#include "media/ParticleSystem.h"
#include "slots/family/FamilyControls.h"
#include "sounds/SoundManager.h"
#include "themes/AtTheme.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"

// Plays the special features of each machine; the player's balance must match the server's.
TEST(Family, PlaysEachOfItsMachines)
{
    struct Machine {
        int id;
        const char *name, *special;
    };
    for (const Machine& machine :
        {Machine{4115, "brass", R"({"symbols": "3xAnchor3"})"}, Machine{4116, "bun boat", R"({"show": "Wild", "times": 2})"},
            Machine{4117, "sleepwalkers", R"({"special": true})"}, Machine{4114, "pictures", R"({"special": true})"}}) {
        SCOPED_TRACE(machine.name);
        AtTheme game(machine.name, themeScreens[machine.id % 2].second);
        game.sitDown(machine.id);
        game.look("seated");
        game.spinToEnd(machine.special);
        game.seconds(2.5);
        game.look("special");
        game.seconds(3);
        game.look("special 2");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);

        game.spinToEnd(R"({"freeSpins": true})");
        EXPECT_FALSE(game.window()->localSoundManager()->getTrackBySoundId("sounds/Slots/Anticipation.mp3"))
            << "the suspense is over";
        std::string bars;
        Scope scope;
        auto& controls = game.window()->controls();
        controls.showFreeSpinControlsCompleteSignal.add(scope.bind([&bars] { bars += "free spins, "; }));
        controls.showControlsCompleteSignal.add(scope.bind([&bars] { bars += "bets"; }));
        game.playFreeSpins();
        EXPECT_EQ(bars, "free spins, bets") << "the bars tell when they appear";
    }
}

// At The Midnight Picture House the player chooses who is wild in free spins. All four figures still look different, since only
// equal ones pay together.
TEST(Family, TheChosenFigureIsNobodysDouble)
{
    AtTheme game("figures");
    game.sitDown(4114);
    game.spinToEnd(R"({"freeSpins": true})");
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 40));
    game.seconds(1);
    const auto* figure = dynamic_cast<display::Container*>(game.window()->getControlFromGroup("freeSpinMonsterPickIdle", 0));
    ASSERT_TRUE(figure && figure->numChildren() > 0 && AtTheme::isSeen(*figure));
    const double height = figure->childAt(0)->height();
    game.seconds(0.3);
    EXPECT_NE(figure->childAt(0)->height(), height) << "they move while they wait";
    game.casino().plan().read(json::read(R"({"spins": [{"window": [["Major3a", "Major2a", "Major1Wilda", "Major4a", "Ace"],
        ["Major3b", "Major2b", "Major1Wildb", "Major4b", "Ace"], ["Major3c", "Major2c", "Major1Wildc", "Major4c", "Ace"],
        ["Major3d", "Major2d", "Major1Wildd", "Major4d", "Ace"]]}]})"));
    game.tap(game.window()->getControlFromGroup("freeSpinMonsterPick", 2));
    ASSERT_TRUE(game.waitFor([&] { return !game.spins().areReelsAtRest(); }, 20));
    ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest(); }, 20));
    game.look("chosen");
    std::vector<std::string> seen;
    for (int reel = 0; reel < 4; ++reel)
        seen.push_back(game.window()->reelEngine().getVisibleSymbol(reel, 0)->name);
    EXPECT_EQ(seen, std::vector<std::string>({"Major1a", "Major2a", "Major3Wilda", "Major4a"}));
}

// The curtain, which opens after free spins, keeps nobody waiting who has closed another big win.
TEST(Family, GoesOnWhenABigWinIsClosed)
{
    AtTheme game("big win");
    game.sitDown(4114);
    const auto closeBigWin = [&] {
        ASSERT_TRUE(game.waitFor([&] { return AtTheme::isSeen(*game.window()->getButton("continueButton")); }, 30));
        game.goOnFromFrame();
        game.seconds(0.5);
    };
    const std::string aces = R"({"window": [["Ace", "Ace", "Ace", "Ace", "Ace"], ["Ace", "Ace", "Ace", "Ace", "Ace"],
        ["Ace", "Ace", "Ace", "Ace", "Ace"], ["Ace", "Ace", "Ace", "Ace", "Ace"]]})";
    game.spinToEnd(aces.c_str());
    closeBigWin();
    EXPECT_TRUE(AtTheme::isSeen(*game.window()->getButton("playButton")));
    EXPECT_TRUE(game.mediator().gate().isOpen());

    game.spin(R"({"freeSpins": true})");
    game.spins().mainAction();
    bool isTense = false;
    for (int i = 0; i < 60; ++i) {
        game.frames(1);
        isTense |= bool(game.window()->localSoundManager()->getTrackBySoundId("sounds/Slots/Anticipation.mp3"));
    }
    EXPECT_FALSE(isTense) << "who stops the reels wants no suspense";
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 40));
    game.seconds(1);
    game.casino().plan().read(json::read(R"({"spins": [)" + aces + "]}"));
    game.tap(game.window()->getControlFromGroup("freeSpinMonsterPick", 2));
    ASSERT_TRUE(game.waitFor([&] { return !game.mediator().freeSpins().isInSeries(); }, 600));
    closeBigWin();
    game.look("curtain");
    EXPECT_FALSE(game.mediator().gate().isOpen()) << "the next spin would begin behind the curtain";
    EXPECT_TRUE(game.waitFor([&] { return game.mediator().gate().isOpen(); }, 4));
}

// After four wins in a row flames come out of the spin button. They are as wide as the button, otherwise it would hide them.
TEST(Family, BurnsWhenThePlayerIsLucky)
{
    AtTheme game("on fire");
    game.sitDown(4115);
    for (int win = 0; win < 4; ++win) {
        game.spinToEnd(R"({"symbols": "3xBerry"})");
        game.seconds(2);
    }
    game.look("flames");
    const auto* flames = game.window()->getControl<ui::controls::ZAZParticleSystem>("effectHolder");
    EXPECT_EQ(flames->startSize, game.window()->getButton("playButton")->width());
}

// The counting sound and its length depend on the win in total bets.
TEST(Family, CountsLongerWhatIsWorthMore)
{
    struct Case {
        double totalBets;
        const char* sounds;
        double seconds;
    };
    for (const Case& each : {Case{0, "MinPrize", 0.2}, Case{0.3, "MinPrize", 0.2}, Case{0.31, "Bangup00", 0.666},
             Case{55.55, "Bangup14", 40.087}, Case{9000, "Bangup15", 44.972}}) {
        SCOPED_TRACE(each.totalBets);
        EXPECT_STREQ(view::bangupFor(each.totalBets).sounds, each.sounds);
        EXPECT_EQ(view::bangupFor(each.totalBets).seconds, each.seconds);
    }
}

TEST(Family, CoinsFallWhileAWinCountsAlsoWithoutSound)
{
    AtTheme game("silent coins");
    game.sitDown(4116);
    game.get<sounds::SoundManager>().setSoundVolume(0);
    const double bet = game.mediator().bets().totalBet(), win = 12 * bet;
    game.mediator().playCoinSpray(win, bet);
    game.window()->controls().setWinAmount(win);
    const auto& coins = *game.window()->getControl<media::ParticleSystem>("coinSprayEmitter");
    game.seconds(9);
    EXPECT_GT(coins.numParticles(), 0);
    game.seconds(5);
    EXPECT_EQ(coins.numParticles(), 0);
}

// If the player stops the reels while the mist comes in, it still comes in completely.
TEST(Family, MistIsNotHurried)
{
    AtTheme game("mist");
    game.sitDown(4117);
    game.spin(R"({"special": true})");
    game.seconds(4);
    game.spins().mainAction();
    game.seconds(4);
    EXPECT_FALSE(game.spins().areReelsAtRest());
    EXPECT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest(); }, 5));
    EXPECT_FALSE(game.mediator().gate().isOpen()) << "the town still falls asleep";
    EXPECT_FALSE(game.spins().mainAction()) << "the button still says Stop";
    game.waitUntilFree();
    EXPECT_FALSE(view::BaseView::findChildByNameR("movieClip", *game.window())) << "the mist has left the sleepers";
    EXPECT_EQ(game.chips(), game.guest().chips);
}
