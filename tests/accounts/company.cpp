#include "PlayerTest.h"
#include "app/Features.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "data/Zip.h"
#include "doors/Friends.h"
#include "doors/Sharing.h"
#include "lobby/ILobbyService.h"
#include "records/PendingRewardClaim.h"

using Lines = std::vector<std::string>;

namespace {

class CompanyTest : public PlayerTest {
protected:
    CompanyTest()
    {
        features::installFriends(kernel);
        features::installSharing(kernel);
        features::installLobby(kernel);
        get<model::LoginModel>().userId = "1";
        server->answerWith([this](const net::WireRequest& request) {
            for (const auto& [path, answer] : answers) {
                if (request.address.target.find(path) != std::string::npos)
                    return says(answer, 0.1);
            }
            return says("null", 0.1);
        });
    }
    std::vector<std::pair<std::string, const char*>> answers;
    std::vector<std::string> paths() const
    {
        std::vector<std::string> paths;
        for (const std::string& line : asked())
            paths.push_back(line.substr(1, line.find_first_of("? ", 1) - 1));
        return paths;
    }
};

}

TEST_F(CompanyTest, FriendsComeFromTheServerOrThroughIt)
{
    answers = {{"friends/set", R"({"offlineFriends": [{"userId": "7", "firstName": "Ines"}], "serverTime": 1})"}};
    auto& friends = get<service::IFriendService>();
    auto& player = get<model::ZAZSlotsPlayerModel>();
    friends.getFriends();
    friends.getConcurrents(); // waits for the request before
    kernel.seconds(1);
    EXPECT_EQ(paths(), (Lines{"common/getFriends", "common/social/getFolks"}));

    const double clock = kernel.time.epochMilliseconds();
    get<processes::ProcessManager>().setServerTime({clock});
    const Value network = json::read(R"([{"id": "99", "name": "Ines", "installed": true}])");
    friends.setFriends(network);
    kernel.seconds(1);
    EXPECT_NEAR(get<processes::ProcessManager>().serverNow().milliseconds, clock, 2000) << "the friends' time is an old one";
    EXPECT_EQ(json::read(zip::inflate(server->requests().back().body).text()), network);
    ASSERT_EQ(player.friends().size(), 1u);
    EXPECT_EQ(player.friends()[0]->status, dataModel::PlayerSummary::OFFLINE);

    friends.getConcurrents();
    kernel.seconds(31);
    friends.getConcurrents();
    kernel.seconds(1);
    EXPECT_EQ(std::ranges::count(paths(), "common/social/getFolks"), 2) << "once in thirty seconds";

    answers = {{"common/getFriends", R"({"serverTime": 4000000000000})"}};
    friends.getFriends();
    kernel.seconds(1);
    EXPECT_EQ(get<processes::ProcessManager>().serverTime(), Date{4e12}) << "a late clock is set by the friends' list, too";
}

TEST_F(CompanyTest, LobbiesBuyAndWaitInTurn)
{
    answers
        = {{"getSlotsTournamentTheme", R"({"status": "OK", "specId": 3, "buyIn": 50, "startingChips": 900, "nextSpecId": 4})"},
            {"bj/getTournamentTheme", R"({"status": "FAIL", "specId": 8})"},
            {"buyThemeUnlock", R"({"status": "OK", "zolts": 5, "unlockedSpecs": [3], "unlockedThemes": [1, 2]})"}};
    auto& lobby = get<service::ILobbyService>();
    auto& player = get<model::ZAZSlotsPlayerModel>();
    count("UpdatedTournamentThemeSignal"), count("RefreshLobbyData");
    player.currentSlotsTournamentTheme = nullptr; // a player record may do this
    lobby.unlockTheme(2);
    lobby.getCurrentSlotsTournamentTheme();
    lobby.getCurrentBJTournamentTheme();
    kernel.seconds(1);
    EXPECT_EQ(paths(), (Lines{"common/buyThemeUnlock", "slots/getSlotsTournamentTheme", "bj/getTournamentTheme"}));
    EXPECT_EQ(count("UpdatedTournamentThemeSignal"), 2) << "lobbies go on in any case";
    EXPECT_EQ(player.currentSlotsTournamentTheme->nextSpecId, 4u);
    EXPECT_EQ(player.currentBJTournamentTheme->specId, 0u);
    EXPECT_EQ(player.zolts, 5);
    EXPECT_EQ(player.unlockedThemes, (std::vector<int32_t>{1, 2}));
    EXPECT_EQ(count("RefreshLobbyData"), 1);

    answers = {{"buyThemeUnlock", R"({"status": "FAIL", "message": "too dear", "zolts": 0})"}};
    lobby.unlockTheme(3);
    kernel.seconds(1);
    EXPECT_EQ(player.zolts, 5);
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_TRUE(popups[0]->closeButton);
}

TEST_F(CompanyTest, GuestsTakeTheirRewards)
{
    answers = {{"acceptReward", R"([{"result": "FAIL"}, {"result": "SUCCESS", "grants": {"CHIPS": 5}}])"}};
    Scope scope;
    Lines results;
    get<signals::PendingRewardResultSignal>().add(
        scope.bind([&](const dataModel::AcceptPendingRewardResult& result) { results.push_back(result.result); }));
    auto reward = make<dataModel::AdminPendingReward>();
    reward->created = {1.5e12};
    get<service::IViralService>().acceptPendingReward(*reward);
    kernel.seconds(1);
    EXPECT_EQ(results, (Lines{"FAIL", "SUCCESS"}));
    EXPECT_EQ(std::ranges::count(paths(), "common/playerData"), 1);
}
