#pragma once
#include "reflect/Names.h"

namespace kit {

enum class Direction : unsigned char { Horizontal, Vertical };

}

template <> inline constexpr auto Names<kit::Direction> = texts("horizontal", "vertical");
