#pragma once
#include "base/Geometry.h"
#include <vector>

namespace kit {

// The sizes of the rows in a list. Rows that were never shown count with a typical size.
class RowSizes {
public:
    int count() const { return _count; }
    void setCount(int count); // forgets the sizes of rows beyond
    Size typical() const { return _typical; }
    void setTypical(Size size) { _typical = size; }

    Size operator[](int index) const;
    void set(int index, Size); // a measured size
    void forget();

    Size before(int index) const; // the sizes of all rows before this one, added up
    Size largest() const;

private:
    struct Sum {
        Size size;
        int count = 0;
    };
    void add(int index, Size, int count);

    int _count = 0;
    Size _typical, _largest;
    std::vector<Size> _known; // negative if not measured; the vector is empty until a row is measured
    std::vector<Sum> _sums; // of the measured sizes, as a Fenwick tree: place i is for the i & -i rows up to row i - 1
};

}
