#pragma once
#include "records/PlayerIdentity.h"
#include "wiring/Signal.h"

namespace dataModel {

// What is sent to the chosen friends. The numbers are spec ids.
struct MFSRequestData : Record {
    int32_t requestSpecId = 0;
    int32_t inviteSpecId = 0; // request for friends who don't play yet; 0: same as requestSpecId
    int32_t productSpecId = 0; // spec of the gift, if the request is one
    std::vector<Ref<PlayerSummary>> completeFriendsList; // more friends, found only by the dialog's search
    // The dialog doesn't read these two.
    double chipsForFriends = unset;
    std::vector<std::string> preSelect; // user ids at the network
};

// Content of the dialog with two tabs: one sends something to friends, the other asks them for something.
struct SendAndReceiveContainerData : Record {
    std::string layoutName = "sendAndReceiveContainerLayout.json";
    std::string viral = "chipGift",
                requestViral = "requestChips"; // what the tab "send" sends, and what the tab "receive" asks for
    int32_t requestViralId = 23;
    std::vector<Ref<PlayerSummary>> friends;
    Ref<const MFSRequestData> mrd;
    std::string startingTab = "send"; // or "receive"
    int32_t mapTicketSpecId = -1;
    std::string sendButtonLabel = "{UI.playersClubSendGifts}", askButtonLabel = "{UI.bustOutDialogViewLayout_9}";
};

}

namespace signals {

// Sends the request to these friends through the social network. Only the network's own dialog opens.
struct SendRequestSignal : Signal<const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>&> { };

// Opens a dialog in which the player chooses among these friends, then sends the request to the chosen ones:
//     auto request = make<MFSRequestData>();
//     request->requestSpecId = ViralUtil::ASK_KEY_REQUEST_ID;
//     _chooseFriends->dispatch(*request, _friends->getFriendListForRequest(*kind));
// If the request has an inviteSpecId and the list is short, friends from the network who don't play yet are added.
struct DisplayMFSPopupSignal : Signal<const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>&> { };

}
