#pragma once
#include "base/Date.h"
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

// A kind of request that players send each other through their network.
struct ViralRequestSpec : BaseSpec {
    static constexpr const char *INVITE = "invite", *REQUEST_KEY = "requestKey", *SEND_KEY = "sendKey",
                                *SEND_REWARD = "sendRewardSpec"; // some request types

    std::string requestType; // what the game does with one
    std::string mfsTitle, mfsSubtitle, mfsBody, mfsSendButton, mfsFilter; // of the dialog in which friends are chosen
    std::string requestDialogTitle, requestMessage, acceptButtonText, icon, rewardType;
    int32_t hoursBetweenSends = 0; // to the same friend
    int32_t validDurationDays = 0;
    std::string giftSendLimitExperiment, experimentVariable; // who has the first waits as long as the live setting says
    bool a2u = false; // sent by the game, not by a friend
    static void describe(Describe<ViralRequestSpec>&);
};

struct FeedActionData : Record {
    std::string name, link;
    static void describe(Describe<FeedActionData>&);
};

// A kind of post about something that has happened in the game.
struct ViralFeedSpec : BaseSpec {
    std::string picture; // an asset
    std::string name, caption, description; // may be references to translations
    std::string ref, reward, senderReward;
    int32_t validDurationDays = 0, numClaimsAllowed = 0, hoursBetweenSends = 0;
    Date retired;
    std::string openGraphStoryName, openGraphObjectName; // with the first it may go out as a story
    std::vector<Ref<const FeedActionData>> actions;
    int32_t minutesBetweenShare = 5; // earlier ones are not shared explicitly
    bool pauseOnFacebook = true; // there it is a story or nothing
    bool canPost(const double* last, double now) const; // again; epoch milliseconds, none: it has never been posted
    static void describe(Describe<ViralFeedSpec>&);
};

}
