#pragma once
#include "time/Turns.h"
#include "wiring/Arguments.h"

// A function that is connected to a signal.
class Listener : public Turn {
public:
    Listener(Shared<Era> era, const CallIdentity& identity)
        : Turn(Waiting::Listener)
        , era(std::move(era))
        , identity(identity)
    {
    }
    virtual void hear(const Arguments&) = 0;

    const Shared<Era> era;
    const CallIdentity identity;
    bool isOnce = false;
};

template <class F> class ListenerWith : public Listener {
public:
    explicit ListenerWith(Bound<F> bound)
        : Listener(std::move(bound.era), identityOf(bound.function))
        , function(std::move(bound.function))
    {
    }

protected:
    void forget() override { function.reset(); }
    std::optional<F> function;
};

// A listener whose parameters the compiler hasn't checked: the signal's values are converted for it.
template <class F> class PlainListener final : public ListenerWith<F> {
public:
    using ListenerWith<F>::ListenerWith;
    void hear(const Arguments& values) override { values.call(*this->function); }
};

// A listener that the compiler has checked: it takes the signal's values, or the first of them.
template <class F, class... V> class TypedListener final : public ListenerWith<F> {
public:
    using ListenerWith<F>::ListenerWith;
    void hear(const Arguments& values) override
    {
        [&]<size_t... I>(std::index_sequence<I...>)
        {
            callWithFirst<F, V...>(*this->function, values.at<std::remove_reference_t<V>>(I)...);
        }
        (std::index_sequence_for<V...>());
    }
};
