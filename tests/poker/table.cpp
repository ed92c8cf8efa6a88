#include "AtPokerTable.h"
#include "animations/AnimationUtil.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "display/Quad.h"
#include "games/ActionModel.h"
#include "poker/PokerActions.h"
#include "poker/table/PokerDealing.h"
#include "poker/table/PokerPreActions.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"

using animations::AnimationUtil;
using namespace constants::poker::PokerEnums;

namespace {

void playFirstHand(const std::string& device, device::Screen screen)
{
    AtPokerTable game(screen);
    const auto keep = [&](const char* name) { game.keepPicture(("poker " + device + " " + name).c_str()); };
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.watch();
    game.seconds(2);
    keep("watching");
    const auto toMatch = [&] { return game.table().currentBet; };
    game.sitDown();
    game.seconds(1.5);
    const int seat = game.own()->seatNumber;
    EXPECT_EQ(game.view()->centerPhysicalSeatIndex(), seat);
    EXPECT_EQ(game.player().chips, 19'600);
    auto& cards = game.view()->seatView(seat)->cards();
    game.playOn([&] { return cards.state() == POCKETCARDS_INSTANT_DEALT_NOPEEK; }, toMatch);
    game.seconds(0.3);
    keep("dealt");
    game.seconds(0.4);
    cards.setState(POCKETCARDS_PEEK);
    game.seconds(0.5);
    keep("peek");

    game.playOn([&] { return game.view()->boardCards().size() == 3; }, toMatch);
    game.seconds(0.5);
    keep("flop flies");
    game.seconds(1);
    keep("flop");
    EXPECT_EQ(game.view()->boardCards(), (std::vector<std::string>{"Ks", "8d", "3c"}));
    game.playOn([&] { return game.table().state() == "DECLARE_WINNERS"; }, toMatch);
    keep("river");
    auto* messages = game.view()->getControl<display::Container>("gameMessageParent");
    game.playOn([&] { return messages->numChildren() > 0; }, toMatch);
    game.seconds(0.8);
    keep("winner");
    game.playOn([&] { return game.table().state() == "WAITING"; }, toMatch);
    EXPECT_EQ(game.own()->balance(), game.player().chipStack);
    EXPECT_GT(game.own()->balance(), 400) << "a pot of one's own";
    game.seconds(0.7);
    keep("cleared");
    EXPECT_EQ(cards.state(), POCKETCARDS_NONE);
    cards.setState(POCKETCARDS_FOLD); // the player has missed the deal, and was folded
    EXPECT_EQ(cards.state(), POCKETCARDS_NONE) << "the last hand's cards would be in view";
    EXPECT_EQ(game.view()->numPots(), 0);

    game.view()->setSeatBet(seat, 40);
    game.view()->collectBets(0, 40);
    game.seconds(0.97);
    auto* pots = game.view()->getControl<display::Container>("pots");
    const auto middle = [](const display::DisplayObject& chips) { return AnimationUtil::middleOf(chips, *chips.stage()).x; };
    EXPECT_NEAR(middle(*game.view()->seatView(seat)->betChips()), middle(*view::BaseView::findChildByNameR("chips", *pots)), 12);
    pots->removeChildren();
    pots->addChild(make<display::Quad>()); // layouts may draw a pot as a mere picture
    Dictionary<int32_t, double> payouts;
    payouts[seat] = 40;
    game.view()->payPot(0, payouts);
    EXPECT_FALSE(pots->childAt(0)->visible()) << "it is paid";

    cards.setState(POCKETCARDS_DEAL);
    game.seconds(0.7);
    cards.reveal({}, POCKETCARDS_REVEAL_NONE);
    game.seconds(0.5);
    cards.setState(POCKETCARDS_CLEANUP);
    game.frames(1);
    display::Container& place = *game.view()->seatView(seat)->betChips()->parent()->parent();
    EXPECT_EQ(view::BaseView::findChildByNameR("card0", place)->alpha(), 0) << "thrown away, it doesn't come back";
}

}

TEST(PokerTable, PlaysTheFirstHandFromTheChair)
{
    playFirstHand("tablet", {1280, 800, 160});
    playFirstHand("phone", {1136, 640, 326});
}

TEST(PokerTable, PaysThreePotsToTheLastChip)
{
    AtPokerTable game;
    game.casino().plan().wish("hand",
        Value::map({{"mine", "7c 7s"}, {"board", "2c 7d 9h Js 3s"}, {"theirs", "Jh Jd, 9c 9d, Kh Qh, 4c 8h"},
            {"stacks", Value::list({60, 130, 400, 130})}, {"acts", "raise 999, raise 999, raise 999, raise 999"}}));
    game.sitDown();
    int mostPots = 0, mostMessages = 0;
    bool isPaid = false;
    Scope scope;
    game.playOn(
        [&] {
            mostPots = std::max(mostPots, game.view()->numPots());
            if (mostPots == 3 && !isPaid && game.table().state() == "DECLARE_WINNERS") {
                isPaid = true;
                game.seconds(3);
                game.keepPicture("poker three pots");
                auto* messages = game.view()->getControl<display::Container>("gameMessageParent");
                for (int i = 0; i < 60; ++i) {
                    game.seconds(0.1);
                    int visible = 0;
                    for (int k = 0; k < messages->numChildren(); ++k)
                        visible += messages->childAt(k)->alpha() > 0;
                    mostMessages = std::max(mostMessages, visible);
                }
            }
            return isPaid && game.table().state() == "WAITING";
        },
        [] { return 999; }, 120);
    EXPECT_EQ(mostPots, 3);
    EXPECT_EQ(mostMessages, 2) << "a new one, and the last one, which fades away";
    EXPECT_GT(game.view()->getControl<display::Container>("gameMessageParent")->numChildren(), 0) << "who has won the last one";
    EXPECT_EQ(game.own()->balance(), 2 * (400 - 130)) << "the last of three pots";
    game.agreesWithHouse();
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "PLAYER_TURN"; }, 30));
    EXPECT_EQ(game.table().getTotalPot(), 0) << "the buttons for half a pot would count the last ones";
}

