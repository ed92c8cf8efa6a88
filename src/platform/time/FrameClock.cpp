#include "time/FrameClock.h"
#include "base/Error.h"
#include "base/Object.h"
#include <algorithm>

namespace {

// A round is one advance of a clock and all clocks below it. thisRound is 0 inside a timed call, so that a clock that is advanced
// there by hand begins a round of its own.
uint64_t latestRound = 0;
uint64_t thisRound = 0;

}

class ClockTurn : public TimedTurn {
public:
    virtual void advance(double seconds) = 0; // called when nothing is left to wait
    double left = 0; // seconds to wait
    const uint64_t madeIn = latestRound;
};

class ClockPlace final : public ClockTurn {
public:
    ClockPlace(const FrameClock& clock, Animatable& item)
        : clock(clock)
        , _item(item)
        , _object(dynamic_cast<Object*>(&item))
    {
        item._places.push_back(this);
    }
    void advance(double seconds) override
    {
        if (_object && _object->isDisposed())
            end();
        else
            _item.advanceTime(seconds);
    }
    const FrameClock& clock;

private:
    void ended() override
    {
        std::erase(_item._places, this);
        ClockTurn::ended();
    }
    Animatable& _item;
    const Object* const _object;
};

class ClockCall final : public ClockTurn {
public:
    ClockCall(double period, int frames, bool repeats, Callback<> function)
        : _period(period)
        , _frames(frames)
        , _repeats(repeats)
        , _function(std::move(function))
    {
        left = period;
    }
    void advance(double) override
    {
        if (_frames > 0) {
            --_frames;
            return;
        }
        Callback<> function = _function;
        if (!_repeats)
            end();
        uint64_t outer = std::exchange(thisRound, 0);
        run(function);
        thisRound = outer;
        left += wholePeriods(_period - left, _period);
    }
    void setPeriod(double seconds) override { left += seconds - std::exchange(_period, seconds); }
    void restart() override { left = _period; }

private:
    void forget() override { _function = {}; }

    double _period;
    int _frames;
    const bool _repeats;
    Callback<> _function;
};

void Animatable::leaveClocks()
{
    while (!_places.empty())
        _places.front()->end();
}

void FrameClock::advanceTime(double seconds)
{
    if (_isPaused)
        return;
    uint64_t outer = thisRound;
    if (!thisRound)
        thisRound = ++latestRound;
    _turns.each<ClockTurn>([seconds](ClockTurn& turn) {
        if (turn.madeIn == thisRound || (turn.left -= seconds) >= timeSlack)
            return;
        try {
            turn.advance(seconds);
        } catch (...) {
            report(std::current_exception(), "a frame clock");
        }
    });
    thisRound = outer;
}

void FrameClock::add(Animatable& item)
{
    if (!contains(item))
        _turns.add(*new ClockPlace(*this, item));
}

void FrameClock::remove(Animatable& item)
{
    if (ClockPlace* place = placeOf(item))
        place->end();
}

bool FrameClock::contains(const Animatable& item) const
{
    return placeOf(item);
}

ClockPlace* FrameClock::placeOf(const Animatable& item) const
{
    auto& places = item._places;
    auto found = std::find_if(places.begin(), places.end(), [this](ClockPlace* place) { return &place->clock == this; });
    return found == places.end() ? nullptr : *found;
}

Call FrameClock::after(double seconds, Callback<> function)
{
    return start(seconds, 0, false, std::move(function));
}

Call FrameClock::afterFrames(int frames, Callback<> function)
{
    return start(0, frames, false, std::move(function));
}

Call FrameClock::every(double seconds, Callback<> function)
{
    return start(seconds, 0, true, std::move(function));
}

Call FrameClock::start(double seconds, int frames, bool repeats, Callback<> function)
{
    if (!TimedTurn::isWanted(function))
        return {};
    Shared<TimedTurn> call(new ClockCall(seconds, frames, repeats, function));
    call->join(function.era());
    _turns.add(*call);
    return Call(std::move(call));
}

void FrameClock::clear()
{
    _turns.clear();
}
