#pragma once
#include "base/Numbers.h"
#include "display/DisplayObject.h"
#include "time/Ease.h"
#include "wiring/Scoped.h"
#include <deque>
#include <optional>
#include <vector>

namespace processes {
class ProcessManager;
}
namespace viewLayout {
class ViewLayout;
}

namespace mediator {

// How a coast answers to the hand. The layers move in the proportion of their multipliers.
struct MapScrollSettings {
    int32_t backgroundMultiplier = 5, midgroundMultiplier = 10, foregroundMultiplier = 15;
    int32_t scrollSpeed = 50; // of the buttons and arrow keys: points a second for each unit of a multiplier
    double friction = 0.9955; // what a thrown map keeps of its speed each millisecond
    int32_t leftBound = 0;
};

// Speeds are in points per millisecond, above 0 when the finger moves to the right.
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
    // Where a map at this position comes to rest between the two ends. None when it is too slow to be thrown.
    static std::optional<MapThrow> from(double position, double speed, double friction, double least, double most);
};

// Moves the four layers of a map lobby in step: behind a finger, thrown, while a button or an arrow key is held, or to a place
// that the lobby wants to show. Castles off the screen are hidden.
class MapScroll : public Scoped {
public:
    explicit MapScroll(viewLayout::ViewLayout&);
    void set(const MapScrollSettings& settings);

    bool isMoving() const { return _isMoving; } // the touch that ends now has dragged the map: it taps nothing

    void scrollMapTo(double position, double seconds);
    void killScroll(); // where it stands
    void refreshScrollValues(); // drags and throws keep within the ends from now on
    void updateVisibility();

    void keyDown(int code);
    void keyUp(int code);

private:
    struct Castle {
        display::DisplayObject* object;
        double left;
    };

    void touched(const display::TouchEvent&);
    void began(double x);
    void follow();
    void ended();
    void updateHorizontalScrollFromTouchPosition(double x);
    void scrollMap(double destination); // with the speed of each layer
    void held(const display::TouchEvent&, bool toTheRight);

    double backgroundX(double x) const;
    double foregroundX(double x) const;
    void place(double x);
    void glide(double position, double seconds, Ease);
    void move(const char* name, display::DisplayObject*, double x, double seconds, Ease);
    void arrived();

    viewLayout::ViewLayout& _layout; // of the view that both belong to
    processes::ProcessManager& _processes;
    const Weak<display::DisplayObject> _background, _midground, _foreground, _ui, _window;
    MapScrollSettings _settings;
    double _position = 0; // how far the map has gone to the left
    int32_t _rightBound = 0;
    double _least = 0, _most = 0; // where drags and throws end

    std::optional<int> _touch;
    double _startX = 0, _x = 0, _startPosition = 0;
    TouchSpeed _speed;
    bool _isMoving = false, _isKeyHeld = false;
    std::optional<std::vector<Castle>> _castles;
};

}