// The table tops up, or the house buys in again, but never both.
TEST(PokerTable, BringsNewChipsOnce)
{
    for (const bool buysInAgain : {false, true}) {
        AtPokerTable game;
        game.casino().plan().wish("hand",
            Value::map({{"mine", "7c 2d"}, {"board", "As Ac 3c 6h 2s"}, {"theirs", "Ah Ad, 9c 9d, Kh Qh, 4c 8h"},
                {"stacks", Value::list({400, 400, 400, 400})}, {"acts", "raise 999, raise 999, raise 999, raise 999"}}));
        game.sitDown();
        game.player().pokerPlayer->bAutoTopOff = true;
        game.player().pokerPlayer->bAutoReBuyIn = buysInAgain;
        game.get<service::PokerService>().updatePreferences(buysInAgain, true);
        const auto& popups = game.get<view::PopupManager>();
        bool isBroke = false, isDisturbed = false;
        game.playOn(
            [&] {
                isBroke |= game.own()->balance() == 0;
                isDisturbed |= popups.isModalShown();
                return isBroke && game.own()->balance() == 400;
            },
            [] { return 999; }, 120);
        game.seconds(2);
        EXPECT_FALSE(isDisturbed || popups.isModalShown()) << "nothing to ask, and nothing refused";

        // The player puts the phone aside. Later the house has paid out the chips, but the last hand is still in view.
        game.playOn([&] { return game.own()->balance() < 400; }, [&] { return game.table().currentBet; });
        game.get<device::LifeCycle>().deactivate();
        game.step(60);
        game.get<device::LifeCycle>().activate();
        ASSERT_TRUE(game.waitFor([&] { return !game.own(); }, 2)) << "nobody has to watch what was missed";
        EXPECT_EQ(game.view()->getContextValue("playerStatus"), "spectating");
        EXPECT_EQ(game.player().seatNumber(), 0);
        game.seconds(1);
        EXPECT_FALSE(popups.isModalShown()) << "nothing is topped up any more";
    }
}

