#pragma once
#include "records/ChatData.h"
#include "wiring/Signal.h"

namespace service {

class IChatService {
public:
    virtual ~IChatService() = default;
    virtual void sendChat(const std::string& text) = 0; // to those at the same table; it comes back with what they say
};

}

namespace model {

// What players have said to each other, and the view that shows it.
class IChatModel {
public:
    virtual ~IChatModel() = default;
    virtual void setChatView(bool isShown, const std::string& layout = {}) = 0; // when it is shown already, it goes
    virtual bool isChatViewVisible() const = 0;
    virtual void clearChatHistory() = 0;
    Signal<const dataModel::ChatData&> onNewChatMessage;
};

}
