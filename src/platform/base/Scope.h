#pragma once
#include "base/Callback.h"

// Ends everything that waits for its owner. Functions for signals, timers and callbacks are bound to a scope. When the scope is
// cleared or closed, listeners are disconnected first, then timed calls are dropped, then the atClose() functions of callbacks
// run, each in the order in which they were bound.
class Scope {
public:
    Scope() = default;
    ~Scope() { close(); }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // The result converts to any Callback<...>. The function may omit trailing parameters.
    template <class F> Bound<F> bind(F function) const { return {std::move(function), era()}; }
    template <class T, class M>
    requires std::is_member_function_pointer_v<M> Bound<MethodOf<T, M>> bind(T& owner, M method)
    const { return {{&owner, method}, era()}; }

    bool isOpen() const { return !_isClosed; }
    void clear(); // ends all that is bound now; the scope can be used again
    void close(); // for good: all that is bound later ends at once

private:
    Shared<Era> era() const;

    mutable Shared<Era> _era;
    bool _isClosed = false;
};
