#include "device/Input.h"
#include "device/DeviceInfo.h"
#include "time/MainLoop.h"

namespace device {

namespace {

// The most time and distance between two taps that are counted together.
constexpr double tapSeconds = 0.3, tapInches = 0.15;

bool isOver(TouchPhase phase)
{
    return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
}

bool isPress(TouchPhase phase)
{
    return phase == TouchPhase::Began || isOver(phase);
}

}

void Input::beginText(Rect caret)
{
    _isTyping = true;
    _caret = caret;
}

void Input::endText()
{
    _isTyping = false;
    if (_composed.empty())
        return;
    _taken = std::exchange(_composed, {});
    _beginsAnew = true;
}

Input::Held* Input::find(int finger)
{
    auto found = std::find_if(_held.begin(), _held.end(), [&](const Held& held) { return held.id == finger; });
    return found == _held.end() ? nullptr : &*found;
}

int Input::countTap(int finger, Point at) const
{
    for (const Tap& tap : _taps) {
        Point way = at - tap.at;
        if (tap.finger == finger && now() - tap.time < tapSeconds && std::hypot(way.x, way.y) <= tapInches * _info->screen.dpi)
            return tap.count + 1;
    }
    return 1;
}

void Input::touch(int finger, TouchPhase phase, Point at, bool gesturesOnly)
{
    Held* held = find(finger);
    if (held && isPress(phase) && isPress(held->phase)) {
        tell(); // a second press or release of a finger needs a batch of its own
        held = find(finger);
    }
    if (phase == TouchPhase::Began) {
        if (held || (!multiTouch && (gesturesOnly || !_held.empty())))
            return;
        _held.push_back({{finger, phase, at, countTap(finger, at), 0, gesturesOnly}, at});
    } else if (held) {
        held->latest = at;
        if (phase == TouchPhase::Ended && at != held->at) { // a swipe that is shorter than a frame is no tap
            held->phase = TouchPhase::Moved;
            held->at = at;
            tell();
            held = find(finger);
        }
        if (held && isOver(phase)) {
            held->phase = phase;
            held->at = at;
        }
    }
}

void Input::hover(std::optional<Point> at)
{
    if (at == _hover)
        return;
    _hover = at;
    _isHoverNew = true;
}

void Input::cancelFingers()
{
    for (const Held& held : std::vector(_held)) {
        if (!isOver(held.phase))
            touch(held.id, TouchPhase::Cancelled, held.latest);
    }
}

void Input::press(const Key& key)
{
    tellPresses();
    _endsComposing = key.isDown && !_composed.empty();
    keys.dispatch(key);
}

void Input::turnWheel(Point at, Point notches)
{
    tellPresses();
    wheel.dispatch(at, notches);
}

void Input::type(std::string typed)
{
    tellPresses();
    if (std::exchange(_endsComposing, false)) { // a space arrives before the Korean syllable that it has made final
        _behind += typed;
        return;
    }
    _composed.clear();
    if (typed != std::exchange(_taken, {}) && _isTyping)
        text.dispatch(std::move(typed));
    typeBehind();
}

void Input::typeBehind()
{
    if (!_behind.empty())
        type(std::exchange(_behind, {}));
}

void Input::compose(std::string composed)
{
    tellPresses();
    _endsComposing = false;
    if (!_isTyping)
        return;
    _composed = composed;
    if (!composed.empty())
        _taken.clear();
    composing.dispatch(std::move(composed));
}

// Cancels the additional fingers that were down when multiTouch was turned off.
void Input::keepOneFinger()
{
    std::vector<Held> all = _held;
    for (size_t at = all[0].gesturesOnly ? 0 : 1; at < all.size(); ++at) {
        if (!isOver(all[at].phase))
            touch(all[at].id, TouchPhase::Cancelled, all[at].latest);
    }
}

// Called before keys and text are sent, so that a click on a text field comes before its text.
void Input::tellPresses()
{
    if (std::any_of(_held.begin(), _held.end(), [](const Held& held) { return isPress(held.phase); }))
        tell();
}

void Input::endFrame()
{
    _endsComposing = false;
    typeBehind();
    if (!multiTouch && (_held.size() > 1 || (!_held.empty() && _held[0].gesturesOnly)))
        keepOneFinger();
    for (Held& held : _held) {
        if (held.phase == TouchPhase::Stationary && held.latest != held.at) {
            held.phase = TouchPhase::Moved;
            held.at = held.latest;
        }
    }
    if (!_held.empty()) {
        _isHoverNew = true; // send the hover again when the finger is up
        tell();
    } else if (std::exchange(_isHoverNew, false)) {
        std::vector<Finger> batch;
        if (_hover)
            batch.push_back({0, TouchPhase::Hover, *_hover, 0, now()});
        fingers.dispatch(batch);
    }
}

void Input::tell()
{
    double now = this->now();
    std::vector<Finger> batch = std::move(_batch); // reuses the memory
    batch.clear();
    for (Held& held : _held) {
        held.time = now;
        batch.push_back(held);
        if (isOver(held.phase)) {
            std::erase_if(_taps, [&](const Tap& tap) { return tap.finger == held.id; });
            if (held.phase == TouchPhase::Ended)
                _taps.push_back({held.id, held.at, now, held.tapCount});
        }
    }
    std::erase_if(_held, [](const Held& held) { return isOver(held.phase); });
    for (Held& held : _held)
        held.phase = TouchPhase::Stationary;
    fingers.dispatch(batch);
    _batch = std::move(batch);
}

}
