/*
 * Finds the parameter types of a callable at compile time by peeling its type down to a plain
 * function type.
 */
#pragma once
#include "base/Callback.h"

template <class... P> struct Parameters {
};

namespace detail {

template <class F> struct Taken : Taken<decltype(&F::operator())> {
};
template <class F> struct Taken<F*> : Taken<F> {
};
// A pointer to a const member function leaves F as "R(P...) const", so the qualified forms below
// need their own cases.
template <class T, class F> struct Taken<F T::*> : Taken<F> {
};
template <class T, class M> struct Taken<MethodOf<T, M>> : Taken<M> {
};
template <class R, class... P> struct Taken<R(P...)> {
    using Types = Parameters<P...>;
};
template <class R, class... P> struct Taken<R(P...) const> : Taken<R(P...)> {
};
template <class R, class... P> struct Taken<R(P...) noexcept> : Taken<R(P...)> {
};
template <class R, class... P> struct Taken<R(P...) const noexcept> : Taken<R(P...)> {
};

}

// The parameter types of a function, a member function or a lambda without `auto`.
template <class F> using ParametersOf = typename detail::Taken<F>::Types;
