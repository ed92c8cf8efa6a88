#include "AtTable.h"
#include "blackjack/Table.h"
#include "blackjack/TableActions.h"
#include "blackjack/TableService.h"
#include "blackjack/Tutorial.h"
#include "doors/Accounts.h"
#include "doors/Chat.h"
#include "doors/Gifts.h"
#include "doors/Languages.h"
#include "games/Travel.h"
#include "popups/GenericToaster.h"
#include "popups/GenericToasterModel.h"
#include "popups/MessagePopupDialogView.h"
#include "server/IsInteractive.h"
#include "server/ServiceHub.h"
#include "sounds/SoundManager.h"
#include "ui/controls/LocLabel.h"

namespace {

// The client's cards must match the server's.
void expectHand(AtTable& game, std::vector<std::string> cards)
{
    ASSERT_TRUE(game.hand());
    EXPECT_EQ(game.hand()->cards, cards);
}

view::BaseView* question(AtTable& game)
{
    auto& popups = game.get<view::PopupManager>();
    game.waitFor([&] { return popups.isPopupShown<view::MessagePopupDialogView>(); }, 5);
    game.seconds(1);
    return popups.getPopupByClass<view::MessagePopupDialogView>();
}

}

TEST(BlackjackVisit, CanEndInTheMiddleOfAHand)
{
    AtTable game;
    game.sitDown();
    const double before = game.player().chips;
    game.wish("Ts Th", "9c 9d");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 30));

    auto& mcp = game.get<model::IMasterControlProgram>();
    view::BaseView* dialog = nullptr;
    for (const bool changesLanguage : {false, true}) {
        if (changesLanguage)
            game.get<signals::command::SetLocaleCommandSignal>().dispatch("de");
        else
            mcp.executeAction("back");
        dialog = question(game);
        ASSERT_TRUE(dialog);
        game.keepPicture("bj-20-leave");
        dialog->getButton("cancelButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        EXPECT_EQ(game.state(), "blackjack_game");
        EXPECT_TRUE(game.isOffered("standButton")) << "the hand goes on";
    }

    // The question about leaving closes when the hand ends.
    mcp.executeAction("back");
    ASSERT_TRUE(question(game));
    auto& popups = game.get<view::PopupManager>();
    EXPECT_TRUE(game.waitFor([&] { return !popups.isPopupShown<view::MessagePopupDialogView>(); }, 60));
    EXPECT_EQ(game.state(), "blackjack_game");
    const double afterFirst = game.player().chips;
    game.wish("8s 8h", "9c 9d", "5c Kd Ad");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("minBetButton"); }, 30));
    game.press("minBetButton");
    const auto isTurn = [&] { return game.table().activeSeatNumber == game.player().seatNumber(); };
    for (const char* play : {"splitButton", "hitButton"}) {
        ASSERT_TRUE(game.waitFor(isTurn, 30));
        game.press(play);
    }
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == 1 && game.isOffered("standButton"); }, 30));

    mcp.executeAction("back");
    dialog = question(game);
    ASSERT_TRUE(dialog);
    dialog->getButton("okButton")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return !game.view() && game.state().find("lobby") != std::string::npos; }, 30))
        << game.state();
    EXPECT_EQ(afterFirst, before + 50) << "the hand has stood, and won";
    EXPECT_EQ(game.player().chips, before + 50) << "one of two hands was lost, and the other one has won";
    EXPECT_FALSE(game.table().isAtBlackjackTable());
    game.seconds(3);
    game.keepPicture("bj-21-lobby");

    game.sitDown();
    EXPECT_EQ(game.player().chips, before + 50);
}

