#pragma once
#include "display/Events.h"
#include "display/Painter.h"
#include <string>

namespace display {

class Container;
class Filter;
class FilterPicture;
class KeyEvent;
class Stage;
class TouchEvent;
class WheelEvent;

// How many objects may lie inside one another, the stage included.
inline constexpr int deepestTree = 256;

// Whatever can lie in the tree and be seen. Lengths are in points, angles in radians. A setter given no number keeps the old
// value.
class DisplayObject : public EventTarget {
public:
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }

    virtual double x() const { return _x; } // where the pivot lies in the parent
    virtual void setX(double);
    virtual double y() const { return _y; }
    virtual void setY(double);
    double pivotX() const { return _pivotX; } // in own coordinates; scale and rotation act about it
    void setPivotX(double);
    double pivotY() const { return _pivotY; }
    void setPivotY(double);
    virtual double scaleX() const { return _scaleX; }
    virtual void setScaleX(double);
    virtual double scaleY() const { return _scaleY; }
    virtual void setScaleY(double);
    double rotation() const { return _rotation; } // above -pi, up to pi
    void setRotation(double);
    // Of the bounds in the parent. Setting one sets the scale and keeps its sign.
    virtual double width() const;
    virtual void setWidth(double);
    virtual double height() const;
    virtual void setHeight(double);

    double alpha() const { return _alpha; }
    void setAlpha(double);
    virtual bool visible() const { return _visible; } // false: neither drawn nor hit, still counted in bounds
    virtual void setVisible(bool);
    bool touchable() const { return _touchable; } // false: touches fall through it and all that is in it
    void setTouchable(bool touchable) { _touchable = touchable; }
    bool useHandCursor() const { return _useHandCursor; }
    void setUseHandCursor(bool use) { _useHandCursor = use; }
    BlendMode blendMode() const { return _blendMode; }
    void setBlendMode(BlendMode);
    const Ref<Filter>& filter() const;
    void setFilter(Ref<Filter>);
    // Only what lies inside the mask's shape is drawn and hit. A mask without a parent lies in this object's coordinates; one
    // that is in the tree keeps its place there and is not drawn itself. One may serve several objects.
    const Ref<DisplayObject>& mask() const;
    void setMask(Ref<DisplayObject>);
    bool isMask() const; // of somebody

    Container* parent() const { return _parent; }
    DisplayObject* root() const; // the topmost ancestor
    virtual Stage* stage() const;
    bool isInside(const DisplayObject& ancestor) const; // true for itself
    void removeFromParent(bool dispose = false);

    // In the coordinates of another object, or of whatever lies around the topmost one. Where a plane is seen edge-on or lies
    // behind the eye, points have no place in it: they read as no number, and boxes are empty.
    Rect bounds(const DisplayObject* space) const; // the upright box
    Point toStage(Point) const;
    Point fromStage(Point) const;
    Transform transformTo(const DisplayObject* space) const;
    virtual Transform placement() const; // from own coordinates to the parent's
    virtual Point fromParent(Point) const; // the way back; whoever changes one changes both

    virtual Rect boundsThrough(const Transform&) const; // the one place where a class says how large it is
    virtual DisplayObject* hitTest(Point local); // who takes a touch at this point, or none
    virtual bool isOpenTo(Point local) const; // a touch there may hit it or what is in it: nothing hides or cuts it off
    virtual bool covers(Point local) const; // whether a mask of this shape lets the point through
    virtual void touched(const TouchEvent&) { } // before the object's own "touch" listeners
    virtual void wheeled(WheelEvent&) { } // likewise; whoever uses it stops it
    virtual void keyed(const KeyEvent&) { } // while it is the stage's keyTarget
    virtual void paint(Painter&) { } // never runs game code

    // Every change that can be seen goes through here: the next picture will be another one.
    void changed();
    // Pictures are counted. What changed after one has a higher number; an object that only moves or fades looks the same
    // itself, and its parent has changed.
    uint32_t changedIn() const { return _changedIn; }
    static uint32_t nextPicture; // whoever has drawn one counts it here
    std::unique_ptr<FilterPicture>& filterPicture(); // kept for whoever draws the filter
    bool isPlain() const { return !_rare; } // neither filter nor mask

    static void describe(Describe<DisplayObject>&);

protected:
    DisplayObject();
    ~DisplayObject() override;
    void disposing() override;
    void listened(EventType) override;
    void moved(); // it shows elsewhere or fainter, and itself looks as before
    bool change(double& member, double value, const char* property); // false: nothing has changed

private:
    friend class Container;
    friend class Painter;
    friend class Stage;
    friend class StageDoor;
    struct Rare; // what few objects have: a mask, a filter, a part in somebody's mask

    void leaveParent();
    void tellMasked() const;
    Rare& rare();
    void dropIfPlain();
    DisplayObject* displayed() final { return this; }
    virtual std::span<const Ref<DisplayObject>> content() const { return {}; } // of a container: its children
    int levels() const; // from here down, itself included
    bool enteredStage() const; // it is there, and neither it nor a parent is leaving

    std::string _name;
    Container* _parent = nullptr;
    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1;
    double _rotation = 0, _sine = 0, _cosine = 1;
    double _alpha = 1;
    std::unique_ptr<Rare> _rare;
    uint32_t _changedIn = 0;
    BlendMode _blendMode = BlendMode::Auto;
    bool _visible = true, _touchable = true, _useHandCursor = false;
    bool _isLeaving = false; // its parent
    uint8_t _passed = 0; // what it has gone through at the door of the stage
};

}
