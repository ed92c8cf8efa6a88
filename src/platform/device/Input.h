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

// Cancelled: the touch is over but must have no effect.
enum class TouchPhase { Hover, Began, Moved, Stationary, Ended, Cancelled };

struct Finger {
    int id = 0;
    TouchPhase phase = TouchPhase::Hover;
    Point at = {}; // in the window's pixels
    int tapCount = 0; // 2 if it began soon after the last tap and near it
    double time = 0; // of this batch, in seconds of the kernel's clock
    bool gesturesOnly = false; // an additional finger of a gesture, which controls ignore
};

struct Key {
    // Letters and digits have the code of their character: 'A', '7'.
    enum Code {
        Backspace = 8,
        Tab = 9,
        Enter = 13,
        Shift = 16,
        Escape = 27,
        Space = ' ',
        End = 35,
        Home = 36,
        Left = 37,
        Up = 38,
        Right = 39,
        Down = 40,
        Delete = 46,
        Keypad0 = 96, // the other digits follow
        KeypadTimes = 106,
        KeypadPlus = 107,
        KeypadEnter = 108,
        KeypadMinus = 109,
        Equals = 187,
        Comma = 188,
        Minus = 189,
        Period = 190,
        Slash = 191,
        Backquote = 192,
        Backslash = 220
    };

    bool isDown = true;
    int code = 0;
    bool shift = false, ctrl = false, alt = false;
    bool repeat = false;
};

// Touches, keys, mouse wheel and typed text. They are sent in the loop's step Input, in the order in which they happened.
class Input : public Scoped {
public:
    // All fingers that are down, also those that don't move, once per frame while there are any. A press and a release within one
    // frame are sent as two batches, so that no click is lost. When the mouse pointer leaves the window, an empty batch is sent.
    Signal<const std::vector<Finger>&> fingers;
    Signal<const Key&> keys; // also while text is typed
    Signal<Point, Point> wheel; // position and notches; up and right are positive
    bool multiTouch = true; // false: only the first finger is sent

    // `text` and `composing` are only sent between these two calls. The system shows its input help at the caret.
    void beginText(Rect caret);
    void endText(); // what isn't final yet is the caller's then
    Signal<std::string> text, composing; // composing: text that isn't final yet; replaces the last one
    bool isTyping() const { return _isTyping; }
    bool beginsAnew() { return std::exchange(_beginsAnew, false); } // an input method must forget what it was composing
    Rect caret() const { return _caret; }

    // Called by the window and by tests.
    void touch(int finger, TouchPhase, Point at, bool gesturesOnly = false); // Began, Moved, Ended or Cancelled
    void hover(std::optional<Point> at); // empty: the pointer has left the window
    void cancelFingers();
    void press(const Key&);
    void turnWheel(Point at, Point notches);
    void type(std::string);
    void compose(std::string);
    void endFrame(); // sends the rest of this frame's input

private:
    struct Held : Finger {
        Point latest; // a press is sent with its first position; this later one follows in the next frame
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
    void typeBehind();
    void tell();

    Inject<DeviceInfo> _info;
    std::vector<Held> _held;
    std::vector<Tap> _taps; // the last one of each finger
    std::vector<Finger> _batch;
    std::optional<Point> _hover;
    bool _isHoverNew = false;
    bool _isTyping = false;
    Rect _caret;
    std::string _composed, _taken; // _taken: kept by the caller; some input methods send it once more when they begin anew
    bool _beginsAnew = false;
    bool _endsComposing = false; // this frame's last key, which the input method has left to the game
    std::string _behind; // the text of that key
};

}
