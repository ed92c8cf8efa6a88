#pragma once
#include "kit/ListSource.h"
#include "records/ChatData.h"
#include "wiring/Signal.h"

namespace signals {

struct SendChatCommandSignal : Signal<const std::string&> { }; // a line to send to the player's table

}

namespace service {

class IChatService {
public:
    virtual ~IChatService() = default;
    // Sends a line to the player's table; the server sends it back with the others' messages.
    virtual void sendChat(const std::string& text) = 0;
};

}

namespace model {

// The messages of the current table, and the view that shows them.
class IChatModel {
public:
    virtual ~IChatModel() = default;
    virtual void setChatView(bool isShown, const std::string& layout = {}) = 0; // closes the view if it is already open
    virtual bool isChatViewVisible() const = 0;
    virtual const Ref<kit::ListCollection>& chat() const = 0; // ChatData, the oldest first; the same list for the whole session
    virtual void clearChatHistory() = 0;
    Signal<const dataModel::ChatData&> onNewChatMessage{"ChatModel_onNewChatMessage"};
    BaseSignal onOpened{"ChatModel_onOpened"}; // by a button or a key: the player reads all messages
};

// Players whose messages are hidden everywhere. Saved on this device.
class IMutedPlayers {
public:
    virtual ~IMutedPlayers() = default;
    // `text` as the player may read it: empty if its author is muted, and without bad words unless the settings allow them.
    virtual std::string readable(std::string_view userId, const std::string& text) const = 0;
    virtual bool isMuted(std::string_view userId) const = 0;
    virtual void mute(const std::string& userId, const std::string& name) = 0; // the name is for the list of muted players
    virtual void unmute(const std::string& userId) = 0;
    Signal<> changed;
};

}
