#include "AtPokerTable.h"

TEST(PokerTable, PlaysTheFirstHandFromTheChair)
{
    AtPokerTable game;
    game.casino().plan().wish("hand", "Ah Kd | Ks 8d 3c 6h 2s | 7c 2d, Qc 8c, Js 9d");
    game.watch();
    game.seconds(2);
    game.keepPicture("poker watching");
    game.get<model::PokerLobbyModel>().sitAtTable({.specId = 301, .gameId = int64_t(game.table().id)});
    game.player().fundAmount = 400;
    ASSERT_TRUE(game.waitFor([&] { return game.own() && game.own()->balance() == 400; }, 20));
    game.seconds(2);
    game.keepPicture("poker seated");
    game.playOn([&] { return game.table().state() == "NORMAL_BETTING_ROUND"; }, [&] { return game.table().currentBet; });
    game.seconds(1.4);
    game.keepPicture("poker dealt");
    game.view()->seatView(game.own()->seatNumber)->cards().setState(constants::poker::PokerEnums::POCKETCARDS_PEEK);
    game.seconds(0.5);
    game.keepPicture("poker peek");
    game.playOn([&] { return game.view()->boardCards().size() == 3; }, [&] { return game.table().currentBet; });
    game.seconds(0.6);
    game.keepPicture("poker flop flies");
    game.seconds(1);
    game.keepPicture("poker flop");
    game.playOn([&] { return game.table().state() == "DECLARE_WINNERS"; }, [&] { return game.table().currentBet; });
    game.keepPicture("poker river");
    game.playOn([&] { return game.view()->getControl<display::Container>("gameMessageParent")->numChildren() > 0; }, [&] { return game.table().currentBet; });
    game.seconds(0.8);
    game.keepPicture("poker winner");
}