TEST(PokerTable, OutlastsALostLine)
{
    AtPokerTable game;
    game.casino().plan().mishap({.path = "poker/sit", .kind = house::Mishap::Silence});
    game.sitDown(); // with chips
    const auto toMatch = [&] { return game.table().currentBet; };
    game.playOn([&] { return game.table().state() == "PLAYER_TURN"; }, toMatch);
    game.casino().plan().mishap({.path = "poker/*", .kind = house::Mishap::Status, .times = 4});
    game.seconds(9);
    game.playOn([&] { return game.table().state() == "WAITING"; }, toMatch, 120);
    ASSERT_TRUE(game.own()) << "back on the same chair";
    game.agreesWithHouse();

    game.casino().plan().mishap({.path = "poker/get", .kind = house::Mishap::Silence});
    game.seconds(35);
    ASSERT_TRUE(game.own()) << "a lost answer takes nobody's seat";

    // After a longer interruption the server has paid out the chips, and the player watches.
    game.playOn([&] { return game.table().state() == "PLAYER_TURN"; }, toMatch);
    game.casino().plan().mishap({.path = "poker/*", .kind = house::Mishap::Status, .times = 10});
    ASSERT_TRUE(game.waitFor([&] { return !game.own(); }, 120));
    EXPECT_EQ(game.view()->getContextValue("playerStatus"), "spectating");
    game.seconds(2);
    EXPECT_EQ(game.player().chips, game.guest().chips);
    EXPECT_EQ(game.player().seatNumber(), 0);
    EXPECT_EQ(game.player().chipStack, 0) << "none of the player's chips are here any more";
}

// After a reconnect the player is asked again, and still has the cards.
TEST(PokerTable, RepeatsTheTurnOfWhoComesBack)
{
    AtPokerTable game;
    game.sitDown();
    Scope scope;
    int asked = 0;
    game.view()->talk.actionControlsUpdateSignal.add(
        scope.bind([&](int state) { asked += state == constants::poker::PokerEnums::ACTSTATE_ACTION; }));
    ASSERT_TRUE(game.waitFor([&] { return asked == 1; }, 60));
    game.seconds(1);
    game.table().playersInHand = 1; // as if they came from another table
    game.get<service::PokerService>().join({.specId = 301, .gameId = int64_t(game.table().id)});
    ASSERT_TRUE(game.waitFor([&] { return asked == 2; }, 5));
    EXPECT_EQ(size_t(game.table().playersInHand), game.table().seats().size()) << "the showdown would wait at the wrong moment";
    game.view()->talk.onBetSignal.dispatch(game.table().currentBet);
    ASSERT_TRUE(game.waitFor([&] { return game.table().seats().at(game.player().seatNumber())->bet > 0; }, 5));

    // A new login leads to the lobby. What was still to be said at the table stays unsaid.
    auto& service = game.get<service::PokerService>();
    game.casino().plan().mishap({.path = "poker/back", .kind = house::Mishap::Silence});
    service.back();
    service.fold();
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    EXPECT_EQ(game.state(), "top_lobby");
    EXPECT_TRUE(std::ranges::none_of(game.casino().visits(), [](const auto& visit) { return visit.path == "poker/fold"; }));
}

// All players are all in, so the tournament ends with its first hand.
TEST(PokerTable, LetsTheWinnerOfATournamentGo)
{
    AtPokerTable game;
    game.casino().plan().wish("full", true);
    game.casino().plan().wish("hand", json::read(R"({"mine": "Ah Ad", "board": "As Ac 3c 6h 2s",
                       "acts": "raise 9999, raise 9999, raise 9999, raise 9999, raise 9999"})"));
    game.sitDown(321, 0);
    const auto standing = [&] { return game.get<view::PopupManager>().find("SNGResultsDialogView"); };
    game.playOn(
        standing, [] { return 9999; }, 120);
    game.seconds(6);
    game.keepPicture("poker tournament won");
    EXPECT_EQ(game.table().id, 0) << "the table is cleared";
    ASSERT_TRUE(game.player().inGame);
    standing()->getButton("lobbyButton")->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 20));
    game.seconds(2);
    EXPECT_FALSE(game.player().inGame) << "no chair waits for the player";
    EXPECT_GT(game.player().chips, 20'000);
    EXPECT_EQ(game.player().chips, game.guest().chips);
}

