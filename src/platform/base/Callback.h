#pragma once
#include "base/Waiting.h"
#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

// Calls a member function on one object.
template <class T, class M> struct MethodOf {
    T* owner;
    M method;
    template <class... A>
    requires std::is_invocable_v<M, T&, A...>
    void operator()(A&&... values) const { std::invoke(method, *owner, std::forward<A>(values)...); }
};

// Compares callbacks. They are equal if they call the same member function of the same object; lambdas are never equal.
struct CallIdentity {
    const void* owner = nullptr;
    std::array<std::byte, 16> method{};
    bool operator==(const CallIdentity& other) const { return owner && owner == other.owner && method == other.method; }
};

template <class F> CallIdentity identityOf(const F&)
{
    return {};
}
template <class T, class M> CallIdentity identityOf(const MethodOf<T, M>& call)
{
    static_assert(sizeof(M) <= 16);
    CallIdentity identity{call.owner};
    std::memcpy(identity.method.data(), &call.method, sizeof(M));
    return identity;
}

namespace detail {

template <class F, class Tuple, size_t... I> constexpr bool takes(std::index_sequence<I...>)
{
    return std::is_invocable_v<F&, std::tuple_element_t<I, Tuple>...>;
}

// How many of the values a function takes: all, or as many of the first ones as fit.
template <class F, class Tuple, size_t N = std::tuple_size_v<Tuple>> constexpr int takenBy()
{
    if constexpr (takes<F, Tuple>(std::make_index_sequence<N>()))
        return N;
    else if constexpr (N == 0)
        return -1;
    else
        return takenBy<F, Tuple, N - 1>();
}

template <class F, class Tuple, size_t... I> void callWith(F& function, Tuple&& values, std::index_sequence<I...>)
{
    function(std::get<I>(std::forward<Tuple>(values))...);
}

}

template <class F, class... A>
concept CallableWith = detail::takenBy<F, std::tuple<A...>>()
>= 0;

// Calls a function with the values, or with as many of the first ones as it takes.
template <class F, class... A>
requires CallableWith<F, A...>
void callWithFirst(F& function, A&&... values)
{
    constexpr int taken = detail::takenBy<F, std::tuple<A...>>();
    detail::callWith(function, std::forward_as_tuple(std::forward<A>(values)...), std::make_index_sequence<taken>());
}

// The result of Scope::bind(): a function, and the era after whose end it is not called any more.
template <class F> struct Bound {
    F function;
    Shared<Era> era;
};

// The last argument of functions that answer later. Only Scope::bind() makes callbacks. Calling one does nothing if it is empty
// or its scope was cleared or closed. The answer comes once. The platform never gives it while the asking call still runs;
// games and views may, if there is nothing to wait for.
template <class... A> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) { }
    template <class F>
    requires CallableWith<F, A...> Callback(Bound<F> bound)
        : _body(new BodyOf<F>(std::move(bound)))
    {
    }

    void operator()(A... values) const
    {
        if (!_body || _body->era->isOver())
            return;
        Shared<Body> kept = _body; // the function may drop this callback
        kept->call(std::forward<A>(values)...);
    }
    explicit operator bool() const { return _body && !_body->era->isOver(); }

    // Runs the function when the scope ends, so that the code that owes the answer can stop its work. The callback owns the
    // function, which must therefore not hold a copy of the callback.
    void atClose(std::function<void()>) const;

    // Used by signals and clocks.
    const Shared<Era>& era() const { return _body->era; }
    CallIdentity identity() const { return _body ? _body->identity() : CallIdentity{}; }

private:
    struct Body : Counted {
        explicit Body(Shared<Era> era)
            : era(std::move(era))
        {
        }
        virtual ~Body() = default;
        virtual void call(A... values) = 0;
        virtual CallIdentity identity() const = 0;
        Shared<Era> era;
        std::vector<Shared<Waiting>> closings;
    };
    template <class F> struct BodyOf final : Body {
        explicit BodyOf(Bound<F> bound)
            : Body(std::move(bound.era))
            , function(std::move(bound.function))
        {
        }
        void call(A... values) override { callWithFirst<F, A...>(function, std::forward<A>(values)...); }
        CallIdentity identity() const override { return identityOf(function); }
        F function;
    };

    Shared<Body> _body;
};

// Runs a function when the era ends.
class Closing final : public Waiting {
public:
    explicit Closing(std::function<void()> tell)
        : Waiting(Waiting::Closing)
        , _tell(std::move(tell))
    {
    }

private:
    void ended() override;
    std::function<void()> _tell;
};

template <class... A> void Callback<A...>::atClose(std::function<void()> tell) const
{
    if (!_body)
        return;
    Shared<Waiting> closing(new ::Closing(std::move(tell)));
    _body->closings.push_back(closing);
    closing->join(_body->era);
}
