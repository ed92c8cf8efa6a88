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
    ChatService() { queuesRequests = true; } // so that lines are sent in order and none replaces another

    void sendChat(const std::string& text) override;
    Signal<const std::string&> refused; // the message that the server has refused

private:
    void answered(const Value& answer, const dataModel::Response&, model::BaseGameModel*);

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
};

}
