#pragma once
#include "blackjack/TableActions.h"
#include "blackjack/TableModel.h"
#include "games/ActionCommands.h"
#include "player/ZAZSlotsPlayerModel.h"

namespace command::action {

// The steps that all table actions have in common. They set the active hand, its chips, the buttons that the player may press,
// and the time to act.
class TableActionSteps : public Object {
public:
    // The steps that an action skips.
    enum Kept : unsigned { Nothing = 0, Timer = 1, Buttons = 2, Deadline = 4 };
    void take(const dataModel::action::ActionData&, unsigned kept = Nothing);

private:
    void enable(const dataModel::action::TableAction&, const std::vector<std::string>&);

    Inject<model::TableModel> _table;
    Inject<model::TableCues> _cues;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

// Base of the commands that play the actions of a blackjack table. Each command plays one kind.
template <class A> class BaseTableActionCommand : public ActionCommand<A> {
protected:
    using Steps = TableActionSteps;
    void take(const A& action, unsigned kept = Steps::Nothing) { _steps->take(action, kept); }
    bool isOwn(int32_t seat) const { return seat > 0 && seat == _player->seatNumber(); }

    // Returns a callback for the screen: it calls `then` and lets the next action start. If the table is reset first, the command
    // just ends.
    template <class F> auto whenShown(const A& action, F then)
    {
        this->listenOnce(_table->onReset, [this] { this->finish(); });
        return this->bind([this, action = Ref<const A>(&action), then] {
            then(*action);
            this->currentActionDone();
        });
    }
    void doneAfter(double seconds)
    {
        this->later(seconds, [this] { this->currentActionDone(); });
    }

    Inject<model::TableModel> _table;
    Inject<model::TableCues> _cues;
    Inject<model::ZAZSlotsPlayerModel> _player;

private:
    Inject<TableActionSteps> _steps;
};

}
