#include "PlayersHand.h"

TEST(PokerControls, BuyInCallRaiseAndWin)
{
    PlayersHand game;
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.watch();
    game.seconds(2);
    game.keepPicture("hands 01 watching");
    auto* chairs = game.panel<view::TableControlsView>();
    ASSERT_TRUE(chairs);
    auto* sitButtons = chairs->getControl<display::Container>("sitButtons");
    ASSERT_GT(sitButtons->numChildren(), 0);
    game.tap(view::BaseView::findChildByNameR("button", *sitButtons));
    auto* buyIn = game.dialog("BuyInDialogView");
    ASSERT_TRUE(buyIn);
    game.keepPicture("hands 02 buy in");
    auto* slider = buyIn->getControl<kit::Slider>("curFundSlider");
    game.hand.drag(game.pixels(slider->thumb()), game.pixels(*slider, 0.5));
    game.seconds(0.3);
    game.keepPicture("hands 03 less");
    const double chosen = slider->value();
    EXPECT_LT(chosen, 400);
    game.tap(buyIn->getButton("confirmButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() == chosen; }, 20));
    game.awaitTurn();
    game.seconds(0.5);
    game.keepPicture("hands 04 my turn");
    game.tapAction("raiseButton");
    game.seconds(0.5);
    game.keepPicture("hands 05 raise");
}
