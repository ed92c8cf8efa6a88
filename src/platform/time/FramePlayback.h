#pragma once
#include <span>
#include <vector>

// Steps through numbered frames, for keyframe animations and clips. The owner calls in a loop: advance(), show frame(), tell its
// listeners if endReported(), stop if a listener has ended the playback, and go on with the remaining seconds.
class FramePlayback {
public:
    // When a frame is replaced by the next one: as soon as the time is past its start, or past its end.
    enum class Leave { AtFrameStart, AtFrameEnd };

    FramePlayback(Leave, std::vector<double> frameSeconds);

    bool loop = true;
    void setDirection(bool forwards);
    void setFrames(std::vector<double> frameSeconds, double time);
    void seek(int frame); // also sets the time with AtFrameEnd (clips), but not with AtFrameStart (keyframes)

    // With reportsEnds a loop stops at each end, so that the owner can tell its listeners. Returns the seconds left after it,
    // else 0.
    double advance(double seconds, bool reportsEnds);

    int frame() const { return _frame; }
    double time() const { return _time; }
    double totalTime() const { return _total; }
    bool isComplete() const { return !loop && _time >= _total; }
    bool endReported() const { return _endReported; }
    std::span<const int> entered() const { return _entered; } // the frames that the last advance() has come to, in order

private:
    int firstFrame() const { return _isForwards ? 0 : lastIndex(); }
    int endFrame() const { return _isForwards ? lastIndex() : 0; }
    int lastIndex() const { return _seconds.empty() ? 0 : int(_seconds.size()) - 1; }
    double leavingTime(int frame) const;
    void enter(int frame);

    Leave _leave;
    bool _isForwards = true;
    bool _endReported = false;
    bool _isEmptyReported = false;
    int _frame = 0;
    double _time = 0;
    double _total = 0;
    std::vector<double> _seconds;
    std::vector<double> _starts; // when playing forwards
    std::vector<int> _entered;
};
