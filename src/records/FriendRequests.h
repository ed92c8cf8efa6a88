#pragma once
#include "records/PlayerIdentity.h"
#include "wiring/Signal.h"

namespace dataModel {

// What is sent to the friends that the player has chosen. The numbers are ids of specs.
struct MFSRequestData : Record {
    int32_t requestSpecId = 0;
    int32_t inviteSpecId = 0; // for those who do not play yet; 0: the same as for the others
    int32_t productSpecId = 0; // of a gift
    std::vector<Ref<PlayerSummary>> completeFriendsList; // whom else the dialog's search finds
};

// What the dialog with friends is about: the player sends them something on one tab, and asks them for it on the other.
struct SendAndReceiveContainerData : Record {
    std::string layoutName = "sendAndReceiveContainerLayout.json";
    std::string viral = "chipGift", requestViral = "requestChips"; // what is sent, and what is asked for
    int32_t requestViralId = 23;
    std::vector<Ref<PlayerSummary>> friends;
    Ref<const MFSRequestData> mrd;
    std::string startingTab = "send"; // or "receive"
    int32_t mapTicketSpecId = -1;
    std::string sendButtonLabel = "{UI.playersClubSendGifts}", askButtonLabel = "{UI.bustOutDialogViewLayout_9}";
};

}

namespace signals {

// Sends the request to these friends, through the social network.
struct SendRequestSignal : Signal<const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>&> { };

// Lets the player choose among these friends, and sends the request to those:
//     auto request = make<MFSRequestData>();
//     request->requestSpecId = ViralUtil::ASK_KEY_REQUEST_ID;
//     _chooseFriends->dispatch(*request, _friends->getFriendListForRequest(*kind));
// A request with an invitation fills a short list with people of the network who do not play yet.
struct DisplayMFSPopupSignal : Signal<const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>&> { };

}
