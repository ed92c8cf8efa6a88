#include "PlayersHand.h"
#include "chat/ExtendedChatModel.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "display/Image.h"
#include "doors/Drinks.h"
#include "games/ActionModel.h"
#include "games/Travel.h"
#include "gifts/CustomBuyDialog.h"
#include "gifts/GiftSelector.h"
#include "hud/HUD.h"
#include "kit/TextEditor.h"
#include "poker/PokerActions.h"
#include "poker/controls/BlindClock.h"
#include "poker/controls/Medals.h"
#include "poker/controls/Notices.h"
#include "poker/controls/PokerBets.h"
#include "poker/lobby/ChatPanels.h"
#include "popups/MessagePopupDialogView.h"
#include "records/ChatSpecs.h"
#include "sounds/SoundManager.h"
#include "ui/controls/ZAZProgressBar.h"

using namespace constants::poker::PokerEnums;

TEST(PokerBets, AreWhatTheButtonsSay)
{
    using namespace util::PokerBets;
    const Round shortCall{.balance = 40, .bet = 10, .toMatch = 100};
    EXPECT_EQ(priceOfCall(shortCall), 40);
    EXPECT_EQ(callOf(shortCall), 50) << "all in";
    EXPECT_FALSE(mayRaise({.balance = 90, .bet = 10, .toMatch = 100, .playersWithChips = 3}));
    EXPECT_TRUE(mayRaise({.balance = 91, .bet = 10, .toMatch = 100, .playersWithChips = 3}));
    EXPECT_FALSE(mayRaise({.balance = 500, .toMatch = 100, .playersWithChips = 1})) << "nobody could answer";

    const struct {
        const char* when;
        Round round;
        double amounts[4]; // of the four buttons
    } cases[] = {{"before the flop", {.balance = 500, .toMatch = 20, .bigBlind = 20}, {40, 50, 60, 80}},
        {"after it", {.balance = 500, .toMatch = 0, .bigBlind = 20, .pots = 300, .boardCards = 3}, {150, 150, 225, 300}},
        {"somebody has raised", {.balance = 500, .toMatch = 60, .bigBlind = 20}, {30, 30, 45, 60}},
        {"with few chips", {.balance = 55, .toMatch = 20, .bigBlind = 20}, {40, 50, 55, 55}},
        {"without a big blind", {.balance = 500, .toMatch = 4, .pots = 100}, {52, 52, 78, 104}}};
    for (const auto& [when, round, amounts] : cases) {
        int i = 0;
        for (const int button : {RAISE_0_LEVEL, RAISE_1_LEVEL, RAISE_2_LEVEL, RAISE_3_LEVEL})
            EXPECT_EQ(preset(button, round, round.allIn()), amounts[i++]) << when << ", button " << i;
    }
    const Round rich{.balance = 500, .bet = 20, .pots = 600};
    EXPECT_EQ(preset(RAISE_MAX, rich, 520), 520);
    EXPECT_EQ(preset(RAISE_3_LEVEL, rich, 520), 500) << "no more than the remaining chips";

    const Round flop{.balance = 500,
        .toMatch = 20,
        .firstSmallBlind = 10,
        .boardCards = 3,
        .playersInHand = 3,
        .playersWithChips = 3,
        .isLimit = true};
    EXPECT_EQ(fixedRaise(flop), 40);
    EXPECT_EQ(fixedRaise({.balance = 30, .bet = 20, .toMatch = 40, .firstSmallBlind = 10, .boardCards = 3}), 50) << "all in";
    Round turn = flop;
    turn.toMatch = 40, turn.boardCards = 4;
    EXPECT_EQ(fixedRaise(turn), 80);
    turn.raises = 4;
    EXPECT_FALSE(mayRaise(turn));
    turn.boardCards = 5, turn.playersInHand = 2;
    EXPECT_TRUE(mayRaise(turn)) << "a duel on the river has no end";

    const Range one = raises({.balance = 30, .toMatch = 20, .step = 20}),
                some = raises({.balance = 100, .bet = 10, .toMatch = 20, .step = 20});
    EXPECT_EQ(one.least, 30) << "there is no more";
    EXPECT_EQ(some.least, 40);
    EXPECT_EQ(some.most, 110);
    EXPECT_EQ(some.share(75), 0.5);
    EXPECT_EQ(one.share(40), 1) << "the pot is more than the player has";
    EXPECT_TRUE(std::isnan(one.share(30)));

    EXPECT_EQ(chipsToAdd(300, 150, 400), 150);
    EXPECT_EQ(chipsToAdd(150, 150, 400), 0);
    EXPECT_EQ(chipsToAdd(400, 520, 400), 0) << "the player has more than may be brought";
}

TEST(PokerBets, BlindsAndMedalsClimb)
{
    const auto levels = make<dataModel::poker::BlindSchedule>();
    levels->smallBlinds = {10, 20, 40};
    for (const auto& [now, next] : {std::pair(10., 20), {20., 40}, {40., 0}, {15., 0}})
        EXPECT_EQ(mediator::BlindClock::nextSmallBlind(levels.get(), now), next) << now;

    const struct {
        int medals, wins;
        util::MedalMeter shown;
    } cases[] = {{0, 2, {0, 2, 3}}, {0, 3, {1, 0, 5}}, {0, 4, {1, 1, 5}}, {1, 5, {1, 2, 5}}, {2, 8, {2, 0, 7}}};
    for (const auto& [medals, wins, shown] : cases) {
        const util::MedalMeter meter = util::medalMeter(3, 2, medals, wins);
        EXPECT_EQ(std::tie(meter.medals, meter.progress, meter.need), std::tie(shown.medals, shown.progress, shown.need))
            << wins << " wins";
    }
    EXPECT_EQ(util::medalMeter(0, 0, 0, 4).share(), 0);

    for (const auto& [line, bubble] : {std::pair("exactly twenty lette", "exactly twenty lette"),
             {"fifteen letters then more", "fifteen letters then..."}, {"short andthenonelongword", "short andthenonelong..."},
             {"fifteen letters thenmore", "fifteen letters..."}, {"äöüäöüäöüäöüäöüäöüäöü", "äöüäöüäöüäöüäöüäöüäö..."}})
        EXPECT_EQ(view::shortChatLine(line), bubble);
}

TEST(PokerControls, PlaysAHandByTouch)
{
    PlayersHand game;
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.watch();
    game.seconds(2);
    game.keepPicture("hands 01 watching");
    auto* chairs = game.panel<view::TableControlsView>();
    ASSERT_TRUE(chairs);
    auto* sitButtons = chairs->getControl<display::Container>("sitButtons");
    ASSERT_EQ(sitButtons->numChildren(), 2);
    game.tap(view::BaseView::findChildByNameR("button", *sitButtons));
    auto* buyIn = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.keepPicture("hands 02 buy in");
    auto* slider = buyIn->getControl<kit::Slider>("curFundSlider");
    game.hand.drag(Hand::pixel(slider->thumb()), Hand::pixel(*slider, {0.5, 0.5}));
    game.seconds(0.3);
    const double chosen = slider->value();
    EXPECT_EQ(chosen, 280);
    const auto* amount = buyIn->getLocLabel("curFundLabel");
    game.player().chips.set(chosen - 1);
    const Color tooMuch = amount->color();
    game.guest().chips = chosen; // just enough
    game.player().chips.set(chosen);
    EXPECT_NE(amount->color(), tooMuch) << "the player has bought chips";
    game.hand.tap(buyIn->getButton("confirmButton"));
    EXPECT_TRUE(game.get<sounds::SoundManager>().getTrackBySoundId("sounds/Poker/Floats.mp3")) << "the player's chips";
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() == chosen; }, 20));
    EXPECT_EQ(sitButtons->numChildren(), 0);

    auto* ahead = game.actions().getButton("preCallButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(ahead); }, 30));
    EXPECT_EQ(ahead->label(), "Call 8") << "the big blind, before anybody has acted";
    EXPECT_FALSE(game.actions().getButton("preCheckButton")->isEnabled());
    game.awaitTurn();
    game.seconds(0.5);
    auto* info = game.panel<view::InfoControlsView>();
    for (int seat = 0; seat < 6; ++seat) {
        auto* cards = view::BaseView::findChildByNameR("hitArea", *game.view()->getControl<display::Container>("seats3D"), seat);
        if (!cards || !cards->touchable()) // not the player's own
            continue;
        for (const int state : {POCKETCARDS_PEEK, POCKETCARDS_PEEKED, POCKETCARDS_PEEK}) { // the mouse rests there
            game.tap(cards);
            EXPECT_EQ(game.view()->seatView(game.own()->seatNumber)->cards().state(), state);
        }
    }
    game.seconds(0.6);
    game.keepPicture("hands 04 my turn");
    EXPECT_GT(info->getControl("handStrengthContainer")->alpha(), 0);
    EXPECT_EQ(info->getLocLabel("handStrengthDesc")->plainText(), "High Card, Ace");
    game.tapAction("raiseButton");
    game.seconds(0.4);
    auto* raise = game.actions().getControl<kit::Slider>("raiseSlider");
    game.hand.drag(Hand::pixel(raise->thumb()), Hand::pixel(*raise, {0.5, 0.8}));
    game.seconds(0.3);
    const double raised = raise->value();
    EXPECT_GT(raised, 16);
    game.keepPicture("hands 05 raise");
    game.casino().plan().mishap({.path = "poker/bet", .kind = house::Mishap::Slow, .seconds = 1});
    game.hand.tap(game.actions().getButton("raiseButton"));
    game.hand.tap(game.actions().getButton("raiseButton"));
    EXPECT_FALSE(game.isMyTurn());
    ASSERT_TRUE(game.waitFor([&] { return game.own()->bet == raised; }, 5)) << game.own()->bet;
    EXPECT_EQ(game.asked("poker/bet"), 1) << "one is enough";
    EXPECT_EQ(game.own()->balance(), chosen - raised);
    game.seconds(0.6);
    game.hand.tap(Hand::pixel(*game.actions().getButton("raiseButton")));
    EXPECT_FALSE(game.actions().getButton("preCallAnyButton")->isSelected()) << "it has just come to this place";

    // Before a turn the player can choose to call any bet.
    const auto isWaiting = [&] { return game.isShown(game.actions().getButton("preCallAnyButton")); };
    ASSERT_TRUE(game.waitFor([&] { return isWaiting() || game.view()->boardCards().size() >= 3; }, 30));
    game.seconds(0.6);
    game.keepPicture("hands 06 ahead");
    ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() || game.table().state() == "DECLARE_WINNERS"; }, 40));
    game.seconds(0.3);
    game.keepPicture("hands 07 flop");
    int bets = 0;
    while (game.table().state() != "DECLARE_WINNERS" && bets++ < 8) {
        if (game.isMyTurn())
            game.tapAction("callButton");
        ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() || game.table().state() == "DECLARE_WINNERS"; }, 40))
            << game.table().state();
    }
    game.seconds(3);
    game.keepPicture("hands 08 end");
}