// Whoever leaves without chips is offered some in the lobby, and not again after getting new ones.
TEST(BlackjackVisit, MayCostTheLastChips)
{
    AtTable game;
    const auto own = [&](double chips) {
        game.guest().chips = chips;
        game.player().chips.set(chips);
    };
    own(60);
    game.sitDown();
    game.wish("Ts 8h", "9c Td");
    game.press("minBetButton");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.guest().cards.table->isBetween(); }, 40));
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    auto& popups = game.get<view::PopupManager>();
    EXPECT_TRUE(popups.isOpen("NewBustOutDialogView"));
    popups.clearAllPopups(true);
    own(5000);
    game.sitDown();
    EXPECT_FALSE(popups.isOpen("NewBustOutDialogView"));
}

// If the server refuses everything, the client repeats its requests with pauses and tells the player once. The way out is free.
TEST(BlackjackVisit, OutlastsAHouseThatSaysNo)
{
    AtTable game;
    game.sitDown();
    game.wish("Ts Th", "9c 9d");
    game.casino().plan().mishap({.path = "bj/readyForNextRound", .kind = house::Mishap::Fail, .times = -1, .message = "Not now"});
    game.press("minBetButton");
    game.press("standButton");
    auto* notice = question(game);
    for (int second = 0; second < 20 && !notice; ++second)
        notice = question(game);
    ASSERT_TRUE(notice);
    game.keepPicture("bj-22-refused");
    notice->getButton("okButton")->dispatch(display::EventType::Triggered);
    game.seconds(30);
    const auto isReady = [](const house::Visit& visit) { return visit.path == "bj/readyForNextRound"; };
    EXPECT_LT(std::ranges::count_if(game.casino().visits(), isReady), 16);
    EXPECT_FALSE(game.get<view::PopupManager>().isPopupShown<view::MessagePopupDialogView>());
    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return !game.view() && game.state().find("lobby") != std::string::npos; }, 9)) << game.state();
}

TEST(BlackjackVisit, EndsInTheLobbyWhereNoTableIs)
{
    AtTable game;
    game.casino().plan().mishap({.path = "bj/sit", .kind = house::Mishap::Bare});
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Lamp Room");
    auto* notice = question(game);
    ASSERT_TRUE(notice);
    notice->getButton("okButton")->dispatch(display::EventType::Triggered);
    game.seconds(5);
    game.keepPicture("bj-23-noTable");
    EXPECT_NE(game.state().find("lobby"), std::string::npos) << game.state();
    EXPECT_FALSE(game.get<model::IsInteractive>().isCovered());

    // If the time limit is reached, the player stays in the same lobby.
    const std::string before = game.state();
    game.casino().plan().mishap(
        {.path = "bj/sit", .kind = house::Mishap::Fail, .message = "responsible_gaming_time_limits_exceeded"});
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Lamp Room");
    game.seconds(8);
    game.keepPicture("bj-24-timeIsUp");
    EXPECT_EQ(game.state(), before);
    EXPECT_FALSE(game.get<model::IsInteractive>().isCovered());

    // A table that comes late doesn't close the message that the game was opened on another device.
    game.casino().plan().mishap({.path = "bj/sit", .kind = house::Mishap::Slow, .seconds = 2});
    game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Reopened});
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Lamp Room");
    game.seconds(1);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    ASSERT_TRUE(game.waitFor([&] { return game.view(); }, 10));
    game.get<model::IChatModel>().setChatView(true);
    view::BaseView* message = question(game);
    ASSERT_TRUE(message);
    message->getButton("okButton")->dispatch(display::EventType::Triggered);
    game.seconds(3);
    game.keepPicture("bj-24-reopened");
    EXPECT_FALSE(game.get<model::IChatModel>().isChatViewVisible()) << "it would lie over the login screen";
    EXPECT_FALSE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/Blackjack/LampRoomMusic.mp3"));
}

