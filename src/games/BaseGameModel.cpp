#include "games/BaseGameModel.h"
#include "core/ConsoleModel.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "games/ActionModel.h"
#include "player/PlayerModel.h"
#include "server/SocialEventModel.h"

namespace model {

void BaseGameModel::postConstruct()
{
    lastSocialEventTime = _time->serverNow();
}

void BaseGameModel::setState(const std::string& state)
{
    if (state == _state)
        return;
    auto shown = [](const std::string& text) { return text.empty() ? "null" : text; };
    _console->logDebug("Model state from '" + shown(_state) + "' to '" + shown(state) + "'");
    _state = state;
    if (enableSignals)
        onStateChange.dispatch(_state);
}

void BaseGameModel::resetGame()
{
    id = 0;
    spec = nullptr;
    revision = -1;
    setState({});
    themeState = nullptr;
    _socialEvents.clear();
    lastSocialEventTime = _time->serverNow();

    _actionModel->setCurrentAction(nullptr);
    _actionModel->lastActionRevision = _actionModel->lastActionRound = ActionModel::nothingPlayed;
    _actionModel->onSetCurrentActionSignal.removeAll();
    _actionModel->onDoneCurrentActionSignal.removeAll();
    _actionModel->baseActionCommandId = ActionModel::DEFAULT_ACTION_ID;
}

Ref<const dataModel::PlayerIdentity> BaseGameModel::tablePlayer() const
{
    for (const auto& player : company()) {
        if (_self && player->userId == _self->playerId)
            return player;
    }
    return nullptr;
}

void BaseGameModel::takeSocialEvents(const dataModel::BaseGameData& data)
{
    if (!lastSocialEventTime.isSet())
        lastSocialEventTime = util::TimeUtil::longAgo();
    if (data.lastSocialEventTime.milliseconds > lastSocialEventTime.milliseconds) {
        processSocialEvents(data.events);
        lastSocialEventTime = data.lastSocialEventTime;
    }
}

void BaseGameModel::processSocialEvents(const std::vector<Ref<const SocialEvent>>& events)
{
    for (const auto& event : events) {
        if (event && event->time.milliseconds > lastSocialEventTime.milliseconds)
            _socialEvents.push_back(event);
    }
    if (hasNextSocialEvent() && enableSignals)
        _processSocialEvents->dispatch();
}

void BaseGameModel::addRevisions(Value& fields, const SocialEventModel& others) const
{
    if (revision != -1)
        fields.set("rev", revision);
    if (lastSocialEventTime.isSet())
        fields.set("srev", lastSocialEventTime.milliseconds);
    fields.set("sbrev", others.lastSocialEventTime().milliseconds);
}

Ref<const BaseGameModel::SocialEvent> BaseGameModel::getNextSocialEvent()
{
    if (_socialEvents.empty())
        return nullptr;
    auto event = _socialEvents.front();
    _socialEvents.pop_front();
    return event;
}

void BaseGameModel::addGameLog(const std::string& text)
{
    _gameLog.push_back(text);
    if (_gameLog.size() >= MAX_LINES)
        _gameLog.pop_front();
    onLogChange.dispatch(gameLog());
}

std::string BaseGameModel::gameLog() const
{
    std::string text;
    for (const std::string& line : _gameLog)
        text += line + "\n";
    return text;
}

}