// What is chosen before a turn counts for this turn only, and never gives away cards that cost nothing to keep.
TEST(PokerControls, ChoosesAheadShowsCardsAndTopsUp)
{
    PlayersHand game;
    game.casino().plan().wish(
        "hand", json::read(R"({"mine": "7c 2d", "board": "Ks 8d 3c 6h Qs", "theirs": "Ah Kd, Qc 8c, Js 9d, Th 9h",
            "acts": "call, call, call, raise 50, call, call, call, call, call, call, call, call, call, call, call, call, call"})"));
    game.sitDown(301, 200);
    const auto choose = [&](size_t boardCards, const char* name) {
        auto* button = game.actions().getButton(name);
        const auto isOffered = [&] {
            return game.table().state() == "PLAYER_TURN" && game.view()->boardCards().size() == boardCards && game.isShown(button)
                && button->isEnabled();
        };
        ASSERT_TRUE(game.waitFor(isOffered, 60)) << name << " after " << boardCards << " cards";
        game.tap(button);
    };
    choose(0, "preCallAnyButton");
    game.keepPicture("hands 10 call any");
    auto* callAny = game.actions().getButton("preCallAnyButton");
    for (const bool isShown : {false, true}) // the call is made by itself
        ASSERT_TRUE(game.waitFor([&] { return game.isShown(callAny) == isShown; }, 30));
    game.tap(callAny);
    EXPECT_TRUE(callAny->isSelected()) << "the player has pressed nothing else just before";
    game.tap(callAny);
    game.awaitTurn();
    EXPECT_EQ(game.own()->balance(), 192) << "the player has called 8 chips, and is asked about 42 more";
    game.tapAction("callButton");
    choose(3, "preCheckFoldButton");
    ASSERT_TRUE(game.waitFor([&] { return game.view()->boardCards().size() == 4; }, 30));
    ASSERT_TRUE(game.table().getSeatForPlayerId(game.player().playerId)) << "the player could check";
    choose(4, "preCallAnyButton");
    game.awaitTurn();
    EXPECT_EQ(game.view()->boardCards().size(), 4u) << "there was nothing to call, so the player may bet";
    bool wasAsked = false;
    ASSERT_TRUE(game.waitFor(
        [&] {
            if (game.isMyTurn())
                game.tapAction("callButton");
            wasAsked |= game.isShown(game.actions().getButton("showBothCardsButton"));
            return wasAsked || game.table().state() == "WAITING";
        },
        90))
        << game.table().state();
    game.seconds(0.2);
    game.keepPicture("hands 11 show or not");
    EXPECT_TRUE(wasAsked);
    game.tapAction("showLeftCardButton");
    game.seconds(2);
    game.keepPicture("hands 12 shown");
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "WAITING"; }, 40));
    EXPECT_EQ(game.own()->balance(), 150);
    game.tapAction("buyInBtn");
    auto* more = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(more);
    game.keepPicture("hands 13 more chips");
    auto* slider = more->getControl<kit::Slider>("curFundSlider");
    EXPECT_EQ(slider->value(), 160) << "the least here, because only 150 are left: the player chooses how many to add";
    game.hand.drag(Hand::pixel(slider->thumb()), Hand::pixel(*slider, {1.1, 0.5}));
    game.casino().plan().mishap({.path = "poker/fund", .kind = house::Mishap::Slow, .seconds = 1});
    const int funds = game.asked("poker/fund");
    game.tap(more->getButton("confirmButton"));
    game.tap(more->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own()->balance() == 400; }, 40)) << game.own()->balance();
    EXPECT_EQ(game.asked("poker/fund"), funds + 1) << "the player pays once";
    EXPECT_FALSE(game.get<view::PopupManager>().find("BuyInDialogView"));
}

// Neither wish can bring new chips by itself, so the player is asked what to do.
TEST(PokerControls, AsksWhoeverHasLostAll)
{
    for (const auto& [topsUp, buysInAgain, purse] : {std::tuple(true, false, 100), {false, true, 300}}) {
        PlayersHand game;
        game.casino().plan().wish("hand",
            Value::map({{"mine", "7c 2d"}, {"board", "As Ac 3c 6h 2s"}, {"theirs", "Ah Ad, 9c 9d, Kh Qh, 4c 8h"},
                {"stacks", Value::list({400, 400, 400, 400})}, {"acts", "raise 999, raise 999, raise 999, raise 999"}}));
        game.sitDown(301, 400);
        game.player().pokerPlayer->bAutoTopOff = topsUp;
        game.player().pokerPlayer->bAutoReBuyIn = buysInAgain;
        game.get<service::PokerService>().updatePreferences(buysInAgain, topsUp);
        game.guest().chips = purse;
        game.player().chips.set(purse);
        auto& popups = game.get<view::PopupManager>();
        game.playOn([&] { return popups.isOpen("BuyInDialogView"); }, [] { return 999; }, 120);
        game.seconds(1);
        EXPECT_FALSE(popups.isPopupShown<view::MessagePopupDialogView>()) << "the table doesn't take so few chips";
        EXPECT_FALSE(game.panel<view::InfoControlsView>()->getControl("gameStatusLabel")->visible())
            << "the player isn't in the next hand";
        if (topsUp)
            continue;
        game.view()->showBuyInDialog(); // the button for chips was tapped just before
        auto* dialog = game.openedDialog("BuyInDialogView");
        ASSERT_TRUE(dialog);
        game.seconds(15); // the next hand is played without the player, and then another one
        game.tap(dialog->getButton("autoTopOffButton"));
        game.tap(dialog->getButton("confirmButton"));
        game.seconds(2);
        EXPECT_EQ(game.own()->balance(), purse) << "without chips the seat would be lost before the next hand ends";
        EXPECT_FALSE(popups.isOpen("BuyInDialogView")) << "the player has answered already";
    }
}

