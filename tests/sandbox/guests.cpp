#include "GuestBook.h"
#include "support/game/TestGame.h"
#include <fstream>

// Accounts outlive the house, and what only their owners know stays with them.
TEST(GuestBook, LetsGuestsComeBack)
{
    TestGame game;
    const std::string book = game.home.path + "/house/guests.json";
    house::GuestBook::read(game.casino(), book); // there is none yet
    const Value token = game.ask("user/requestcreate");
    const Value account = game.ask("user/create",
        {{"createToken", token.toText()}, {"name", "Marina"}, {"email", "marina@example.com"}, {"password", "lighthouse"}});
    auto logIn = [&](const char* password) {
        return game.ask("user/login", {{"email", "marina@example.com"}, {"kesPw", password}})["status"].toText();
    };
    ASSERT_EQ(logIn("lighthouse"), "OK");
    house::Guest& marina = *game.casino().guest(account["kesId"].toText());
    marina.add("MapTicketSpec", 1, 4);
    marina.unlockedThemes = {4101, 4102};
    marina.feedsSent[7] = 1e12;
    marina.slots.toured[4101] = 3;
    marina.slots.freeSpins[4101] = {.spins = 4, .stake = {.lines = 20, .lineBet = 5}, .lines = 20, .winnings = 750};
    marina.spending.add(9.99, game.casino().now());
    game.casino().creditedPurchases = {"paid once"};
    game.casino().pictures["profile/1.jpg"] = Bytes(std::string("\xFF\xD8"));
    const Value before = marina.record();
    house::GuestBook::write(game.casino(), book);

    std::ifstream file(book);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    EXPECT_NE(text.find("Marina"), text.npos);
    EXPECT_EQ(text.find("lighthouse"), text.npos);

    game.reopenHouse();
    house::GuestBook::read(game.casino(), book);
    ASSERT_TRUE(game.casino().guest(account["kesId"].toText()));
    EXPECT_EQ(game.casino().guest(account["kesId"].toText())->record(), before);
    EXPECT_EQ(game.casino().guest(account["kesId"].toText())->slots.toured.at(4101), 3u);
    const house::Guest& back = *game.casino().guest(account["kesId"].toText());
    EXPECT_EQ(back.slots.freeSpins.at(4101).spins, 4);
    EXPECT_EQ(back.slots.freeSpins.at(4101).stake.total(), 100);
    EXPECT_EQ(back.spending.today(game.casino().now()), 9.99);
    EXPECT_TRUE(game.casino().creditedPurchases.contains("paid once")) << "and not once more";
    EXPECT_EQ(game.casino().pictures.at("profile/1.jpg").size(), 2u);
    EXPECT_NE(logIn("darkness"), "OK");
    EXPECT_EQ(logIn("lighthouse"), "OK");
}
