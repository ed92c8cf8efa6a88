#pragma once
#include "display/Touch.h"
#include <optional>
#include <vector>

namespace display {

class Stage;

// Recognises what several fingers do together, or one in passing. Exactly that many fingers begin on the target or on something
// in it, within a quarter of a second. Where targets lie inside one another, the innermost has it.
class Gestures {
public:
    enum Direction : unsigned { Right = 1, Left = 2, Up = 4, Down = 8 };

    explicit Gestures(Stage&);
    ~Gestures();

    // Escape stands for a tap of three fingers, on the newest target that waits for one.
    Connection tap(DisplayObject& target, int fingers, Callback<>);
    // Tells the way gone: x above 0 is to the right. Whatever the fingers touched hears no more of them.
    Connection swipe(DisplayObject& target, int fingers, unsigned directions, Callback<Point>);

    // For the stage. What was recognised runs afterwards, if its target still stands.
    void take(const std::vector<device::Finger>&);
    void finish();
    void press(const device::Key&, bool isTyping); // before anybody else hears of the key
    void release(const device::Key&); // after them

private:
    class Listener;
    struct Finger {
        int id;
        Point began, at;
        bool isUp;
        bool isTouch; // that the tree follows too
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

    // From the first finger that goes down to the last that comes up.
    std::vector<Finger> _fingers;
    std::vector<Shared<Listener>> _candidates; // around all of them
    double _beganAt = 0, _now = 0;
    bool _isSpent = false; // recognised already, or no gesture any more
    bool _hasMoved = false; // too far for a tap

    Shared<Listener> _recognised, _escape;
    Point _way;
};

}
