#pragma once
#include "doors/Friends.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class CTRLimiterModel;
class ExperimentModel;
class IGameSpecs;
class LoginModel;
class PlayerModel;
}
namespace processes {
class ProcessManager;
}

namespace model {

// Decides which friends may get which requests and gifts.
class MFSModel : public Scoped, public IMFSModel {
public:
    void setAllFriends(); // call it when the player's friends were loaded

    Friends appFriends() override { return _appFriends; }
    Friends nonAppFriends() override { return _nonAppFriends; }
    Friends getFriendListForRequest(const dataModel::spec::ViralRequestSpec&) override;
    Friends invitable(Friends) override;
    Friends getSentFriendListForRequest(const dataModel::spec::ViralRequestSpec&); // who got it lately, and can't get it yet
    Friends getGiftableFriends() override;
    Friends getRequestableFriends(std::string_view request) override;
    bool canSendByKey(std::string_view gift, const dataModel::PlayerSummary&) override;
    bool canSendAnyGift(const dataModel::PlayerSummary&) override;
    bool canSendRequestToPlayer(const dataModel::PlayerSummary&, int32_t requestSpecId) override;
    double hoursSinceLastSendToPlayer(const dataModel::PlayerSummary&, int32_t requestSpecId) const override;
    double hoursSinceLastFeedPost(int32_t feedSpecId) const override;
    bool canPostFeed(const dataModel::spec::ViralFeedSpec&) const override;
    bool canBegForChips() const override;
    int32_t getHoursBetweenSends(const dataModel::spec::ViralRequestSpec&) const;
    void recordRequestSent(const dataModel::RequestSentInfo&) override;

protected:
    void postConstruct() override;

private:
    double hoursSince(Date) const; // infinity if it is unset
    bool mayGet(const dataModel::PlayerSummary&, const dataModel::spec::ViralRequestSpec&) const;
    Friends friendsFor(const dataModel::spec::ViralRequestSpec&, bool whoMayGetIt);
    const std::vector<std::string_view>& gifts();

    Friends _appFriends, _nonAppFriends;
    std::vector<std::string_view> _gifts; // the gifts that this game offers

    Inject<CTRLimiterModel> _limiter;
    Inject<ExperimentModel> _experiments;
    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<PlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
    InjectOptional<std::vector<std::string>> _games{"availableGames"};
};

}
