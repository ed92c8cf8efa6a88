#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"
#include "time/Ease.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <deque>
#include <optional>
#include <vector>

namespace processes {
class ProcessManager;
}
namespace sounds {
class ISoundManager;
}
namespace viewLayout {
class ViewLayout;
}

namespace mediator {

// How a map scrolls. Its layers move in proportion to their multipliers.
struct MapScrollSettings {
    int32_t backgroundMultiplier = 5, midgroundMultiplier = 10, foregroundMultiplier = 15;
    int32_t scrollSpeed = 50; // of the buttons and arrow keys: points a second for each unit of a multiplier
    double friction = 0.9955; // part of its speed that a thrown map keeps each millisecond
    int32_t leftBound = 0;
};

// The speed of a finger, in points per millisecond; positive to the right.
class TouchSpeed {
public:
    void begin(double x, int64_t milliseconds);
    void sample(double x, int64_t milliseconds);
    double atRelease() const; // the latest samples count most

private:
    double _x = 0, _speed = 0;
    int64_t _time = 0;
    std::deque<double> _before; // the oldest first
};

struct MapThrow {
    double target, seconds;
    static constexpr double leastSpeed = 0.02;
    // Where a thrown map comes to rest between the two ends. Empty if it is too slow to be thrown.
    static std::optional<MapThrow> from(double position, double speed, double friction, double least, double most);
};

// Scrolls the four layers of a map together: by dragging and throwing, with the arrow buttons and keys, or by scrollMapTo().
// Castles off the screen are hidden.
class MapScroll : public Scoped {
public:
    explicit MapScroll(viewLayout::ViewLayout&);
    void set(const MapScrollSettings& settings);

    bool isMoving() const { return _isMoving; } // the current touch drags the map, so its end is no tap

    void setScrollActive(bool); // off: touches and arrows don't move the map
    void scrollMapTo(double position, double seconds);
    void returnToStart(); // at once
    void killScroll(); // stops at the current position
    void refreshScrollValues(); // recalculates the limits of drags and throws
    void updateVisibility();

    void keyDown(int code);
    void keyUp(int code);

private:
    struct Castle {
        display::DisplayObject* object;
        double left;
    };

    void touched(const display::TouchEvent&);
    void began(Point at);
    void follow();
    void ended();
    void updateHorizontalScrollFromTouchPosition(double x);
    void scrollMap(double destination); // each layer moves at its own speed
    void held(const display::TouchEvent&, bool toTheRight);
    void press(bool toTheRight);
    void release();

    double backgroundX(double x) const;
    double foregroundX(double x) const;
    void place(double x);
    void glide(double position, double seconds, Ease);
    void move(const char* name, display::DisplayObject*, double x, double seconds, Ease);
    void arrived();

    Inject<sounds::ISoundManager> _sounds;
    viewLayout::ViewLayout& _layout;
    processes::ProcessManager& _processes;
    const Weak<display::DisplayObject> _background, _midground, _foreground, _ui, _window;
    MapScrollSettings _settings;
    double _position = 0; // distance from the left end, in points
    int32_t _rightBound = 0;
    double _least = 0, _most = 0; // limits of drags and throws

    std::optional<int> _touch;
    Point _start;
    double _x = 0, _followedTo = 0, _startPosition = 0;
    TouchSpeed _speed;
    bool _isMoving = false, _isKeyHeld = false, _isActive = true;
    struct {
        double time = 0, position = 0;
        bool isToTheRight = false;
    } _press; // of an arrow
    std::optional<std::vector<Castle>> _castles;
};

}