TEST(PokerControls, LosesNoBet)
{
    PlayersHand game;
    game.casino().plan().wish("hand", Value::map({{"acts", "call, call, call, call, call"}}));
    game.sitDown(301, 400);
    game.awaitTurn();
    game.get<service::PokerService>().chipPeek(2); // still running when the player bets
    game.tapAction("raiseButton");
    game.seconds(0.3);
    game.tap(game.actions().getTextInput("raiseAmount"));
    game.hand.type("5"); // less than a blind
    EXPECT_EQ(game.actions().getButton("raiseButton")->label(), "Raise 16");
    const double blind = game.own()->bet;
    game.hand.key(device::Key::Enter);
    game.seconds(1);
    EXPECT_EQ(game.own()->bet, blind) << "neither 5 nor 16 is what the player wants";
    game.hand.type("54");
    EXPECT_EQ(game.actions().getButton("raiseButton")->label(), "Raise 54");
    game.keepPicture("hands 14 typed");
    game.casino().plan().mishap({.path = "poker/chipPeek", .kind = house::Mishap::Silence});
    game.get<service::PokerService>().chipPeek(2);
    game.hand.key(device::Key::Enter);
    ASSERT_TRUE(game.waitFor([&] { return game.own()->bet == 54; }, 5)) << game.own()->bet;

    // The next bet is refused, so the player can choose again.
    ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() || game.table().state() == "WAITING"; }, 60));
    game.awaitTurn();
    game.casino().plan().mishap({.path = "poker/bet", .kind = house::Mishap::Fail, .message = "Not now"});
    game.tapAction("callButton");
    game.seconds(0.5);
    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(popups.isModalShown());
    popups.clearAllPopups(true);
    game.seconds(0.3);
    EXPECT_TRUE(game.isMyTurn());
    const int before = game.asked("poker/bet");
    game.tapAction("callButton");
    game.seconds(1);
    EXPECT_EQ(game.asked("poker/bet"), before + 1);
}

// The line is lost when the player comes back, before the bet, and the house has checked instead.
TEST(PokerControls, BetsInNoLaterTurn)
{
    PlayersHand game;
    std::string acts = "call";
    for (int i = 0; i < 20; ++i)
        acts += ", call";
    game.casino().plan().wish("hand", Value::map({{"acts", acts}}));
    game.sitDown(301, 400);
    const auto awaitBoard = [&](size_t cards) {
        return game.waitFor(
            [&] {
                const bool isMyTurn = game.isMyTurn();
                if (isMyTurn && game.view()->boardCards().size() < cards)
                    game.tapAction("callButton");
                return isMyTurn && game.view()->boardCards().size() == cards;
            },
            90);
    };
    ASSERT_TRUE(awaitBoard(3));
    game.seconds(10);
    const double balance = game.own()->balance();
    game.casino().plan().mishap({.path = "poker/*", .kind = house::Mishap::Status, .times = 7});
    game.get<service::PokerService>().back();
    game.tapAction("raiseButton");
    game.tapAction("raisePotButton");
    game.tapAction("raisePotButton");
    ASSERT_TRUE(game.waitFor([&] { return game.view()->boardCards().size() == 4; }, 60));
    EXPECT_TRUE(game.waitFor([&] { return game.isMyTurn(); }, 20));
    game.seconds(1);
    EXPECT_EQ(game.own()->balance(), balance);
}

// The player chooses ahead at the very moment in which somebody raises, and is the next to act.
TEST(PokerControls, PaysNoMoreThanWasChosenAhead)
{
    for (const auto choice : {&view::TableTalk::preCheckButtonSignal, &view::TableTalk::preCallButtonSignal}) {
        PlayersHand game;
        game.casino().plan().wish("hand", Value::map({{"acts", "raise 30, raise 60, raise 120, raise 240"}}));
        game.sitDown(301, 400);
        const auto isRaised = [&] {
            return std::ranges::any_of(
                game.table().players(), [&](const auto& each) { return each->bet > game.table().currentBet; });
        };
        const auto isAsked = [&] {
            if (isRaised())
                (game.view()->talk.*choice).dispatch();
            return game.table().currentBet > 8 && game.view()->talk.currentTurnSeat == game.own()->seatNumber;
        };
        ASSERT_TRUE(game.waitFor(isAsked, 60));
        game.seconds(1);
        EXPECT_LE(game.own()->bet, 8) << "the blind";
        EXPECT_TRUE(game.isMyTurn()) << "the price is another one now, so the player may choose again";
    }
}

// The player is the big blind, and somebody raises.
TEST(PokerControls, ShowsWhatWasChosenAheadUntilTheTurn)
{
    PlayersHand game;
    for (int hand = 0; hand < 6; ++hand)
        game.casino().plan().wish("hand", Value::map({{"acts", "raise 30, call, call, call, call"}}));
    game.sitDown(301, 400);
    auto *either = game.actions().getButton("preCheckFoldButton"), *fold = game.actions().getButton("preFoldButton");
    const auto isOffered = [&] {
        if (game.isMyTurn())
            game.tapAction("foldButton");
        return game.view()->boardCards().empty() && game.isShown(either) && either->isEnabled();
    };
    ASSERT_TRUE(game.waitFor(isOffered, 300));
    game.tap(either);
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(fold); }, 20));
    EXPECT_TRUE(fold->isSelected()) << "it would look like a question";
}

TEST(PokerControls, TakesWhatTheRaiseButtonSays)
{
    PlayersHand game;
    game.casino().plan().wish("hand", Value::map({{"acts", "raise 60, fold, fold, fold, fold"}}));
    game.sitDown(301, 400);
    game.awaitTurn();
    const double least = std::exchange(game.table().currentMinRaise, 0); // after an all-in that was less than a raise
    game.view()->talk.actionControlsUpdateSignal.dispatch(ACTSTATE_ACTION);
    EXPECT_FALSE(game.actions().getButton("raiseButton")->isEnabled()) << "the house would only take a call";
    game.table().currentMinRaise = least;
    game.view()->talk.actionControlsUpdateSignal.dispatch(ACTSTATE_ACTION);
    game.tapAction("raiseButton");
    game.tapAction("raiseButton");
    EXPECT_EQ(game.asked("poker/bet"), 0) << "a double click only opens the panel";
    auto* amount = game.actions().getTextInput("raiseAmount");
    amount->setText("10,000");
    amount->validate();
    EXPECT_LE(amount->editor().measureText().width, amount->editor().width()) << "it would read 10,00";
    game.tapAction("raiseHalfPotButton"); // half of 60 is not even a call
    EXPECT_EQ(game.actions().getButton("raiseButton")->label(), "Raise 112");
    game.tap(amount);
    game.hand.type("150");
    game.tapAction("raiseHalfPotButton"); // takes back what was typed, and bets nothing yet
    EXPECT_EQ(game.actions().getButton("raiseButton")->label(), "Raise 112");
    game.tapAction("raiseButton");
    EXPECT_TRUE(game.waitFor([&] { return game.own()->bet == 112; }, 5)) << game.own()->bet;
}

TEST(PokerControls, RaisesByFixedStepsAndFolds)
{
    PlayersHand game;
    game.sitDown(304, 1000);
    game.awaitTurn();
    const double next = game.table().currentBet + 20;
    EXPECT_EQ(game.actions().getButton("raiseButton")->label(), "Raise " + std::to_string(int(next)));
    game.tapAction("raiseButton");
    ASSERT_TRUE(game.waitFor([&] { return game.own()->bet == next; }, 5)) << game.own()->bet;
    ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() && game.table().currentBet > game.own()->bet; }, 900))
        << "nobody ever raises";
    game.tapAction("foldButton");
    EXPECT_FALSE(game.isMyTurn());
    ASSERT_TRUE(game.waitFor([&] { return !game.table().getSeatForPlayerId(game.player().playerId); }, 5));
    EXPECT_TRUE(game.actions().getButton("buyInBtn")->isEnabled());
}

