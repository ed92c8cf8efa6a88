#include "support/Hand.h"
#include "base/KernelParts.h"
#include "desktop/Keys.h"
#include "device/Input.h"
#include "display/Display.h"
#include "display/Stage.h"
#include "wiring/Injector.h"
#include <gtest/gtest.h>

using device::MouseFingers;

Hand::Hand(device::Input& input, std::function<void()> frame)
    : _input(input)
    , _mouse(input)
    , _frame(std::move(frame))
{
}

void Hand::press(Point at, int fingers, bool pinches)
{
    _button = fingers == 1 ? MouseFingers::Left : fingers == 2 ? MouseFingers::Right : MouseFingers::Middle;
    _mouse.move(at);
    _mouse.press(_button, at, fingers == 4, pinches);
    _frame();
}

void Hand::move(Point at)
{
    _mouse.move(at);
    _frame();
}

void Hand::release(Point at)
{
    _mouse.release(_button, at);
    _frame();
}

void Hand::tap(Point at, int fingers)
{
    press(at, fingers);
    release(at);
}

void Hand::tap(const display::DisplayObject* object)
{
    ASSERT_TRUE(object && object->stage());
    tap(pixel(*object));
}

Point Hand::pixel(const display::DisplayObject& object, Point place)
{
    const Rect box = object.bounds(object.stage());
    const Rect& seen = KernelParts::current().injector.get<display::Display>().viewport();
    const double scale = seen.width / object.stage()->size().width;
    return Point{seen.x, seen.y} + Point{box.x + box.width * place.x, box.y + box.height * place.y} * scale;
}

void Hand::drag(Point from, Point to, Drag drag)
{
    press(from, drag.fingers, drag.pinches);
    for (int frame = 1; frame <= drag.frames; ++frame)
        move(from + (to - from) * (double(frame) / drag.frames));
    release(to);
}

void Hand::turnWheel(Point at, Point notches)
{
    _input.turnWheel(at, notches);
    _frame();
}

void Hand::key(int code, KeyHeld held)
{
    _input.press({true, code, held.shift, held.ctrl, held.alt});
    _frame();
    _input.press({false, code, held.shift, held.ctrl, held.alt});
    _frame();
}

void Hand::type(std::string_view text)
{
    for (size_t at = 0; at < text.size();) {
        size_t end = at + 1;
        while (end < text.size() && (text[end] & 0xC0) == 0x80)
            ++end;
        char first = text[at];
        bool shift = first >= 'A' && first <= 'Z';
        int code = device::keyCode(shift ? first + 32 : uint8_t(first), 0);
        if (code)
            _input.press({true, code, shift});
        _input.type(std::string(text.substr(at, end - at)));
        if (code)
            _input.press({false, code, shift});
        _frame();
        at = end;
    }
}
