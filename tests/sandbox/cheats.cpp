#include "GuestBook.h"
#include "data/Json.h"
#include "support/game/TestGame.h"

// Whoever changes his client gains nothing by it, and harms nobody.
namespace {

class Cheats : public testing::Test {
protected:
    Cheats() { game.ask("user/login", {{"authToken", "person-700100"}, {"facebookId", "700100"}}); }

    TestGame game;
};

}

TEST_F(Cheats, HarmNobody)
{
    const std::string victim = game.casino().open().id, session = game.session;
    constexpr size_t manyBytes = 1'000'000, fewBytes = 200'000;

    std::string deep = "1"; // can be read, but not be written within other values
    for (int depth = 0; depth < 253; ++depth)
        deep = R"({"a":)" + deep + "}";
    game.ask("common/saveSettings", {{"settings", deep}});
    game.ask("common/appLink", {{"appLink", R"({"target_url": "x", "more": )" + deep + "}"}});
    EXPECT_EQ(game.takeFaults().size(), 1u);
    EXPECT_NO_THROW(house::GuestBook::text(game.casino())) << "nobody's account could be stored";

    for (int line = 0; line < 200; ++line)
        game.ask("common/social/directMessage", {{"kesId", victim}, {"message", std::string(2000, 'x')}});
    EXPECT_LT(json::write(game.casino().guest(victim)->takeEvents()).size(), fewBytes) << "his client has to read all that";

    const Value token = game.ask("user/requestcreate");
    const Value account = game.ask("user/create", {{"createToken", token.toText()}, {"name", std::string(manyBytes, 'x')}});
    EXPECT_LT(game.casino().guest(account["kesId"].text())->name.size(), fewBytes);
    EXPECT_LT(game.casino().visits().back().fields.size(), fewBytes);
}
