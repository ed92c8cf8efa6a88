#pragma once
#include "doors/Chat.h"
#include "doors/Events.h"
#include "kit/ListSource.h"
#include "player/BasePlayerService.h"
#include "wiring/Command.h"

class Injector;

namespace dataModel::event::socialEvents {
struct Chat;
}
namespace model {
class BaseGameModel;
class IMasterControlProgram;
class SocialEventModel;
}
namespace util {
class ProfanityFilter;
}
namespace view {
class BaseView;
class ViewLayerManager;
}

namespace service {

class ChatService : public BasePlayerService, public IChatService {
public:
    void sendChat(const std::string& text) override;

private:
    void answered(const Value& answer, const dataModel::Response&);

    Weak<model::BaseGameModel> _room; // in which it was said
    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
};

}

namespace model {

class ChatModel : public Scoped, public IChatModel {
public:
    static constexpr int MAX_CHAT_ENTRIES = 100;
    static constexpr const char* dealerIcon = "images2/LeftHandRailIcons/KesDealer.jxr"; // for those without a picture

    const Ref<kit::ListCollection> chat = make<kit::ListCollection>(); // the oldest first; lists that show it stay with it
    void addChatMessage(const dataModel::event::socialEvents::Chat&, bool isPlayer, const std::string& senderId = {});
    void clearChatHistory() override { chat->removeAll(); }

    void setChatView(bool isShown, const std::string& layout = {}) override;
    bool isChatViewVisible() const override { return bool(_view); }

private:
    Weak<view::BaseView> _view;
    Inject<PlayerModel> _player;
    Inject<util::ProfanityFilter> _filter;
    Inject<view::ViewLayerManager> _layers;
};

}

namespace command::event {

class ChatSocialEventCommand : public Command {
public:
    void execute(const dataModel::event::socialEvents::Chat&);

private:
    Inject<model::ChatModel> _chat;
    Inject<model::PlayerModel> _player;
};

}
