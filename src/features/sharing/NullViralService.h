#pragma once
#include "sharing/BaseViralService.h"

namespace view {
class PopupManager;
}

namespace service {

// For players without the social network. They can claim rewards; everything that needs friends offers the network's login
// instead.
class NullViralService : public BaseViralService {
public:
    void sendRequest(const dataModel::spec::ViralRequestSpec&, const Value&, const Names&, const Names&) override
    {
        offerLogin();
    }
    void confirmRequestSent(const dataModel::RequestSentInfo&) override { }
    void publishFeed(const dataModel::spec::ViralFeedSpec&, int32_t, const std::string&) override { offerLogin(); }
    void postOpenGraph(const std::string&, const Value&, Callback<const Value&>) override { offerLogin(); }
    void claimOpenGraphRewards() override { }
    const Requests& requests() const override { return _none; }
    void acceptRequests(const Requests&) override { }
    void dismissRequest(const std::string&) override { }
    void setCheckAppRequestInterval(int) override { }

private:
    void offerLogin();

    const Requests _none;
    InjectOptional<view::PopupManager> _popups;
};

}