// The settings for neighbours and for large cards.
TEST(BlackjackVisit, KeepsToThePlayersSettings)
{
    AtTable game;
    for (const bool isChanged : {false, true}) {
        game.get<view::PopupManager>().open("SettingsView");
        game.seconds(1);
        auto* settings = game.get<view::PopupManager>().find("SettingsView");
        ASSERT_TRUE(settings);
        if (isChanged) {
            settings->getButton("bots")->dispatch(display::EventType::Triggered);
            settings->getButton("highVisDeck")->dispatch(display::EventType::Triggered);
        }
        game.keepPicture(isChanged ? "bj-27-settings" : "bj-25-settings");
        settings->getButton("closeButton")->dispatch(display::EventType::Triggered);
        game.seconds(1);
        game.sitDown();
        game.keepPicture(isChanged ? "bj-28-alone" : "bj-26-company");
        int players = 0;
        for (int seat = 1; seat <= 5; ++seat)
            players += game.table().getSeat(seat) && game.table().getSeat(seat)->player;
        EXPECT_EQ(players, isChanged ? 1 : 3);
        EXPECT_EQ(game.view()->hasHighVisDeck, isChanged);
        game.get<model::IMasterControlProgram>().executeAction("back");
        ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 30));
        game.seconds(3);
    }
}

// With any error, each press is carried out exactly once.
TEST(BlackjackVisit, KeepsEachPress)
{
    AtTable game;
    game.sitDown();
    game.wish("2s 3h", "9c 9d", "4c 5c 6c");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeSeatNumber == 3 && game.isOffered("hitButton"); }, 40));
    for (const char* mishap : {R"({"path": "bj/hit", "kind": "Silence"})", R"({"path": "bj/hit", "kind": "HangUp"})"}) {
        const size_t cards = game.hand()->cards.size();
        game.casino().plan().read(json::read(R"({"mishaps": [)" + std::string(mishap) + "]}"));
        game.press("hitButton");
        ASSERT_TRUE(game.waitFor([&] { return game.hand()->cards.size() > cards; }, 20)) << mishap;
        game.seconds(2);
        EXPECT_EQ(game.hand()->cards.size(), cards + 1) << mishap;
    }
    game.takeReported();
    game.takeFaults();

    // The answer to a tip is slow.
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/tipDealer", "kind": "Slow", "seconds": 3}]})"));
    const double before = game.player().chips;
    game.press("tipDealerButton");
    game.frames(2);
    EXPECT_EQ(game.player().chips, before - 10) << "no bet is offered with these chips any more";
    game.press("hitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand()->cards.size() == 5; }, 10));
    EXPECT_EQ(game.player().chips, before - 10);
    expectHand(game, {"2s", "3h", "4c", "5c", "6c"});
}

TEST(BlackjackVisit, OutlivesALostSession)
{
    AtTable game;
    game.sitDown();
    game.wish("5s 6h", "9c 9d", "Tc");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeSeatNumber == 3 && game.isOffered("hitButton"); }, 40));
    const double table = game.table().id;
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/hit", "kind": "Status", "status": 401}]})"));
    game.press("hitButton");
    game.seconds(3);
    game.keepPicture("bj-22-after a lost session");
    ASSERT_TRUE(game.waitForBets()) << "the table goes on";
    EXPECT_EQ(game.table().id, table);

    // The new session refuses what was asked with the old one.
    game.casino().plan().mishap({.path = "table/get", .kind = house::Mishap::Fail});
    game.get<service::TableService>().getTable();
    game.get<service::ServiceHub>().stopAllServices();
    game.seconds(1);
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown());
    game.takeReported();
    game.takeFaults();
}

TEST(BlackjackVisit, EndsWithAWordIfTheServerIsRestarted)
{
    AtTable game;
    game.sitDown();
    game.wish("5s 6h", "9c 9d", "Tc");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("hitButton"); }, 40));
    game.reopenHouse();
    ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 20));
    game.seconds(3);
    auto* notice = game.get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->content->title, "Back in the lobby");
}

