#include "kit/RowSizes.h"
#include <algorithm>

namespace kit {

void RowSizes::setCount(int count)
{
    if (count == _count)
        return;
    _count = std::max(count, 0);
    if (_known.empty())
        return;
    std::vector<Size> known = std::move(_known);
    forget();
    known.resize(size_t(_count), {-1, -1});
    for (int i = 0; i < _count; ++i) {
        if (known[size_t(i)].width >= 0)
            set(i, known[size_t(i)]);
    }
}

void RowSizes::forget()
{
    _known.clear();
    _sums.clear();
    _largest = {};
}

Size RowSizes::operator[](int index) const
{
    const bool isKnown = size_t(index) < _known.size() && _known[size_t(index)].width >= 0;
    return isKnown ? _known[size_t(index)] : _typical;
}

void RowSizes::set(int index, Size size)
{
    if (index < 0 || index >= _count || !(size.width >= 0 && size.height >= 0))
        return;
    if (_known.empty()) {
        _known.resize(size_t(_count), {-1, -1});
        _sums.resize(size_t(_count) + 1);
    }
    Size& known = _known[size_t(index)];
    const bool wasKnown = known.width >= 0;
    const Size before = wasKnown ? known : Size{};
    known = size;
    add(index, {size.width - before.width, size.height - before.height}, wasKnown ? 0 : 1);
    _largest = {std::max(_largest.width, size.width), std::max(_largest.height, size.height)};
}

void RowSizes::add(int index, Size size, int count)
{
    for (size_t i = size_t(index) + 1; i < _sums.size(); i += i & -i) {
        Sum& sum = _sums[i];
        sum.size = {sum.size.width + size.width, sum.size.height + size.height};
        sum.count += count;
    }
}

Size RowSizes::before(int index) const
{
    index = std::clamp(index, 0, _count);
    Sum all;
    for (size_t i = _sums.empty() ? 0 : size_t(index); i > 0; i -= i & -i) {
        const Sum& sum = _sums[i];
        all = {{all.size.width + sum.size.width, all.size.height + sum.size.height}, all.count + sum.count};
    }
    const double others = index - all.count;
    return {all.size.width + others * _typical.width, all.size.height + others * _typical.height};
}

Size RowSizes::largest() const
{
    return {std::max(_largest.width, _typical.width), std::max(_largest.height, _typical.height)};
}

}
