#include "AtTournament.h"
#include "sounds/SoundManager.h"

// From the announcement on the map to the results, and on to the next tournament.
TEST(Tournaments, ArePlayedFromTheMapToTheBoard)
{
    AtTournament game;
    auto* map = game.find<view::LobbyMapSlotsView>();
    ASSERT_TRUE(map);
    EXPECT_TRUE(map->getControl("tournamentButtonHolder")->visible());
    EXPECT_FALSE(map->getContextValue("tournamentTime").toText().empty()) << "the next one is announced";
    game.keepPicture("tour-01-map");

    auto* entry = game.buyIn();
    game.keepPicture("tour-02-entry");
    for (const double height : {0.1, 0.9}) {
        for (int taps = 0; taps < 2; ++taps) {
            game.hand.tap(Hand::pixel(*entry->getControl("premiumPanel"), {0.5, height}));
            game.seconds(0.8);
        }
        EXPECT_TRUE(entry->getButtonFromGroup("premiumButton", 0)->isSelected()) << "it doesn't choose a higher price either";
        EXPECT_EQ(game.guest().zolts, 100) << "a second tap on the way of paying doesn't pay yet";
        entry->playAnimation("backToMain");
        game.seconds(0.6);
    }
    for (const char* page : {"showPremiumPage", "showGiftEntryPage", "showClasicPage"}) {
        entry->playAnimation("clearPageOne");
        game.seconds(0.3);
        entry->playAnimation(page);
        game.seconds(1.2);
        game.keepPicture((std::string("tour-03-") + page).c_str());
        entry->playAnimation("backToMain");
        game.seconds(0.6);
    }
    const double before = game.guest().chips;
    bool isWholeAtOnce = false;
    Scope scope;
    game.signal("HideLoadingViewSignal").add(scope.bind([&] {
        isWholeAtOnce |= game.machine() && game.machine()->getControl("reelHouse")->alpha() > 0;
    }));
    game.press(entry, "buyButton");
    ASSERT_TRUE(game.waitFor([&] { return game.machine() && game.guest().slots.contest; }, 60));
    EXPECT_FALSE(isWholeAtOnce) << "before its reels come in";
    EXPECT_EQ(game.guest().chips, before - 1000);
    EXPECT_EQ(game.place(), "slots_tournament");
    game.seconds(2.5);
    game.keepPicture("tour-04-waiting");
    EXPECT_FALSE(game.canSpin()) << "it has not begun";
    EXPECT_TRUE(game.popups().find("TournamentCountdownDialogView"));
    ASSERT_TRUE(game.waitFor([&] { return game.machine()->getContextValue("tournamentTimer") == Value("0:03"); }, 60));
    game.keepPicture("tour-05-countdown");
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 15));
    EXPECT_EQ(game.player().tableBalance(), 10'000);

    game.seconds(3);
    game.casino().plan().spin(house::Wish::symbols("5x" + game.guest().slots.contest->book().entries[2].name.toText()));
    game.press(game.machine(), "spinButton");
    EXPECT_GT(game.guest().slots.contest->chips(game.guest()), 10'000);
    EXPECT_LT(game.player().tableBalance(), 10'000) << "the reels still turn";
    ASSERT_TRUE(game.waitFor([&] { return game.player().tableBalance() > 10'000; }, 20));
    EXPECT_EQ(game.player().tableBalance(), game.guest().slots.contest->chips(game.guest()));
    game.seconds(12);
    auto places = [&] {
        std::map<double, std::string> column; // by position, from the top
        for (const auto& player : game.get<model::SlotsBankModel>().players()) {
            if (!player)
                continue;
            const int32_t* place = game.get<model::SlotsBankModel>().currentPlaces.find(player->userId);
            column[game.machine()->getControlFromGroup("socialBarPlayer", player->seatNumber)->y()]
                += std::to_string(place ? *place : 0);
        }
        std::string text;
        for (const auto& [y, place] : column)
            text += place;
        return text;
    };
    EXPECT_TRUE(game.waitFor([&] { return places() == "12345"; }, 8)) << "the seats stand by their places, not " << places();
    game.seconds(1);
    game.keepPicture("tour-06-playing");
    EXPECT_EQ(game.guest().chips, before - 1000) << "the player's own chips are not touched";

    ASSERT_TRUE(game.waitFor([&] { return game.machine()->getControl("tournamentCountdownGroup")->visible(); }, 200));
    game.seconds(3);
    game.keepPicture("tour-07-last seconds");
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 30));
    game.seconds(2.5);
    game.keepPicture("tour-08-results");
    const auto& results = game.results()->results;
    ASSERT_EQ(results.size(), 5u);
    const auto own = std::ranges::find(results, game.player().playerId, [](const auto& each) { return each->userId; });
    ASSERT_TRUE(own != results.end());
    EXPECT_GT((*own)->place, 0);
    EXPECT_FALSE((*own)->signedData.empty()) << "nobody could tell their friends";
    const double won = (*own)->chipsWon;
    EXPECT_EQ(game.guest().chips, before - 1000 + won);
    EXPECT_TRUE(game.casino().atStake(game.guest()).empty());

    // A player who stays takes part in the next tournament, and pays when it begins.
    ASSERT_TRUE(game.waitFor([&] { return game.results()->getContextValue("hasRematch").truth(); }, 10));
    game.press(game.results(), "closeButton");
    EXPECT_FALSE(game.results());
    EXPECT_FALSE(game.canSpin());
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 60));
    EXPECT_EQ(game.guest().chips, before - 2000 + won);
    EXPECT_EQ(game.player().tableBalance(), 10'000);
    game.keepPicture("tour-09-again");
    game.seconds(3.2);
    EXPECT_FALSE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/UI/TournamentUp.mp3")) << "nobody has a place yet";
}

// The next tournaments have begun meanwhile, without the player.
TEST(Tournaments, ShowTheirResultsAfterTheComputerHasSlept)
{
    AtTournament game;
    game.press(game.buyIn(), "buyButton");
    ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 90));
    game.press(game.machine(), "spinButton");
    game.seconds(6);
    game.frames(1, 600);
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 30));
    game.seconds(15);
    ASSERT_TRUE(game.results());
    game.keepPicture("tour-10-slept");
    EXPECT_EQ(game.results()->getContextValue("tournamentType"), Value("FREE")) << "the player sees the prize";
    EXPECT_EQ(game.place(), "map_slots_lobby");
    EXPECT_FALSE(game.player().forceLeaveTable) << "the next game asks before a bet is left behind";
    game.press(game.results(), "backToLobbyButton");
    game.seconds(3);
    EXPECT_FALSE(game.results());
    EXPECT_EQ(game.player().chips, game.guest().chips);
}

// Who stays pays for the next tournament in chips, however the first one was entered.
TEST(Tournaments, ShowThePrizesForWhichThePlayerHasPaid)
{
    AtTournament game;
    game.press(game.buyIn(), "joinPremium_buyButton");
    for (const char* entry : {"PREMIUM", "FREE"}) {
        ASSERT_TRUE(game.waitFor([&] { return game.canSpin(); }, 90));
        game.press(game.machine(), "spinButton");
        ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 260));
        EXPECT_EQ(game.results()->getContextValue("tournamentType"), Value(entry));
        ASSERT_TRUE(game.waitFor([&] { return game.results()->getContextValue("hasRematch").truth(); }, 10));
        game.press(game.results(), "closeButton");
    }
}
