#pragma once
#include "base/Waiting.h"
#include <cstddef>
#include <vector>

struct TurnList;

// An entry in a list of Turns: a listener, a timed call, an item of a clock.
class Turn : public Waiting {
public:
    using Waiting::Waiting;

protected:
    void ended() override;
    // Frees the function and all that it holds. Called when the function can't be running any more.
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

// A list whose entries are called one after another and may change meanwhile: removed entries aren't called any more, added ones
// wait for the next walk, and the list itself may be deleted.
class Turns {
public:
    Turns() = default;
    ~Turns() { clear(); }
    Turns(const Turns&) = delete;
    Turns& operator=(const Turns&) = delete;

    void add(Turn&);
    void clear(); // ends them all, in order
    bool isEmpty() const;

    // An exception from visit() ends the walk.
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
