#pragma once
#include "display/Touch.h"
#include <optional>
#include <vector>

namespace display {

class Stage;

// Recognises taps and swipes of a certain number of fingers. All fingers must begin on the target or its children, within a
// quarter of a second. A tap of one or two fingers on a button there is meant for the button alone. If several targets contain
// each other, the innermost gets the gesture.
class Gestures {
public:
    enum Direction : unsigned { Right = 1, Left = 2, Up = 4, Down = 8 };

    explicit Gestures(Stage&);
    ~Gestures();

    // The Escape key counts as a tap of three fingers on the last added target that can be touched, unless the player types.
    Connection tap(DisplayObject& target, int fingers, Callback<>);
    // The callback gets the distance; positive x is to the right. The touched objects get their touches cancelled.
    Connection swipe(DisplayObject& target, int fingers, unsigned directions, Callback<Point>);

    // Called by the stage. finish() calls the function of the recognised gesture, if its target is still on the stage.
    void take(const std::vector<device::Finger>&);
    void finish();
    void press(const device::Key&, bool isTyping); // call this before anybody else gets the key
    void release(const device::Key&); // call this after everybody else

private:
    class Listener;
    struct Finger {
        int id;
        Point began, at;
        bool isUp;
        bool isTouch; // controls get this finger too, not only gestures
    };
    Connection add(Listener&, const Shared<Era>&);
    void follow(const device::Finger&);
    void begin(const device::Finger&);
    void recognise();
    Shared<Listener> choose(unsigned direction) const; // 0: a tap
    bool isClaimed() const;
    void run(Shared<Listener>);

    Stage& _stage;
    Turns _listeners;

    // The state from the first finger that goes down until the last one is up. Fingers that only rest don't count.
    std::vector<Finger> _fingers;
    std::vector<Shared<Listener>> _candidates; // listeners whose target contains all fingers
    double _beganAt = 0, _now = 0;
    bool _isSpent = false; // a gesture was recognised, or none is possible any more
    bool _hasMoved = false; // too far for a tap

    Shared<Listener> _recognised, _escape;
    Point _way;
};

}
