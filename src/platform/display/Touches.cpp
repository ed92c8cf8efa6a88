#include "display/Touches.h"
#include "display/Errors.h"
#include "display/Gestures.h"
#include "display/Stage.h"

namespace display {

namespace {
constexpr size_t mostTouches = 31; // each has a bit in Member::reachedBy; the last bit is for an object that the pointer has left
}

// The receivers of an event: for each touch its target and the target's present parents. An object that contains several targets
// gets the event once, after all of them.
class Touches::Audience {
public:
    void add(DisplayObject* target, size_t touch, bool isAlone = false) // alone: without its parents
    {
        std::vector<Member> fresh;
        size_t place = _members.size();
        for (DisplayObject* object = target; object; object = object->parent()) {
            if (size_t known = placeOf(object); known < _members.size()) {
                place = known;
                break;
            }
            fresh.push_back({object, object->parent(), nullptr, 0});
        }
        _members.insert(_members.begin() + ptrdiff_t(place), fresh.begin(), fresh.end());
        reach(_members[placeOf(target)], target, 1u << touch);
        if (isAlone)
            _alone |= 1u << touch;
    }
    void leaveOut(const DisplayObject* object) { _leftOut = object; }
    void withdraw(size_t touch) // from all objects that haven't got the event yet
    {
        for (Member& member : _members)
            member.reachedBy &= ~(1u << touch);
    }

    // visit() returns whether the event goes on to the parent.
    template <class F> void each(F&& visit)
    {
        for (size_t i = 0; i < _members.size(); ++i) {
            Member& member = _members[i];
            if (!member.reachedBy || (member.object != _leftOut && !visit(*member.object, member.target)) || !member.next)
                continue;
            if (uint32_t touches = member.reachedBy & ~_alone)
                reach(_members[placeOf(member.next)], member.target, touches);
        }
    }

private:
    struct Member {
        Ref<DisplayObject> object;
        DisplayObject* next;
        DisplayObject* target; // the target from which the event came first
        uint32_t reachedBy; // touches, as bits
    };
    size_t placeOf(const DisplayObject* object) const
    {
        auto found
            = std::find_if(_members.begin(), _members.end(), [&](const Member& member) { return member.object == object; });
        return size_t(found - _members.begin());
    }
    static void reach(Member& member, DisplayObject* target, uint32_t touches)
    {
        if (!member.reachedBy)
            member.target = target;
        member.reachedBy |= touches;
    }

