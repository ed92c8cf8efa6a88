#pragma once
#include "base/Random.h"
#include <utility>

namespace util {

namespace MathUtil {

// Only the leading digit stays: 25999 becomes 20000. Below 1000 all of them do.
double roundChipsDown(double chips);
int64_t roundChipRewardUpToNearest1000(int64_t chips);

}

namespace VectorUtil {

// Each place, from the last down to the second, swaps with any place of the list.
template <class List> void shuffle(List& list, Random& random)
{
    for (size_t i = list.size(); i-- > 1;)
        std::swap(list[i], list[size_t(random.uniform() * double(list.size()))]);
}

}

namespace VersionUtil {

// Below, at or above 0 as the first of two versions such as "1.10.2" is lower, equal or higher. One with fewer pieces is
// always the lower one.
int compare(std::string_view, std::string_view);

}

}
