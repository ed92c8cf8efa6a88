#pragma once
#include "games/ActionModel.h"
#include "wiring/Command.h"

class Injector;

namespace signals {

// One action of the game server. Each action with a command has its own instance, mapped under the action's name.
struct ActionCommandSignal : Signal<const dataModel::action::ActionData&> { };

}

namespace command::action {

using dataModel::action::ActionData;

// Starts the next action in the queue if none is running, with the command mapped under its name. The view of a table dispatches
// "ProcessNextActionSignal" once a frame.
class ProcessActionCommand : public Command {
public:
    void execute();

private:
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<Injector> _injector;
};

// Base of all action commands. The next action starts only after currentActionDone() or letQueueGoOn().
class BaseActionCommand : public Command {
protected:
    void begin(const ActionData&);
    void currentActionDone(); // also ends this command
    void letQueueGoOn(); // lets the next action start while this command is still running

    Inject<model::ActionModel> _actionModel;

private:
    Ref<const ActionData> _given;
};

// Base of the commands for one type of action.
template <class A> class ActionCommand : public BaseActionCommand {
public:
    void execute(const A& action)
    {
        begin(action);
        play(action);
    }

protected:
    virtual void play(const A&) = 0; // calls currentActionDone(), now or later
};

class DefaultActionCommand : public ActionCommand<ActionData> {
    void play(const ActionData&) override { currentActionDone(); }
};

}
