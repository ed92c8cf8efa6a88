#include "Rooms.h"
#include "lobby/LobbyView.h"
#include "popups/MessagePopupDialogView.h"

TEST(BlackjackRooms, AreFound)
{
    Rooms game;
    EXPECT_EQ(game.state(), "blackjack_lobby");
    EXPECT_EQ(game.tiles(), "BlackjackTutorial, LampRoom (locked), FerrySaloon (locked), GlassPier (locked)");
    game.keepPicture("bjl-1-lobby");
    const display::Bitmap tile = game.get<display::Display>().picture({.of = game.tile(0)});
    for (int y = 150; y < 200; ++y) // the bar below the picture
        EXPECT_TRUE(std::ranges::all_of(tile.row(y).subspan(16, 194), [](display::Pixel pixel) { return pixel.alpha == 255; }))
            << "the sky shines through at " << y;
}

// With other games on offer, blackjack is reached through the lobby of all games.
TEST(BlackjackRooms, HaveADoor)
{
    for (const char* slots : {"slots", "map:4001"}) {
        Rooms game({slots, "blackjack"});
        if (game.state() == "map_slots_lobby") { // new players begin on the map
            game.tap(*game.find("backBtn"));
            game.seconds(8);
        }
        EXPECT_EQ(game.state(), "top_lobby");
        auto* doors = game.shown<view::LobbyMainView>();
        ASSERT_TRUE(doors);
        game.keepPicture("bjl-0-doors");
        game.tap(*doors->getControl("blackjackButton"));
        game.seconds(2);
        EXPECT_EQ(game.state(), "blackjack_lobby");
        EXPECT_TRUE(game.tile(0));
        game.tap(*game.find("backBtn"));
        game.seconds(2);
        EXPECT_EQ(game.state(), "top_lobby");

        doors = game.shown<view::LobbyMainView>();
        ASSERT_TRUE(doors);
        game.tap(*doors->getControl("slotsButton"));
        game.seconds(8);
        EXPECT_EQ(game.state(), slots == std::string("slots") ? "slots_lobby" : "map_slots_lobby");
        game.keepPicture("bjl-0-slots");
        game.tap(*game.find("backBtn"));
        game.seconds(8);
        EXPECT_EQ(game.state(), "top_lobby");
        EXPECT_TRUE(game.shown<view::LobbyMainView>());
    }
}

// Plays the tutorial by tapping where the arrow points. Pairs are split, insurance is declined.
TEST(BlackjackRooms, TeachTheGame)
{
    Rooms game;
    game.tap(*game.tile(0));
    ASSERT_TRUE(game.waitFor([&] { return game.table().isTutorialTable(); }, 20));
    game.waitFor([&] { return game.shown<view::TableView>(); }, 10);
    const double before = game.player().chips;
    auto* teacher = game.find("tutorialArrow");
    int taps = 0;
    for (; taps < 40 && !game.popups().find("TravelNowDialog2View"); ++taps) {
        auto* table = game.shown<view::TableView>();
        ASSERT_TRUE(table);
        teacher = game.find("tutorialArrow");
        game.keepPicture(("bjl-2-lesson-" + std::to_string(10 + taps)).c_str());
        if (table->getControl("insurance")->visible())
            game.tap(*table->getButton("declineInsuranceButton"));
        else if (auto* split = table->getButton("splitButton"); split->visible())
            game.tap(*split);
        else if (teacher && teacher->visible()) {
            game.hand.tap(Hand::pixel(*teacher, {0.5, 1}) + Point{0, 30});
            game.seconds(0.5);
        } else
            for (const char* known : {"minBetButton", "standButton"}) { // the tutorial stops pointing after a while
                if (table->getButton(known)->visible())
                    game.tap(*table->getButton(known));
            }
        game.seconds(1.5);
    }
    ASSERT_LT(taps, 40);
    EXPECT_EQ(game.player().chips, before + 50 + 100 + 150 + 75 + 50) << "every round is won";
    auto* travel = game.openedDialog("TravelNowDialog2View");
    ASSERT_TRUE(travel);
    game.keepPicture("bjl-3-travel");
    game.tap(*travel->getButton("travelButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.table().currentThemeId() == 5001 && game.shown<view::TableView>(); }, 20));
    game.seconds(3);
    game.keepPicture("bjl-4-lampRoom");
}

// A player who skips the tutorial must confirm it, and then finds the rooms open.
TEST(BlackjackRooms, AreOpenForThoseWhoSkipTheLesson)
{
    Rooms game;
    game.tap(*game.tile(0));
    ASSERT_TRUE(game.waitFor([&] { return game.shown<view::TableView>() && game.table().isTutorialTable(); }, 20));
    game.seconds(2);
    for (const char* answer : {"cancelButton", "okButton"}) {
        game.tap(*game.find("backBtn"));
        game.waitFor([&] { return game.popups().isPopupShown<view::MessagePopupDialogView>(); }, 5);
        game.seconds(1);
        auto* question = game.popups().getPopupByClass<view::MessagePopupDialogView>();
        ASSERT_TRUE(question) << answer;
        game.keepPicture("bjl-8-skip");
        game.tap(*question->getButton(answer));
        game.seconds(1);
        if (answer == std::string_view("cancelButton")) {
            EXPECT_EQ(game.state(), "blackjack_tutorial");
        }
    }
    ASSERT_TRUE(game.waitFor([&] { return game.state() == "blackjack_lobby" && game.tile(0); }, 20)) << game.state();
    game.seconds(3);
    game.keepPicture("bjl-9-skipped");
    EXPECT_EQ(game.tiles(), "BlackjackTournament, LampRoom, FerrySaloon (locked), GlassPier (locked)");
}

TEST(BlackjackRooms, OpenWithTheLevel)
{
    Rooms game({"slots", "blackjack"});
    game.guest().cards.knowsTheGame = true;
    game.guest().xp = 20000;
    game.guest().unlockedThemes.insert(5003);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.get<model::IMasterControlProgram>().setState("blackjack_lobby");
    game.seconds(3);
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(1);
    EXPECT_EQ(game.tiles(), "BlackjackTournament, LampRoom, FerrySaloon, GlassPier");
    game.keepPicture("bjl-7-open");
    game.tap(*game.tile(2));
    ASSERT_TRUE(game.waitFor([&] { return game.shown<view::TableView>(); }, 20));
    EXPECT_EQ(game.shown<view::TableView>()->spec().themeName(), "Ferry Saloon");
    EXPECT_EQ(game.state(), "blackjack_game");
}

// The background of the lobby scrolls without gaps.
TEST(BlackjackRooms, StandBeforeAPromenadeWithoutGaps)
{
    for (device::Screen screen : {device::Screen{}, device::Screen{2048, 1536, 264}}) {
        Rooms game({"blackjack"}, screen);
        auto* lobby = game.shown<view::LobbyView>();
        ASSERT_TRUE(lobby);
        game.seconds(70);
        std::vector<double> places;
        for (int i = 0; i < lobby->getControlGroupLength("lobbyBackgroundSlice"); ++i)
            places.push_back(lobby->getControlFromGroup("lobbyBackgroundSlice", i)->x());
        std::ranges::sort(places);
        for (size_t i = 1; i < places.size(); ++i)
            EXPECT_NEAR(places[i] - places[i - 1], 240, 1) << screen.width;
    }
}
