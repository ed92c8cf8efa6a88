#pragma once
#include "time/Ease.h"
#include <cmath>

namespace kit {

// How a scroller's position moves along one axis. Arithmetic only; the time comes from outside.
class ScrollAxis {
public:
    double position() const { return _position; } // beyond the ends while the player pulls it there
    double maximum() const { return _maximum; } // the minimum is 0
    double page() const { return _page; } // how much is seen
    void setLengths(double content, double page);
    int pageCount() const;
    int pageIndex() const;

private:
    double _position = 0, _maximum = 0, _page = 0;
};

}
