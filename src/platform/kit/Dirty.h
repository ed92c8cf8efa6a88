#pragma once
#include <cstdint>

namespace kit {

// The parts of a control that must be updated. Subclasses add their own flags from Own on: Dirty(uint32_t(Dirty::Own) << 1).
enum class Dirty : uint32_t {
    None = 0,
    Data = 1,
    Styles = 1 << 1,
    Size = 1 << 2,
    State = 1 << 3,
    Skin = 1 << 4,
    Selected = 1 << 5,
    TextRenderer = 1 << 6,
    TextEditor = 1 << 7,
    Layout = 1 << 8,
    Scroll = 1 << 9,
    Own = 1 << 16,
    All = ~0u
};

constexpr Dirty operator|(Dirty a, Dirty b)
{
    return Dirty(uint32_t(a) | uint32_t(b));
}
constexpr Dirty operator&(Dirty a, Dirty b)
{
    return Dirty(uint32_t(a) & uint32_t(b));
}
constexpr Dirty operator~(Dirty flags)
{
    return Dirty(~uint32_t(flags));
}

}
