#pragma once
#include "base/Callback.h"
#include "base/Value.h"
#include "display/Forward.h"
#include "records/PendingRewardClaim.h"

namespace dataModel {
struct RequestSentInfo;
struct ViralRequestData;
}
namespace dataModel::spec {
struct ViralFeedSpec;
struct ViralRequestSpec;
}

namespace service {

// What players send each other through their network, and the rewards that wait for them. Without a network the player is asked
// to log in there; rewards are for everybody.
class IViralService {
public:
    using Names = std::vector<std::string>;
    using Requests = std::vector<Ref<const dataModel::ViralRequestData>>;
    using PendingReward = dataModel::PendingReward;
    using PendingRewards = std::vector<Ref<const PendingReward>>;
    using Claim = dataModel::PendingRewardClaim;
    using Claims = std::vector<Claim>;
    virtual ~IViralService() = default;

    // The game server builds what the network's dialogs send. Requests end in "viral_request_result", feeds in "fb_feed_posted"
    // or "fb_feed_canceled".
    virtual void sendRequest(
        const dataModel::spec::ViralRequestSpec&, const Value& moreFields, const Names& to, const Names& toNames = {})
        = 0; // ids at the network
    virtual void confirmRequestSent(const dataModel::RequestSentInfo&) = 0;
    virtual void publishFeed(const dataModel::spec::ViralFeedSpec&, int32_t appData = -1, const std::string& to = {}) = 0;
    virtual void postOpenGraph(const std::string& story, const Value& parameters, Callback<const Value&> done = {}) = 0;
    virtual void claimOpenGraphRewards() = 0; // of the stories by which the player has come

    // Requests to the player. Changes are told by "viral_requests_loaded".
    virtual const Requests& requests() const = 0;
    void acceptRequest(const dataModel::ViralRequestData& request) { acceptRequests({&request}); }
    virtual void acceptRequests(const Requests&) = 0; // end in RequestSignal
    virtual void dismissRequest(const std::string& requestId) = 0;
    virtual void setCheckAppRequestInterval(int seconds) = 0; // -1: not any more

    // All end in PendingRewardResultSignal, but for bounties of players without the network.
    void acceptPendingReward(const PendingReward& reward) { acceptPendingRewardClaims({Claim(reward)}); }
    virtual void acceptPendingRewardClaims(const Claims&) = 0;
    virtual void claimTournamentBounty(const PendingReward&) = 0;
    virtual void claimTournamentBountyGiftOffer(uint32_t giftId) = 0;
    virtual void rejectPendingRewards(const PendingRewards&) = 0;
};

// Puts pictures where others can see them, one at a time.
class IImageUpload {
public:
    using Uploaded = Callback<const std::string&>; // the picture's path at the content hosts; empty when it failed
    virtual ~IImageUpload() = default;
    virtual void uploadImage(const display::Bitmap&, Uploaded) = 0;
};

// Makes a picture the player's own.
class IProfilePicUpload {
public:
    virtual ~IProfilePicUpload() = default;
    virtual void uploadProfilePic(const display::Bitmap&) = 0;
};

// Rewards that a link from a friend's page promises.
class IClaimService {
public:
    virtual ~IClaimService() = default;
    virtual void setAction(const std::string& action) = 0; // "feed/..." of the game server
    virtual void claimWithAccessToken(const std::string& action, const std::string& accessToken) = 0;
    virtual void claimWithFBUserId(const std::string& fbUserId) = 0;
};

}
