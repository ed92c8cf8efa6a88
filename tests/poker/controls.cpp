#include "PlayersHand.h"
#include "poker/lobby/ChatPanels.h"
#include "poker/controls/Medals.h"
#include "poker/controls/PokerBets.h"

using namespace constants::poker::PokerEnums;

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
    auto* buyIn = game.dialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.keepPicture("hands 02 buy in");
    auto* slider = buyIn->getControl<kit::Slider>("curFundSlider");
    game.hand.drag(game.pixels(slider->thumb()), game.pixels(*slider, 0.5));
    game.seconds(0.3);
    const double chosen = slider->value();
    EXPECT_EQ(chosen, 280);
    game.tap(buyIn->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() == chosen; }, 20));
    EXPECT_EQ(sitButtons->numChildren(), 0);

    game.awaitTurn();
    game.seconds(0.5);
    game.keepPicture("hands 04 my turn");
    game.tapAction("raiseButton");
    game.seconds(0.4);
    auto* raise = game.actions().getControl<kit::Slider>("raiseSlider");
    game.hand.drag(game.pixels(raise->thumb()), game.pixels(*raise, 0.5, 0.8));
    game.seconds(0.3);
    const double raised = raise->value();
    EXPECT_GT(raised, 16);
    game.keepPicture("hands 05 raise");
    game.tapAction("raiseButton");
    EXPECT_FALSE(game.isMyTurn()) << "one bet is enough";
    ASSERT_TRUE(game.waitFor([&] { return game.own()->bet == raised; }, 5)) << game.own()->bet;
    EXPECT_EQ(game.own()->balance(), chosen - raised);

    // Ahead of his turn he may decide to call whatever comes.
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
        ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() || game.table().state() == "DECLARE_WINNERS"; }, 40)) << game.table().state();
    }
    game.seconds(3);
    game.keepPicture("hands 08 end");
}

TEST(PokerControls, ChoosesAheadShowsCardsAndTopsUp)
{
    PlayersHand game;
    game.casino().plan().wish("hand", "7c 2d | Ks 8d 3c 6h Qs | Ah Kd, Qc 8c, Js 9d, Th 9h");
    game.sitDown(301, 200);
    game.awaitTurn();
    game.tapAction("callButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isMyTurn() || game.isShown(game.actions().getButton("preCallAnyButton")); }, 30));
    if (!game.isMyTurn())
        game.tapAction("preCallAnyButton");
    game.seconds(0.3);
    game.keepPicture("hands 10 call any");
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
    const double before = game.own()->balance();
    game.tapAction("buyInBtn");
    auto* more = game.dialog("BuyInDialogView");
    ASSERT_TRUE(more);
    game.keepPicture("hands 13 more chips");
    auto* slider = more->getControl<kit::Slider>("curFundSlider");
    game.hand.drag(game.pixels(slider->thumb()), game.pixels(*slider, 1.1));
    game.tap(more->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own()->balance() == 400; }, 40)) << before << " " << game.own()->balance();
    EXPECT_FALSE(game.get<view::PopupManager>().find("BuyInDialogView"));
}

TEST(PokerControls, PlaysATournamentToItsEndAndTheNextOne)
{
    PlayersHand game;
    game.sitDown(321);
    auto* intro = game.dialog("SNGIntroDialogView");
    ASSERT_TRUE(intro);
    game.keepPicture("hands 20 intro");
    ASSERT_TRUE(game.waitFor([&] { return !game.get<view::PopupManager>().find("SNGIntroDialogView"); }, 40)) << "all chairs are taken";
    game.awaitTurn();
    game.seconds(0.4);
    game.keepPicture("hands 21 cup");
    auto* chairs = game.panel<view::TableControlsView>();
    game.tap(chairs->getButton("blindButton"));
    game.seconds(0.3);
    game.keepPicture("hands 22 blinds");
    game.tap(chairs->getControl("closeQuad"));

    // He goes all in until it is over.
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
    game.tap(results->getButton("NextGameBtn"));
    game.seconds(2);
    game.keepPicture("hands 24 next");
}

TEST(PokerControls, SitsOutLooksAroundAndStandsUp)
{
    PlayersHand game({1136, 640, 326});
    game.sitDown(301, 300);
    game.seconds(1);
    auto* chairs = game.panel<view::TableControlsView>();
    auto* info = game.panel<view::InfoControlsView>();
    game.awaitTurn();
    game.keepPicture("hands 30 phone");
    game.tapAction("raiseButton");
    game.seconds(0.4);
    game.keepPicture("hands 31 phone raise");
    game.hand.tap(game.pixels(*game.actions().getControl("raiseOff"), 0.3, 0.5));
    game.seconds(0.3);
    game.tapAction("callButton");

    game.tap(info->getControl("playerImage"));
    game.seconds(0.5);
    game.keepPicture("hands 32 own emoji");
    game.tap(info->getControl("playerImage"));
    game.hand.key(9);
    game.seconds(0.5);
    game.keepPicture("hands 33 chat");
    auto* chat = game.panel<view::PokerFullChatView>();
    EXPECT_TRUE(chat->visible());
    game.hand.type("Ahoy!");
    game.hand.key(13);
    game.seconds(2);
    game.keepPicture("hands 34 said");
    game.hand.key(9);
    game.seconds(0.3);
    EXPECT_FALSE(chat->visible());

    for (int seat = 1; seat <= 6; ++seat) {
        view::SeatView* shown = game.view()->seatView(seat);
        if (!shown || shown->isLocalPlayer())
            continue;
        game.tap(view::BaseView::findChildByNameR("playerImage", *shown->seatsView2D()));
        game.seconds(0.4);
        game.keepPicture(("hands 35 emoji " + std::to_string(seat)).c_str());
        EXPECT_TRUE(shown->panel()->isOpen());
        game.hand.tap({600, 400}); // anywhere else
        game.seconds(0.3);
        EXPECT_FALSE(shown->panel()->isOpen());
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