TEST(PokerControls, BuysEmojiAndSendsOne)
{
    PlayersHand game;
    game.sitDown(301, 400);
    game.seconds(1);
    view::SeatView* neighbour = nullptr;
    for (int seat = 1; seat <= 6 && !neighbour; ++seat) {
        view::SeatView* shown = game.view()->seatView(seat);
        neighbour = shown && !shown->isLocalPlayer() ? shown : nullptr;
    }
    auto part = [&](const char* name, int index = 0) {
        return view::BaseView::findChildByNameR(name, *neighbour->seatsView2D(), index);
    };
    game.tap(part("playerImage"));
    game.seconds(0.4);
    game.tap(part("moreButton"));
    game.seconds(0.8);
    game.keepPicture("hands 40 packages");
    const auto packages = game.get<model::IGameSpecs>().getSpecs<dataModel::spec::EmojisPackage>();
    const auto dear = std::ranges::find_if(packages, [](const auto& each) { return !each->isFree(); });
    ASSERT_NE(dear, packages.end());
    (*dear)->onClick((*dear)->id);
    game.seconds(0.2);
    game.keepPicture("hands 41 locked");
    const double zolts = game.player().zolts;
    part("buyPackButton")->dispatch(display::EventType::Triggered);
    const auto free = std::ranges::find_if(packages, [](const auto& each) { return each->isFree(); });
    ASSERT_NE(free, packages.end());
    for (const auto& each : {*free, *dear})
        each->onClick(each->id);
    part("buyPackButton")->dispatch(display::EventType::Triggered); // the first purchase isn't answered yet
    EXPECT_EQ(game.player().zolts, zolts - (*dear)->purchasePrice);
    ASSERT_TRUE(game.waitFor([&] { return !part("lockedOverlay")->visible(); }, 5));
    EXPECT_EQ(game.player().zolts, zolts - (*dear)->purchasePrice);
    const double chips = game.player().chips;
    game.tap(part("buttonEmoji", 9)); // the first emoji of the package
    game.seconds(0.6);
    game.keepPicture("hands 42 sent");
    EXPECT_EQ(game.player().chips, chips - 50);
    EXPECT_FALSE(neighbour->panel()->isOpen());
    EXPECT_EQ(game.player().recentEmojisSpecId.front(), (*dear)->packageIds.front());
    game.tap(part("playerImage"));
    game.seconds(1.5);
    game.keepPicture("hands 43 not so fast");
    EXPECT_TRUE(part("coolDownOverlaySmall")->visible());
    game.seconds(9);
    EXPECT_FALSE(part("coolDownOverlaySmall")->visible());
    if (!neighbour->panel()->isOpen()) { // the player's turn has closed it
        game.tap(part("playerImage"));
        game.seconds(0.4);
    }
    game.tap(part("giftButton"));
    game.seconds(1.5);
    game.keepPicture("hands 44 gift");
    auto& popups = game.get<view::PopupManager>();
    auto* gifts = popups.getPopupByClass<view::GiftSelectorView>();
    ASSERT_TRUE(gifts);
    game.tap(gifts->getControl<view::GiftSelector2View>("giftShelf")->getButton("commonBuyButton"));
    game.seconds(1.5);
    game.keepPicture("hands 45 gift card");
    auto* card = popups.getPopupByClass<view::CustomBuyDialogView>();
    ASSERT_TRUE(card);
    game.tap(card->getButton("acceptButton"));
    game.seconds(2);
    EXPECT_EQ(game.asked("common/social/buyCurrencyPackage") + game.asked("common/social/sendGift"), 1);

    if (!neighbour->panel()->isOpen())
        neighbour->panel()->toggleSideBar();
    game.view()->removeSeatView(neighbour->seatNumber());
    EXPECT_FALSE(game.view()->getControl("emojiQuad")->visible()) << "it would keep all touches from the table";
}

TEST(PokerControls, PlaysATournamentToItsEndAndTheNextOne)
{
    PlayersHand game({1136, 640, 326});
    game.sitDown(321);
    auto* intro = game.openedDialog("SNGIntroDialogView");
    ASSERT_TRUE(intro);
    game.keepPicture("hands 20 intro");
    ASSERT_TRUE(game.waitFor([&] { return !game.get<view::PopupManager>().find("SNGIntroDialogView"); }, 40))
        << "all chairs are taken";
    game.awaitTurn();
    game.seconds(0.4);
    game.keepPicture("hands 21 cup");
    auto* chairs = game.panel<view::TableControlsView>();
    for (const auto& player : game.table().players()) {
        const auto line = make<dataModel::ExtendedChatData>();
        line->senderId = player->userId;
        line->message = "Good luck over there!";
        game.view()->addChatBubble(*line);
    }
    game.seconds(0.6);
    game.keepPicture("hands 21 talk");
    const double clock = chairs->getButton("blindButton")->bounds(chairs->stage()).x;
    for (int seat = 1; seat <= 6; ++seat) {
        auto* bubble = view::BaseView::findChildByNameR("chatBubbleStretchyFlip", *game.view()->seatView(seat)->seatsView2D());
        const Rect box = bubble ? bubble->bounds(bubble->stage()) : Rect();
        EXPECT_TRUE(box.x + box.width <= clock + 1 || box.y > 200) << "the blinds' clock covers the words from seat " << seat;
    }
    game.tap(chairs->getButton("blindButton"));
    game.seconds(0.3);
    auto* blinds = chairs->getControl("currentBlinds");
    EXPECT_TRUE(blinds && game.isShown(blinds)) << "a phone's clock has no room for them";
    game.keepPicture("hands 22 blinds");
    game.tap(chairs->getControl("closeQuad"));

    game.tap(chairs->getButton("tableMenuBtn"));
    game.seconds(0.4);
    game.tap(chairs->getControl<view::TableMenuView>("tableMenu")->sitOut());
    game.seconds(1);
    game.keepPicture("hands 22 sits out");
    auto* back = chairs->getButton("imBack");
    EXPECT_TRUE(game.isShown(back));
    game.tap(back);
    game.seconds(1.5);
    EXPECT_FALSE(game.isShown(back));

    // The player always bets everything, until the tournament is over.
    view::BaseView* results = nullptr;
    ASSERT_TRUE(game.waitFor(
        [&] {
            if (game.isMyTurn()) {
                auto* raise = game.actions().getButton("raiseButton");
                if (raise->isEnabled()) {
                    game.tap(raise);
                    game.tapAction("raiseMaxButton");
                    game.tapAction("raiseMaxButton");
                } else
                    game.tapAction("callButton");
            }
            results = game.get<view::PopupManager>().find("SNGResultsDialogView");
            return results && results->isLoaded();
        },
        900));
    game.seconds(1);
    game.keepPicture("hands 23 results");
    *game.guest().purse("SNG_ENTRY") = 1;
    game.player().setSngEntryTokens(1);
    const double first = game.table().id;
    game.tap(results->getButton("NextGameBtn"));
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.own() && game.table().id != first; }, 20));
    intro = game.openedDialog("SNGIntroDialogView");
    ASSERT_TRUE(intro);
    game.keepPicture("hands 24 next");
    game.tap(intro->getButton("lobbyButton"));
    ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 10));
    game.seconds(2);
    EXPECT_EQ(*game.guest().purse("SNG_ENTRY"), 1) << "it has not begun";
    EXPECT_EQ(game.player().sngEntryTokens(), 1);
}

TEST(PokerControls, AsksOnceBeforeACupIsLeft)
{
    PlayersHand game;
    game.casino().plan().wish("full", true);
    game.sitDown(321, 0);
    const auto leave = [&] { game.get<model::IMasterControlProgram>().executeAction(model::MasterControlProgram::ACTION_BACK); };
    auto& popups = game.get<view::PopupManager>();
    const auto answer = [&](const char* button) {
        ASSERT_TRUE(game.waitFor([&] { return popups.isPopupShown<view::MessagePopupDialogView>(); }, 5)) << button;
        game.seconds(1);
        popups.getPopupByClass<view::MessagePopupDialogView>()->getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(0.5);
    };
    const auto hasBegun = [&] {
        const auto& told = game.get<service::PokerService>().getLastTableData();
        return told && told->tournamentState == "IN_PROGRESS";
    };
    ASSERT_TRUE(game.waitFor(hasBegun, 20));
    leave(); // the first hand hasn't begun yet, but the entry is lost already
    answer("cancelButton");
    EXPECT_EQ(game.state(), model::MasterControlProgram::STATE_POKER_TOURNAMENT);
    EXPECT_TRUE(game.own());

    // The line breaks. The player looks on at another table, and then comes back to this one.
    const double cup = game.table().id;
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_POKER_LOBBY);
    auto& service = game.get<service::PokerService>();
    service.join({.specId = 301});
    EXPECT_FALSE(service.leave()) << "no table has answered yet, and the cup waits";
    game.watch();
    game.seconds(10);
    game.leave();
    game.seconds(3);
    game.get<model::PokerLobbyModel>().sitAtTournamentTable({.specId = 321, .gameId = int64_t(cup)});
    ASSERT_TRUE(game.waitFor([&] { return game.view() && game.own(); }, 20));
    const auto* status = game.panel<view::InfoControlsView>()->getLocLabel("gameStatusLabel");
    EXPECT_FALSE(status->visible() && status->plainText() == "It begins when all seats are taken");
    leave();
    answer("cancelButton");

    Scope scope;
    bool hasArrived = false;
    game.get<games::Travel>().go(model::MasterControlProgram::STATE_BLACKJACK_LOBBY, scope.bind([&] { hasArrived = true; }));
    answer("okButton");
    EXPECT_FALSE(popups.isPopupShown<view::MessagePopupDialogView>()) << "the player has answered already";
    EXPECT_TRUE(game.waitFor([&] { return hasArrived; }, 20)) << game.state();
    EXPECT_FALSE(game.view());
}

TEST(PokerControls, AsksNobodyWhoIsOutOfACup)
{
    for (const bool hasWon : {false, true}) {
        PlayersHand game;
        game.casino().plan().wish("full", true);
        game.casino().plan().wish("hand",
            Value::map({{"mine", hasWon ? "As Ah" : "7c 2d"}, {"board", "3c 4h 8s 9d 5c"},
                {"theirs", (hasWon ? "7c 2d" : "As Ah") + std::string(", Ks Kh, Qs Qh, Js Jh, Ts Th")},
                {"acts", hasWon ? "raise 9999, call, call, call, call" : "raise 9999, fold, fold, fold, fold"}}));
        game.sitDown(321, 0);
        const auto standing = [&] { return game.get<view::PopupManager>().find("SNGResultsDialogView"); };
        game.playOn(
            standing, [] { return 9999; }, 120);
        game.seconds(0.5); // and the tournament isn't told to be over yet
        auto* share = standing()->getButton("shareButton");
        EXPECT_EQ(share->visible(), hasWon) << "friends would read that the player has won the cup";
        if (!hasWon) {
            ASSERT_EQ(game.table().players().size(), 6u) << "the others play on";
        }
        (hasWon ? share : standing()->getButton("lobbyButton"))->dispatch(display::EventType::Triggered);
        EXPECT_TRUE(game.waitFor([&] { return !game.view(); }, 20)) << game.state();
        game.seconds(3);
        game.keepPicture(hasWon ? "shareButton" : "lobbyButton");
        EXPECT_EQ(bool(game.get<view::PopupManager>().find("PokerShareDialogView")), hasWon);
    }
}