    std::vector<Member> _members;
    const DisplayObject* _leftOut = nullptr;
    uint32_t _alone = 0;
};

Touch* Touches::find(int id, bool isHover)
{
    auto found = std::find_if(_touches.begin(), _touches.end(),
        [&](const Touch& touch) { return touch._id == id && (touch._phase == TouchPhase::Hover) == isHover; });
    return found == _touches.end() ? nullptr : &*found;
}

DisplayObject* Touches::hovered() const
{
    auto found
        = std::find_if(_touches.begin(), _touches.end(), [](const Touch& touch) { return touch._phase == TouchPhase::Hover; });
    return found == _touches.end() ? nullptr : found->_target;
}

void Touches::take(const std::vector<device::Finger>& fingers)
{
    Errors errors;
    DisplayObject* hovered = this->hovered();
    update(fingers);
    errors.guard([&] { _stage.gestures().take(fingers); });
    errors.guard([&] { tellOfBatch(hovered); });
    for (const Claim& claim : std::exchange(_claims, {})) {
        if (Touch* touch = find(claim.id))
            errors.guard([&] { give(*touch, claim.by); });
    }
    std::erase_if(_touches, [](const Touch& touch) { return touch.isOver(); });
    errors.guard([&] { _stage.gestures().finish(); });
    errors.rethrow();
}

void Touches::update(const std::vector<device::Finger>& fingers)
{
    for (Touch& touch : _touches) {
        touch._previous = touch._position;
        if (touch._phase != TouchPhase::Hover)
            touch._phase = TouchPhase::Stationary;
    }
    bool hovers
        = std::any_of(fingers.begin(), fingers.end(), [](const auto& finger) { return finger.phase == TouchPhase::Hover; });
    if (!hovers)
        std::erase_if(_touches, [](const Touch& touch) { return touch._phase == TouchPhase::Hover; });
    for (const device::Finger& finger : fingers) {
        if (finger.gesturesOnly)
            continue;
        bool isHover = finger.phase == TouchPhase::Hover, begins = finger.phase == TouchPhase::Began;
        Touch* touch = find(finger.id, isHover);
        if (!touch) {
            if ((!isHover && !begins) || _touches.size() == mostTouches)
                continue;
            touch = &_touches.emplace_back();
            touch->_id = finger.id;
            touch->_previous = finger.at;
        }
        touch->_phase = finger.phase;
        touch->_tapCount = finger.tapCount;
        touch->_time = finger.time;
        touch->_position = finger.at;
        if (isHover || begins)
            touch->_target = _stage.hitTest(finger.at);
    }
}

void Touches::tellOfBatch(DisplayObject* leftByPointer)
{
    Audience audience;
    for (size_t i = 0; i < _touches.size(); ++i) {
        const Touch& touch = _touches[i];
        if (touch._target && touch._phase != TouchPhase::Stationary)
            audience.add(touch._target, i, touch._isClaimed);
    }
    if (leftByPointer && leftByPointer != hovered() && leftByPointer->stage() == &_stage)
        audience.add(leftByPointer, mostTouches);
    TouchEvent event(_touches);
    tell(event, audience);
}

void Touches::tell(TouchEvent& event, Audience& audience)
{
    struct Telling {
        Touches& touches;
        Audience* const outer;
        ~Telling() { touches._audience = outer; }
    } telling{*this, std::exchange(_audience, &audience)};
    const uint64_t moment = EventTarget::moment();
    audience.each([&](DisplayObject& object, DisplayObject* target) {
        if (event._isStoppedNow)
            return false;
        event._isStopped = false;
        event._target = target;
        event._currentTarget = &object;
        if (!object.isDisposed())
            object.touched(event);
        object.hear(event, moment);
        return !event._isStopped;
    });
}

bool Touches::isClaimed(int id)
{
    const Touch* touch = find(id);
    return (touch && touch->_isClaimed)
        || std::any_of(_claims.begin(), _claims.end(), [&](const Claim& claim) { return claim.id == id; });
}

bool Touches::claim(int id, DisplayObject* by)
{
    Touch* touch = find(id);
    if (!touch || isClaimed(id) || (by && by->stage() != &_stage))
        return false;
    if (touch->_phase == TouchPhase::Began && _audience)
        _claims.push_back({id, by});
    else
        give(*touch, by);
    return true;
}

void Touches::give(Touch& touch, DisplayObject* to)
{
    std::vector<Touch> told = _touches;
    for (Touch& other : told) {
        if (other._phase != TouchPhase::Hover)
            other._phase = TouchPhase::Stationary;
    }
    size_t place = size_t(&touch - _touches.data());
    told[place]._phase = TouchPhase::Cancelled;
    touch._isClaimed = true;
    DisplayObject* before = std::exchange(touch._target, to);
    if (_audience)
        _audience->withdraw(place);
    if (!before)
        return;
    Audience others;
    others.add(before, place);
    others.leaveOut(to);
    TouchEvent event(told);
    tell(event, others);
}

void Touches::leave(const DisplayObject& top, DisplayObject& parent)
{
    for (Touch& touch : _touches) {
        if (touch._target && touch._target->isInside(top))
            touch._target = touch._isClaimed ? nullptr : &parent;
    }
    std::erase_if(_claims, [&](const Claim& claim) { return claim.by && claim.by->isInside(top); });
}

}
