#pragma once
#include "core/ConsoleModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerActions.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableView.h"

namespace mediator {

class PokerTableMediator;

// When an action is over, so that the next one can be played.
enum class Playing {
    AtOnce, // as soon as its handler returns
    Longer // when its completion() is called
};

// Does one job of the hold'em table's mediator. Parts find each other through that mediator.
class PokerTablePart : public Scoped {
public:
    using Action = dataModel::action::poker::PokerAction;
    using Player = model::PokerTableModel::Player;
    virtual void setUp() { } // called when all controls of the layout exist

protected:
    explicit PokerTablePart(PokerTableMediator& table)
        : _table(table)
    {
    }

    view::PokerTableView& view() const;
    bool isTournament() const { return view().tableSpec->tournament; }
    Player* own() const { return _model->getPlayer(_player->playerId); } // none when the player only watches
    bool isOwn(int32_t seat) const { return own() && own()->seatNumber == seat; }
    Player* playerAt(int32_t seat, const Action&) const; // logs an error if there is none
    void showBalance(const Player&) const; // also updates the player's own chip stack

    // Registers the method for all actions of exactly class A. `status` is the game status that each of them sets.
    static constexpr int sameStatus = -1;
    template <class T, class A> void plays(void (T::*method)(const A&), Playing lasts = Playing::AtOnce, int status = sameStatus)
    {
        add(classOf<A>(), lasts, status,
            [this, method](const Action& action) { (static_cast<T*>(this)->*method)(static_cast<const A&>(action)); });
    }
    FrameClock& clock() override;

    PokerTableMediator& _table;
    Inject<model::ConsoleModel> _console;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;

private:
    void add(const Class&, Playing, int status, std::function<void(const Action&)>);
};

}
