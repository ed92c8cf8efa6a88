#pragma once
#include "base/Waiting.h"
#include <cstddef>
#include <vector>

struct TurnList;

// Someone who is called in turn with others: a listener, a timed call, whatever moves with a clock.
class Turn : public Waiting {
public:
    using Waiting::Waiting;

protected:
    void ended() override;
    // Lets go of the function and all it holds, once nobody can be inside it any more.
    virtual void forget() { }

private:
    friend class Turns;
    friend struct TurnList;
    TurnList* _list = nullptr;
};

struct TurnList : Counted {
    ~TurnList();
    void sweep();

    std::vector<Shared<Turn>> turns;
    int walks = 0;
    bool hasGaps = false; // some are over and still in the list
};

// Calls one after another while they come, go and call each other: who is removed is not called any more, who is added waits
// for the next walk, and the list itself may go meanwhile.
class Turns {
public:
    Turns() = default;
    ~Turns() { clear(); }
    Turns(const Turns&) = delete;
    Turns& operator=(const Turns&) = delete;

    void add(Turn&);
    void clear(); // ends them all, in order
    bool isEmpty() const;

    // What visit throws ends the walk.
    template <class T, class F> void each(F&& visit) const
    {
        if (!_list)
            return;
        Walk walk(_list);
        auto& turns = walk.list->turns;
        for (size_t i = 0, end = turns.size(); i < end; ++i) {
            Turn& turn = *turns[i];
            if (!turn.isOver())
                visit(static_cast<T&>(turn));
        }
    }

    template <class T, class F> T* find(F&& isWanted) const
    {
        for (size_t i = 0; _list && i < _list->turns.size(); ++i) {
            Turn& turn = *_list->turns[i];
            if (!turn.isOver() && isWanted(static_cast<T&>(turn)))
                return static_cast<T*>(&turn);
        }
        return nullptr;
    }

private:
    struct Walk {
        explicit Walk(const Shared<TurnList>& list)
            : list(list)
        {
            ++list->walks;
        }
        ~Walk()
        {
            if (--list->walks == 0 && list->hasGaps)
                list->sweep();
        }
        Shared<TurnList> list;
    };

    Shared<TurnList> _list;
};
