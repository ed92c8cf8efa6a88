#pragma once
#include "base/Geometry.h"
#include <vector>

namespace kit {

// Where a finger was in the last moments, for its speed when it lets go.
class FingerTrack {
public:
    void begin(Point at, double time);
    void add(Point at, double time);
    Point last() const { return _places.back().at; }
    Point speed() const; // the mean of the last tenth of a second, for each second

private:
    struct Place {
        Point at;
        double time;
    };
    std::vector<Place> _places; // since the one before that tenth
};

}
