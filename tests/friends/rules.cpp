#include "AmongFriends.h"
#include "core/ProcessManager.h"
#include "friends/MFSModel.h"
#include "records/IGameSpecs.h"
#include "records/ViralData.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/ExperimentModel.h"
#include "server/StartupData.h"

using dataModel::spec::ViralRequestSpec;
using namespace util::ViralUtil;

namespace {

constexpr double hour = 3'600'000; // milliseconds

std::string names(const model::IMFSModel::Friends& friends)
{
    std::string names;
    for (const auto& each : friends)
        names += each->firstName() + " ";
    return names;
}

}

// How often a friend can get the same request.
TEST(FriendRules, EachKindOfRequestHasItsOwnTime)
{
    AmongFriends game;
    auto& selector = game.get<model::MFSModel>();
    auto& marlow = game.person("700101");
    const double now = game.get<processes::ProcessManager>().serverNow().milliseconds;
    auto kind = make<ViralRequestSpec>();
    kind->id = 77;
    kind->hoursBetweenSends = 24;
    kind->mfsFilter = "mfs_app_friends";
    kind->experimentVariable = "giftLimit"; // players of an experiment can send it only once
    const_cast<dataModel::StartupData&>(*game.get<model::IGameSpecs>().startupData()).liveConfigData
        = Value::map({{"giftLimit", -1}});
    game.get<model::ExperimentModel>().setTags({"exp.gift_limit.on"});
    auto post = make<dataModel::spec::ViralFeedSpec>();
    post->id = 78;
    post->hoursBetweenSends = 24;
    EXPECT_TRUE(selector.canPostFeed(*post));
    const struct {
        double hours;
        const char* experiment;
        bool mayGet;
    } cases[] = {{23.9, "", false}, {24, "", true}, {24, "exp.gift_limit.off", true}, {24, "exp.gift_limit.on", false},
        {1e6, "exp.gift_limit.on", false}};
    for (const auto& [hours, experiment, mayGet] : cases) {
        marlow.viralsSent[kind->id] = {now - hours * hour};
        kind->giftSendLimitExperiment = experiment;
        EXPECT_EQ(selector.getFriendListForRequest(*kind).size(), mayGet ? 8u : 7u) << hours << experiment;
        EXPECT_EQ(names(selector.getSentFriendListForRequest(*kind)), mayGet ? "" : "Marlow ") << hours << experiment;
        game.player().feedsSent[post->id] = now - hours * hour;
        EXPECT_EQ(selector.canPostFeed(*post), hours >= 24) << hours;
    }
    marlow.viralsSent = {};

    // Gifts can be sent to friends who play, those with the latest login first.
    EXPECT_EQ(selector.getGiftableFriends().size(), 8u);
    EXPECT_FALSE(selector.canSendByKey(BLACKJACK_HAND_GIFT, marlow));
    EXPECT_FALSE(selector.canSendByKey("a horse", marlow));
    for (const char* gift : {CHIP_GIFT, DRINK_GIFT, SOCIAL_SPIN_GIFT, TOURNAMENT_ENTRY_GIFT, REQUEST_CHIPS, REQUEST_MAP_TICKET}) {
        EXPECT_TRUE(selector.canSendByKey(gift, marlow)) << gift;
        marlow.viralsSent[requestIdOf(gift)] = {now};
        EXPECT_FALSE(selector.canSendByKey(gift, marlow)) << gift;
    }
    EXPECT_EQ(selector.getGiftableFriends().size(), 7u) << "Marlow has had everything";
    EXPECT_FALSE(selector.canSendAnyGift(marlow));

    // Friends who haven't played for half a year aren't listed.
    game.person("700102").hoursSinceLogin = 4320;
    game.person("700103").hoursSinceLogin = 4321;
    selector.setAllFriends();
    const std::string players = names(selector.appFriends());
    EXPECT_NE(players.find("Ines"), std::string::npos);
    EXPECT_EQ(players.find("Tobias"), std::string::npos);
    EXPECT_EQ(selector.nonAppFriends().size(), 4u);
}

// The network accepts fifty people in a request. Friends who don't play yet get an invitation instead.
TEST(FriendRules, CrowdsAreWrittenToInParts)
{
    AmongFriends game;
    const struct {
        int people, invited, invitation;
        const char* batches;
    } cases[] = {{120, 30, 1, "2:50 1:30 2:40 "}, {120, 30, 0, "2:50 2:50 2:20 "}, {50, 0, 1, "2:50 "}, {0, 0, 1, ""}};
    for (const auto& each : cases) {
        model::IMFSModel::Friends crowd;
        for (int i = 0; i < each.people; ++i) {
            auto& person = *crowd.emplace_back(make<dataModel::PlayerSummary>());
            person.networkUserId = std::to_string(800000 + i);
            person.status = i < each.invited ? person.INVITE : person.OFFLINE;
        }
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = CHIP_GIFT_REQUEST_ID;
        request->inviteSpecId = each.invitation;
        const size_t before = game.casino().visits().size();
        game.get<signals::SendRequestSignal>().dispatch(*request, crowd);
        game.seconds(5);
        std::string batches;
        for (size_t i = before; i < game.casino().visits().size(); ++i) {
            const auto& visit = game.casino().visits()[i];
            if (visit.path != "common/requestSent")
                continue;
            int receivers = 0;
            for (size_t at = 0; (at = visit.fields.find("800", at)) != std::string::npos; ++at)
                ++receivers;
            batches += std::string(visit.fields.find("requestSpecId=1") == std::string::npos ? "2:" : "1:")
                + std::to_string(receivers) + " ";
        }
        EXPECT_EQ(batches, each.batches) << each.people;
    }
}