// The player has set a time limit, but still sees how the last hand ends.
TEST(BlackjackVisit, EndsAfterARoundWhenTimeIsUp)
{
    AtTable game;
    game.sitDown();
    const double before = game.player().chips;
    game.wish("Ts Th", "9c 9d");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 30));
    game.guest().settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    game.guest().playTime = {.last = game.casino().now(), .session = 15 * 60'000.};
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 50; }, 40)) << game.player().chips;
    game.seconds(1);
    EXPECT_TRUE(game.view()) << game.state();
    EXPECT_TRUE(game.waitFor([&] { return !game.view() && game.state() == "blackjack_lobby"; }, 20)) << game.state();
}

TEST(BlackjackVisit, TakesNoBetFromWhoIsBackInTheLobby)
{
    AtTable game;
    game.sitDown();
    game.casino().plan().mishap({.path = "bj/tipDealer", .kind = house::Mishap::Silence});
    game.press("tipDealerButton");
    game.press("minBetButton"); // waits for the first answer
    const double left = game.guest().chips;
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    EXPECT_EQ(game.state(), "top_lobby");
    EXPECT_EQ(game.guest().chips, left);
}

// The letter takes a moment to fly away, and its button lies above the bets.
TEST(BlackjackVisit, TakesNoBetFromWhoSendsALetter)
{
    AtTable game(true, {1136, 640, 326});
    game.sitDown();
    game.get<signals::OpenDirectMessageDialogSignal>().dispatch(*game.player().identity());
    game.seconds(2);
    auto* letter = game.find<view::BaseView>(view::Layer::POPUP);
    ASSERT_TRUE(letter && letter->getButton("acceptButton"));
    const Point place = Hand::pixel(*letter->getButton("acceptButton"), {0.2, 0.8});
    const double before = game.guest().chips;
    for (int hasty = 0; hasty < 2; ++hasty) {
        game.Application::hand.tap(place);
        game.seconds(0.7);
    }
    EXPECT_TRUE(game.isOffered("maxBetButton"));
    EXPECT_EQ(game.guest().chips, before);
}

// As if an animation hadn't ended: the table is drawn again from the last record.
TEST(BlackjackVisit, IsDrawnAnewFromTheLastAnswer)
{
    AtTable game;
    game.sitDown();
    game.wish("8s 8d", "Tc 5h", "Td 3s Th Kh");
    game.press("minBetButton");
    game.press("splitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand(1); }, 30));
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == 1 && game.isOffered("hitButton"); }, 30));
    game.seconds(1);
    game.keepPicture("bj-23-before");
    const auto text = [&](const std::string& label) { return game.view()->getLocLabel(label)->plainText(); };
    const std::string shoe = text("deckShoeInfoLabel2");
    game.signal("ResetTableCommandSignal").dispatch();
    game.seconds(2);
    game.keepPicture("bj-24-drawn anew");
    EXPECT_EQ(game.table().activeHandNumber, 1);
    ASSERT_TRUE(game.hand(1));
    EXPECT_EQ(game.hand(1)->cards, (std::vector<std::string>{"8d", "3s"}));
    EXPECT_EQ(game.view()->getLocLabelFromGroup("currentHandValueLabel", 0)->plainText(), "5") << "the dealer's open card";
    EXPECT_EQ(text("deckShoeInfoLabel2"), shoe);
    game.press("standButton");
    ASSERT_TRUE(game.waitForBets());

    // The player bets at once. Then the server, which is asked whenever a table is drawn, repeats its question.
    for (const char* path : {"bj/readyForNextRound", "bj/bet"})
        game.casino().plan().mishap({.path = path, .kind = house::Mishap::Slow, .seconds = 1});
    game.signal("ResetTableCommandSignal").dispatch();
    game.press("minBetButton");
    game.seconds(1.5);
    EXPECT_FALSE(game.isOffered("minBetButton")) << "the bet is made already";

    // Other players' bets may delay the question until the answer is there.
    ASSERT_TRUE(game.waitFor([&] { return game.hand()->hasBet(); }, 10));
    const auto question = make<dataModel::action::WaitingForBets>();
    question->round = game.table().round;
    auto& actions = game.get<model::ActionModel>();
    question->revision = actions.lastActionRevision + 1; // otherwise it counts as played
    actions.queueAction(question, 1);
    EXPECT_FALSE(game.waitFor([&] { return game.table().state() == "BET"; }, 2));
}

