#pragma once

namespace kit {

// A scroller's position along one axis and how it moves by itself. Only arithmetic: the time is handed in. Lengths are in the
// scroller's units, speeds in units per second; the smallest position is 0.
class ScrollAxis {
public:
    double position() const { return _position; } // beyond the ends while the player pulls it there
    double maximum() const { return _maximum; }
    double page() const { return _page; } // how much is seen
    int pageCount() const;
    int pageIndex() const;

    bool isMoving() const { return _motion > Held; } // by itself
    bool isHeld() const { return _motion == Held; }
    double target() const { return _motion == Glide ? _to : _position; }
    bool hasRoom(double way) const; // in this direction, from where it goes

    void setLengths(double content, double page);
    void clamp(); // what stands still beyond an end comes back

    void set(double position); // at once; whatever moved it has ended
    void shift(double); // all goes on as before, only elsewhere
    void stop();
    void glide(double to, double seconds);
    void hold(); // by a finger; beyond the ends it follows at a third
    void pull(double by);
    void release(double speed); // is thrown, and comes back from beyond an end
    void advance(double seconds);

private:
    enum Motion : unsigned char { Rest, Held, Glide, Thrown, Return };
    double nearest(double position) const; // within the bounds
    double thrownTo(double seconds) const;
    void comeBack(double end, double speed, double elapsed);

    double _position = 0, _maximum = 0, _page = 0;
    Motion _motion = Rest;
    double _from = 0; // where the motion began; of a held one, where the finger would have it
    double _to = 0; // where it ends; a thrown one finds its end by itself
    double _speed = 0; // at its beginning
    double _seconds = 0, _elapsed = 0;
};

}
