#include "time/FramePlayback.h"
#include "time/Moment.h"

FramePlayback::FramePlayback(Leave leave, std::vector<double> frameSeconds)
    : _leave(leave)
{
    setFrames(std::move(frameSeconds), 0);
}

void FramePlayback::setFrames(std::vector<double> frameSeconds, double time)
{
    _seconds = std::move(frameSeconds);
    _starts.clear();
    _total = 0;
    for (double& seconds : _seconds) {
        seconds = lengthOf(seconds);
        _starts.push_back(_total);
        _total += seconds;
    }
    _time = std::clamp(time, 0., _total);
    _frame = std::min(_frame, lastIndex());
    _isEmptyReported = false;
}

void FramePlayback::setDirection(bool forwards)
{
    if (forwards == _isForwards)
        return;
    _isForwards = forwards;
    if (_leave == Leave::AtFrameEnd)
        _time = _total - _time; // the clip goes on from the picture that it shows
}

void FramePlayback::seek(int frame)
{
    _frame = std::clamp(frame, 0, lastIndex());
    _isEmptyReported = false;
    if (_leave == Leave::AtFrameEnd && !_seconds.empty())
        _time = _isForwards ? _starts[_frame] : _total - _starts[_frame] - _seconds[_frame];
}

// The time after which a frame is replaced. Frames last equally long in both directions.
double FramePlayback::leavingTime(int frame) const
{
    double start = _isForwards ? _starts[frame] : _total - _starts[frame] - _seconds[frame];
    return _leave == Leave::AtFrameStart ? start : start + _seconds[frame];
}

void FramePlayback::enter(int frame)
{
    if (frame == _frame)
        return;
    _frame = frame;
    _entered.push_back(frame);
}

double FramePlayback::advance(double seconds, bool reportsEnds)
{
    _entered.clear();
    _endReported = false;
    if (!(seconds > 0))
        return 0;
    if (_total <= 0) {
        _endReported = reportsEnds && !std::exchange(_isEmptyReported, true);
        return 0;
    }
    if (_time >= _total) {
        if (!loop)
            return 0;
        _time = 0;
        enter(firstFrame());
    }
    _time += seconds;
    // Whole cycles within one step are invisible: skip them.
    if (loop && !reportsEnds && _time > 2 * _total)
        _time = _total + std::fmod(_time, _total);

    double rest = 0;
    while (_time > leavingTime(_frame) + sameMoment) {
        if (_frame != endFrame()) {
            enter(_frame + (_isForwards ? 1 : -1));
        } else if (loop && !reportsEnds) {
            _time -= _total;
            enter(firstFrame());
        } else {
            rest = _time - _total;
            _time = _total;
            _endReported = reportsEnds;
            break;
        }
    }
    if (_frame == endFrame() && std::abs(_time - _total) < sameMoment) {
        _time = _total;
        _endReported = reportsEnds;
    }
    return loop && rest > sameMoment && _total > shortestCycle ? rest : 0;
}
