#include "chat/ChatService.h"
#include "base/Log.h"
#include "core/StringUtil.h"
#include "games/BaseGameData.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "records/GameType.h"
#include "records/SocialEvents.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "wiring/Injector.h"

namespace service {

using enums::GameType;

namespace {

// Games with a chat. Each registers its BaseGameModel under the name of its type.
const std::pair<std::string, const char*> rooms[] = {{GameType::BLACKJACK, "bj/chat"}, {GameType::SLOTS, "slots/chat"},
    {GameType::MAPSLOTS, "slots/chat"}, {GameType::POKER, "poker/chat"}, {GameType::BINGO, "bingo/chat"}};

}

void ChatService::sendChat(const std::string& text)
{
    const std::string message(util::StringUtil::trim(text)), game = _mcp->getCurrentGameType();
    const auto room = std::ranges::find(rooms, game, &std::pair<std::string, const char*>::first);
    if (message.empty() || room == std::end(rooms))
        return;
    auto* table = _injector->find<model::BaseGameModel>(game);
    if (game == GameType::MAPSLOTS && !(table && table->id > 0))
        return; // there is no chat on the map itself
    Value fields = Value::map({{"message", message}});
    if (table && table->lastSocialEventTime.isSet())
        fields.set("srev", table->lastSocialEventTime.milliseconds);
    if (table && table->id > 0)
        fields.set("gameId", table->id);
    post(room->second, std::move(fields),
        [this, message, at = Weak(table)](const Value& answer, const dataModel::Response& response) {
            answered(answer, response, at.get());
            if (response.status == dataModel::Response::FAIL_STATUS)
                refused.dispatch(message);
        });
}

void ChatService::answered(const Value& answer, const dataModel::Response& response, model::BaseGameModel* table)
{
    const auto game = response.isOk() ? hub->serializer.fromObject<dataModel::BaseGameData>(answer["game"]) : nullptr;
    if (table && game) {
        if (!table->lastSocialEventTime.isSet())
            log(Level::ERROR, "gameModel.lastSocialEventTime is null - Resetting to 9/5/12. Processing " + currentRequest());
        table->takeSocialEvents(*game);
    }
    if (response.status == dataModel::Response::RETRY_STATUS)
        tryRetry(); // with a delay, and not endlessly
    if (auto events = hub->serializer.fromObject<dataModel::event::socialEvents::SocialEventsData>(answer);
        events && !events->events.empty())
        _socialEvents->processSocialEvents(events->events);
}

}
