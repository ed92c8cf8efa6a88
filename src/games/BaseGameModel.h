#pragma once
#include "games/BaseGameData.h"
#include "records/BaseSpec.h"
#include "records/PlayerIdentity.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>

namespace model {

class ActionModel;
class ConsoleModel;
class SocialEventModel;
class ThemeStateModel;

// What all game rooms share: the blackjack table, the slots bank, the poker table, the bingo room.
class BaseGameModel : public Scoped {
public:
    using SocialEvent = dataModel::event::socialEvents::SocialEvent;
    static constexpr size_t MAX_LINES = 1000;
    static constexpr double SERVER_TIME_OFFSET_BUFFER = 1000; // milliseconds taken off the server's deadlines

    double id = 0; // 0: no room is open
    Ref<const dataModel::spec::BaseSpec> spec;
    int32_t revision = -1;
    Ref<ThemeStateModel> themeState;
    bool enableSignals = true; // off while a model is put in order

    const std::string& state() const { return _state; }
    void setState(const std::string&);
    virtual void resetGame();

    using Company = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual Company company() const { return {}; } // who sits there, the player too, in the order of their seats

    // Events of other players, until "ProcessGameSocialEventsSignal" has them shown.
    Date lastSocialEventTime;
    void takeSocialEvents(const dataModel::BaseGameData&); // of an answer, and the time up to which it tells them
    void processSocialEvents(const std::vector<Ref<const SocialEvent>>&);
    bool hasNextSocialEvent() const { return !_socialEvents.empty(); }
    Ref<const SocialEvent> getNextSocialEvent();

    // What is known already, for the server to tell the rest.
    void addRevisions(Value& fields, const SocialEventModel&) const;

    void addGameLog(const std::string& text);
    std::string gameLog() const; // a line for each entry

    Signal<const std::string&> onStateChange{"onStateChange"};
    Signal<int, uint32_t> onXpChange{"onXpChange"}; // seat, experience
    Signal<int, double> onChipsChange{"onChipsChange"}; // seat, chips
    Signal<> onLogChange{"onLogChange"};

protected:
    void postConstruct() override;
    Inject<ConsoleModel> _console;
    Inject<ActionModel> _actionModel;

private:
    Inject<BaseSignal> _processSocialEvents{"ProcessGameSocialEventsSignal"};
    std::string _state;
    std::deque<Ref<const SocialEvent>> _socialEvents;
    std::deque<std::string> _gameLog;
};

}