// Tokens aren't sold, so without one the way leads back to the lobby. Chips are.
TEST(PokerControls, PlaysTheNextCupOncePaid)
{
    for (const int cup : {321, 322}) {
        PlayersHand game;
        game.casino().plan().wish("full", true);
        game.casino().plan().wish("hand", json::read(R"({"mine": "7c 2d", "board": "3c 4h 8s 9d 5c",
                           "theirs": "As Ah, Ks Kh, Qs Qh, Js Jh, Ts Th", "acts": "raise 9999, fold, fold, fold, fold"})"));
        game.sitDown(cup, 0);
        const double first = game.table().id;
        auto& popups = game.get<view::PopupManager>();
        const auto standing = [&] { return popups.find("SNGResultsDialogView"); };
        game.playOn(
            standing, [] { return 9999; }, 120);
        game.seconds(2);
        game.player().chips.set(100);
        game.tap(standing()->getButton("NextGameBtn"));
        if (cup == 321) {
            EXPECT_TRUE(game.waitFor([&] { return !game.view(); }, 20)) << game.state();
            continue;
        }
        auto* shop = game.openedDialog("GiftShopDialogView");
        ASSERT_TRUE(shop);
        shop->removeFromParent(true);
        game.player().chips.set(20'000);
        game.tap(standing()->getButton("NextGameBtn"));
        EXPECT_TRUE(game.waitFor([&] { return game.view() && game.own() && game.table().id != first; }, 20));
    }
}

TEST(PokerControls, LetsGoWhoeverIsSentAway)
{
    PlayersHand game;
    game.sitDown(301, 300);
    game.seconds(1);
    game.signal("LeaveTableCommandSignal").dispatch();
    EXPECT_TRUE(game.waitFor([&] { return !game.view(); }, 5)) << game.state();
    game.seconds(2);
    EXPECT_EQ(game.player().chips, game.guest().chips);
}

TEST(PokerControls, SitsOutLooksAroundAndStandsUp)
{
    PlayersHand game({1136, 640, 326});
    game.sitDown(301, 300);
    game.seconds(1);
    auto* chairs = game.panel<view::TableControlsView>();
    auto* info = game.panel<view::InfoControlsView>();
    for (const auto& [currency, isPremium] : {std::pair("ZOLTS", true), {"CHIPS", false}}) {
        game.player().tableCurrency = currency;
        game.view()->updateCurrency();
        EXPECT_EQ(info->getControl("zoltsIcon")->visible(), isPremium) << "what is played for";
    }
    const auto* sign = dynamic_cast<view::BaseView*>(view::BaseView::findChildByNameR("ExtraInfoView", *game.view()));
    ASSERT_TRUE(sign);
    EXPECT_TRUE(sign->getControl("strip")->visible()) << "the blinds, also on a phone";
    game.awaitTurn();
    game.keepPicture("hands 30 phone");
    game.tapAction("raiseButton");
    game.seconds(0.4);
    game.keepPicture("hands 31 phone raise");
    game.hand.tap(Hand::pixel(*game.actions().getControl("raiseOff"), {0.3, 0.5}));
    game.seconds(0.3);
    game.tapAction("callButton");

    game.tap(info->getControl("playerImage"));
    game.seconds(0.5);
    game.keepPicture("hands 32 own emoji");
    game.tap(info->getControl("playerImage"));
    game.hand.key(device::Key::Tab);
    game.seconds(0.5);
    game.keepPicture("hands 33 chat");
    auto* chat = game.panel<view::PokerFullChatView>();
    EXPECT_TRUE(chat->visible());
    game.hand.type("Ahoy!");
    game.hand.key(device::Key::Enter);
    game.seconds(2);
    game.keepPicture("hands 34 said");
    game.hand.key(device::Key::Tab);
    game.seconds(0.3);
    EXPECT_FALSE(chat->visible());

    for (int seat = 1; seat <= 6; ++seat) {
        view::SeatView* shown = game.view()->seatView(seat);
        if (!shown || shown->isLocalPlayer())
            continue;
        const auto open = [&] {
            game.tap(view::BaseView::findChildByNameR("playerImage", *shown->seatsView2D()));
            game.seconds(0.4);
            return shown->panel()->isOpen();
        };
        if (!open()) { // the player's turn has closed it
            game.tapAction("callButton");
            open();
        }
        game.keepPicture(("hands 35 emoji " + std::to_string(seat)).c_str());
        EXPECT_TRUE(shown->panel()->isOpen());
        game.hand.tap({600, 400}); // outside of the panel
        game.seconds(0.3);
        EXPECT_FALSE(shown->panel()->isOpen());
    }
    for (const auto& [big, small] : {std::pair(50., 25.), {-1., -1.}}) {
        game.get<view::PopupManager>().open<view::MakeBlindsNotice>("BlindsNotificationView", {.modal = false}, big, small);
        game.seconds(1);
        game.keepPicture(big > 0 ? "hands 35 higher" : "hands 35 wait");
        game.seconds(4);
        EXPECT_FALSE(game.get<view::PopupManager>().find("BlindsNotificationView"));
    }
    game.tap(chairs->getButton("tableMenuBtn"));
    game.seconds(0.5);
    game.keepPicture("hands 36 menu");
    game.tap(chairs->getControl<view::TableMenuView>("tableMenu")->standUp());
    ASSERT_TRUE(game.waitFor([&] { return !game.own() && game.player().seatNumber() == 0; }, 10));
    game.seconds(3);
    game.keepPicture("hands 37 watching again");
    EXPECT_GT(chairs->getControl<display::Container>("sitButtons")->numChildren(), 0);
    game.tap(chairs->getButton("tableMenuBtn"));
    EXPECT_TRUE(game.waitFor([&] { return !game.view(); }, 10)) << "who only watches leaves at once";
}

TEST(PokerControls, ShowsOnlyAnEmojiThatIsPaid)
{
    PlayersHand game;
    game.sitDown(301, 400);
    game.seconds(1);
    int neighbour = 1;
    while (!game.view()->seatView(neighbour) || game.view()->seatView(neighbour)->isLocalPlayer())
        ++neighbour;
    for (const auto& [chips, rest] : {std::pair(51, 1), {50, 50}}) {
        game.player().chips.set(chips);
        game.view()->talk.sendEmojiButtonSignal.dispatch(neighbour, "Smile", 1);
        EXPECT_EQ(game.player().chips, rest);
        auto* notice = view::BaseView::findChildByNameR("peekQuad", *game.view()->seatView(neighbour)->seatsView2D());
        EXPECT_EQ(notice->visible(), chips != rest) << chips;
        game.seconds(10);
        EXPECT_FALSE(notice->visible());
    }
}

// Requests that wait for a slow one don't take each other's place.
TEST(PokerControls, DeliversAllThatIsPaid)
{
    PlayersHand game;
    game.sitDown(301, 400);
    game.seconds(1);
    game.casino().plan().read(json::read(R"({"mishaps": [{"path": "poker/sendEmoji", "kind": "Slow", "seconds": 1}]})"));
    auto& service = game.get<service::PokerService>();
    const int32_t seat = game.player().seatNumber();
    service.sendEmoji(seat, "Smile", 50, 1);
    service.unlockEmojiPackage(seat, 0, 3);
    for (int i = 0; i < 2; ++i)
        service.sendEmoji(seat, "Smile", 50, 1);
    game.seconds(5);
    EXPECT_EQ(game.asked("poker/sendEmoji"), 3);
    EXPECT_TRUE(game.guest().holdem.emojiPacks.contains(3));
}

TEST(PokerControls, ShowsAPictureAtAllSeatsThatHaveIt)
{
    PlayersHand game;
    game.watch();
    game.seconds(2);
    ASSERT_GT(game.table().players().size(), 1u);
    const auto generic = game.view()->layout().getTexture("Common/GenericProfile");
    const auto table = make<dataModel::poker::PokerTableData>();
    for (const std::string& url : {(*game.table().players().begin())->imageUrl, std::string("images2/Profile/Lost.webp")}) {
        for (const auto& player : game.table().players())
            player->imageUrl = url;
        for (const char* drawn : {"once", "again, with what has come or is lost"}) {
            game.get<service::PokerService>().serviceResponseSignal.dispatch("poker/join", *table);
            game.seconds(10);
            for (const auto& player : game.table().players())
                EXPECT_EQ(game.view()->seatView(player->seatNumber)->getSeatProfilePic() == generic, url.ends_with("Lost.webp"))
                    << player->seatNumber << " is drawn " << drawn;
        }
    }
}

TEST(PokerControls, DrinksAtTheTable)
{
    PlayersHand game;
    const auto drink = [&](int id) { game.guest().drinks.add(game.casino().shelf().spec("DrinkSpec", id)); };
    drink(501);
    game.sitDown(301, 400);
    game.seconds(1);
    auto part = [&](const char* group, int index = 0) { return game.view()->getControlFromGroup(group, index); };
    EXPECT_EQ(game.view()->getContextValue("numActiveDrinks"), 1);
    EXPECT_TRUE(part("drinkImageContainer")->visible());
    EXPECT_FALSE(part("drinkImageContainer", 1)->visible());
    auto* details = game.view()->getControl("drinkDetails");
    game.tap(part("leftDrink"));
    game.seconds(0.3);
    game.keepPicture("hands 50 drink");
    EXPECT_TRUE(details->visible());
    game.tap(part("leftDrink"));
    game.seconds(0.3);
    EXPECT_FALSE(details->visible());

    // Each hand takes a sip; an empty drink disappears.
    auto& glasses = game.guest().drinks.glasses;
    const int sips = glasses[0]["remainingActionCount"].toInt32();
    game.playOn([&] { return game.table().state() == "PLAYER_TURN"; }, [&] { return game.table().currentBet; });
    game.playOn([&] { return game.table().state() == "WAITING"; }, [&] { return game.table().currentBet; }, 90);
    game.seconds(1.5);
    EXPECT_EQ(glasses[0]["remainingActionCount"], sips - 1);
    ASSERT_TRUE(game.own());
    EXPECT_EQ(game.own()->activeDrinks.front()->remainingActionCount, sips - 1);
    glasses[0].set("remainingActionCount", 1);
    game.playOn([&] { return game.table().state() == "PLAYER_TURN"; }, [&] { return game.table().currentBet; });
    game.playOn([&] { return game.table().state() == "WAITING"; }, [&] { return game.table().currentBet; }, 90);
    ASSERT_TRUE(game.waitFor([&] { return game.view()->getContextValue("numActiveDrinks") == 0; }, 5));
    game.tap(part("rightDrink"));
    game.seconds(1);
    game.keepPicture("hands 51 bar");
    EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "the shop";
    game.get<view::PopupManager>().clearAllPopups(true);
    game.get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
    ASSERT_TRUE(game.waitFor([&] { return part("drinkImageContainer")->visible(); }, 5)) << "another one is served at once";

    const auto emptied = make<dataModel::action::poker::DeactivatePokerDrinkAction>();
    const auto isNeighbour = [&](const auto& each) { return each.get() != game.own(); };
    emptied->seatNumber = (*std::ranges::find_if(game.table().players(), isNeighbour))->seatNumber;
    emptied->timestamp = game.get<processes::ProcessManager>().serverNow();
    emptied->revision = 1'000'000;
    auto& played = game.get<model::ActionModel>();
    played.queueActions({emptied}, 1, 0);
    ASSERT_TRUE(game.waitFor([&] { return played.lastActionRevision == emptied->revision; }, 10));
    const auto* bar = game.find<view::HUD>(view::Layer::HUD);
    EXPECT_EQ(bar->getContextValue("numActiveDrinks"), 1) << "a neighbour's empty glass takes nobody else's away";
}

// Whoever watches may have a neighbour at each place, also at the lower edge of the screen.
TEST(PokerControls, ShowsSpectatorsWhatOpensAtEachSeat)
{
    PlayersHand game({1136, 640, 326});
    game.watch();
    game.seconds(1);
    const display::Stage& stage = *game.view()->stage();
    const auto& player = *game.table().players().front();
    const auto line = make<dataModel::ExtendedChatData>();
    line->senderId = player.userId;
    line->message = "Ahoy!";
    const double bar = game.find<view::HUD>(view::Layer::HUD)->miniMenu()->bounds(&stage).y;
    for (int nearest = 1; nearest <= 6; ++nearest) {
        game.view()->setCenterSeat(nearest);
        const view::SeatView& seat = *game.view()->seatView(player.seatNumber);
        game.view()->addChatBubble(*line);
        seat.panel()->toggleSideBar();
        game.seconds(0.5);
        game.keepPicture(("hands 46 spectator " + std::to_string(nearest)).c_str());
        for (const char* part : {"layoutContent", "chatBubbleStretchyFlip"}) {
            auto* shown = view::BaseView::findChildByNameR(part, *seat.seatsView2D());
            const Rect box = shown->bounds(&stage);
            EXPECT_TRUE(game.isShown(shown) && box.y >= bar && box.y + box.height <= stage.size().height)
                << part << " of seat " << player.seatNumber << " from seat " << nearest << ": " << box.y;
        }
        seat.panel()->toggleSideBar(); // and is opened again at once
    }
}

TEST(PokerControls, SeatsThePlayerAtTheTableInView)
{
    PlayersHand game;
    game.casino().plan().mishap({.path = "poker/join", .kind = house::Mishap::Slow, .times = 2, .seconds = 4});
    auto& lobby = game.get<model::PokerLobbyModel>();
    lobby.joinRandomTable();
    game.seconds(1);
    lobby.joinTable({.specId = 302}); // without waiting for it
    ASSERT_TRUE(game.waitFor([&] { return game.panel<view::TableControlsView>(); }, 20));
    game.seconds(1);
    const auto chairs = [&] { return game.panel<view::TableControlsView>()->getControl<display::Container>("sitButtons"); };
    EXPECT_EQ(chairs()->numChildren(), 0) << "nobody knows yet which are free";
    ASSERT_TRUE(game.waitFor([&] { return chairs()->numChildren() > 0; }, 20));
    EXPECT_EQ(game.table().specId, 302);

    game.sitDown(302, 1000);
    const double table = game.table().id;
    game.casino().plan().mishap({.path = "poker/leave", .kind = house::Mishap::Slow, .times = 2, .seconds = 3});
    for (int tap = 0; tap < 2; ++tap) {
        game.view()->talk.standUpSignal.dispatch();
        game.get<service::PokerService>().fund(int64_t(table), 100); // the hand has ended, and the stack is filled up by itself
        game.seconds(1);
    }
    ASSERT_TRUE(game.waitFor([&] { return chairs()->numChildren() > 0; }, 10));
    EXPECT_FALSE(game.get<view::PopupManager>().isModalShown()) << "the player has no seat any more";
    view::BaseView::findChildByNameR("button", *chairs())->dispatch(display::EventType::Triggered); // another one, at once
    auto* buyIn = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.casino().plan().mishap({.path = "poker/sit", .kind = house::Mishap::Slow, .seconds = 3});
    game.tap(buyIn->getButton("confirmButton"));
    game.seconds(1);
    EXPECT_EQ(chairs()->numChildren(), 0) << "the player has asked for one already";
    EXPECT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() > 0; }, 20));
    EXPECT_EQ(game.table().id, table);
}

