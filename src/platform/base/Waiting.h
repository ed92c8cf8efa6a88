#pragma once
#include "base/Shared.h"

class Waiting;

// The time from one clearing of a scope to the next. Callbacks hold the era in which they were bound and do nothing after it.
class Era : public Counted {
public:
    bool isOver() const { return _isOver; }
    void end();

private:
    friend class Waiting;
    struct List {
        Waiting* first = nullptr;
        Waiting* last = nullptr;
    };
    List _lists[3];
    bool _isOver = false;
};

// One thing that waits and must end with its era: a listener of a signal, a timed call, somebody's word to be told.
// Whoever serves it (signal, clock) holds it; the era only knows it.
class Waiting : public Counted {
public:
    enum Kind { Listener, Timed, Closing };

    explicit Waiting(Kind kind)
        : _kind(kind)
    {
    }
    virtual ~Waiting() { leave(); }
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;

    // Joining an era that is over ends it at once. The caller must hold it already.
    void join(const Shared<Era>&);
    // Off for good. ended() runs once, however it came about.
    void end();
    bool isOver() const { return _isOver; }

protected:
    virtual void ended() { }

private:
    friend class Era;
    void leave();

    Shared<Era> _era;
    Waiting* _previous = nullptr;
    Waiting* _next = nullptr;
    const Kind _kind;
    bool _isOver = false;
};
