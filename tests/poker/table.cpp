#include "AtPokerTable.h"
#include "games/ActionModel.h"
#include "poker/PokerActions.h"
#include "poker/table/PokerDealing.h"
#include "poker/table/PokerPreActions.h"

using namespace constants::poker::PokerEnums;

TEST(PokerTable, PlaysTheFirstHandFromTheChair)
{
    AtPokerTable game;
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.watch();
    game.seconds(2);
    game.keepPicture("poker watching");
    const auto toMatch = [&] { return game.table().currentBet; };
    game.sitDown();
    game.seconds(1.5);
    const int seat = game.own()->seatNumber;
    EXPECT_EQ(game.view()->centerPhysicalSeatIndex(), seat);
    EXPECT_EQ(game.player().chips, 19'600);
    auto& cards = game.view()->seatView(seat)->cards();
    game.playOn([&] { return cards.state() == POCKETCARDS_INSTANT_DEALT_NOPEEK; }, toMatch);
    game.seconds(0.3);
    game.keepPicture("poker dealt");
    game.seconds(0.4);
    const Rect area = game.view()->seatView(seat)->betChipsMarker()->bounds(nullptr);
    (void)area;
    cards.setState(POCKETCARDS_PEEK);
    game.seconds(0.5);
    game.keepPicture("poker peek");

    game.playOn([&] { return game.view()->boardCards().size() == 3; }, toMatch);
    game.seconds(0.5);
    game.keepPicture("poker flop flies");
    game.seconds(1);
    game.keepPicture("poker flop");
    EXPECT_EQ(game.view()->boardCards(), (std::vector<std::string>{"Ks", "8d", "3c"}));
    game.playOn([&] { return game.table().state() == "DECLARE_WINNERS"; }, toMatch);
    game.keepPicture("poker river");
    auto* messages = game.view()->getControl<display::Container>("gameMessageParent");
    game.playOn([&] { return messages->numChildren() > 0; }, toMatch);
    game.seconds(0.8);
    game.keepPicture("poker winner");
    game.playOn([&] { return game.table().state() == "WAITING"; }, toMatch);
    EXPECT_EQ(game.own()->balance(), game.player().chipStack);
    EXPECT_GT(game.own()->balance(), 400) << "a pot of one's own";
    game.seconds(0.7);
    game.keepPicture("poker cleared");
    EXPECT_EQ(cards.state(), POCKETCARDS_NONE);
    EXPECT_EQ(game.view()->numPots(), 0);
}
