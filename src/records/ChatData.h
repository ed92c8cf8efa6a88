#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include <string>

namespace dataModel {

// What somebody at the table has said.
struct ChatData : Record {
    std::string playerIconUrl, playerName; // "Max P."
    Date timestamp; // of the server
    std::string message;
    std::string emoji; // a picture of the atlas "Emojis" that shows in place of the message, if any
    std::string senderId;
    bool isPlayer = false; // who plays here
    bool isNotice() const { return isPlayer && senderId.empty(); } // for him alone; nobody has said it
    static void describe(Describe<ChatData>&);
};

}