TEST(BlackjackVisit, LeadsToOtherRooms)
{
    AtTable game;
    game.sitDown();
    game.guest().xp = 100000;
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Ferry Saloon");
    ASSERT_TRUE(
        game.waitFor([&] { return game.view() && game.view()->spec().id == 5102 && game.isOffered("minBetButton"); }, 30));
    EXPECT_EQ(game.state(), "blackjack_game");
    game.wish("Ts 9h", "9c 9d");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("standButton"); }, 40));
    game.seconds(1);
    game.keepPicture("bj-25-ferry");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand()->cards.empty() || game.player().chips > 19900; }, 60));
    game.seconds(1);
    game.keepPicture("bj-26-ferry revealed");

    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("Glass Pier");
    ASSERT_TRUE(
        game.waitFor([&] { return game.view() && game.view()->spec().id == 5103 && game.isOffered("minBetButton"); }, 40));
    const double before = game.player().chips;
    game.wish("Ts 6h", "9c Td");
    game.press("minBetButton");
    game.seconds(5);
    game.keepPicture("bj-27-pier");
    game.press("surrenderButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before - 250; }, 40)) << game.player().chips - before;
    game.keepPicture("bj-28-surrendered");
}

TEST(BlackjackVisit, BeginsWithALesson)
{
    AtTable game(false);
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("");
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.isOffered("minBetButton"); }, 30));
    EXPECT_TRUE(game.table().isTutorialTable());
    game.seconds(1);
    game.keepPicture("bj-30-lesson");
    const double before = game.player().chips;
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("hitButton"); }, 30));
    game.seconds(1);
    game.keepPicture("bj-31-lesson hit");
    game.press("hitButton");
    game.press("standButton");
    ASSERT_TRUE(game.waitForBets());
    EXPECT_EQ(game.player().chips, before + 50);
    auto* arrow = game.find<view::TutorialView>(view::Layer::HUD)->getControl("tutorialArrow");
    const auto middle = [](const display::DisplayObject& object) {
        const Rect place = object.bounds(object.stage());
        return place.x + place.width / 2;
    };
    for (const double chips : {11., before + 50}) {
        game.player().chips.set(chips); // other bets are offered, and their buttons move
        EXPECT_NEAR(middle(*arrow), middle(*game.view()->getButton("minBetButton")), 2) << chips;
    }
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("doubleDownButton"); }, 30));
    game.seconds(1);
    game.keepPicture("bj-32-lesson double");
    EXPECT_TRUE(arrow->visible());
    ASSERT_TRUE(game.waitFor([&] { return !game.isOffered("doubleDownButton"); }, 60)) << "the time is over";
    game.frames(2);
    EXPECT_FALSE(arrow->visible()) << "there is nothing to point at any more";
}

// Two players share a device. What one of them has learned the other one still has to be told.
TEST(BlackjackVisit, TeachesTheNextPlayerToo)
{
    AtTable game(false);
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("");
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.isOffered("minBetButton"); }, 30));
    auto& lesson = game.get<model::TutorialModel>();
    std::string said;
    Scope scope;
    lesson.onShowTutorialArrowSignal.add(scope.bind([&](Point, double, double, const std::string& text, bool) { said = text; }));
    using Table = model::TableModel;
    for (const char* control : {Table::BET_BUTTON, Table::HIT_BUTTON, Table::STAND_BUTTON, Table::DOUBLE_DOWN_BUTTON,
             Table::SPLIT_BUTTON, Table::INSURE_BUTTON, Table::QUICK_PLAY_BUTTON, Table::TUTORIAL_PLAY_BUTTON}) {
        lesson.registerTutorialControl(control, *game.view());
        lesson.showTutorialArrowOnControl(control);
    }
    lesson.blackjackDealt();
    lesson.showTutorialArrowOnControl(Table::BET_BUTTON);
    lesson.showTutorialArrowOnControl(Table::BET_BUTTON);
    const std::string farewell = said;
    EXPECT_FALSE(game.player().showingBlackjackTutorial) << "everything has been said";

    game.signal("LogoutSignal").dispatch();
    game.seconds(3);
    logIn(game, "Next");
    game.seconds(4);
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("");
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.isOffered("minBetButton"); }, 30));
    EXPECT_NE(said, farewell);
    EXPECT_TRUE(game.player().showingBlackjackTutorial);
}

