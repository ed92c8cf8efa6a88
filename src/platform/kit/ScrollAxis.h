#pragma once

namespace kit {

// The position of a scroller along one axis, and how it moves without a finger. The time is passed in. Lengths are in the
// scroller's units, speeds in units per second; the smallest position is 0.
class ScrollAxis {
public:
    double position() const { return _position; } // may be beyond the ends while the player drags, and on the way back
    double maximum() const { return _maximum; }
    double page() const { return _page; } // the visible length
    int pageCount() const;
    int pageIndex() const;

    bool isMoving() const { return _motion > Held; } // without a finger
    bool isHeld() const { return _motion == Held; }
    double target() const { return _motion == Glide ? _to : _position; }
    bool hasRoom(double way) const; // it can scroll further in this direction, from target()

    void setLengths(double content, double page);
    void clamp(); // moves a resting position back within the bounds

    void set(double position); // at once; ends any movement
    void shift(double); // changes the position without disturbing a movement
    void stop();
    void glide(double to, double seconds);
    void hold(); // a finger holds it; beyond the ends it follows a third of the finger's way
    void pull(double by);
    void release(double speed); // goes on with this speed, or returns from beyond an end
    void advance(double seconds);

private:
    enum Motion : unsigned char { Rest, Held, Glide, Thrown, Return };
    double nearest(double position) const; // within the bounds
    double thrownTo(double seconds) const;
    void comeBack(double end, double speed, double elapsed);

    double _position = 0, _maximum = 0, _page = 0;
    Motion _motion = Rest;
    double _from = 0; // where the movement began; while held, where the finger would have moved it
    double _to = 0; // where it ends; not used by Thrown
    double _speed = 0; // at the beginning of the movement
    double _seconds = 0, _elapsed = 0;
};

}
