#include "base/Inflow.h"
#include <algorithm>

void Inflow::add(std::span<const uint8_t> part)
{
    const size_t come = _come, count = std::min(part.size(), _size - come);
    std::copy_n(part.begin(), count, _content.get() + come);
    _come = come + count;
}
