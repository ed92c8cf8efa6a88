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

// Birds that cross the sky, a few at a time. They fly on the clock on which they are put.
class DuvodizeZavorivBuzzards : public Scoped, public Animatable {
public:
    static constexpr double FLIGHT_TIME = 25; // seconds
    static constexpr double FLOAT_SPEED = 0.002;
    static constexpr size_t MAX_BUZZARDS = 4;
    static constexpr double TIME_BETWEEN_BUZZARDS = 4.5; // seconds

    // Behind a machine they come out from behind a rock at the left edge.
    DuvodizeZavorivBuzzards(BaseView&, const display::DisplayObject& background, bool isMachine = true);
    void advanceTime(double seconds) override;

private:
    struct Buzzard {
        Ref<display::DisplayObject> image;
        int flap = -1; // whether its wings rise or sink
        double x, y; // where it comes from
        double travelX, travelY;
        double elapsed = 0, total;
    };
    void launch();
    bool fly(Buzzard&, double seconds); // false: it is away

    BaseView& _view;
    const double _width, _height; // of the sky
    const bool _isMachine;
    std::vector<Buzzard> _buzzards;
    double _delay = TIME_BETWEEN_BUZZARDS;
    double _untilNext = TIME_BETWEEN_BUZZARDS; // 0: none is awaited
};

}