// The player comes to watch a friend, and wants to play too.
TEST(PokerTable, TakesFriendsIntoATournamentUntilItBegins)
{
    for (const bool hasBegun : {false, true}) {
        AtPokerTable game;
        if (hasBegun) {
            game.casino().plan().wish("full", true);
            game.casino().plan().wish("hand", json::read(R"({"mine": "7c 2d", "board": "As Ac 3c 6h 2s",
                               "acts": "raise 9999, raise 9999, raise 9999, raise 9999, raise 9999"})"));
        }
        const std::string friendly = game.casino().admit(game.casino().open());
        const auto asFriend = [&](const char* path, net::Form form) {
            const std::string own = std::exchange(game.session, friendly);
            const Value answer = game.ask(path, std::move(form));
            game.session = own;
            return answer["game"];
        };
        const Value cup = asFriend("poker/sit", {{"specId", "321"}})["id"];
        const auto numPlayers = [&] { return asFriend("poker/get", {{"tableId", cup.toText()}})["players"].size(); };
        asFriend("poker/fund", {{"tableId", cup.toText()}, {"amount", "1"}});
        ASSERT_TRUE(!hasBegun || game.waitFor([&] { return numPlayers() < 6; }, 200)) << "nobody is out";
        game.get<model::PokerLobbyModel>().joinTable({.specId = 321, .gameId = int64_t(cup.toNumber())});
        ASSERT_TRUE(game.waitFor([&] { return game.view() && !game.table().players().empty(); }, 20));

        const auto isShown = [&](const auto& player) { return game.view()->hasSeatView(player->seatNumber); };
        if (hasBegun) {
            EXPECT_EQ(game.view()->getContextValue("spectatingMessage"), "This tournament is under way.");
            EXPECT_EQ(game.ask("poker/sit", {{"specId", "321"}, {"tableId", cup.toText()}})["status"], "FAIL");
            continue;
        }
        ASSERT_TRUE(game.waitFor([&] { return numPlayers() > game.table().players().size(); })) << "nobody else comes";
        for (const int entries : {0, 1}) {
            game.player().setSngEntryTokens(entries);
            game.view()->talk.seatsUpdatedSignal.dispatch();
            EXPECT_EQ(game.view()->getContextValue("spectatingMessage"),
                entries ? "This tournament hasn’t begun: there is a seat for you." : "You can’t pay for this right now.");
        }
        EXPECT_FALSE(game.view()->getButton("reopenSNGInfo")->visible()) << "it only opens for players";
        game.view()->talk.spectatePlayButtonSignal.dispatch();
        ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() > 0; }, 20));
        EXPECT_TRUE(std::ranges::all_of(game.table().players(), isShown)) << "also who has come just before";
    }
}

TEST(PokerTable, IsLeftWithAllChips)
{
    AtPokerTable game;
    game.sitDown();
    game.playOn([&] { return game.table().state() == "NORMAL_BETTING_ROUND"; }, [&] { return game.table().currentBet; });
    game.casino().plan().mishap({.path = "poker/leave", .kind = house::Mishap::Fail, .times = 2});
    Scope scope;
    Value status;
    game.signal("LoadingViewLoadedSignal").add(scope.bind([&] {
        if (game.view())
            status = game.view()->getContextValue("playerStatus");
    }));
    game.leave();
    EXPECT_EQ(status, "sitting") << "the table stays until it is covered, and offers no seat to who leaves";
    game.seconds(3);
    EXPECT_FALSE(game.view());
    EXPECT_EQ(game.table().id, 0);
    EXPECT_EQ(game.player().chips, game.guest().chips);
    EXPECT_GT(game.player().chips, 19'900);
    EXPECT_FALSE(game.player().inGame);

    game.casino().plan().wish("full", true);
    game.sitDown(321, 0);
    EXPECT_EQ(game.own()->balance(), 1000);
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "PLAYER_TURN"; }, 60)) << game.table().state();
    game.keepPicture("poker tournament");

    const auto isNews = [](const house::Visit& visit) { return visit.path.starts_with("poker/") && visit.path != "poker/leave"; };
    const auto numNews = [&] { return std::ranges::count_if(game.casino().visits(), isNews); };
    auto& places = game.get<model::IMasterControlProgram>();
    places.executeAction(model::MasterControlProgram::ACTION_BACK);
    places.setState(model::MasterControlProgram::STATE_POKER_SERVER_LEAVE);
    const auto before = numNews();
    game.view()->talk.spectatePlayButtonSignal.dispatch();
    game.get<service::PokerService>().leave();
    game.seconds(3);
    EXPECT_EQ(numNews(), before) << "while the table waits to be covered, no answer puts the player back into this game";
    EXPECT_FALSE(game.player().inGame);
}

