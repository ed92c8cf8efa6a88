#pragma once
#include "games/BaseGameData.h"
#include "records/BaseSpec.h"
#include "records/PlayerIdentity.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>

namespace processes {
class ProcessManager;
}

namespace model {

class ActionModel;
class ConsoleModel;
class PlayerModel;
class SocialEventModel;
struct ThemeStateModel;

// Base of the models of game rooms: blackjack table, slots bank, poker table, bingo room.
class BaseGameModel : public Scoped {
public:
    using SocialEvent = dataModel::event::socialEvents::SocialEvent;
    static constexpr size_t MAX_LINES = 1000;
    static constexpr double SERVER_TIME_OFFSET_BUFFER = 1000; // milliseconds taken off the server's deadlines

    double id = 0; // 0: the player is in no room
    Ref<const dataModel::spec::BaseSpec> spec;
    int32_t revision = -1;
    Ref<ThemeStateModel> themeState;
    bool enableSignals = true; // false while a model is being filled

    const std::string& state() const { return _state; }
    void setState(const std::string&);
    // Hooks for rooms that need them: the room opens; its data have arrived again; it closes.
    virtual void initGame() { }
    virtual void updateGame(const dataModel::BaseGameData&) { }
    virtual void resetGame();

    using Company = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual Company company() const { return {}; } // all players who have a seat, also this one, in the order of the seats
    Ref<const dataModel::PlayerIdentity> tablePlayer() const; // this player, as seated in the room; null without a seat

    // Events of other players. They wait here until "ProcessGameSocialEventsSignal" is handled.
    Date lastSocialEventTime;
    void takeSocialEvents(const dataModel::BaseGameData&); // queues the new events of an answer
    void processSocialEvents(const std::vector<Ref<const SocialEvent>>&);
    bool hasNextSocialEvent() const { return !_socialEvents.empty(); }
    Ref<const SocialEvent> getNextSocialEvent();

    // Adds the revisions that this client knows to a request, so that the server only sends what is newer.
    void addRevisions(Value& fields, const SocialEventModel&) const;

    void addGameLog(const std::string& text);
    void clearGameLog() { _gameLog.clear(); }
    std::string gameLog() const; // one line for each entry
    size_t gameLogLineCount() const { return _gameLog.size(); }

    Signal<const std::string&> onStateChange{"onStateChange"};
    Signal<int, uint32_t> onXpChange{"onXpChange"}; // seat, experience
    Signal<int, double> onChipsChange{"onChipsChange"}; // seat, chips
    Signal<const std::string&> onLogChange{"onLogChange"}; // the whole log

protected:
    void postConstruct() override;
    Inject<ConsoleModel> _console;
    Inject<ActionModel> _actionModel;
    Inject<processes::ProcessManager> _time;

private:
    Inject<BaseSignal> _processSocialEvents{"ProcessGameSocialEventsSignal"};
    InjectOptional<PlayerModel> _self;
    std::string _state;
    std::deque<Ref<const SocialEvent>> _socialEvents;
    std::deque<std::string> _gameLog;
};

}
