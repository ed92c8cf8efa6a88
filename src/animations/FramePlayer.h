#pragma once
#include "animations/ManagerChoice.h"
#include "time/FramePlayback.h"

namespace display {
class DisplayObject;
}

namespace animations {

// Common base of clips and keyframe animations: shows numbered frames on the clock that the layout names, and sends "complete" at
// the end. A loop sends it after each run if there are listeners.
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

    // Changes the clock immediately. Without a clock, nothing moves until the object is added to one.
    std::string processManagerName() const { return _manager.name(); }
    void setProcessManagerName(const std::string&);
    void advanceTime(double seconds) override;

protected:
    FramePlayer(display::DisplayObject& shown, FramePlayback::Leave leave)
        : _frames(leave, {})
        , _shown(shown)
    {
    }
    virtual bool isReady() const = 0; // the frames are available
    virtual void prepare() = 0; // called when the frames may be available
    virtual void showFrame(int frame) = 0;
    virtual void enteredFrame(int) { } // also called for frames that were too short to be shown
    void joinClock();

    FramePlayback _frames;
    int _firstFrame = -1; // the frame requested before frames were available
    bool _isPlaying = false, _isPaused = false;

private:
    display::DisplayObject& _shown;
    ManagerChoice _manager;
};

}
