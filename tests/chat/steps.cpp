#include "chat/ChatView.h"
#include "doors/Chat.h"
#include "slots/template/SlotsTemplateView.h"
#include "view/ViewLayerManager.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    if (auto* machine = walk.find<view::SlotsTemplateView>(view::Layer::GAME))
        walk.may("opens the chat", [&walk, machine] { walk.pressButton(*machine, "chatButton"); });
    auto* chat = walk.find<view::ChatView>(view::Layer::OVERLAY);
    if (!chat)
        return;
    walk.may("says something", [&walk] { walk.get<service::IChatService>().sendChat("Who is there?"); });
    for (const char* button : {"emojiButton", "mutedButton", "closeButton"})
        walk.may(std::string("presses ") + button, [&walk, chat, button] { walk.pressButton(*chat, button); });
    walk.may("mutes whoever has spoken", [&walk] {
        for (const Value& line : walk.get<model::IChatModel>().chat()->items())
            walk.get<model::IMutedPlayers>().mute(line.as<const dataModel::ChatData>()->senderId, "Somebody");
    });
});
