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

// Polls the server every second and plays the queued actions: each at its time, one after the other, at most one per frame.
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
    void clear(); // drops the queue and the current action
    void completeAction();
    // Returns a function that ends the current action. Called later than that, it does nothing.
    Callback<> completion();

    bool isTableKnown = false; // false until the first answer; there is nothing to poll before
    bool hasTournamentStarted = false;
    Signal<> lost; // an action hasn't ended in time, or is too old: the table has to be requested and drawn again

private:
    void processActionQueue();
    bool canSkip() const; // what has happened, and draw the table as it is now
    void play(const Action&);
    void timedOut();
    void askAnew();
    void updateTable();
    void keepAliveTable();
    bool isStuck(const char* who) const;

    std::map<const Class*, Handler> _handlers; // by exact class
    int _number = 0; // counts the played actions, so that completion() can tell them apart
    int32_t _answer = 0; // the server's, which told the last action
    Call _steps, _polls, _keepAlive, _timeout;
    Inject<model::ActionModel> _actions;
    Inject<processes::ProcessManager> _processes;
    Inject<service::PokerService> _service;
};

}