// The house pauses between two rounds: what it has to tell covers neither cards nor the time to bet.
TEST(BlackjackVisit, HearsNewsBetweenTwoRounds)
{
    AtTable game(false);
    auto& popups = game.get<view::PopupManager>();
    const auto isClear = [&] {
        const auto* cards = game.view()->getFromGroup<display::Container>("cards", game.player().seatNumber());
        return cards && !cards->numChildren() && !game.isOffered("minBetButton");
    };
    const auto playRound = [&](auto hasNews) {
        game.press("minBetButton");
        EXPECT_TRUE(game.waitFor(
            [&] {
                for (const char* control : {"standButton", "declineInsuranceButton"}) {
                    if (game.isOffered(control))
                        game.press(control);
                }
                return hasNews() || game.isOffered("minBetButton");
            },
            60));
    };
    game.get<model::IMasterControlProgram>().setState("blackjack_lobby");
    game.get<signals::command::SitAtThemeCommandSignal>().dispatch("");
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.isOffered("minBetButton"); }, 30));
    const auto isInvited = [&] { return popups.find("TravelNowDialog2View") != nullptr; };
    for (int round = 1; round <= 5 && !isInvited(); ++round)
        playRound(isInvited);
    ASSERT_TRUE(isInvited());
    EXPECT_TRUE(isClear());
    game.seconds(1);
    game.keepPicture("bj-33-invited");
    game.signal("DisplayInboxViewSignal").dispatch(); // waits until the invitation has closed
    popups.find("TravelNowDialog2View")->getButton("travelButton")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(
        game.waitFor([&] { return game.view() && game.view()->spec().id == 5101 && game.isOffered("minBetButton"); }, 40));
    EXPECT_FALSE(popups.isModalShown()) << "nothing covers the bets";

    const auto isToasted = [&] {
        auto* toasters = game.find<view::GenericToasterView>(view::Layer::POPUP);
        return toasters && toasters->getLayoutGroup("toasterGroupTop")->numChildren() > 0;
    };
    playRound(isToasted);
    ASSERT_TRUE(isToasted()) << "the first round there earns something";
    EXPECT_TRUE(isClear());
    game.seconds(1);
    game.keepPicture("bj-34-rewarded");

    game.get<model::GenericToasterModel>().queueToaster({.viewLayoutUrl = "labelToasterLayout.json", .alignment = "bottom"});
    EXPECT_TRUE(game.waitForBets());
    EXPECT_TRUE(game.waitFor(isToasted, 1)) << "small things aren't kept until the player leaves";
    EXPECT_TRUE(game.isOffered("minBetButton")) << "nobody waits for them";
}

// Leaving works with any error.
TEST(BlackjackVisit, EndsWithoutAnAnswerToo)
{
    for (const char* mishap : {R"({"path": "bj/leave", "kind": "Silence"})",
             R"({"path": "bj/leave", "kind": "Status", "status": 500})", R"({"path": "bj/leave", "kind": "HangUp"})",
             R"({"path": "bj/leave", "kind": "Fail"})", R"({"path": "bj/tipDealer", "kind": "Silence"})"}) {
        AtTable game;
        game.sitDown();
        game.casino().plan().read(json::read(R"({"mishaps": [)" + std::string(mishap) + "]}"));
        game.press("tipDealerButton"); // the player leaves after the answer to this
        game.get<model::IMasterControlProgram>().executeAction("back");
        EXPECT_TRUE(game.waitFor([&] { return !game.view() && game.state().find("lobby") != std::string::npos; }, 60))
            << mishap << game.state();
        game.seconds(2);
        game.takeReported();
        game.takeFaults();
        game.sitDown();
        game.takeReported();
        game.takeFaults();
    }
}

