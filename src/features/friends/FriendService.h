#pragma once
#include "doors/Friends.h"
#include "player/BasePlayerService.h"
#include "records/Response.h"

namespace model {
class ExperimentModel;
class MFSModel;
}
namespace processes {
class ProcessManager;
}

namespace service {

class IFacebookService;

// Requests are queued, so that none of them cancels another.
class FriendService : public BasePlayerService, public IFriendService {
public:
    FriendService() { queuesRequests = true; }

    void getFriends() override;
    void setFriends(const Value& networkFriends) override;
    void getOnlineFriends() override;
    void getConcurrents() override;
    void getMapPopulation(int32_t mapSpecId, int32_t playersPerPoint = 3, int32_t pointsPerSpec = 3,
        double percentageOccupied = 0.5, double mapTicketSpecId = 1) override;
    bool isProcessing() const override { return BaseService::isProcessing(); }
    void disable() override { halt = true; }
    void enable() override { halt = false; }

    void sendInGameFriendInvite(uint32_t kesId) override;
    void blockInGameFriendInvites(uint32_t kesId) override;

private:
    bool hasData(const Value& answer);
    void friendsArrived(const Value& answer);
    void onlineFriendsArrived(const Value& answer);
    void concurrentsArrived(const Value& answer);
    void populationArrived(const Value& answer);
    void reportVerbosely(const std::string& message, const Value& details = {});

    bool _asksNetwork = false; // load the friends from the social network if the server has no data

    Inject<model::ExperimentModel> _experiments;
    Inject<model::MFSModel> _selector;
    Inject<processes::ProcessManager> _processes;
    Inject<IFacebookService> _network;
    Inject<BaseSignal> _populationUpdated{"MapPopulationUpdatedSignal"};
};

}
