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
    ChatService() { queuesRequests = true; } // lines keep their order, and none is lost to the next

    void sendChat(const std::string& text) override;
    Signal<const std::string&> refused; // what nobody has heard

private:
    void answered(const Value& answer, const dataModel::Response&, model::BaseGameModel*);

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
};

}