TEST(PokerTable, GoesOnWithoutWhatNeverEnds)
{
    AtPokerTable game;
    game.sitDown();
    const auto toMatch = [&] { return game.table().currentBet; };
    auto* board = game.view()->getControl<ui::controls::AnimatedDisplayObjectContainer>("board");
    game.playOn([&] { return game.table().state() == "WAITING"; }, toMatch, 90);
    board->setAnimation(json::read(R"({"FLOP": {"tweenType": "Tween", "target": "boardCard0", "duration": 1000, "alpha": 1}})"));
    game.playOn([&] { return game.view()->boardCards().size() == 3; }, toMatch);
    game.playOn([&] { return game.table().state() == "WAITING"; }, toMatch, 180);
    ASSERT_TRUE(game.own());
    EXPECT_TRUE(game.view()->hasSeatView(game.own()->seatNumber));
}

// Some servers tell a whole showdown at once.
TEST(PokerTable, ShowsALongShowdownToItsEnd)
{
    AtPokerTable game;
    game.watch();
    game.casino().plan().mishap({.path = "poker/get", .kind = house::Mishap::Silence});
    auto& played = game.get<model::ActionModel>();
    std::vector<Ref<const dataModel::action::ActionData>> pots;
    constexpr int32_t later = 1'000'000, numPots = 6;
    for (int32_t i = 1; i <= numPots; ++i) {
        const auto pot = make<dataModel::action::poker::PotResult>();
        pot->timestamp = game.get<processes::ProcessManager>().serverNow();
        pot->revision = later + i;
        pots.push_back(pot);
    }
    played.queueActions(pots, later, later);
    EXPECT_TRUE(game.waitFor([&] { return played.lastActionRevision == later + numPots; }, 30));
}

TEST(PokerTableRules, HoldForEachSeat)
{
    using mediator::PokerDealing;
    EXPECT_EQ(PokerDealing::dealOrder({-1, 2, 4, 7}, 4), (std::vector<int32_t>{7, 2, 4}));
    EXPECT_EQ(PokerDealing::dealOrder({-1, 1, 3, 5, 8}, 5), (std::vector<int32_t>{8, 1, 3, 5}));
    EXPECT_EQ(PokerDealing::dealOrder({-1, 1, 3}, 9), (std::vector<int32_t>{1, 3}));
    const std::pair<int, const char*> places[]
        = {{5, "top"}, {6, "bottomLeft"}, {7, "topLeft"}, {9, "top"}, {1, "topReverse"}, {3, "topRight"}, {4, "bottomRight"}};
    for (const auto& [seat, place] : places)
        EXPECT_EQ(view::cardPositionOf(seat, 9, 5, false), place) << seat;
    EXPECT_EQ(view::cardPositionOf(2, 6, 2, true), "local");
    EXPECT_EQ(mediator::PokerPreActions::inTitleCase("three of a kind, Kings"), "Three of a Kind, Kings");
    EXPECT_EQ(mediator::stringToEnum("REVEAL_LEFT"), 256);
    EXPECT_EQ(mediator::stringToEnum("nonsense"), 128);
    EXPECT_STREQ(mediator::enumToString(7), "REVEAL_NONE");

    const Value states = mediator::holdemStates();
    EXPECT_EQ(states["states"].size(), 17u);
    EXPECT_EQ(states["transitions"].size(), 63u);
}
