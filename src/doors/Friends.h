#pragma once
#include "display/Forward.h"
#include "records/PlayerIdentity.h"
#include "records/ViralUtil.h"
#include "wiring/Signal.h"
#include <functional>

namespace dataModel {
struct MFSRequestData;
struct RequestSentInfo;
struct SendAndReceiveContainerData;
}
namespace dataModel::spec {
struct ViralFeedSpec;
struct ViralRequestSpec;
}

namespace service {

// Synchronises the player's friends with the game server and asks who is online.
class IFriendService {
public:
    virtual ~IFriendService() = default;
    virtual void getFriends() = 0; // if the server knows none, it loads those of the social network
    virtual void setFriends(const Value& networkFriends) = 0; // uploads the social network's list
    virtual void getOnlineFriends() = 0; // does nothing while another request is running
    // Asks who is online now, at most once in 30 seconds; the result is in PlayerModel::concurrents().
    virtual void getConcurrents() = 0;
    virtual void getMapPopulation(int32_t mapSpecId, int32_t playersPerPoint = 3, int32_t pointsPerSpec = 3,
        double percentageOccupied = 0.5, double mapTicketSpecId = 1)
        = 0; // answered by "MapPopulationUpdatedSignal"
    virtual bool isProcessing() const = 0;

    virtual void sendInGameFriendInvite(uint32_t kesId) = 0;
    virtual void blockInGameFriendInvites(uint32_t kesId) = 0;

    virtual void disable() = 0; // until enable(), nothing is sent
    virtual void enable() = 0;
};

}

namespace model {

// Which friends can receive a gift or request now, and what the player can post. Each kind has a waiting time before the same
// friend can get another one. The kinds have the names of records/ViralUtil.h, such as "chipGift".
class IMFSModel {
public:
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    virtual ~IMFSModel() = default;
    virtual Friends appFriends() = 0; // friends who play this game and may be written to
    virtual Friends nonAppFriends() = 0; // friends who don't play this game yet
    virtual Friends getFriendListForRequest(const dataModel::spec::ViralRequestSpec&) = 0;
    // Of people whom the social network would invite, those who don't play here yet and weren't invited lately.
    virtual Friends invitable(Friends) = 0;
    virtual Friends getGiftableFriends() = 0; // friends who can get at least one gift, listed in their availableGifts
    virtual Friends getRequestableFriends(std::string_view request) = 0; // "requestChips"
    virtual bool canSendByKey(std::string_view gift, const dataModel::PlayerSummary&) = 0;
    virtual bool canSendRequestToPlayer(const dataModel::PlayerSummary&, int32_t requestSpecId) = 0;

    using Friend = dataModel::PlayerSummary;
    bool canInvite(const Friend& who) { return canSendRequestToPlayer(who, util::ViralUtil::INVITE_REQUEST_ID); }
    bool canPoke(const Friend& who) { return canSendRequestToPlayer(who, util::ViralUtil::POKE_LAPSED_REQUEST_ID); }
    bool canSendGiftBack(const Friend& who) { return canSendRequestToPlayer(who, util::ViralUtil::GIFT_BACK_REQUEST_ID); }
    bool canSendPlaneTicket(const Friend& who) { return canSendRequestToPlayer(who, util::ViralUtil::SEND_TICKET_REQUEST_ID); }
    bool canSendKey(const Friend& who) { return canSendRequestToPlayer(who, util::ViralUtil::SEND_KEY_REQUEST_ID); }
    bool canSendChipGift(const Friend& who) { return canSendByKey(util::ViralUtil::CHIP_GIFT, who); }
    bool canSendDrink(const Friend& who) { return canSendByKey(util::ViralUtil::DRINK_GIFT, who); }
    bool canSendSocialSpin(const Friend& who) { return canSendByKey(util::ViralUtil::SOCIAL_SPIN_GIFT, who); }
    bool canSendSocialBet(const Friend& who) { return canSendByKey(util::ViralUtil::BLACKJACK_HAND_GIFT, who); }
    bool canSendTournamentEntry(const Friend& who) { return canSendByKey(util::ViralUtil::TOURNAMENT_ENTRY_GIFT, who); }
    bool canSendRequestChips(const Friend& who) { return canSendByKey(util::ViralUtil::REQUEST_CHIPS, who); }
    bool canSendRequestMapTicket(const Friend& who) { return canSendByKey(util::ViralUtil::REQUEST_MAP_TICKET, who); }

    virtual void recordRequestSent(const dataModel::RequestSentInfo&) = 0;
    virtual bool canSendAnyGift(const dataModel::PlayerSummary&) = 0;
    // Infinity if there was none.
    virtual double hoursSinceLastSendToPlayer(const dataModel::PlayerSummary&, int32_t requestSpecId) const = 0;
    virtual double hoursSinceLastFeedPost(int32_t feedSpecId) const = 0;
    virtual bool canPostFeed(const dataModel::spec::ViralFeedSpec&) const = 0;
    virtual bool canBegForChips() const = 0;
    BaseSignal onFriendsUpdated{"MFSModel_onFriendsUpdated"}; // the list has changed, or a request was sent
};

}

namespace view {

using MakeFriendsView = std::function<Ref<display::DisplayObject>(const dataModel::MFSRequestData&,
    const std::vector<Ref<dataModel::PlayerSummary>>& friends)>; // "MFSDialogView"; DisplayMFSPopupSignal opens it with its
                                                                 // friends loaded
using MakeSendGiftView = std::function<Ref<display::DisplayObject>(
    const std::vector<Ref<dataModel::PlayerSummary>>& friends)>; // "SendGiftDialogView"; without friends it offers all who can
                                                                 // get a gift
using MakeSendAndReceiveView
    = std::function<Ref<display::DisplayObject>(const dataModel::SendAndReceiveContainerData&)>; // "SendAndReceiveContainerView"

}
