#include "display/Gestures.h"
#include "display/Stage.h"
#include "display/Touches.h"

namespace display {

namespace {

// Seconds since the first finger went down, and inches on the screen.
constexpr double togetherWithin = 0.25, tapWithin = 0.6, swipeWithin = 0.5;
constexpr double tapMoves = 0.15, swipeMoves = 0.3;
constexpr int fingersOfEscape = 3;

double length(Point way)
{
    return std::hypot(way.x, way.y);
}

bool canBeTouched(const DisplayObject* object)
{
    while (object && object->visible() && object->touchable())
        object = object->parent();
    return !object;
}

// Such a finger, or click, is meant for the button. It doesn't tap what lies behind it as well.
bool isOnButton(const DisplayObject* hit, const DisplayObject& target)
{
    while (hit != &target && !hit->hasListeners(EventType::Triggered))
        hit = hit->parent();
    return hit != &target;
}

unsigned directionOf(Point way)
{
    if (std::abs(way.x) >= std::abs(way.y))
        return way.x > 0 ? Gestures::Right : Gestures::Left;
    return way.y > 0 ? Gestures::Down : Gestures::Up;
}

}

class Gestures::Listener final : public Turn {
public:
    Listener(DisplayObject& target, int fingers, unsigned directions)
        : Turn(Waiting::Listener)
        , target(&target)
        , fingers(fingers)
        , directions(directions)
    {
    }

    const Weak<DisplayObject> target;
    const int fingers;
    const unsigned directions; // 0: a tap
    Callback<> tapped;
    Callback<Point> swiped;

    bool stands(const Stage& stage) const { return !isOver() && target && target->stage() == &stage; }

private:
    void forget() override
    {
        tapped = {};
        swiped = {};
    }
};

Gestures::Gestures(Stage& stage)
    : _stage(stage)
{
}

Gestures::~Gestures() = default;

Connection Gestures::tap(DisplayObject& target, int fingers, Callback<> function)
{
    if (!function)
        return {};
    Shared<Listener> listener(new Listener(target, fingers, 0));
    listener->tapped = std::move(function);
    return add(*listener, listener->tapped.era());
}

Connection Gestures::swipe(DisplayObject& target, int fingers, unsigned directions, Callback<Point> function)
{
    if (!function)
        return {};
    Shared<Listener> listener(new Listener(target, fingers, directions));
    listener->swiped = std::move(function);
    return add(*listener, listener->swiped.era());
}

Connection Gestures::add(Listener& listener, const Shared<Era>& era)
{
    _listeners.each<Listener>([](Listener& old) {
        if (!old.target)
            old.end();
    });
    listener.join(era);
    if (!listener.isOver())
        _listeners.add(listener);
    return Connection(Shared<Waiting>(&listener));
}

void Gestures::take(const std::vector<device::Finger>& fingers)
{
    for (const device::Finger& finger : fingers) {
        if (finger.phase != TouchPhase::Hover)
            follow(finger);
    }
    if (!_isSpent && !_fingers.empty())
        recognise();
    if (std::all_of(_fingers.begin(), _fingers.end(), [](const Finger& finger) { return finger.isUp; })) {
        _fingers.clear();
        _candidates.clear();
    }
}

void Gestures::follow(const device::Finger& finger)
{
    _now = finger.time;
    if (finger.phase == TouchPhase::Began)
        return begin(finger);
    auto found = std::find_if(
        _fingers.begin(), _fingers.end(), [&](const Finger& known) { return known.id == finger.id && !known.isUp; });
    if (found == _fingers.end())
        return;
    found->at = finger.at;
    found->isUp = finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Cancelled;
    _isSpent |= finger.phase == TouchPhase::Cancelled;
    _hasMoved |= length(found->at - found->began) > tapMoves * _stage.pointsPerInch();
}

void Gestures::begin(const device::Finger& finger)
{
    const DisplayObject* hit = _stage.hitTest(finger.at);
    auto isAround = [&](const Listener& listener) {
        const bool isAnywhere = listener.directions || listener.fingers > 2; // such as the tap that closes a dialog
        return listener.stands(_stage) && hit && hit->isInside(*listener.target)
            && (isAnywhere || !isOnButton(hit, *listener.target));
    };
    // Fingers that can't make a gesture without others rest, such as a thumb that holds the tablet at its edge. Another finger
    // can make one meanwhile.
    const bool isLate = finger.time - _beganAt > togetherWithin + timeSlack;
    auto lacksFingers = [&](const Shared<Listener>& listener) { return listener->fingers > int(_fingers.size()); };
    if (isLate && std::ranges::all_of(_candidates, lacksFingers)) {
        _fingers.clear();
        _candidates.clear();
    }
    if (_fingers.empty()) {
        _beganAt = finger.time;
        _isSpent = _hasMoved = false;
        _listeners.each<Listener>([&](Listener& listener) {
            if (isAround(listener))
                _candidates.emplace_back(&listener);
        });
        if (_candidates.empty())
            return;
    } else {
        std::erase_if(_candidates, [&](const Shared<Listener>& listener) { return !isAround(*listener); });
        _isSpent |= isLate;
    }
    _fingers.push_back({finger.id, finger.at, finger.at, false, !finger.gesturesOnly});
}

void Gestures::recognise()
{
    Point way;
    for (const Finger& finger : _fingers)
        way = way + (finger.at - finger.began) * (1. / double(_fingers.size()));
    const double passed = _now - _beganAt - timeSlack;
    if (length(way) >= swipeMoves * _stage.pointsPerInch()) {
        _isSpent = true;
        if (passed > swipeWithin || isClaimed())
            return;
        _recognised = choose(directionOf(way));
        _way = way;
        for (const Finger& finger : _fingers) {
            if (_recognised && finger.isTouch)
                _stage.claimTouch(finger.id, nullptr);
        }
    } else if (std::all_of(_fingers.begin(), _fingers.end(), [](const Finger& finger) { return finger.isUp; })) {
        if (passed <= tapWithin && !_hasMoved && !isClaimed())
            _recognised = choose(0);
    }
}

bool Gestures::isClaimed() const
{
    return std::any_of(_fingers.begin(), _fingers.end(),
        [&](const Finger& finger) { return finger.isTouch && _stage._touches->isClaimed(finger.id); });
}

Shared<Gestures::Listener> Gestures::choose(unsigned direction) const
{
    Shared<Listener> chosen;
    for (const Shared<Listener>& listener : _candidates) {
        if (!listener->stands(_stage) || listener->fingers != int(_fingers.size()))
            continue;
        if (direction ? !(listener->directions & direction) : listener->directions != 0)
            continue;
        if (!chosen || listener->target->isInside(*chosen->target))
            chosen = listener;
    }
    return chosen;
}

void Gestures::finish()
{
    run(std::exchange(_recognised, nullptr));
}

void Gestures::run(Shared<Listener> listener)
{
    if (!listener || !listener->stands(_stage))
        return;
    if (listener->directions)
        listener->swiped(_way);
    else
        listener->tapped();
}

void Gestures::press(const device::Key& key, bool isTyping)
{
    if (key.code != device::Key::Escape || key.repeat)
        return;
    _escape = nullptr;
    if (isTyping)
        return;
    _listeners.each<Listener>([&](Listener& listener) {
        if (listener.fingers == fingersOfEscape && !listener.directions && listener.stands(_stage)
            && canBeTouched(listener.target.get()))
            _escape = Shared<Listener>(&listener);
    });
}

void Gestures::release(const device::Key& key)
{
    if (key.code == device::Key::Escape)
        run(std::exchange(_escape, nullptr));
}

}
