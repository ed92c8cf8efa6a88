#pragma once
#include "base/Callback.h"

// The end of everything that waits. Whoever waits binds its functions here; when the scope is cleared or closed, listeners
// are disconnected first, then timed calls dropped, then those who serve callbacks told, each in order of registration.
class Scope {
public:
    Scope() = default;
    ~Scope() { close(); }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // Becomes any Callback<...>. The function may leave out trailing values.
    template <class F> Bound<F> bind(F function) const { return {std::move(function), era()}; }
    template <class T, class M>
    requires std::is_member_function_pointer_v<M> Bound<MethodOf<T, M>> bind(T& owner, M method)
    const { return {{&owner, method}, era()}; }

    bool isOpen() const { return !_isClosed; }
    void clear(); // ends all there is and goes on
    void close(); // for good; what comes later ends at once

private:
    Shared<Era> era() const;

    mutable Shared<Era> _era;
    bool _isClosed = false;
};
