#pragma once
#include "base/Value.h"
#include "wiring/Signal.h"

namespace service {

// Keeps the player's friends in step with the game server, and knows who else is there.
class IFriendService {
public:
    virtual ~IFriendService() = default;
    virtual void getFriends(BaseSignal* noData) = 0; // tells the signal when the server has none yet
    virtual void setFriends(const Value& networkFriends, BaseSignal* noData = nullptr) = 0; // as the social network lists them
    virtual void getOnlineFriends() = 0; // not while another request is under way
    virtual void getConcurrents() = 0; // who plays now, asked for once in 30 seconds; ends in the player's concurrents
    virtual void getMapPopulation(int32_t mapSpecId, int32_t playersPerPoint = 3, int32_t pointsPerSpec = 3,
        double percentageOccupied = 0.5, double mapTicketSpecId = 1)
        = 0; // ends in "MapPopulationUpdatedSignal"
    virtual bool isProcessing() const = 0;

    virtual void sendInGameFriendInvite(uint32_t kesId) = 0;
    virtual void blockInGameFriendInvites(uint32_t kesId) = 0;
};

}