TEST(PokerControls, LeavesALostAnswerBehind)
{
    PlayersHand game;
    game.watch();
    game.casino().plan().mishap({.path = "poker/updatePreferences", .kind = house::Mishap::Silence});
    game.get<service::PokerService>().updatePreferences(false, false);
    game.leave();
    game.get<model::PokerLobbyModel>().joinRandomTable();
    EXPECT_TRUE(game.waitFor([&] { return game.view(); }, 5)) << "the service still waits for it";

    // The player leaves, and the line breaks. At the next table the player stands up to watch.
    game.seconds(3);
    game.sitDown();
    game.casino().plan().mishap({.path = "poker/leave", .kind = house::Mishap::Silence});
    game.get<model::IMasterControlProgram>().executeAction(model::MasterControlProgram::ACTION_BACK);
    game.seconds(1);
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(5);
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_POKER_LOBBY);
    game.sitDown();
    game.seconds(3);
    game.view()->talk.standUpSignal.dispatch();
    game.seconds(6);
    EXPECT_TRUE(game.view()) << game.state();
}

// The session has expired, the answer gets lost as well, or the player is in a tunnel.
TEST(PokerControls, DoesEverythingOnceDespiteABreak)
{
    enum Break { Expired, AnswerLost, Tunnel };
    for (const Break kind : {Expired, AnswerLost, Tunnel}) {
        SCOPED_TRACE(kind);
        PlayersHand game;
        std::string calls = "call";
        for (int i = 0; i < 40; ++i)
            calls += ", call";
        for (int hand = 0; hand < 3; ++hand)
            game.casino().plan().wish("hand", Value::map({{"acts", calls}}));
        game.watch();
        const double purse = game.guest().chips;
        const auto interrupted = [&](const char* path, const std::function<void()>& act) {
            auto& script = game.get<device::Script>();
            game.seconds(0.5); // until the buttons have come
            game.guest().access.mustLogIn = kind == Expired;
            if (kind == AnswerLost)
                game.casino().plan().mishap({.path = path, .kind = house::Mishap::HangUp});
            else if (kind == Tunnel)
                script.raise("network.lost");
            act();
            game.seconds(kind == Tunnel ? 5 : 0.1);
            game.guest().access.mustLogIn |= kind == AnswerLost;
            if (kind == Tunnel)
                script.raise("network.back");
            game.seconds(1);
            const auto isAgreed = [&] { return !game.popups().isModalShown() && game.player().chips == game.guest().chips; };
            EXPECT_TRUE(game.waitFor(isAgreed, 8)) << path;
            EXPECT_EQ(game.state(), model::MasterControlProgram::STATE_POKER_GAME) << path;
        };
        const auto decisions = [&] {
            double count = 0;
            for (const char* move : {"Check", "Call", "Bet", "Raise", "AllIn", "Fold"})
                count += game.guest().counters.of(std::string("holdem") + move);
            return count;
        };
        interrupted("poker/sit", [&] {
            game.player().fundAmount = 200;
            game.get<model::PokerLobbyModel>().sitAtTable({.specId = 301, .gameId = int64_t(game.table().id)});
        });
        ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() == 200; }, 20));
        game.awaitTurn();
        interrupted("poker/fold", [&] { game.hand.tap(game.actions().getButton("foldButton")); });
        ASSERT_TRUE(game.waitFor([&] { return decisions() == 1; }, 8));
        const double lost = 200 - game.own()->balance();
        game.view()->showBuyInDialog();
        auto* more = game.openedDialog("BuyInDialogView");
        ASSERT_TRUE(more);
        more->getControl<kit::Slider>("curFundSlider")->setValue(400);
        interrupted("poker/fund", [&] { game.hand.tap(more->getButton("confirmButton")); });
        EXPECT_EQ(game.guest().chips, purse - lost - 400);
        game.awaitTurn();
        interrupted("poker/bet", [&] { game.hand.tap(game.actions().getButton("callButton")); });
        game.awaitTurn();
        EXPECT_EQ(decisions(), 2);
        game.tapAction("raiseButton");
        const double raised = game.actions().getControl<kit::Slider>("raiseSlider")->value();
        interrupted("poker/bet", [&] { game.hand.tap(game.actions().getButton("raiseButton")); });
        game.awaitTurn();
        EXPECT_EQ(decisions(), 3);
        EXPECT_EQ(game.own()->balance(), 400 - 8 - raised);
        interrupted("poker/leave", [&] { game.view()->talk.standUpSignal.dispatch(); });
        EXPECT_TRUE(game.waitFor([&] { return !game.own(); }, 8));
    }
}

