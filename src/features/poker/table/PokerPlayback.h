#pragma once
#include "poker/table/PokerTablePart.h"

namespace model {
class ActionModel;
}
namespace processes {
class ProcessManager;
}
namespace service {
class PokerService;
}

namespace mediator {

// Asks for news of the table every second, and plays each action when its time has come: one after the other, one in a frame.
class PokerPlayback : public PokerTablePart {
public:
    static constexpr double ACTION_PROCESSING_TIMEOUT_SEC = 30, TABLE_UPDATE_DELAY = 1, TABLE_KEEPALIVE_DELAY = 30;
    explicit PokerPlayback(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

    struct Handler {
        std::function<void(const Action&)> play;
        Playing lasts;
        int status;
    };
    void add(const Class& kind, Handler handler) { _handlers[&kind] = std::move(handler); }

    void startProcessingActions();
    void stopProcessingActions();
    void clear(); // what waits, and what is played
    void completeAction();
    // Of the action that is played now. It does nothing once that is over, whoever has ended it.
    Callback<> completion();

    bool isTableKnown = false; // before, there is nothing to ask for
    bool hasTournamentStarted = false;
    Signal<> lost; // an action has never ended: the table has to be drawn anew

private:
    void processActionQueue();
    void play(const Action&);
    void timedOut();
    void updateTable();
    void keepAliveTable();
    bool isStuck(const char* who) const;

    std::map<const Class*, Handler> _handlers; // by exact class
    int _number = 0; // of the action that is played
    Call _steps, _polls, _keepAlive, _timeout;
    Inject<model::ActionModel> _actions;
    Inject<processes::ProcessManager> _processes;
    Inject<service::PokerService> _service;
};

}
