#include "animations/FramePlayer.h"
#include "display/DisplayObject.h"

namespace animations {

using display::EventType;

void FramePlayer::setPaused(bool paused)
{
    _isPaused = paused;
    if (!paused) {
        if (isReady())
            play();
        return;
    }
    _isPlaying = false;
    if (!isReady() && _firstFrame < 0)
        _firstFrame = 0;
}

void FramePlayer::playIfNotPaused()
{
    if (_isPaused)
        prepare();
    else
        play();
}

void FramePlayer::setProcessManagerName(const std::string& name)
{
    processes::BaseProcessManager* before = _manager.get();
    if (!_manager.choose(name, _shown))
        return;
    if (before)
        before->clock().remove(*this);
    joinClock();
}

void FramePlayer::joinClock()
{
    _manager.chooseAgain(_shown);
    if (processes::BaseProcessManager* manager = _manager.get())
        manager->clock().add(*this);
}

void FramePlayer::advanceTime(double seconds)
{
    const Ref<display::DisplayObject> held = &_shown; // listeners may dispose of it
    while (_isPlaying && seconds > 0 && isReady() && !_shown.isDisposed()) {
        const int before = _frames.frame();
        seconds = _frames.advance(seconds, _shown.hasListeners(EventType::Complete));
        const bool isOver = _frames.endReported();
        if (_frames.frame() != before)
            showFrame(_frames.frame());
        for (const int frame : _frames.entered())
            enteredFrame(frame);
        if (isOver)
            _shown.dispatch(EventType::Complete);
    }
}

}
