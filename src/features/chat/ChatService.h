#pragma once
#include "doors/Chat.h"
#include "player/BasePlayerService.h"

class Injector;

namespace model {
class BaseGameModel;
class IMasterControlProgram;
class SocialEventModel;
}

namespace service {

class ChatService : public BasePlayerService, public IChatService {
public:
    // Lines are sent in order, none replaces another, and none is heard twice if its answer gets lost.
    ChatService() { queuesRequests = repeatsRequests = true; }

    void sendChat(const std::string& text) override;
    Signal<const std::string&> refused; // the message that the server has refused

private:
    void onRefusal(const std::string&, const dataModel::Response&) override { } // the chat tells it
    void answered(const Value& answer, const dataModel::Response&, model::BaseGameModel*);

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
};

}
