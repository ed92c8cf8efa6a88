#pragma once
#include <vector>

// Steps through numbered frames; keyframe runs and clips stand on it. The owner loops: advance, show frame(), tell its
// listeners when endReported(), stop if one of them ended it, go on with the seconds that were left.
class FramePlayback {
public:
    // When a frame gives way to the next one: as soon as the time has passed its start, or its end.
    enum class Leave { AtFrameStart, AtFrameEnd };

    FramePlayback(Leave, std::vector<double> frameSeconds);

    bool loop = true;
    void setDirection(bool forwards);
    void setFrames(std::vector<double> frameSeconds, double time);
    void seek(int frame); // a clip's time follows; a keyframe run's stays

    // reportsEnds: somebody listens, so a loop stops at each end to tell it. Gives the seconds left after such an end, else 0.
    double advance(double seconds, bool reportsEnds);

    int frame() const { return _frame; }
    double time() const { return _time; }
    double totalTime() const { return _total; }
    bool isComplete() const { return !loop && _time >= _total; }
    bool endReported() const { return _endReported; }

private:
    int firstFrame() const { return _isForwards ? 0 : lastIndex(); }
    int endFrame() const { return _isForwards ? lastIndex() : 0; }
    int lastIndex() const { return _seconds.empty() ? 0 : int(_seconds.size()) - 1; }
    double leavingTime(int frame) const;

    Leave _leave;
    bool _isForwards = true;
    bool _endReported = false;
    bool _isEmptyReported = false;
    int _frame = 0;
    double _time = 0;
    double _total = 0;
    std::vector<double> _seconds;
    std::vector<double> _starts; // playing forwards
};
