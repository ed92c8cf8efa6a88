#include "Guest.h"
#include "support/game/TestGame.h"

TEST(BingoHall, TakesWhatIsUsedAndPaysWhatIsWon)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    const std::string hall = game.ask("bingo/match", {{"specId", "2201"}})["game"]["id"].toText();
    game.ask("bingo/buycards", {{"gameId", hall}, {"count", "6"}});
    game.casino().plan().read(Value::map({{"start", true}, {"bingo", 4}}));
    const auto waitFor = [&](const std::function<bool(const Value& round)>& isThere) {
        for (int second = 0; second < 300; ++second) {
            if (isThere(game.ask("bingo/get", {{"gameId", hall}, {"rev", "0"}})["game"]))
                return true;
            game.step(1);
        }
        return false;
    };
    const auto numPowerups = [&] {
        return guest.count("DaubDynamite", 9003) + guest.count("HoneyPotSquare", 9007) + guest.count("CollectionSquare", 9008);
    };
    ASSERT_TRUE(waitFor([](const Value& round) { return round["ballsCalled"].size() == 10; }));
    const int owned = numPowerups();
    game.ask("bingo/catchup", {{"gameId", hall}}); // fills the meter
    game.ask("bingo/powerup", {{"gameId", hall}});
    EXPECT_EQ(numPowerups(), owned - 1);

    // The line isn't claimed yet. Whoever leaves needs no luck to get what it wins, even in the last seconds.
    ASSERT_TRUE(waitFor([](const Value& round) { return round["state"] == "END_OF_CALLS"; }));
    const double before = guest.bingo.beans;
    game.step(5); // the way home takes longer than the round
    game.ask("bingo/lobby");
    EXPECT_GT(guest.bingo.beans, before);

    // The last chips go at the reels.
    const std::string next = game.ask("bingo/match", {{"specId", "2201"}})["game"]["id"].toText();
    guest.chips = 100;
    game.casino().plan().wish("reels", 0);
    game.ask("bingo/minigame", {{"gameId", next}, {"specId", "2201"}});
    EXPECT_EQ(guest.chips, 0);
    EXPECT_FALSE(guest.help.hasChips) << "the guest may have cards in play";
    game.ask("bingo/lobby");
    EXPECT_TRUE(guest.help.hasChips);
}

TEST(BingoHall, NeighboursAnswerInTheLanguageOfTheGuest)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    for (const auto& [locale, answer] : {std::pair{"en_US", "en_luck"}, {"de_DE", "de_luck"}}) {
        game.ask("common/setlocale", {{"locale", locale}});
        const Value hall = game.ask("bingo/match", {{"specId", "2201"}})["game"];
        std::string dry; // a neighbour whose character has a single answer to each line
        for (const auto& [id, player] : hall["players"].entries()) {
            if (player["userId"].toInt32() % 4 == 2)
                dry = player["firstName"].toText();
        }
        game.ask("bingo/chat", {{"gameId", hall["id"].toText()}, {"message", "Good luck, " + dry}});
        game.step(10);
        const Value said = game.ask("bingo/get", {{"gameId", hall["id"].toText()}, {"rev", "1000"}})["game"]["events"];
        EXPECT_EQ(said[said.size() - 1]["message"], packedShelf().spec("ChattyPersonality", 3)["chat"][answer][0]) << dry;
    }
}
