#pragma once
#include "reflect/Names.h"

namespace kit {

enum class HorizontalAlign : unsigned char { Left, Center, Right };
enum class VerticalAlign : unsigned char { Top, Middle, Bottom };

// Where something begins in a larger room. The same for both axes.
template <class Align> double aligned(Align align, double room, double length)
{
    return (room - length) * (int(align) / 2.);
}

}

template <> inline constexpr auto Names<kit::HorizontalAlign> = texts("left", "center", "right");
template <> inline constexpr auto Names<kit::VerticalAlign> = texts("top", "middle", "bottom");
