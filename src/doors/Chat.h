#pragma once

namespace model {

// What players have said to each other, and the view that shows it.
class IChatModel {
public:
    virtual ~IChatModel() = default;
    virtual void setChatView(bool isShown) = 0;
    virtual void clearChatHistory() = 0;
};

}
