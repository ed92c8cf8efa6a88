#include "Kernel.h"
#include "chat/ChatModel.h"
#include "chat/ChatView.h"
#include "records/SocialEvents.h"

namespace features {

void installChat(Kernel& k)
{
    k.injector.singleton<service::ChatService>();
    k.injector.bind<service::IChatService, service::ChatService>();
    k.injector.singleton<model::ChatModel>();
    k.injector.bind<model::IChatModel, model::ChatModel>();
    k.mediators.map<view::ChatView, mediator::ChatViewMediator>();
    k.commands.map<signals::SocialEventCommandSignal, command::event::ChatSocialEventCommand>("Chat");
}

}
