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

// Requests and stories that players send each other through the social network, and the rewards in their inboxes. Sending needs a
// login at the network, and the player is asked for it; rewards don't need one.
class IViralService {
public:
    using Names = std::vector<std::string>;
    using Requests = std::vector<Ref<const dataModel::ViralRequestData>>;
    using PendingReward = dataModel::PendingReward;
    using PendingRewards = std::vector<Ref<const PendingReward>>;
    using Claim = dataModel::PendingRewardClaim;
    using Claims = std::vector<Claim>;
    virtual ~IViralService() = default;

    // The game server creates the content, then the network's own dialog sends it. The result is dispatched as
    // "viral_request_result" or "fb_request_canceled" for requests, "fb_feed_posted" or "fb_feed_canceled" for feeds.
    virtual void sendRequest(
        const dataModel::spec::ViralRequestSpec&, const Value& moreFields, const Names& to, const Names& toNames = {})
        = 0; // `to`: user ids at the network
    virtual void confirmRequestSent(const dataModel::RequestSentInfo&) = 0;
    virtual void publishFeed(const dataModel::spec::ViralFeedSpec&, int32_t appData = -1, const std::string& to = {}) = 0;
    virtual void postOpenGraph(const std::string& story, const Value& parameters, Callback<const Value&> done = {}) = 0;
    virtual void claimOpenGraphRewards() = 0; // rewards for the story whose link has opened the game

    // Requests from others to the player. "viral_requests_loaded" is dispatched when the list changes.
    virtual const Requests& requests() const = 0;
    void acceptRequest(const dataModel::ViralRequestData& request) { acceptRequests({&request}); }
    virtual void acceptRequests(const Requests&) = 0; // RequestSignal brings the results, except for keys
    virtual void dismissRequest(const std::string& requestId) = 0;
    virtual void setCheckAppRequestInterval(int seconds) = 0; // how often the network is asked for new requests; -1: never

    // PendingRewardResultSignal brings the results, except for tournament bounties of players who aren't logged in at the
    // network.
    void acceptPendingReward(const PendingReward& reward, bool isAutomatic = false)
    {
        Claim claim(reward);
        claim.isAutomatic = isAutomatic;
        acceptPendingRewardClaims({claim});
    }
    void acceptPendingRewardClaim(const PendingReward& reward, const std::string& source) // source: where the player has found it
    {
        acceptPendingRewardClaims({Claim(reward, source)});
    }
    void acceptPendingRewards(const PendingRewards& rewards)
    {
        Claims claims;
        for (const auto& reward : rewards)
            claims.emplace_back(*reward);
        acceptPendingRewardClaims(claims);
    }
    virtual void acceptPendingRewardClaims(const Claims&) = 0;
    virtual void claimTournamentBounty(const PendingReward&) = 0;
    virtual void claimTournamentBountyGiftOffer(uint32_t giftId) = 0;
    void rejectPendingReward(const PendingReward& reward) { rejectPendingRewards({&reward}); }
    virtual void rejectPendingRewards(const PendingRewards&) = 0;
};

// Uploads pictures to the content hosts, one at a time.
class IImageUpload {
public:
    using Uploaded = Callback<const std::string&>; // path of the picture at the content hosts; empty if the upload failed
    virtual ~IImageUpload() = default;
    virtual void uploadImage(const display::Bitmap&, Uploaded) = 0;
};

// Uploads a new profile picture of the player.
class IProfilePicUpload {
public:
    virtual ~IProfilePicUpload() = default;
    virtual void uploadProfilePic(const display::Bitmap&) = 0;
};

// Claims the reward of a link that the player has followed from a friend's page.
class IClaimService {
public:
    virtual ~IClaimService() = default;
    virtual void setAction(const std::string& action) = 0; // path of the server's request, "feed/..."
    virtual bool hasAction() const = 0; // until the reward has arrived
    virtual void claimWithAccessToken(const std::string& action, const std::string& accessToken) = 0;
    virtual void claimWithFBUserId(const std::string& fbUserId) = 0;
};

}
