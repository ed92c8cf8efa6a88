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

// The most levels of a display tree, including the stage.
inline constexpr int deepestTree = 256;

// The base of all objects in the display tree. Lengths are in points, angles in radians. Setters ignore NaN and infinity.
class DisplayObject : public EventTarget {
public:
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }

    virtual double x() const { return _x; } // the pivot's position in the parent
    virtual void setX(double);
    virtual double y() const { return _y; }
    virtual void setY(double);
    double pivotX() const { return _pivotX; } // in own coordinates; the centre of scaling and rotation
    void setPivotX(double);
    double pivotY() const { return _pivotY; }
    void setPivotY(double);
    virtual double scaleX() const { return _scaleX; }
    virtual void setScaleX(double);
    virtual double scaleY() const { return _scaleY; }
    virtual void setScaleY(double);
    double rotation() const { return _rotation; } // above -pi, up to pi
    void setRotation(double);
    // The size of the bounds in the parent. Setting it changes the scale but not the scale's sign. It is only exact for objects
    // that aren't turned.
    virtual double width() const;
    virtual void setWidth(double);
    virtual double height() const;
    virtual void setHeight(double);

    double alpha() const { return _alpha; }
    void setAlpha(double);
    virtual bool visible() const { return _visible; } // false: neither drawn nor hit, but still part of the parent's bounds
    virtual void setVisible(bool);
    bool touchable() const { return _touchable; } // false: touches ignore this object and its children
    void setTouchable(bool touchable) { _touchable = touchable; }
    bool useHandCursor() const { return _useHandCursor; }
    void setUseHandCursor(bool use) { _useHandCursor = use; }
    BlendMode blendMode() const { return _blendMode; }
    void setBlendMode(BlendMode);
    const Ref<Filter>& filter() const;
    void setFilter(Ref<Filter>);
    // Only the part inside the mask's shape is drawn and hit. A mask without a parent uses this object's coordinates. One that is
    // in the tree keeps its place there and isn't drawn itself. A mask can serve several objects.
    const Ref<DisplayObject>& mask() const;
    void setMask(Ref<DisplayObject>);
    bool isMask() const; // true if another object uses it as its mask

    Container* parent() const { return _parent; }
    DisplayObject* root() const; // the topmost ancestor
    virtual Stage* stage() const;
    bool isInside(const DisplayObject& ancestor) const; // true for itself
    void removeFromParent(bool dispose = false);

    // These convert to the coordinates of another object, or of the space around the root if there is none. A point of a 3D
    // sprite that is seen edge-on or lies behind the camera has no place there: its coordinates are NaN, and boxes are empty.
    Rect bounds(const DisplayObject* space) const; // the bounding box
    Point toStage(Point) const;
    Point fromStage(Point) const;
    Transform transformTo(const DisplayObject* space) const;
    virtual Transform placement() const; // from own coordinates to the parent's
    virtual Point fromParent(Point) const; // the inverse of placement(): always override both

    virtual Rect boundsThrough(const Transform&) const; // the bounding box; all sizes are derived from this function
    virtual DisplayObject* hitTest(Point local); // the object that gets a touch at this point, or null
    virtual bool isOpenTo(Point local) const; // false if the object is hidden, untouchable or masked at this point
    virtual bool covers(Point local) const; // true if a mask of this shape shows the point
    virtual void touched(const TouchEvent&) { } // called before the object's own "touch" listeners
    virtual void wheeled(WheelEvent&) { } // called before its "wheel" listeners; an object that uses the event must stop it
    virtual void keyed(const KeyEvent&) { } // called while it is the stage's keyTarget
    virtual void paint(Painter&) { } // must not run any game code

    // Must be called after every visible change, so that the next picture is drawn.
    void changed();
    // The number of the first picture after the last change. Moving or fading an object only counts as a change of its parent.
    uint32_t changedIn() const { return _changedIn; }
    static uint32_t nextPicture; // must be increased after each picture
    std::unique_ptr<FilterPicture>& filterPicture(); // the cache of FilterPicture
    bool isPlain() const { return !_rare; } // has neither filter nor mask, and isn't a mask

    static void describe(Describe<DisplayObject>&);

protected:
    DisplayObject();
    ~DisplayObject() override;
    void disposing() override;
    void listened(EventType) override;
    void moved(); // position or alpha have changed, but not the object's own picture
    bool change(double& member, double value, const char* property); // false if the value is the same or invalid

private:
    friend class Container;
    friend class Painter;
    friend class Stage;
    friend class StageDoor;
    struct Rare; // data that few objects have: a mask, a filter, the objects that use it as mask

    void leaveParent();
    void tellMasked() const;
    Rare& rare();
    void dropIfPlain();
    DisplayObject* displayed() final { return this; }
    virtual std::span<const Ref<DisplayObject>> content() const { return {}; } // the children of a container
    int levels() const; // levels from here down, including itself
    bool enteredStage() const; // it is on the stage, and neither it nor a parent is being removed

    std::string _name;
    Container* _parent = nullptr;
    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1;
    double _rotation = 0, _sine = 0, _cosine = 1;
    double _alpha = 1;
    std::unique_ptr<Rare> _rare;
    uint32_t _changedIn = 0;
    BlendMode _blendMode = BlendMode::Auto;
    bool _visible = true, _touchable = true, _useHandCursor = false;
    bool _isLeaving = false; // it is being removed from its parent
    uint8_t _passed = 0; // the steps that it has gone through when entering the stage, see StageDoor
};

}
