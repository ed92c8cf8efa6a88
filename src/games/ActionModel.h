#pragma once
#include "core/PriorityQueue.h"
#include "games/ActionData.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

namespace service {
class IStatsController;
}

namespace model {

class ConsoleModel;

// The queue of the server's actions at the current table. They are played one after the other.
class ActionModel : public Object {
public:
    using ActionData = dataModel::action::ActionData;
    static constexpr const char *DEFAULT_ACTION_ID = "DefaultAction", *DEFAULT_TABLE_ACTION_ID = "DefaultTableAction";
    static constexpr int32_t nothingPlayed = INT32_MIN;

    std::string baseActionCommandId = DEFAULT_ACTION_ID; // command for actions that have none of their own
    int32_t lastActionRevision = nothingPlayed, lastActionRound = nothingPlayed; // of the last action that started

    void queueAction(Ref<const ActionData>, int requestNumber);
    // Only actions with a revision above leastRevision.
    void queueActions(const std::vector<Ref<const ActionData>>&, int requestNumber, int leastRevision);
    bool hasNextAction() const { return !actionQueue.isEmpty(); }
    Ref<const ActionData> getNextAction() { return actionQueue.dequeue(); }
    void clearActionQueue(); // also forgets the current action and the last revision

    // The running action. No other one starts until doneCurrentAction().
    const Ref<const ActionData>& currentAction() const { return _currentAction; }
    void setCurrentAction(Ref<const ActionData>);
    void doneCurrentAction();

    util::PriorityQueue<const ActionData> actionQueue;
    Signal<> actionQueueChangedSignal, onSetCurrentActionSignal, onDoneCurrentActionSignal;

private:
    void warnOfLength() const;

    static constexpr size_t warningLength = 30;
    Inject<ConsoleModel> _console;
    Inject<service::IStatsController> _stats;
    Ref<const ActionData> _currentAction;
};

}