// The player takes one, and the phone rings. After minutes the house has given it to others, before the player has seen it.
TEST(PokerControls, OffersWhoeverIsBackAnotherChair)
{
    PlayersHand game;
    game.watch();
    game.seconds(2);
    game.casino().plan().mishap({.path = "poker/sit", .kind = house::Mishap::Slow, .seconds = 0.5});
    game.player().fundAmount = 400;
    game.get<model::PokerLobbyModel>().sitAtTable({.specId = 301, .gameId = int64_t(game.table().id)});
    game.frames(3);
    game.get<device::LifeCycle>().deactivate();
    game.step(180);
    game.get<device::LifeCycle>().activate();
    game.seconds(10);
    EXPECT_FALSE(game.own());
    auto* play = game.panel<view::InfoControlsView>()->getButton("spectatePlayButton");
    EXPECT_TRUE(game.isShown(play) && play->isEnabled());
}

// The player takes a chair from the lobby before the house has answered the last request.
TEST(PokerControls, SeatsWhoeverIsFasterThanTheLine)
{
    for (const std::string slow : {"poker/leave", "poker/updatePreferences", "poker/join"}) {
        PlayersHand game;
        game.sitDown(301, 400);
        game.casino().plan().mishap({.path = slow, .kind = house::Mishap::Slow, .times = 2, .seconds = 4});
        game.get<model::IMasterControlProgram>().executeAction(model::MasterControlProgram::ACTION_BACK);
        ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 20));
        if (slow == "poker/join")
            game.get<model::PokerLobbyModel>().joinRandomTable(); // without waiting for it
        game.get<signals::command::GetAvailablePokerTablesSignal>().dispatch();
        game.seconds(1);
        const auto tables = game.get<model::PokerLobbyModel>().availableTables();
        ASSERT_FALSE(tables.empty());
        const auto spec = util::PokerUtil::getSpec(game.get<model::IGameSpecs>(), tables.front()->specId());
        game.get<view::PopupManager>().open<view::MakeBuyInDialog>(
            "BuyInDialogView", {}, tables.front()->players, *spec, tables.front()->gameId, 2);
        auto* buyIn = game.openedDialog("BuyInDialogView");
        ASSERT_TRUE(buyIn);
        game.tap(buyIn->getButton("autoBuyInButton"));
        game.tap(buyIn->getButton("confirmButton"));
        EXPECT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() > 0; }, 20)) << slow;
        const auto isShown = [&](const auto& player) { return game.view()->hasSeatView(player->seatNumber); };
        EXPECT_TRUE(std::ranges::all_of(game.table().players(), isShown)) << slow;
    }
}

TEST(PokerControls, AsksWhoeverIsInAHurryOnce)
{
    PlayersHand game;
    game.get<model::PokerLobbyModel>().joinRandomTable();
    display::Container* chairs = nullptr;
    ASSERT_TRUE(game.waitFor(
        [&] {
            auto* panel = game.panel<view::TableControlsView>();
            chairs = panel ? panel->getControl<display::Container>("sitButtons") : nullptr;
            return chairs && chairs->numChildren() > 0;
        },
        20));
    view::BaseView::findChildByNameR("button", *chairs)->dispatch(display::EventType::Triggered); // before one is offered
    auto* buyIn = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.seconds(1);
    game.tap(buyIn->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() > 0; }, 20));
    EXPECT_FALSE(game.get<view::PopupManager>().isOpen("BuyInDialogView"));
}

// The chips that the player brings are shown at the seat a moment after the house has taken them.
TEST(PokerControls, OffersNoChipsThatAreOnTheirWay)
{
    for (const double delay : {0, 4}) {
        PlayersHand game;
        game.watch();
        game.seconds(12); // a hand is being played
        game.casino().plan().mishap({.path = "poker/fund", .kind = house::Mishap::Slow, .seconds = delay});
        game.player().fundAmount = 400;
        game.get<model::PokerLobbyModel>().sitAtTable({.specId = 301, .gameId = int64_t(game.table().id)});
        ASSERT_TRUE(game.waitFor([&] { return game.own(); }, 10));
        game.seconds(0.5);
        ASSERT_EQ(game.own()->balance(), 0);
        EXPECT_EQ(game.actions().getButton("buyInBtn")->isEnabled(), delay > 0);
        if (delay > 0) {
            game.tapAction("buyInBtn");
            game.tap(game.openedDialog("BuyInDialogView")->getButton("confirmButton"));
        }
        EXPECT_TRUE(game.waitFor([&] { return game.own()->balance() == 400; }, 10));
        game.seconds(1);
        EXPECT_FALSE(game.get<view::PopupManager>().isModalShown()) << "the table takes no more than that";
    }
}

TEST(PokerControls, GivesTheChairOfTheSilentToOthers)
{
    PlayersHand game;
    game.sitDown(301, 400);
    game.awaitTurn();
    auto* time = game.panel<view::InfoControlsView>()->getControl<ui::controls::ZAZProgressBar>("localPlayerTimerBar");
    game.seconds(7.5);
    EXPECT_NEAR(time->value(), 0.5, 0.05) << "half of the 15 seconds are left";
    auto* back = game.panel<view::TableControlsView>()->getButton("imBack");
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(back); }, 40));
    ASSERT_TRUE(game.waitFor([&] { return !game.own(); }, 300)) << "also when a hand has ended without the player's fold";
    game.seconds(3);
    game.keepPicture("hands 60 stood up");
    EXPECT_EQ(game.view()->getContextValue("playerStatus"), "spectating");
    EXPECT_FALSE(game.isShown(back));
    EXPECT_EQ(game.player().chips, game.guest().chips);

    // The player takes a seat again, and leaves during a hand.
    auto* play = game.panel<view::InfoControlsView>()->getButton("spectatePlayButton");
    game.tap(play);
    auto* buyIn = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    EXPECT_FALSE(play->isEnabled());
    game.tap(buyIn->getButton("spectateButton"));
    ASSERT_TRUE(game.waitFor([&] { return play->isEnabled(); }, 2)) << "the player may think again";
    game.tap(play);
    buyIn = game.openedDialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.tap(buyIn->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() > 0; }, 20));
    game.awaitTurn();
    game.tapAction("callButton");
    auto* chairs = game.panel<view::TableControlsView>();
    game.tap(chairs->getButton("tableMenuBtn"));
    game.seconds(0.5);
    game.tap(chairs->getControl<view::TableMenuView>("tableMenu")->leave());
    ASSERT_TRUE(game.waitFor([&] { return !game.view(); }, 10));
    game.seconds(2);
    EXPECT_EQ(game.player().chips, game.guest().chips);
}

