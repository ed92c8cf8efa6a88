#pragma once
#include "base/Geometry.h"
#include <vector>

namespace kit {

// How large the rows of a list are. Only those that were shown have been measured; the others count as a typical one.
class RowSizes {
public:
    int count() const { return _count; }
    void setCount(int count); // forgets what lies beyond
    Size typical() const { return _typical; }
    void setTypical(Size size) { _typical = size; }

    Size operator[](int index) const;
    void set(int index, Size); // as measured
    void forget();

    Size before(int index) const; // all rows before this one, added up
    Size largest() const;

private:
    struct Sum {
        Size size;
        int count = 0;
    };
    void add(int index, Size, int count);

    int _count = 0;
    Size _typical, _largest;
    std::vector<Size> _known; // below 0 where nothing was measured; none before the first one is
    std::vector<Sum> _sums; // of the measured ones, as a tree: place i holds those of the i & -i rows up to row i - 1
};

}
