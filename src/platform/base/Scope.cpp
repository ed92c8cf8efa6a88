/*
 * Ends what is bound to an owner. An Era keeps one linked list for each kind of Waiting; join()
 * appends to it and end() empties the lists in order. Scope creates its era on first use and drops
 * it in clear().
 */
#include "base/Scope.h"
#include "base/Error.h"
#include "base/Log.h"

void Era::end()
{
    if (std::exchange(_isOver, true))
        return;
    // Functions that run below may drop the last other reference to this era.
    Shared<Era> kept(this);
    for (List& list : _lists) {
        // The first entry is read anew each time, since ending one may remove others.
        while (list.first) {
            Shared<Waiting> waiting(list.first);
            waiting->end();
        }
    }
}

void Waiting::join(const Shared<Era>& era)
{
    if (_isOver)
        return;
    if (era->isOver()) {
        log(Level::DEBUG, "something was asked for by an owner that has ended");
        end();
        return;
    }
    _era = era;
    Era::List& list = era->_lists[_kind];
    _previous = list.last;
    (_previous ? _previous->_next : list.first) = this;
    list.last = this;
}

void Waiting::end()
{
    if (std::exchange(_isOver, true))
        return;
    Shared<Waiting> kept(this);
    leave();
    ended();
}

void Waiting::leave()
{
    if (!_era)
        return;
    Era::List& list = _era->_lists[_kind];
    (_previous ? _previous->_next : list.first) = _next;
    (_next ? _next->_previous : list.last) = _previous;
    // The era is let go last, because the list lies inside it.
    _previous = _next = nullptr;
    _era = nullptr;
}

void Closing::ended()
{
    auto tell = std::move(_tell);
    try {
        tell();
    } catch (...) {
        report(std::current_exception(), "the end of a scope");
    }
}

Shared<Era> Scope::era() const
{
    if (!_era) {
        _era = Shared<Era>(new Era);
        // After close() a new era is over from the start, so join() ends whatever is bound to it.
        if (_isClosed)
            _era->end();
    }
    return _era;
}

void Scope::clear()
{
    if (_isClosed)
        return;
    // Functions that are bound while the old era ends belong to the new one.
    if (Shared<Era> ended = std::exchange(_era, nullptr))
        ended->end();
}

void Scope::close()
{
    if (std::exchange(_isClosed, true))
        return;
    if (_era)
        _era->end();
}