TEST(PokerControls, GivesWhoeverIsBackTheWholeTime)
{
    PlayersHand game({1136, 640, 326});
    game.sitDown(301, 400);
    auto* back = game.panel<view::TableControlsView>()->getButton("imBack");
    game.ask("poker/sitOut"); // the game hears it first when it draws the table anew
    game.get<service::PokerService>().join({.specId = 301, .gameId = int64_t(game.table().id)});
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(back); }, 5));
    game.tap(back);
    game.awaitTurn();
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(back) && !game.isMyTurn(); }, 40)) << "the player has missed a turn";
    game.awaitTurn(120);
    const auto box = [](display::DisplayObject* object) { return object->bounds(object->stage()); };
    const Rect hand = box(game.panel<view::InfoControlsView>()->getControl("handStrengthProgressBar"));
    EXPECT_GE(box(back).x, hand.x + hand.width) << "the name of the player's hand can be read";
    EXPECT_LE(box(back).x + box(back).width, box(game.actions().getButton("foldButton")).x);
    game.keepPicture("hands 61 is back");
    game.seconds(5);
    game.tap(back);
    game.seconds(13);
    EXPECT_TRUE(game.isMyTurn()) << "the clock shows two more seconds";
    EXPECT_TRUE(game.waitFor([&] { return !game.isMyTurn(); }, 6)) << "but not more";

    game.tap(back);
    const auto* time = game.panel<view::InfoControlsView>()->getControl<ui::controls::ZAZProgressBar>("localPlayerTimerBar");
    const double left = time->value();
    game.seconds(0.5);
    EXPECT_EQ(time->value(), left) << "no time runs while others play";
}

TEST(PokerControls, ShowsWhoeverIsBackTheTableAsItIsNow)
{
    for (const int spec : {301, 321}) {
        PlayersHand game;
        game.casino().plan().wish("full", true);
        game.casino().plan().wish(
            "hand", json::read(R"({"mine": "7c 2d", "acts": "raise 9999, raise 9999, raise 9999, raise 9999"})"));
        game.sitDown(spec, spec == 301 ? 400 : 0);
        game.awaitTurn();
        game.tapAction("foldButton");
        const auto blinds
            = [&](const char* text) { return game.panel<view::TableControlsView>()->getContextValue(text).toText(); };
        if (spec == 321) {
            ASSERT_TRUE(game.waitFor([&] { return blinds("blindTimer") == "0:00"; }, 95));
        }
        const int polls = game.asked("poker/get");
        game.casino().plan().mishap({.path = "poker/get", .kind = house::Mishap::Slow, .seconds = 1});
        ASSERT_TRUE(game.waitFor([&] { return game.asked("poker/get") > polls; }, 5));
        game.get<device::LifeCycle>().deactivate();
        game.step(spec == 301 ? 15 : 40);
        game.get<device::LifeCycle>().activate();
        game.frames(3);
        const auto clock = [&] { return game.get<processes::ProcessManager>().serverNow().milliseconds; };
        EXPECT_NEAR(clock(), game.epochMilliseconds(), 3000) << "an answer has waited meanwhile, and brings an old time";
        game.seconds(2);
        const auto& played = game.get<model::ActionModel>();
        const double now = clock();
        EXPECT_TRUE(!played.hasNextAction() || played.actionQueue.peek()->priority() > now - 5000)
            << spec << ": the player's turn may have begun while they still watch what they have missed";
        EXPECT_TRUE(game.own());
        if (spec == 321) {
            EXPECT_EQ(blinds("currentSmallBlind"), "15");
            EXPECT_EQ(blinds("blindTimer"), "-:--") << "nobody has seen when this level began";
        }
    }
}

// "Call any" was meant for the bets of one hand, "Show both" for its cards.
TEST(PokerControls, ForgetsTheChoiceOfAnEarlierHand)
{
    PlayersHand game;
    game.casino().plan().wish("hand", Value::map({{"acts", "fold, fold, fold, fold, fold, fold, fold, fold"}}));
    game.casino().plan().wish("hand", json::read(R"({"mine": "7c 2d", "board": "Ks 8d 3c 6h Qs",
        "theirs": "Ah Kd, Qc 8c, Js 9d, Th 9h", "acts": "raise 100, call, call, call, call, call, call, call, call, call, call, call, call, call, call, call"})"));
    game.sitDown();
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "NORMAL_BETTING_ROUND"; }, 30));
    game.view()->talk.preCallAnyButtonSignal.dispatch();
    game.view()->talk._showBothTriggered = true;
    game.get<device::LifeCycle>().deactivate();
    game.step(30);
    game.get<device::LifeCycle>().activate();
    game.awaitTurn();
    EXPECT_EQ(game.asked("poker/bet"), 0);
    game.tap(game.panel<view::TableControlsView>()->getButton("imBack"));
    game.tapAction("callButton");
    auto* show = game.actions().getButton("showBothCardsButton");
    game.playOn([&] { return game.isShown(show); }, [&] { return game.table().currentBet; });
    EXPECT_EQ(game.asked("poker/reveal"), 0) << "the player has lost, and may hide the cards";
}

TEST(PokerControls, OffersWhoeverIsBackWhatTheHandAllows)
{
    PlayersHand game;
    game.sitDown(301, 400);
    const auto comeBack = [&] { // after a pause that is too long to play what was missed
        game.view()->talk.restartActionsSignal.dispatch();
        game.get<service::PokerService>().join({.specId = 301, .gameId = int64_t(game.table().id)});
        game.seconds(0.2);
    };
    auto* ahead = game.actions().getButton("preCallButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isShown(ahead) && game.table().state() == "PLAYER_TURN"; }, 30));
    game.table().currentBet = 508; // of the hand that the player has left
    comeBack();
    EXPECT_EQ(ahead->label(), "Call 8");
    game.awaitTurn();
    game.ask("poker/fold", {{"rev", std::to_string(game.table().revision)}});
    comeBack();
    EXPECT_FALSE(game.isShown(game.actions().getButton("preCallAnyButton"))) << "the player has no cards";
}

// The player has called all others, and looks away while the board is dealt. Nothing but the last action tells who has won.
TEST(PokerControls, TellsWhoeverIsBackOfTheWin)
{
    PlayersHand game;
    game.casino().plan().wish("full", true);
    game.casino().plan().wish("hand", json::read(R"({"mine": "As Ah", "board": "Ad Ac 7h 2s 9c",
        "stacks": [500, 500, 500, 500, 500], "acts": "raise 500, call, call, call, call, call"})"));
    game.sitDown(321, 0);
    game.awaitTurn();
    game.tapAction("callButton");
    const auto& played = game.get<model::ActionModel>();
    ASSERT_TRUE(game.waitFor([&] { return game.view()->boardCards().size() > 3 && played.hasNextAction(); }, 60));
    game.get<device::LifeCycle>().deactivate();
    game.step(15);
    game.get<device::LifeCycle>().activate();
    EXPECT_TRUE(game.openedDialog("SNGResultsDialogView"));
}

TEST(PokerControls, ShowsNoCardsOfAnEarlierHand)
{
    PlayersHand game;
    for (const char* mine : {"7c 2d", "As Ah"})
        game.casino().plan().wish(
            "hand", Value::map({{"mine", mine}, {"acts", "fold, fold, fold, fold, fold, fold, fold, fold"}}));
    game.sitDown();
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "NORMAL_BETTING_ROUND"; }, 30)) << "the cards are coming";
    game.get<device::LifeCycle>().deactivate();
    game.step(30);
    game.get<device::LifeCycle>().activate();
    game.seconds(5);
    const auto& known = game.get<service::PokerService>().getLastPrivateData();
    ASSERT_TRUE(known);
    ASSERT_EQ(known->holeCards->cards.front(), "As");
    const auto isShown = [&](const char* card) {
        const auto texture = game.view()->layout().getTexture(game.view()->cardTexture(card));
        for (int i = 0; auto* face = view::BaseView::findChildByNameR("front", *game.view(), i); ++i) {
            if (dynamic_cast<display::Image&>(*face).texture() == texture)
                return true;
        }
        return false;
    };
    EXPECT_TRUE(isShown("As"));
    EXPECT_FALSE(isShown("7c"));
}
