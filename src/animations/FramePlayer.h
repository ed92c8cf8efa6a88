#pragma once
#include "animations/ManagerChoice.h"
#include "time/FramePlayback.h"

namespace display {
class DisplayObject;
}

namespace animations {

// What clips and keyframe animations share: they step through numbered frames on the clock that their layout names, and send
// "complete" at the end of a run. A loop does so at each turn, if somebody listens.
class FramePlayer : public Animatable {
public:
    bool loop() const { return _frames.loop; }
    void setLoop(bool loops) { _frames.loop = loops; }
    bool isPlaying() const { return _isPlaying && !isComplete(); }
    bool isComplete() const { return isReady() && _frames.isComplete(); }
    double currentTime() const { return _frames.time(); }
    double totalTime() const { return _frames.totalTime(); }
    bool paused() const { return _isPaused; }
    void setPaused(bool);
    void pause() { _isPlaying = false; }
    void playIfNotPaused();
    virtual void play() = 0;

    // Off it at once and onto the new one. Without any it moves when somebody puts it on a clock.
    std::string processManagerName() const { return _manager.name(); }
    void setProcessManagerName(const std::string&);
    void advanceTime(double seconds) override;

protected:
    FramePlayer(display::DisplayObject& shown, FramePlayback::Leave leave)
        : _frames(leave, {})
        , _shown(shown)
    {
    }
    virtual bool isReady() const = 0; // it has its frames
    virtual void prepare() = 0; // as soon as it can have them
    virtual void showFrame(int frame) = 0;
    void joinClock();

    FramePlayback _frames;
    int _firstFrame = -1; // that was asked for before there were any
    bool _isPlaying = false, _isPaused = false;

private:
    display::DisplayObject& _shown;
    ManagerChoice _manager;
};

}
