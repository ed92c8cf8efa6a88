#pragma once
#include "base/Shared.h"

class Waiting;

// The time between two clearings of a scope. Callbacks keep the era in which they were bound, and do nothing once it is over.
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

// Something that must end with its era: a listener of a signal, a timed call, an atClose() function. The signal, clock or
// callback owns it; the era only has a link to it.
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

    // If the era is over already, this ends at once. The caller must hold a reference.
    void join(const Shared<Era>&);
    // Ends this for good and calls ended() once.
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
