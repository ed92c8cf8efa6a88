#pragma once
#include "base/Geometry.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>
#include <string>
#include <vector>

namespace device {

enum class TouchPhase { Hover, Began, Moved, Stationary, Ended, Cancelled }; // Cancelled: over, but it means nothing

struct Finger {
    int id = 0;
    TouchPhase phase = TouchPhase::Hover;
    Point at = {}; // in the window's pixels
    int tapCount = 0; // 2 when it began soon after and near its last end
    double time = 0; // of this batch, in seconds of the kernel's clock
    bool gesturesOnly = false; // one more finger of a gesture: no control feels it
};

struct Key {
    bool isDown = true;
    int code = 0; // of the character on the key: 65 for A, 13 for Enter, 37 for the left arrow
    bool shift = false, ctrl = false, alt = false;
    bool repeat = false;
};

// What the player's hands do, told in the loop's step Input in the order in which it happened.
class Input : public Scoped {
public:
    // All fingers that are down, the resting ones too, once a frame as long as there are any. A press and a release within
    // one frame come as two batches, so no click is lost. A pointer that leaves the window ends its hover with an empty batch.
    Signal<const std::vector<Finger>&> fingers;
    Signal<const Key&> keys; // while a text is typed too
    Signal<Point, Point> wheel; // where, and the notches: up and right count above 0
    bool multiTouch = true; // false: the first finger only, gestures of two or more are silent

    // Typed text comes only in between. The caret tells the system where to show its own help for writing.
    void beginText(Rect caret);
    void endText();
    Signal<std::string> text, composing; // composing: not final yet, replaces what was composed before
    bool isTyping() const { return _isTyping; }
    Rect caret() const { return _caret; }

    // For those who bring the input: the window, and a test's hand.
    void touch(int finger, TouchPhase, Point at, bool gesturesOnly = false); // Began, Moved, Ended or Cancelled
    void hover(std::optional<Point> at); // none: the pointer left the window
    void cancelFingers();
    void press(const Key&);
    void turnWheel(Point at, Point notches);
    void type(std::string);
    void compose(std::string);
    void endFrame(); // tells what this frame still has to tell

private:
    struct Held : Finger {
        Point latest; // a press is told where it happened; how far it has moved since comes with the next frame
    };
    struct Tap {
        int finger;
        Point at;
        double time;
        int count;
    };
    int countTap(int finger, Point at) const;
    Held* find(int finger);
    void keepOneFinger();
    void tellPresses();
    void tell();

    Inject<DeviceInfo> _info;
    std::vector<Held> _held;
    std::vector<Tap> _taps; // the last one of each finger
    std::vector<Finger> _batch;
    std::optional<Point> _hover;
    bool _isHoverNew = false;
    bool _isTyping = false;
    Rect _caret;
};

}
