#include "PlayerTest.h"
#include "accounts/User.h"
#include "core/ObjectWriter.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "records/LevelSpec.h"

using namespace dataModel;

namespace {

class RecordTest : public PlayerTest {
protected:
    template <class T> Ref<T> read(const char* json)
    {
        return util::Serialization(util::Serialization::Lenient).fromObject<T>(json::read(json));
    }
};

}

TEST_F(RecordTest, PlayersHaveNames)
{
    const struct {
        const char *json, *firstName, *abbreviated, *suit;
        bool isBot;
    } players[] = {
        {R"({"userId": "7", "firstName": "GUEST_77", "lastName": "X", "network": "KESTRIMO_GAMES"})", "Guest", "Guest", "",
            false},
        {R"({"userId": "7", "firstName": "GUEST_77", "network": "FACEBOOK"})", "GUEST_77", "GUEST_77", "", false},
        {R"({"userId": "42", "firstName": "Max", "lastName": "Power", "houseSuit": "CLUBS"})", "Max", "Max P.", "CLUBS", false},
        {R"({"userId": "-7", "firstName": "Max", "lastName": "Power", "houseSuit": "CLUBS"})", "Max", "Max P", "SPADES", true},
        {R"({"userId": "-8", "firstName": "Max", "lastName": ""})", "Max", "Max", "HEARTS", true},
        {R"({"userId": "-x", "firstName": "Zoë", "lastName": "Ørn"})", "Zoë", "Zoë Ø", "", true},
        {R"({})", "", "", "", false},
    };
    for (const auto& each : players) {
        const auto player = read<PlayerIdentity>(each.json);
        EXPECT_EQ(player->firstName(), each.firstName) << each.json;
        EXPECT_EQ(player->abbreviatedName(), each.abbreviated) << each.json;
        EXPECT_EQ(player->getHouseSuit(), each.suit) << each.json;
        EXPECT_EQ(player->isBot(), each.isBot) << each.json;
    }
    auto summary = read<PlayerSummary>(
        R"({"userId": "9", "firstName": "Ada", "status": "online", "lastLogin": 3600000, "profileCustomFields": {"LOCATION": ""}})");
    summary->computeHoursSinceLogin(3600000 * 2.5);
    EXPECT_EQ(summary->hoursSinceLogin, 1);
    EXPECT_EQ(summary->locationText(), "");
    const auto copy = summary->clone();
    EXPECT_EQ(copy->toString(), "Ada:9");
    EXPECT_EQ(copy->hoursSinceLogin, 0);
    copy->lastLogin = {};
    copy->computeHoursSinceLogin(0);
    EXPECT_EQ(copy->hoursSinceLogin, 999);
    EXPECT_EQ(PlayerIdentity::getGravatarImage("https://avatar.example/", " Me@X.org "),
        "https://avatar.example/" + hash::md5("me@x.org") + "?s=200&d=identicon");
}

TEST_F(RecordTest, LoginsSayFromWhere)
{
    const struct {
        const char *json, *os, *resolution, *version, *network;
    } logins[] = {
        {R"({"flashInfo": "OS=iPhone%20OS%209.3.2%20iPhone8%2C1&R=1334x750&DP=326&V=IOS%2020", "appId": "SLOTS:WEB:2"})",
            "iOS 9.3.2 - iPhone 6s", "1334x750 326 DPI", "IOS 20", "WEB:2"},
        {R"({"flashInfo": "OS=iPhone+OS+9+iPhone99,1", "appId": "SLOTS"})", "iPhone OS 9 iPhone99,1", "  DPI", "", "FACEBOOK"},
        {R"({"flashInfo": "OS=Android%2013%&V"})", "Android 13%", "  DPI", "", "FACEBOOK"},
        {R"({})", "", "", "", "FACEBOOK"},
    };
    for (const auto& each : logins) {
        const auto login = read<Login>(each.json);
        EXPECT_EQ(login->os(), each.os) << each.json;
        EXPECT_EQ(login->resolution(), each.resolution) << each.json;
        EXPECT_EQ(login->version(), each.version) << each.json;
        EXPECT_EQ(login->network(), each.network) << each.json;
    }
}

TEST_F(RecordTest, LevelsHaveTheirPlaces)
{
    const auto levels = read<spec::LevelSpec>(R"({"xpToNextLevel": [7, 100, 200]})");
    EXPECT_EQ(levels->absXpToLevel(), (std::vector<uint32_t>{0, 100, 300}));
    const struct {
        int32_t level;
        uint32_t floor, next;
    } places[] = {{0, 0, UINT32_MAX}, {1, 0, 100}, {2, 100, 300}, {3, 300, UINT32_MAX}, {4, 0, UINT32_MAX}};
    for (const auto& each : places) {
        EXPECT_EQ(levels->getLevelXpFloor(each.level), each.floor) << each.level;
        EXPECT_EQ(levels->getXpToNextLevel(each.level), each.next) << each.level;
    }
    const std::pair<uint32_t, int32_t> experience[] = {{0, 1}, {99, 1}, {100, 2}, {299, 2}, {UINT32_MAX, 3}};
    for (auto [xp, level] : experience)
        EXPECT_EQ(levels->getLevelByXp(xp), level) << xp;
    EXPECT_EQ(make<spec::LevelSpec>()->getLevelByXp(5), 0);
}

TEST_F(RecordTest, InventoriesCount)
{
    Inventory things;
    things.addSpec("LevelSpec", 1, 1);
    things.removeSpec("LevelSpec", 1, 2);
    EXPECT_EQ(things.count("LevelSpec", 1), 1);
    things.removeSpec("LevelSpec", 1);
    EXPECT_FALSE(things.has("LevelSpec", 1));
    things.addSpec("LevelSpec", 2, -1);
    EXPECT_EQ(things.count("LevelSpec", 2), -1);
    things.removeAll("LevelSpec", 2);
    EXPECT_EQ(things.jsonValue(), json::read(R"({"LevelSpec": {"1": 0}})"));
}

TEST_F(RecordTest, RewardsGoBackUnderTheirNames)
{
    auto reward = make<AdminPendingReward>();
    reward->created = {5};
    reward->title = "Sorry";
    const Value plain = util::toObject(reward);
    EXPECT_EQ(plain["_type"], "com.vuviruzuvoruz.common.AdminPendingReward");
    EXPECT_EQ(plain["created"], 5);

    const auto grant = read<GrantableGeneric>(R"({"_type": "com.vuviruzuvoruz.slots.ZoltsGrant", "amount": 5})");
    EXPECT_EQ(grant->grantType(), GrantableGeneric::GET_ZOLTS_GIFT);
    EXPECT_EQ(grant->quantity, 1);
}

TEST_F(RecordTest, UsersAreReadOnce)
{
    const auto users = User::createList(json::read(R"([{"user": {"id": "1", "roles": ["ADMIN"], "fullName": "A",
        "products": {"POKER": {"kesId": "2"}, "SLOTS": {"kesId": "1"}}, "lastLogin": {"time": 5, "appId": "SLOTS:WEB"}}},
        {"id": "2"}, {"id": "1"}])"));
    ASSERT_EQ(users.size(), 2u);
    EXPECT_TRUE(users[0]->hasRole(User::ADMIN));
    EXPECT_EQ(users[0]->product(), "SLOTS");
    EXPECT_EQ(users[0]->lastNetwork(), "WEB");
    EXPECT_EQ(users[0]->lastLoginDate().milliseconds, 5);
    EXPECT_FALSE(users[1]->hasRole(User::ADMIN));
    EXPECT_EQ(users[1]->product(), "");
}
