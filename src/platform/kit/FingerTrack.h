#pragma once
#include "base/Geometry.h"
#include <vector>

namespace kit {

// The last positions of a finger, for its speed when it lets go.
class FingerTrack {
public:
    void begin(Point at, double time);
    void add(Point at, double time);
    Point last() const { return _places.back().at; }
    Point speed() const; // per second; the average of the last tenth of a second

private:
    struct Place {
        Point at;
        double time;
    };
    std::vector<Place> _places; // of the last tenth of a second, and one before that
};

}
