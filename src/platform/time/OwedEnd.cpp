#include "time/OwedEnd.h"
#include "base/Error.h"
#include "time/Animation.h"

void OwedEnd::oweIfNew()
{
    if (_state == New)
        _state = Due;
}

void OwedEnd::oweWithin()
{
    for (const auto& part : _run.parts()) {
        part->_end.owe();
        part->_end.oweWithin();
    }
}

void OwedEnd::tell(bool finished)
{
    try {
        Callback<Animation&, bool> kept = _run.onEnd;
        kept(_run, finished);
    } catch (...) {
        report(std::current_exception(), "a callback of an animation");
    }
}

void OwedEnd::cut()
{
    bool wasDue = settle(); // settled first: children that a callback adds now have no run that could be cut
    cutWithin();
    if (wasDue)
        tell(false);
}

void OwedEnd::cutWithin()
{
    for (size_t i = 0; i < _run.parts().size();) {
        Ref<Animation> part = _run.parts()[i];
        const uint64_t before = Animation::course();
        part->_end.cut();
        i = before == Animation::course() ? i + 1 : 0; // start again if a callback may have changed the parts
    }
}
