#pragma once
#include "display/DisplayObject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

class Timeline;

namespace ui::controls {

// Slides a handle and the content attached to it out of one side of their container and back. The player taps or drags the
// handle; after a drag, the drawer always moves on to the other end. The positions at construction are those of the open drawer,
// which then closes.
class Drawer : public Scoped {
public:
    enum Side { SIDE_TOP, SIDE_BOTTOM, SIDE_LEFT, SIDE_RIGHT };
    enum State { STATE_OPEN, STATE_CLOSE };

    Drawer(Ref<display::DisplayObject> handle, Ref<display::DisplayObject> content, Side);
    void reset(State = STATE_CLOSE); // immediately, without an animation
    State state() const { return _state; } // the current state, or the one to which it moves

    BaseSignal onOpenStart{"Drawer.openStart"}, onOpenEnd{"Drawer.openEnd"};
    BaseSignal onCloseStart{"Drawer.closeStart"}, onCloseEnd{"Drawer.closeEnd"};

protected:
    void disposing() override;

private:
    // The movement of the handle or of the content.
    struct Slide {
        Ref<display::DisplayObject> object;
        double closed, open;
        double grabbedAt = 0;
    };

    bool isUpright() const { return _side <= SIDE_BOTTOM; }
    double along(Point point) const { return isUpright() ? point.y : point.x; }
    double place(const Slide& slide) const { return isUpright() ? slide.object->y() : slide.object->x(); }
    void move(const Slide&, double place) const;
    double target(const Slide& slide) const { return _state == STATE_OPEN ? slide.open : slide.closed; }

    void touched(const display::TouchEvent&);
    void turn(State);
    void slideOn();
    void arrive();
    void stop();

    const Side _side;
    Slide _handle, _content;
    State _state = STATE_OPEN;
    Ref<Timeline> _movement;
    Point _touchedAt; // in the container's coordinates
};

}
