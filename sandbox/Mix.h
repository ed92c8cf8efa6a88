#pragma once
#include "base/Random.h"
#include <utility>

namespace house {

// Brings a list into random order.
template <class List> void mix(List& list, Random& dice)
{
    for (size_t at = list.size(); at > 1; --at)
        std::swap(list[at - 1], list[size_t(dice.whole(0, int64_t(at) - 1))]);
}

}
