#include "games/ActionModel.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"

namespace model {

void ActionModel::queueAction(Ref<const ActionData> action, int requestNumber)
{
    if (!action)
        return;
    action->requestNumber = requestNumber;
    actionQueue.enqueue(std::move(action));
    if (actionQueue.size() >= warningLength)
        warnOfLength();
    actionQueueChangedSignal.dispatch();
}

void ActionModel::queueActions(const std::vector<Ref<const ActionData>>& actions, int requestNumber, int leastRevision)
{
    for (const auto& action : actions) {
        if (action && action->revision > leastRevision)
            queueAction(action, requestNumber);
    }
}

void ActionModel::warnOfLength() const
{
    _stats->event({"Client", "action_queue", "length_exceeded"});
    auto numbered
        = [](const std::string& name, const ActionData& action) { return name + " req" + std::to_string(action.requestNumber); };
    const auto last = actionQueue.peekLast(), head = actionQueue.peek();
    _console->logWarning("Action Queue Length Exceeded 30 | " + std::to_string(actionQueue.size())
        + " | First is: " + numbered(last->action(), *last) + " | Still processing: "
        + (_currentAction ? numbered(_currentAction->action(), *_currentAction) : numbered(head->text(), *head)));
}

void ActionModel::clearActionQueue()
{
    _console->logDebug("Clear action queue.");
    actionQueue.clear();
    actionQueueChangedSignal.dispatch();
    _currentAction = nullptr;
    lastActionRevision = nothingPlayed;
}

void ActionModel::setCurrentAction(Ref<const ActionData> action)
{
    _currentAction = std::move(action);
    onSetCurrentActionSignal.dispatch();
}

void ActionModel::doneCurrentAction()
{
    _currentAction = nullptr;
    onDoneCurrentActionSignal.dispatch();
}

}
