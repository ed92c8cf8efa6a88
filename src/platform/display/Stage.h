#pragma once
#include "display/Container.h"
#include "display/StageDoor.h"
#include <glm/vec3.hpp>

namespace device {
struct Finger;
struct Key;
}

namespace display {

class Gestures;
class Touches;

// The root of a display tree. The game never moves, scales or disposes of it.
class Stage : public Container {
public:
    Stage();

    Size size() const { return _size; } // in points
    void setSize(Size);
    double width() const override { return _size.width; }
    double height() const override { return _size.height; }
    Color color() const { return _color; } // of the background; black by default
    void setColor(Color);

    // The camera for 3D sprites.
    double fieldOfView() const { return _fieldOfView; } // horizontal angle
    void setFieldOfView(double);
    void setProjectionOffset(Point);
    glm::dvec3 cameraPosition(const DisplayObject* space = nullptr) const; // if z is below 0, it sees the front of `space`

    DisplayObject* hitTest(Point) override; // the stage itself when nothing else is hit

    // Calls a function for each object that enters or leaves the stage. Theme, injector, mediators and controls use this. Each
    // entry can have one watcher.
    void watch(Entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave = {});

    // Reserves a touch for the object that begins to drag with it, or for none. All other objects that got the touch see it
    // cancelled, and get nothing more of it. False if it was claimed before.
    bool claimTouch(int id, DisplayObject* by);
    Gestures& gestures() { return *_gestures; }

    // Gets the keys first. The stage's listeners get them in any case.
    DisplayObject* keyTarget() const { return _keyTarget.get(); }
    void setKeyTarget(DisplayObject* target) { _keyTarget = target; }

    // Called by Display and Hands.
    void touch(const std::vector<device::Finger>&); // in points
    void turnWheel(Point at, Point notches);
    void press(const device::Key&);
    void enterFrame(double seconds);
    bool wantsHandPointer() const; // for the object below the mouse pointer
    double pointsPerInch() const { return _pointsPerInch; }
    void setPointsPerInch(double points) { _pointsPerInch = points; }
    double leastDrag() const { return std::max(8., 0.05 * _pointsPerInch); } // shorter ways are taps: no finger stands still

    Stage* stage() const override { return const_cast<Stage*>(this); }
    Transform placement() const override { return {}; }
    Point fromParent(Point point) const override { return point; }
    static void describe(Describe<Stage>&);

protected:
    ~Stage() override;
    void disposing() override;

private:
    friend class Container;
    friend class DisplayObject;
    friend class Gestures;
    friend class StageDoor;
    void addFrameListener(DisplayObject&);

    Size _size{1280, 720};
    Color _color;
    double _fieldOfView = 1;
    Point _projectionOffset;
    double _pointsPerInch = 160;

    StageDoor _door;
    const std::unique_ptr<Touches> _touches;
    const std::unique_ptr<Gestures> _gestures;
    Weak<DisplayObject> _keyTarget;
    std::vector<Weak<DisplayObject>> _frameListeners; // may include objects that don't listen any more
};

}
