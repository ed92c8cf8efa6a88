#include "bingo/BingoRoundResultsView.h"
#include "bingo/BingoService.h"
#include "bingo/BingoTemplateView.h"
#include "bonusGames/SlotsTemplateBonusGameView.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Bingo.h"
#include "doors/Drinks.h"
#include "doors/Keno.h"
#include "doors/Slots.h"
#include "doors/VideoPoker.h"
#include "games/MasterControlProgram.h"
#include "hud/HUD.h"
#include "keno/KenoMediator.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "videoPoker/VideoPokerMediator.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// After each round, three balances must agree: the one on the screen, the server's, and the one calculated here. Meanwhile the
// player buys drinks that win chips, and player records arrive, some of them late.
namespace {

using display::EventType;
using model::MasterControlProgram;

struct Evening : Application {
    explicit Evening(std::vector<std::string> games = {})
        : Application(nullptr, InProcess, {.games = std::move(games)})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        reckoned = guest().chips;
    }
    double onScreen(const char* amount)
    {
        std::string text = find<view::HUD>(view::Layer::HUD)->getContextValue(amount).toText();
        std::erase(text, ',');
        return Value(text).toNumber();
    }
    void press(view::BaseView& view, const char* button) { view.getButton(button)->dispatch(EventType::Triggered); }

    void buyDrink()
    {
        get<service::IDrinkStoreService>().buyDrink(501, "CHIPS");
        reckoned -= 500;
    }
    double drinksHavePaid() // winnings of all drinks; none gets empty during the test
    {
        double chips = 0;
        for (const Value& glass : guest().drinks.glasses)
            chips += glass["totalWinnings"]["CHIPS"].numberOr(0);
        return chips;
    }
    void askForRecord(double late)
    {
        if (late > 0)
            casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Slow, .seconds = late});
        get<service::IPlayerService>().forceUpdatePlayerData();
    }
    void agree(const std::string& when)
    {
        EXPECT_EQ(guest().chips, reckoned + drinksHavePaid()) << when;
        EXPECT_EQ(onScreen("chipsAmount"), guest().chips) << when;
    }
    double reckoned;
    Scope heard;
};

}

TEST(Rounds, OfASlotMachineCountOnce)
{
    Evening game;
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    const auto state = [&] {
        auto* machine = game.find<view::SlotsTemplateView>();
        return machine ? machine->getContextValue("CURRENT_STATE").toText() : "";
    };
    ASSERT_TRUE(game.waitFor([&] { return state() == "idle"; }, 90));
    game.get<signals::BetableSlotsBetResponseSignal>().add(game.heard.bind(
        [&](const data::betable::SlotsBetResponse& answer) { game.reckoned += answer.payout - answer.lineBet * 20; }));
    auto& machine = *game.find<view::SlotsTemplateView>();
    game.buyDrink();
    game.seconds(1);
    const double late[] = {0, 0.3, 1.2, 2.5, 4};
    for (int round = 0; round < 10; ++round) {
        game.casino().plan().spin(round % 3 ? house::Wish::symbols("3xShip") : house::Wish::lose());
        if (round == 7)
            game.askForRecord(0.8); // a record requested before the spin, which arrives later
        game.press(machine, "spinButton");
        game.seconds(0.2);
        if (round == 4)
            game.buyDrink();
        game.askForRecord(late[round % 5]);
        game.seconds(0.2);
        ASSERT_TRUE(game.waitFor([&] { return state() == "idle" || state() == "show_paylines"; }, 30)) << state();
        game.seconds(0.5);
        if (round == 5)
            game.keepPicture("slots");
        game.seconds(0.5);
        game.agree("spin " + std::to_string(round));
        game.seconds(2);
        game.agree("later " + std::to_string(round));
    }
    EXPECT_GT(game.drinksHavePaid(), 0);

    // A purchase during a bonus game is paid, and the bonus game's end doesn't restore the old balance.
    game.casino().plan().spin(house::Wish::bonus(Value::list({3, 5, 1})));
    game.press(machine, "spinButton");
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::SlotsTemplateBonusGameView>(); }, 60)) << state();
    game.seconds(2);
    game.buyDrink();
    game.seconds(1);
    game.keepPicture("bonus game");
    for (int item = 0; item < 12 && state() == "bonus_game"; ++item) {
        auto* chest = game.find<view::SlotsTemplateBonusGameView>()->getControlFromGroup("pickItem", item);
        game.hand.tap(chest->toStage({68, 67}) * (1280 / chest->stage()->size().width));
        game.seconds(1.5);
    }
    ASSERT_TRUE(game.waitFor(
        [&] {
            auto* frame = game.find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP);
            if (frame && frame->getButton("okFeedCloseButton")->visible())
                game.press(*frame, "okFeedCloseButton");
            return state() == "idle" || state() == "show_paylines";
        },
        60))
        << state();
    game.seconds(1);
    game.agree("a bonus game");

    game.press(machine, "spinButton");
    game.seconds(0.3);
    game.get<model::IMasterControlProgram>().executeAction("back");
    game.seconds(12);
    game.agree("who leaves while the reels turn");
}

