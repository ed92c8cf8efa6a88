#pragma once
#include "records/ViralData.h"
#include "sharing/BaseViralService.h"
#include "sharing/LinkedRequests.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
}
namespace processes {
class ProcessManager;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace service {

class IFacebookService;
class IStatsService;

// For players who are logged in with the social network. For each request or post, the game server builds the content, a dialog
// of the network shows it to the player, and the server is told the result. Waiting requests go on then.
class FacebookViralService : public BaseViralService {
public:
    FacebookViralService() { claimsGo = Next; }

    void sendRequest(
        const dataModel::spec::ViralRequestSpec&, const Value& moreFields, const Names& to, const Names& toNames = {}) override;
    void confirmRequestSent(const dataModel::RequestSentInfo&) override;
    void publishFeed(const dataModel::spec::ViralFeedSpec&, int32_t appData = -1, const std::string& to = {}) override;
    void postOpenGraph(const std::string& story, const Value& parameters, Callback<const Value&> done = {}) override;
    void claimOpenGraphRewards() override;

    const Requests& requests() const override { return _requests; }
    void acceptRequests(const Requests&) override;
    void dismissRequest(const std::string& requestId) override;
    void setCheckAppRequestInterval(int seconds) override;

protected:
    void postConstruct() override;
    void forgetPlayer() override;
    bool isBusy() const override { return BaseViralService::isBusy() || _dialogWatch.isPending(); }
    void bountyClaimed(const Value& answer) override { rewardsAccepted(answer); }
    void rewardRefused(const Value& answer) override;

private:
    // Sending
    void openDialog(void (IFacebookService::*dialog)(const Value&), const Value& content);
    void dialogEnded();
    void dialogForgotten();
    void requestSent(const Value& kindAndReceivers);
    void feedPosted(int32_t specId);

    // Requests to the player
    struct Clicks { // the requests through which the player has opened the game
        Names senders;
        int32_t fromGame = 0;
    };
    void readRequests();
    bool readRequest(const Value& pending, Clicks&); // returns false if the request is invalid or has expired
    void requestsAccepted(const Value& answer);
    void requestAccepted(const dataModel::AcceptRequestResult&);
    void remove(const std::string& requestId);

    // Stories through which the player has opened the game
    void storyArrived(const Value& story);
    void objectArrived(const Value& object);
    void storyRewarded(const Value& answer);

    Requests _requests;
    Call _dialogWatch; // pending while a dialog of the network may be open
    Call _poll, _nextReading;
    Scope _stories; // ends at logout, with all requests for rewards of stories
    bool _hasPolled = false, _hasReportedClicks = false, _hasClaimedStories = false;

    Inject<IFacebookService> _network;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _processes;
    Inject<LinkedRequests> _links;
    InjectOptional<IStatsService> _profiles;
    InjectOptional<std::string> _appNameSpace{"appNameSpace"}, _startStories{"fb_action_ids"};
    Inject<signals::RequestSignal> _accepted;
    Inject<signals::ViralServiceRequestSentSignal> _requestResult{"viral_request_result"};
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _requestsLoaded{"viral_requests_loaded"}, _networkRequests{"fb_app_requests_loaded"},
        _networkRequestSent{"fb_request_sent"}, _networkRequestCanceled{"fb_request_canceled"},
        _networkFeedPosted{"fb_feed_posted"}, _networkFeedCanceled{"fb_feed_canceled"};
};

}
