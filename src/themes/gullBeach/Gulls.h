#pragma once
#include "time/FrameClock.h"
#include "wiring/Scoped.h"
#include <vector>

namespace display {
class Container;
class DisplayObject;
}
namespace view {
class BaseView;
}

namespace view {

// Birds that cross the sky, a few at a time. They fly as soon as this object is added to a clock.
class DuvodizeZavorivBuzzards : public Scoped, public Animatable {
public:
    static constexpr double FLIGHT_TIME = 25; // seconds
    static constexpr double FLOAT_SPEED = 0.002;
    static constexpr size_t MAX_BUZZARDS = 4;
    static constexpr double TIME_BETWEEN_BUZZARDS = 4.5; // seconds

    // On the machine's background, a rock at the left edge hides where the birds appear and vanish.
    DuvodizeZavorivBuzzards(BaseView&, const display::DisplayObject& background, bool isMachine = true);
    void advanceTime(double seconds) override;

private:
    struct Buzzard {
        Ref<display::DisplayObject> image;
        int flap = -1; // the wings open (1) or close (-1)
        double x, y; // start of the flight
        double travelX, travelY;
        double elapsed = 0, total;
    };
    void launch();
    bool fly(Buzzard&, double seconds); // false: the flight is over

    BaseView& _view;
    const double _width, _height; // size of the sky
    const bool _isMachine;
    std::vector<Buzzard> _buzzards;
    double _delay = TIME_BETWEEN_BUZZARDS;
    double _untilNext = TIME_BETWEEN_BUZZARDS; // 0: no bird is scheduled
};

}
