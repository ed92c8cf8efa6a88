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

// The root of a tree that is shown. Never moved, scaled or disposed of by the game.
class Stage : public Container {
public:
    Stage();

    Size size() const { return _size; } // in points
    void setSize(Size);
    double width() const override { return _size.width; }
    double height() const override { return _size.height; }
    Color color() const { return _color; } // black unless told otherwise
    void setColor(Color);

    // The eye that sees what lies in space.
    double fieldOfView() const { return _fieldOfView; } // from left to right
    void setFieldOfView(double);
    Point projectionOffset() const { return _projectionOffset; } // of the point that it looks at, from the middle
    void setProjectionOffset(Point);
    glm::dvec3 cameraPosition(const DisplayObject* space = nullptr) const; // z below 0: it sees the front of that object

    DisplayObject* hitTest(Point) override; // the stage itself when nothing else is hit

    // For those who have something to do with each object that comes and goes: theme, injector, mediators, controls. One for
    // each entry.
    void watch(Entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave = {});

    // Gives a touch to whoever begins to drag with it, or to nobody. All others who followed it hear that it was cancelled, and
    // no more of it. False when it was claimed before.
    bool claimTouch(int id, DisplayObject* by);
    Gestures& gestures() { return *_gestures; }

    // Hears the keys first; the listeners of the stage hear them in any case.
    DisplayObject* keyTarget() const { return _keyTarget.get(); }
    void setKeyTarget(DisplayObject* target) { _keyTarget = target; }

    // For those who bring the player's hands and the time.
    void touch(const std::vector<device::Finger>&); // in points
    void turnWheel(Point at, Point notches);
    void press(const device::Key&);
    void enterFrame(double seconds);
    bool wantsHandPointer() const; // over what the pointer is on
    double pointsPerInch() const { return _pointsPerInch; }
    void setPointsPerInch(double points) { _pointsPerInch = points; }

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
    std::vector<Weak<DisplayObject>> _frameListeners; // and some who have stopped listening
};

}