TEST(Rounds, OfKenoCountOnce)
{
    Evening game({"keno"});
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_KENO_GAME);
    game.get<signals::command::PlayKenoCommandSignal>().dispatch(2100);
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::KenoView>(); }, 20));
    game.seconds(3);
    auto& table = *game.find<view::KenoView>();
    game.get<service::KenoDrawn>("KenoDrawResponse").add(game.heard.bind([&](const dataModel::KenoDrawResponse& draw) {
        game.reckoned += draw.prizeAmount - draw.totalWager;
    }));
    game.buyDrink();
    game.press(table, "quickPickButton");
    for (int round = 0; round < 8; ++round) {
        game.casino().plan().wish("catch", round % 2 ? 0.6 : 0.);
        if (round == 3)
            game.casino().plan().mishap({.path = "keno/draw", .kind = house::Mishap::HangUp, .times = 2});
        game.press(table, "playButton");
        game.seconds(1);
        if (round == 2)
            game.buyDrink();
        game.askForRecord(round % 3);
        game.seconds(2);
        if (round == 2)
            game.keepPicture("keno");
        ASSERT_TRUE(game.waitFor([&] { return table.getButton("playButton")->isEnabled(); }, 30));
        game.seconds(0.3);
        game.agree("draw " + std::to_string(round));
    }
    EXPECT_GT(game.drinksHavePaid(), 0);
    EXPECT_EQ(game.player().activeDrinks.size(), 2u);
}

TEST(Rounds, OfVideoPokerCountOnce)
{
    Evening game({"videopoker"});
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_VIDEOPOKER_GAME);
    game.get<signals::command::PlayVideoPokerCommandSignal>().dispatch(2000);
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::VideoPokerView>(); }, 20));
    game.seconds(3);
    auto& table = *game.find<view::VideoPokerView>();
    game.get<service::VideoPokerDrawn>("VideoPokerDrawResponse").add(game.heard.bind([&](const dataModel::DrawResponse& hand) {
        game.reckoned += hand.prizeAmount - hand.wager;
    }));
    const auto isReady = [&] { return table.getButton("dealButton")->isEnabled(); };
    game.buyDrink();
    game.seconds(1);
    for (int round = 0; round < 8; ++round) {
        Value deck = Value::list(); // two jacks, and a third one to draw
        for (const char* card : {"Jh", "4c", "Jd", "8s", "2c", "Ks", "Jc", "5d"})
            deck.add(card);
        game.casino().plan().wish("cards", deck);
        game.press(table, "dealButton");
        ASSERT_TRUE(game.waitFor(isReady, 20));
        if (round == 2)
            game.buyDrink();
        if (round % 2)
            table.holdCards = {true, false, true, false, false};
        game.press(table, "dealButton");
        game.seconds(0.5);
        game.askForRecord(round % 3);
        game.seconds(0.5);
        if (round == 2)
            game.keepPicture("video poker");
        ASSERT_TRUE(game.waitFor(isReady, 30));
        game.seconds(0.3);
        game.agree("hand " + std::to_string(round));
    }
    EXPECT_GT(game.drinksHavePaid(), 0);
}

TEST(Rounds, OfBingoCountOnce)
{
    Evening game({"bingo"});
    auto& room = game.get<model::BingoRoomModel>();
    game.get<view::PopupManager>().clearAllPopups(true); // the welcome dialog
    game.get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
    game.get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal").dispatch(2201);
    ASSERT_TRUE(game.waitFor([&] { return room.id > 0 && game.find<view::BingoTemplateView>(); }, 40));
    game.seconds(1);
    const double before = game.guest().bingo.beans;
    auto& hall = *game.find<view::BingoTemplateView>();
    game.casino().plan().wish("bingo", 6);
    hall.getButtonFromGroup("buyButton", 2)->dispatch(EventType::Triggered); // three cards; a fourth one is offered
    game.seconds(2);
    EXPECT_EQ(game.onScreen("bingoBeansAmount"), before - 6);
    ASSERT_TRUE(game.waitFor([&] { return room.clientState() == model::BingoRoomModel::CLIENT_STATE_IN_PLAY; }, 60));
    game.guest().bingo.beans = hall.getContextValue("upsellPrice").toNumber();
    game.askForRecord(0);
    game.seconds(1);
    EXPECT_GT(game.onScreen("bingoBeansAmount"), 0);
    view::BaseView::findChildByNameR("buyButton", *hall.getControl<display::Container>("cardHolder"), 3)
        ->dispatch(EventType::Triggered);
    game.seconds(1);
    EXPECT_EQ(game.onScreen("bingoBeansAmount"), 0) << "the last beans pay for the fourth card";

    // The server pays at once, but a record requested meanwhile must not show it before the game does.
    ASSERT_TRUE(game.waitFor([&] { return room.ballsCalled().size() >= 7; }, 120));
    game.get<service::IBingoService>().bingo(1);
    game.seconds(1);
    game.askForRecord(0);
    game.seconds(1);
    EXPECT_GT(game.guest().bingo.beans, 0);
    EXPECT_EQ(game.onScreen("bingoBeansAmount"), 0);
    game.keepPicture("bingo");
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::BingoRoundResultsView>(view::Layer::POPUP); }, 300));
    game.seconds(1);
    EXPECT_EQ(game.onScreen("bingoBeansAmount"), 0);
    game.press(*game.find<view::BingoRoundResultsView>(view::Layer::POPUP), "closeButton");
    game.seconds(1);
    EXPECT_GT(game.guest().bingo.beans, 0);
    EXPECT_EQ(game.onScreen("bingoBeansAmount"), game.guest().bingo.beans);
    EXPECT_EQ(game.onScreen("chipsAmount"), game.guest().chips);
}
