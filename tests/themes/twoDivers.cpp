#include "twoDivers/TwoDivers.h"
#include "display/Image.h"
#include "themes/AtTheme.h"

namespace {

struct AtDivers : AtTheme {
    using AtTheme::AtTheme;
    void dive(const char* portrait)
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4118);
        ASSERT_TRUE(waitFor([&] { return window() && isSeen(*window()->getControl(portrait)); }, 60));
        seconds(3);
        look("who dives");
        spins().mainAction(); // no hero is chosen yet
        seconds(1);
        EXPECT_TRUE(spins().areReelsAtRest());
        tap(window()->getControl(portrait));
        ASSERT_TRUE(waitFor([&] { return mediator().gate().isOpen(); }, 10));
        seconds(3);
        look("seated");
    }
    int shown(const char* group)
    {
        int count = 0;
        for (int i = 0; i < window()->getControlGroupLength(group); ++i)
            count += window()->getControlFromGroup(group, i)->visible();
        return count;
    }
};

}

// Pendants add their gems, and pearls in free spins fill the string.
TEST(TwoDivers, CollectGemsAndPearls)
{
    const char *portraits[]{"characterSelectPrincess", "characterSelectMerman"}, *heroes[]{"princess", "merman"};
    for (int i = 0; const auto& [device, screen] : themeScreens) {
        SCOPED_TRACE(device);
        const std::string hero = heroes[i];
        AtDivers game("divers " + std::string(device), screen);
        game.dive(portraits[i++]);
        game.spinToEnd(R"({"show": "PendantWild", "times": 2})");
        game.seconds(1.9);
        game.look("gems fly");
        game.seconds(1);
        EXPECT_EQ(game.shown((hero + "PendantGem").c_str()), 2);
        game.look("gems");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);
        game.spin(R"({"lose": true})");
        game.seconds(0.3);
        EXPECT_EQ(game.shown((hero + "PendantGem").c_str()), 0);
        game.look("turning");
        game.waitUntilFree();

        Scope scope;
        int most = 0; // of pearls
        game.signal("SlotsReelsStarted").add(scope.bind([&] {
            const int pearls = game.shown((hero + "Pearl").c_str());
            EXPECT_EQ(pearls, dynamic_cast<view::DazeveriView&>(*game.window()).storedPearls());
            if (pearls > most && pearls >= view::DazeveriView::PEARL_TIER_1)
                game.look("pearls " + std::to_string(pearls));
            most = std::max(most, pearls);
        }));
        int added = 0;
        game.signal("SlotsReelsStopped").add(scope.bind([&] {
            added += game.mediator().answer->freeSpinsAwarded;
            EXPECT_EQ(game.get<model::SlotsBankModel>().getFreeSpins(4118).spins, game.guest().slots.freeSpins[4118].spins)
                << "the meter tells how many are left";
        }));
        game.spin(
            R"({"window": [["Scatter", "Scatter", "Kelp", "Scatter", "Snail"], ["Coral", "Squid", "Turtle", "Kelp", "Squid"],
            ["Snail", "Helmet", "Coral", "Turtle", "Coral"]]})");
        game.spins().mainAction();
        ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest(); }, 20));
        EXPECT_FALSE(game.window()->localSoundManager()->getTrackBySoundId("sounds/Slots/AnticipationLost.mp3"))
            << "reels that are stopped end their suspense with one sound";
        game.playFreeSpins();
        EXPECT_TRUE(game.window()->localSoundManager()->getTrackBySoundId("sounds/SlotThemes/Dazeveri/themeMusic0.mp3"))
            << "the tune plays on";
        EXPECT_GT(added, 10) << "pearls have added some";
        EXPECT_GT(most, 0);
        EXPECT_EQ(game.shown((hero + "Pearl").c_str()), 0);
    }
}

TEST(TwoDivers, AddsUpWithTheHouse)
{
    AtDivers game("evening");
    game.guest().chips = 10'000'000;
    game.dive("characterSelectPrincess");
    game.play(200);
}
