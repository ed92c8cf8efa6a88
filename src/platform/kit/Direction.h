#pragma once
#include "base/Geometry.h"
#include "reflect/Names.h"

namespace kit {

enum class Direction : unsigned char { Horizontal, Vertical };

constexpr Direction across(Direction direction)
{
    return direction == Direction::Horizontal ? Direction::Vertical : Direction::Horizontal;
}
inline double along(Direction direction, Size size)
{
    return direction == Direction::Horizontal ? size.width : size.height;
}
inline double along(Direction direction, Point point)
{
    return direction == Direction::Horizontal ? point.x : point.y;
}

}

template <> inline constexpr auto Names<kit::Direction> = texts("horizontal", "vertical");
