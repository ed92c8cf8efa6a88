#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>

namespace dataModel {

// One chat message at a table.
struct ChatData : Record {
    std::string playerIconUrl, playerName; // "Max P."
    Date timestamp; // server time
    std::string message;
    std::string emoji; // name of a picture in the atlas "Emojis", shown instead of the message; empty: none
    std::string senderId;
    bool isPlayer = false; // written by the player of this device
    bool isNotice() const { return isPlayer && senderId.empty(); } // a message of the game to the player, without a sender
    static void describe(Describe<ChatData>&);
};

}
