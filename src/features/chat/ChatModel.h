#pragma once
#include "doors/Chat.h"
#include "doors/Events.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include <deque>

namespace dataModel::event::socialEvents {
struct Chat;
}
namespace processes {
class ProcessManager;
}
namespace service {
class ChatService;
}
namespace util {
class ProfanityFilter;
}
namespace view {
class BaseView;
class ViewLayerManager;
}

namespace model {

class ExtendedChatModel;
class IGameSpecs;
class PlayerModel;

class ChatModel : public Scoped, public IChatModel {
public:
    static constexpr size_t MAX_CHAT_ENTRIES = 100;
    static constexpr const char* dealerIcon = "images2/LeftHandRailIcons/KesDealer.jxr"; // for senders without a picture

    const Ref<kit::ListCollection>& chat() const override { return _shown; }
    void addChatMessage(const dataModel::event::socialEvents::Chat&, bool isPlayer, const std::string& senderId = {});
    void clearChatHistory() override;
    void sendChatMessage(const std::string& text);

    void setChatView(bool isShown, const std::string& layout = {}) override;
    bool isChatViewVisible() const override { return bool(_view); }

private:
    using Line = Ref<const dataModel::ChatData>;

    void postConstruct() override;
    bool isHeard(const Line&) const;
    void add(Line);
    void showHeard();
    std::string emojiOf(const std::string& message) const;
    void refused(const std::string& message);

    std::deque<Line> _history; // includes muted players
    const Ref<kit::ListCollection> _shown = make<kit::ListCollection>();
    Weak<view::BaseView> _view;
    Inject<service::ChatService> _service;
    Inject<IMutedPlayers> _muted;
    Inject<IGameSpecs> _specs;
    Inject<processes::ProcessManager> _time;
    Inject<util::ProfanityFilter> _filter;
    Inject<view::ViewLayerManager> _layers;
    Inject<signals::SendChatCommandSignal> _send;
};

}

namespace command::event {

// Adds a line from the server to the chats of all games.
class ChatSocialEventCommand : public Command {
public:
    void execute(const dataModel::event::socialEvents::Chat&);

private:
    Inject<model::ChatModel> _chat;
    Inject<model::ExtendedChatModel> _pokerChat;
    Inject<model::PlayerModel> _player;
};

}
