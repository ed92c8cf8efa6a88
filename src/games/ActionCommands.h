#pragma once
#include "games/ActionModel.h"
#include "wiring/Command.h"

class Injector;

namespace signals {

// An action of the game server; one instance under the name of each action that has a command.
struct ActionCommandSignal : Signal<const dataModel::action::ActionData&> { };

}

namespace command::action {

using dataModel::action::ActionData;

// Starts the next action of the table, at most one for each dispatch, by the command of its name. Who plays a table dispatches
// "ProcessNextActionSignal" once a frame.
class ProcessActionCommand : public Command {
public:
    void execute();

private:
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<Injector> _injector;
};

// Plays one action and says when that is over; until then nothing else starts.
class BaseActionCommand : public Command {
protected:
    void begin(const ActionData&);
    void currentActionDone(); // ends the command too

    Inject<model::ActionModel> _actionModel;

private:
    Ref<const ActionData> _given;
};

// The base of the commands for one kind of action.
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
