#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

// A kind of request between players through the social network.
struct ViralRequestSpec : BaseSpec {
    // Values of requestType
    static constexpr const char *INVITE = "invite", *INVITE_FOR_KEY = "inviteForKey", *INVITE_REWARD = "inviteReward",
                                *POKE_LAPSED_PLAYER = "pokeLapsedPlayer", *D1_POKE_REWARD = "d1PokeReward",
                                *SEND_FREE_CHIPS = "sendFreeChips", *SEND_FREE_CHIPS_EXCEEDED = "sendFreeChipsExceeded",
                                *SEND_FREE_CHIPS_FOR_BUY = "sendFreeChipsForBuy", *GIFT_BACK = "giftBack",
                                *REQUEST_KEY = "requestKey", *SEND_KEY = "sendKey", *REQUEST_REWARD = "requestReward",
                                *SEND_REWARD = "sendRewardSpec", *QUEST_REWARD = "questReward";

    std::string requestType; // how the game handles such a request
    std::string mfsTitle, mfsSubtitle, mfsBody, mfsSendButton, mfsFilter; // texts of the dialog in which friends are chosen
    std::string requestDialogTitle, requestMessage, acceptButtonText, icon, rewardType;
    int32_t hoursBetweenSends = 0; // minimum time between two requests to the same friend
    int32_t validDurationDays = 0;
    // Players in the first experiment wait as long as the live setting named by the second.
    std::string giftSendLimitExperiment, experimentVariable;
    bool a2u = false; // "application to user": sent by the game, not by a friend
    static void describe(Describe<ViralRequestSpec>&);
};

struct FeedActionData : Record {
    std::string name, link;
    static void describe(Describe<FeedActionData>&);
};

// A kind of post about an event in the game.
struct ViralFeedSpec : BaseSpec {
    std::string picture; // asset path
    std::string name, caption, description; // plain texts or translation keys
    std::string ref, reward, senderReward;
    int32_t validDurationDays = 0, numClaimsAllowed = 0, hoursBetweenSends = 0;
    Date retired;
    std::string openGraphStoryName, openGraphObjectName; // if the first is set, it can be sent as a story
    std::vector<Ref<const FeedActionData>> actions;
    int32_t minutesBetweenShare = 5; // a story without a message that follows sooner doesn't count as shared on purpose
    bool pauseOnFacebook = true; // players who are logged in at the network only get stories, no plain posts
    static void describe(Describe<ViralFeedSpec>&);
};

// Posts whose content the server changes often. They have their own ids.
struct ViralDynamicFeedSpec : ViralFeedSpec {
    static void describe(Describe<ViralDynamicFeedSpec>&);
};

// An e-mail that invites to a test of the game.
struct BetaInviteSpec : BaseSpec {
    std::string name, subject, body;
    Dictionary<std::string, std::string> params;
    std::vector<std::string> tags;
    static void describe(Describe<BetaInviteSpec>&);
};

}
