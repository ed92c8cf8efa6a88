#pragma once
#include "server/LoginModel.h"
#include "sharing/FacebookViralService.h"
#include "sharing/NullViralService.h"

namespace service {

// Forwards every call to the service for the player's current login.
class ViralServiceSelector : public Object, public IViralService {
public:
    void sendRequest(
        const dataModel::spec::ViralRequestSpec& kind, const Value& more, const Names& to, const Names& names) override
    {
        current().sendRequest(kind, more, to, names);
    }
    void confirmRequestSent(const dataModel::RequestSentInfo& info) override { current().confirmRequestSent(info); }
    void publishFeed(const dataModel::spec::ViralFeedSpec& kind, int32_t appData, const std::string& to) override
    {
        current().publishFeed(kind, appData, to);
    }
    void postOpenGraph(const std::string& story, const Value& parameters, Callback<const Value&> done) override
    {
        current().postOpenGraph(story, parameters, std::move(done));
    }
    void claimOpenGraphRewards() override { current().claimOpenGraphRewards(); }

    const Requests& requests() const override { return current().requests(); }
    void acceptRequests(const Requests& requests) override { current().acceptRequests(requests); }
    void dismissRequest(const std::string& requestId) override { current().dismissRequest(requestId); }
    void setCheckAppRequestInterval(int seconds) override { current().setCheckAppRequestInterval(seconds); }

    void acceptPendingRewardClaims(const Claims& claims) override { current().acceptPendingRewardClaims(claims); }
    void claimTournamentBounty(const PendingReward& reward) override { current().claimTournamentBounty(reward); }
    void claimTournamentBountyGiftOffer(uint32_t giftId) override { current().claimTournamentBountyGiftOffer(giftId); }
    void rejectPendingRewards(const PendingRewards& rewards) override { current().rejectPendingRewards(rewards); }

private:
    IViralService& current() const
    {
        if (_login->snSupportsFriends())
            return *_withNetwork;
        return *_withoutNetwork;
    }

    Inject<model::LoginModel> _login;
    Inject<FacebookViralService> _withNetwork;
    Inject<NullViralService> _withoutNetwork;
};

}
