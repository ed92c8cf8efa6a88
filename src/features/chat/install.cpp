#include "Kernel.h"
#include "chat/ChatModel.h"
#include "chat/ChatRows.h"
#include "chat/ChatService.h"
#include "chat/ChatView.h"
#include "chat/ExtendedChatModel.h"
#include "chat/MutedPlayers.h"
#include "records/ChatSpecs.h"
#include "records/SocialEvents.h"

namespace features {

void installChat(Kernel& k)
{
    using namespace ui::listItemRenderer;
    k.classes.add<dataModel::spec::EmojisSpec, dataModel::spec::EmojisPackage, dataModel::spec::RandomChatSpec,
        dataModel::spec::ChattyPersonality, dataModel::ReactionContextData>();
    k.classes.add<ChatListItemRenderer, BingoChatListItemRenderer, ExtendedChatListItemRendererPoker, EmojiListItemRenderer,
        ui::controls::EmojiPackageButton>();
    k.injector.singleton<service::ChatService>();
    k.injector.bind<service::IChatService, service::ChatService>();
    k.injector.singleton<model::MutedPlayers>();
    k.injector.bind<model::IMutedPlayers, model::MutedPlayers>();
    k.injector.singleton<model::ChatModel>();
    k.injector.bind<model::IChatModel, model::ChatModel>();
    k.injector.singleton<model::ExtendedChatModel>();
    k.injector.singleton<signals::SendChatCommandSignal>();
    using SendChatCommand = CallCommand<&service::IChatService::sendChat>;
    k.commands.map<signals::SendChatCommandSignal, SendChatCommand>();
    k.mediators.map<view::ChatView, mediator::ChatViewMediator>();
    k.commands.map<signals::SocialEventCommandSignal, command::event::ChatSocialEventCommand>("Chat");
}

}