TEST(BlackjackVisit, LeadsWhereThePlayerWantedLast)
{
    AtTable game;
    game.guest().xp = 100000;
    auto& sit = game.get<signals::command::SitAtThemeCommandSignal>();
    const auto isAt = [&](int room) { return game.view() && game.view()->spec().id == room && game.isOffered("minBetButton"); };
    auto& places = game.get<model::IMasterControlProgram>();

    // The player turns back while the first table opens.
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/sit", "kind": "Slow", "seconds": 2}]})"));
    sit.dispatch("Lamp Room");
    places.setState("blackjack_game");
    game.seconds(1);
    places.executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.state() == "blackjack_lobby"; }, 10)) << game.state();

    // A friend's profile opens late, and leads elsewhere.
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/sit", "kind": "Slow", "seconds": 2}]})"));
    sit.dispatch("Lamp Room");
    places.setState("blackjack_game");
    game.seconds(1);
    game.get<games::Travel>().go("slots_game", {});
    game.seconds(12);
    EXPECT_FALSE(game.view()) << "it lies over the lobby";
    EXPECT_FALSE(game.guest().cards.table);

    for (const char* room : {"Lamp Room", "Lamp Room", "Ferry Saloon"})
        sit.dispatch(room);
    EXPECT_TRUE(game.waitFor([&] { return isAt(5102); }, 30));

    // The player turns back while the next table opens.
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/sit", "kind": "Slow", "seconds": 2}]})"));
    sit.dispatch("Glass Pier");
    game.seconds(1);
    places.executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return !game.view() && game.state() == "blackjack_lobby"; }, 30)) << game.state();
    game.seconds(5);
    EXPECT_EQ(game.state(), "blackjack_lobby");
    EXPECT_FALSE(game.view());
    sit.dispatch("Glass Pier");
    EXPECT_TRUE(game.waitFor([&] { return isAt(5103); }, 30));

    // No table opens. The player turns back, and chooses another room at once.
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "bj/sit", "kind": "Silence"}]})"));
    sit.dispatch("Ferry Saloon");
    game.frames(6);
    places.executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return !game.view() && game.state() == "blackjack_lobby"; }, 30)) << game.state();
    sit.dispatch("Glass Pier");
    places.setState("blackjack_game");
    EXPECT_TRUE(game.waitFor([&] { return isAt(5103); }, 30));
    EXPECT_EQ(game.state(), "blackjack_game") << "there is no way back from this table";
}

// While the player was away, a friend has played on at the table, and the empty seat was given up.
TEST(BlackjackVisit, EndsForWhoWasAwayTooLong)
{
    AtTable game;
    game.sitDown();
    house::Guest& guest = game.guest();
    const std::shared_ptr<house::blackjack::Table> table = guest.cards.table;
    ASSERT_TRUE(table->sit(game.casino().open()));
    game.seconds(2);
    EXPECT_EQ(game.table().company().size(), 4u);
    table->leave(guest);
    EXPECT_TRUE(game.waitFor([&] { return !game.view() && game.state().find("lobby") != std::string::npos; }, 30))
        << game.state();
    EXPECT_FALSE(guest.cards.table);
    game.sitDown();

    // The player has to stand up, for example because the next tournament costs too much.
    game.get<service::TableService>().sendToLobby();
    EXPECT_TRUE(game.waitFor([&] { return !game.view() && game.state() == "blackjack_lobby"; }, 30)) << game.state();
    EXPECT_FALSE(game.player().inGame) << "the way from the profile to a game would be closed";
}
