#pragma once
#include "core/ConsoleModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerActions.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableView.h"

namespace mediator {

class PokerTableMediator;

// How long an action keeps the next one waiting.
enum class Playing {
    AtOnce, // and is over
    Longer // until its completion() is called
};

// One part of what goes on at a hold'em table. The others are found through the table's mediator.
class PokerTablePart : public Scoped {
public:
    using Action = dataModel::action::poker::PokerAction;
    using Player = model::PokerTableModel::Player;
    virtual void setUp() { } // all controls are in their places

protected:
    explicit PokerTablePart(PokerTableMediator& table)
        : _table(table)
    {
    }

    view::PokerTableView& view() const;
    bool isTournament() const { return view().tableSpec->tournament; }
    Player* own() const { return _model->getPlayer(_player->playerId); } // none when the player only watches
    bool isOwn(int32_t seat) const { return own() && own()->seatNumber == seat; }
    Player* playerAt(int32_t seat, const Action&) const; // none is an error in the log
    void showBalance(const Player&) const; // and knows the player's own

    // The method plays all actions of exactly that class, and the table's status becomes that one.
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
