#include "games/ActionCommands.h"
#include "base/Error.h"
#include "core/ConsoleModel.h"
#include "wiring/Injector.h"

namespace command::action {

void ProcessActionCommand::execute()
{
    if (_actions->currentAction() || !_actions->hasNextAction())
        return;
    const Ref<const ActionData> action = _actions->getNextAction();
    _actions->setCurrentAction(action);
    if (action->revision <= _actions->lastActionRevision)
        return _actions->doneCurrentAction();
    _actions->lastActionRound = action->round;
    _actions->lastActionRevision = action->revision;

    std::string name = action->action();
    if (!_injector->has<signals::ActionCommandSignal>(name))
        name = _actions->baseActionCommandId;
    try {
        _injector->get<signals::ActionCommandSignal>(name).dispatch(*action);
    } catch (const std::exception& error) {
        const auto* known = dynamic_cast<const Error*>(&error);
        _console->logError("ProcessActionCommand Failed to properly process '" + name + "' " + error.what()
            + (known ? "\n" + known->trace() : ""));
        if (_actions->currentAction() == action)
            _actions->doneCurrentAction();
    }
}

void BaseActionCommand::begin(const ActionData& action)
{
    _given = &action;
    stay();
}

// Another action may be the current one: the queue may have been reset, or this command was run without the queue.
void BaseActionCommand::letQueueGoOn()
{
    if (_actionModel->currentAction() == _given)
        _actionModel->doneCurrentAction();
}

void BaseActionCommand::currentActionDone()
{
    letQueueGoOn();
    finish();
}

}
