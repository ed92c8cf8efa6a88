#include "chat/ChatModel.h"
#include "chat/ChatView.h"
#include "core/StringUtil.h"
#include "core/TimeUtil.h"
#include "games/BaseGameData.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "languages/ProfanityFilter.h"
#include "records/GameType.h"
#include "records/PlayerSettingsData.h"
#include "records/SocialEvents.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace service {

using enums::GameType;

namespace {

// Wherever several play at one table.
const std::pair<std::string, const char*> rooms[] = {{GameType::BLACKJACK, "bj/chat"}, {GameType::SLOTS, "slots/chat"},
    {GameType::MAPSLOTS, "slots/chat"}, {GameType::POKER, "poker/chat"}, {GameType::BINGO, "bingo/chat"}};

}

void ChatService::sendChat(const std::string& text)
{
    const std::string message(util::StringUtil::trim(text));
    const auto room = std::ranges::find(rooms, _mcp->getCurrentGameType(), &std::pair<std::string, const char*>::first);
    if (message.empty() || room == std::end(rooms))
        return;
    auto* game = _injector->find<model::BaseGameModel>(room->first);
    _room = game;
    Value fields = Value::map({{"message", message}});
    if (game && game->lastSocialEventTime.isSet())
        fields.set("srev", game->lastSocialEventTime.milliseconds);
    if (game && game->id > 0)
        fields.set("gameId", game->id);
    post(room->second, std::move(fields), &ChatService::answered);
}

void ChatService::answered(const Value& answer, const dataModel::Response& response)
{
    const auto game = response.isOk() ? hub->serializer.fromObject<dataModel::BaseGameData>(answer["game"]) : nullptr;
    if (model::BaseGameModel* room = _room.get(); room && game) {
        if (!room->lastSocialEventTime.isSet())
            room->lastSocialEventTime = util::TimeUtil::longAgo();
        if (game->lastSocialEventTime.milliseconds > room->lastSocialEventTime.milliseconds) {
            room->processSocialEvents(game->events);
            room->lastSocialEventTime = game->lastSocialEventTime;
        }
    }
    if (response.status == dataModel::Response::RETRY_STATUS)
        tryRetry();
    if (auto events = hub->serializer.fromObject<dataModel::event::socialEvents::SocialEventsData>(answer); events && !events->events.empty())
        _socialEvents->processSocialEvents(events->events);
}

}

namespace model {

void ChatModel::addChatMessage(const dataModel::event::socialEvents::Chat& said, bool isPlayer, const std::string& senderId)
{
    auto line = make<dataModel::ChatData>();
    const dataModel::PlayerIdentity* sender = said.sender.get();
    line->playerIconUrl = sender && sender->hasImageUrl() ? sender->imageUrl : dealerIcon;
    line->playerName = sender ? sender->abbreviatedName() : "";
    line->timestamp = said.time;
    const bool isFiltered = !_player->settings || _player->settings->profanityFilterEnabled;
    line->message = isFiltered ? _filter->filter(said.message) : said.message;
    line->senderId = senderId;
    line->isPlayer = isPlayer;
    while (chat->length() >= MAX_CHAT_ENTRIES)
        chat->removeAt(0);
    chat->add(view::ChatView::rowOf(*line));
    onNewChatMessage.dispatch(*line);
}

void ChatModel::setChatView(bool isShown, const std::string& layout)
{
    if (view::BaseView* shown = _view.get()) {
        _view = nullptr;
        return (void)_layers->layerRemoveChild(view::Layer::OVERLAY, *shown, true);
    }
    if (!isShown)
        return;
    auto view = make<view::ChatView>(layout);
    _view = view.get();
    _layers->layerAddChild(view::Layer::OVERLAY, view);
}

}

namespace command::event {

void ChatSocialEventCommand::execute(const dataModel::event::socialEvents::Chat& said)
{
    const std::string sender = said.sender ? said.sender->userId : "";
    _chat->addChatMessage(said, !sender.empty() && sender == _player->playerId, sender);
}

}
