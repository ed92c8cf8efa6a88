#pragma once
#include "kit/ListSource.h"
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
    virtual const Ref<kit::ListCollection>& chat() const = 0; // for lists: ChatData, the oldest first; always the same list
    virtual void clearChatHistory() = 0;
    Signal<const dataModel::ChatData&> onNewChatMessage{"ChatModel_onNewChatMessage"};
};

// Whom the player doesn't want to hear. What they say shows nowhere, until he hears them again. Kept on this device.
class IMutedPlayers {
public:
    virtual ~IMutedPlayers() = default;
    // What he reads of another player's text: nothing of those who are muted, and no bad words unless he has chosen to.
    virtual std::string readable(std::string_view userId, const std::string& text) const = 0;
    virtual bool isMuted(std::string_view userId) const = 0;
    virtual void mute(const std::string& userId, const std::string& name) = 0; // shown in the list of muted players
    virtual void unmute(const std::string& userId) = 0;
    Signal<> changed;
};

}
