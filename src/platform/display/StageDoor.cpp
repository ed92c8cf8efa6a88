#include "display/StageDoor.h"
#include "display/Container.h"
#include "display/Errors.h"
#include "display/Stage.h"

namespace display {

namespace {

// Bits of DisplayObject::_passed: one for each entry, and `heard` for the event "addedToStage".
constexpr uint8_t bitOf(Entry entry)
{
    return uint8_t(1 << int(entry));
}
constexpr uint8_t heard = 1 << 4;

}

// An object and all its present descendants. Plain pointers are enough, because objects are only freed at the end of the frame.
class StageDoor::Walk {
public:
    Walk(StageDoor& door, DisplayObject& top)
        : _objects(door._walked)
        , _begin(_objects.size())
    {
        add(top);
        _end = _objects.size();
    }
    ~Walk() { _objects.resize(_begin); }
    Walk(const Walk&) = delete;

    template <class F> void each(F&& visit) const
    {
        for (size_t i = _begin; i < _end; ++i)
            visit(*_objects[i]);
    }

private:
    void add(DisplayObject& object)
    {
        _objects.push_back(&object);
        for (const Ref<DisplayObject>& child : object.content())
            add(*child);
    }

    std::vector<DisplayObject*>& _objects;
    const size_t _begin;
    size_t _end;
};

void StageDoor::watch(Entry entry, Callback<DisplayObject&> enter, Callback<DisplayObject&> leave)
{
    Watcher& watcher = _watchers[size_t(entry)];
    if (watcher.enter || watcher.leave)
        throw std::logic_error("somebody else watches this entry of the stage");
    watcher = {std::move(enter), std::move(leave)};
}

void StageDoor::enter(DisplayObject& top, Errors& errors)
{
    if (top._passed)
        return;
    Walk walk(*this, top);
    const uint32_t departures = _departures;
    auto isHere = [&](const DisplayObject& object) { return departures == _departures || object.enteredStage(); };
    if (const auto& setUp = _watchers[size_t(Entry::Theme)].enter) {
        walk.each([&](DisplayObject& object) {
            if (isHere(object))
                errors.guard([&] { setUp(object); });
        });
    }
    walk.each([&](DisplayObject& object) {
        if (!object._passed && isHere(object))
            letIn(object, errors);
    });
}

void StageDoor::letIn(DisplayObject& object, Errors& errors)
{
    // If the object leaves during a step, _passed changes. It may even have entered again completely, so stop here.
    for (Entry entry : {Entry::Members, Entry::Mediator, Entry::Control}) {
        const uint8_t passed = object._passed |= bitOf(entry);
        if (const auto& enter = _watchers[size_t(entry)].enter)
            errors.guard([&] { enter(object); });
        if (object._passed != passed)
            return;
    }
    object._passed |= heard;
    if (object.hasListeners(EventType::EnterFrame))
        object.stage()->addFrameListener(object);
    errors.guard([&] { object.dispatch(EventType::AddedToStage); });
}

void StageDoor::leave(DisplayObject& top, Errors& errors)
{
    const uint32_t departures = ++_departures;
    Walk walk(*this, top);
    walk.each([&](DisplayObject& object) {
        if (object._passed && (departures == _departures || (top._isLeaving && object.isInside(top))))
            turnOut(object, errors);
    });
}

void StageDoor::turnOut(DisplayObject& object, Errors& errors)
{
    uint8_t passed = object._passed;
    auto undo = [&](uint8_t step, auto&& tell) {
        if (object._passed != passed || !(passed & step))
            return;
        passed = object._passed &= ~step;
        errors.guard(tell);
    };
    undo(heard, [&] { object.dispatch(EventType::RemovedFromStage); });
    for (Entry entry : {Entry::Members, Entry::Mediator, Entry::Control})
        undo(bitOf(entry), [&] { _watchers[size_t(entry)].leave(object); });
}

}
