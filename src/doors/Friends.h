#pragma once
#include "display/Forward.h"
#include "records/PlayerIdentity.h"
#include "wiring/Signal.h"
#include <functional>

namespace dataModel {
struct MFSRequestData;
struct RequestSentInfo;
struct SendAndReceiveContainerData;
}
namespace dataModel::spec {
struct ViralRequestSpec;
}

namespace service {

// Keeps the player's friends in step with the game server, and knows who else is there.
class IFriendService {
public:
    virtual ~IFriendService() = default;
    virtual void getFriends() = 0; // those of the social network, when the server has none yet
    virtual void setFriends(const Value& networkFriends) = 0; // as the social network lists them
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

namespace model {

// Which friends the player may write to now. Each kind of request has its own time that must pass before the same friend gets
// another one. What is sent goes by its name in records/ViralUtil.h: "chipGift".
class IMFSModel {
public:
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    virtual ~IMFSModel() = default;
    virtual Friends appFriends() = 0; // who plays, and is not written to in vain
    virtual Friends nonAppFriends() = 0; // who doesn't play yet
    virtual Friends getFriendListForRequest(const dataModel::spec::ViralRequestSpec&) = 0;
    virtual Friends getGiftableFriends() = 0; // who can get a gift; theirs are in availableGifts
    virtual Friends getRequestableFriends(std::string_view request) = 0; // "requestChips"
    virtual bool canSendByKey(std::string_view gift, const dataModel::PlayerSummary&) = 0;
    virtual bool canSendRequestToPlayer(const dataModel::PlayerSummary&, int32_t requestSpecId) = 0;

    virtual void recordRequestSent(const dataModel::RequestSentInfo&) = 0;
    BaseSignal onFriendsUpdated{"MFSModel_onFriendsUpdated"}; // others have come, or a request has gone out
};

}

namespace view {

using MakeFriendsView = std::function<Ref<display::DisplayObject>(const dataModel::MFSRequestData&,
    const std::vector<Ref<dataModel::PlayerSummary>>& friends)>; // "MFSDialogView"; DisplayMFSPopupSignal also fills it
using MakeSendAndReceiveView
    = std::function<Ref<display::DisplayObject>(const dataModel::SendAndReceiveContainerData&)>; // "SendAndReceiveContainerView"

}
