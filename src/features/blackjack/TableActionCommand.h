#pragma once
#include "blackjack/TableActions.h"
#include "blackjack/TableModel.h"
#include "games/ActionCommands.h"
#include "player/ZAZSlotsPlayerModel.h"

namespace model {
class TutorialModel;
}

namespace command::action {

// What all table actions bring, whatever else they say: whose turn it is, his chips, what he may press, and for how long.
class TableActionSteps : public Object {
public:
    // Some keep a part of it as it is.
    enum Kept : unsigned { Nothing = 0, Timer = 1, Buttons = 2, Deadline = 4 };
    void take(const dataModel::action::ActionData&, unsigned kept = Nothing);

private:
    void enable(const dataModel::action::TableAction&, const std::vector<std::string>&);

    Inject<model::TableModel> _table;
    Inject<model::TableCues> _cues;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

// The base of the commands that play one kind of action of the blackjack table.
template <class A> class TableActionCommand : public ActionCommand<A> {
protected:
    using Steps = TableActionSteps;
    void take(const A& action, unsigned kept = Steps::Nothing) { _steps->take(action, kept); }
    bool isOwn(int32_t seat) const { return seat > 0 && seat == _player->seatNumber(); }

    // The queue waits until the screen has shown something. When the table is drawn anew, nobody waits any more.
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
