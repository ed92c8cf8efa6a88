#pragma once
#include <algorithm>
#include <array>
#include <optional>
#include <string_view>

// The texts by which data name the values of an enum, in the enum's order. Define them next to the enum, outside its namespace:
//     template <> inline constexpr auto Names<kit::Direction> = texts("none", "horizontal", "vertical");
template <class E> inline constexpr auto Names = nullptr;

template <class... T> constexpr std::array<std::string_view, sizeof...(T)> texts(T... each)
{
    return {each...};
}

template <class E> constexpr std::string_view nameOf(E value)
{
    return size_t(value) < Names<E>.size() ? Names<E>[size_t(value)] : std::string_view();
}

template <class E> constexpr std::optional<E> named(std::string_view name)
{
    auto found = std::find(Names<E>.begin(), Names<E>.end(), name);
    return found == Names<E>.end() ? std::optional<E>() : E(found - Names<E>.begin());
}
