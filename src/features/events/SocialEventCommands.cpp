#include "events/SocialEventCommands.h"
#include "base/Log.h"
#include "events/EventCommands.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/GameType.h"
#include "records/SocialEvents.h"
#include "wiring/Injector.h"

namespace command::event {

using util::i18n::Translation;

void ProcessGameSocialEventsCommand::execute()
{
    auto* room = _injector->find<model::BaseGameModel>(_mcp->getCurrentGameType());
    while (room && room->hasNextSocialEvent()) {
        const auto event = room->getNextSocialEvent();
        if (event->time.milliseconds > room->lastSocialEventTime.milliseconds)
            showSocialEvent(*_injector, *event);
    }
}

void HaaaaySocialEventCommand::execute(const dataModel::event::socialEvents::Haaaay& event)
{
    if (!event.sender)
        return;
    _toasters->queueToaster({.viewLayoutUrl = "friendOnlineToasterLayout.json",
        .news = "online " + event.sender->userId,
        .icons = {{"friendImage", event.sender->imageUrl}},
        .labels = {{.controlId = "messageLabel",
            .translation = Translation("{UI.friendOnlineToaster}"),
            .params = {event.sender->abbreviatedName()}}}});
}

void MoversListChangeSocialEventCommand::execute(const dataModel::event::socialEvents::MoversListChange& event)
{
    constexpr int lastPlace = 6;
    if (!event.sender || event.nextMoversIndex <= 0 || event.nextMoversIndex > lastPlace)
        return;
    const double now = epochNow();
    const int64_t minutes = clampToInt64((now - _player->lastSeenMoversToaster.milliseconds) / 60000);
    if (minutes <= 1) {
        log(Level::TRACE, "MESSAGE: Saw a mover's toaster less than a minute ago");
        return;
    }
    log(Level::DEBUG, "Movers Toaster Minute Diff: " + std::to_string(minutes));
    _player->lastSeenMoversToaster = {now};

    const char* text = event.game == enums::GameType::BLACKJACK ? "{UI.leaderboardToaster_friend_blackjack}"
        : event.game == enums::GameType::SLOTS                  ? "{UI.leaderboardToaster_friend_slots}"
                                                                : "{UI.leaderboardToaster_friend}";
    _toasters->queueToaster({.viewLayoutUrl = "moversUpdateToasterLayout.json",
        .news = "place " + event.sender->userId + event.game,
        .icons = {{"leaderboardImage", event.sender->imageUrl}},
        .labels = {{.controlId = "descriptionLabel",
            .translation = Translation(text),
            .params = {event.sender->abbreviatedName(), event.nextMoversIndex}}}});
}

}
