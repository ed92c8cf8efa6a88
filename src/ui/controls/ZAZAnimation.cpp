#include "ui/controls/ZAZAnimation.h"
#include "base/Log.h"
#include "reflect/Describe.h"
#include "view/BaseView.h"

namespace ui::controls {

using display::DisplayObject;
using display::EventType;

namespace {

constexpr int mostFrames = 100'000;

// Unset if the track has no number for this frame; setters ignore unset values.
double valueAt(const std::vector<double>& track, double start, int frame)
{
    if (track.empty())
        return frame == 0 ? start : unset;
    return size_t(frame) < track.size() ? track[size_t(frame)] : unset;
}

}

ZAZAnimation::ZAZAnimation()
    : FramePlayer(static_cast<DisplayObject&>(*this), FramePlayback::Leave::AtFrameStart)
{
}

void ZAZAnimation::disposing()
{
    leaveClocks();
    _isPlaying = false;
    Container::disposing();
}

void ZAZAnimation::measure()
{
    _frames.setFrames(std::vector<double>(size_t(std::min(numFrames, mostFrames)), 1 / fps), 0);
}

void ZAZAnimation::prepare()
{
    if (_isReady || !canBeReady())
        return;
    for (const auto& [name, record] : data) {
        DisplayObject* child = view::BaseView::findChildByNameR(name, *this);
        if (child && record)
            _actors.push_back({child, record});
        else
            log(Level::DEBUG, "No child named " + name + " found for ZAZAnimation " + this->name());
    }
    _isReady = true;
    measure();
    if (const int first = std::exchange(_firstFrame, -1); first >= 0)
        setCurrentFrame(first);
}

void ZAZAnimation::setCurrentFrame(int frame)
{
    if (!_isReady) {
        _firstFrame = frame;
        return;
    }
    _frames.seek(frame);
    showFrame(_frames.frame());
}

void ZAZAnimation::showFrame(int frame)
{
    for (const auto& [child, record] : _actors) {
        if (!child)
            continue;
        const dataModel::view::AnimationData& is = *record;
        child->setX(valueAt(is.position_x, is.start_position_x, frame));
        child->setY(valueAt(is.position_y, is.start_position_y, frame));
        child->setScaleX(valueAt(is.scale_x, is.start_scale_x, frame));
        child->setScaleY(valueAt(is.scale_y, is.start_scale_y, frame));
        child->setPivotX(valueAt(is.anchorPoint_x, is.start_anchorPoint_x, frame));
        child->setPivotY(valueAt(is.anchorPoint_y, is.start_anchorPoint_y, frame));
        child->setRotation(valueAt(is.rotation, is.start_rotation, frame));
        child->setAlpha(valueAt(is.opacity, is.start_opacity, frame));
        child->setAlpha(valueAt(is.visible, unset, frame));
    }
}

void ZAZAnimation::play()
{
    _isPaused = false;
    prepare();
    if (!_isReady) {
        dispatch(EventType::Complete);
        return;
    }
    if (!isPlaying()) {
        if (isComplete())
            measure(); // again from the beginning
        setCurrentFrame(0);
        _isPlaying = true;
    }
    _frames.setDirection(true);
    joinClock();
}

void ZAZAnimation::playReverse()
{
    _isPlaying = true;
    const int first = std::exchange(_firstFrame, -1);
    prepare();
    if (isComplete())
        measure();
    _frames.setDirection(false);
    setCurrentFrame(first >= 0 ? first : numFrames - 1);
}

void ZAZAnimation::stop()
{
    _isPlaying = false;
    setCurrentFrame(0);
}

void ZAZAnimation::describe(Describe<ZAZAnimation>& c)
{
    using T = ZAZAnimation;
    c.base<display::Container>();
    c.fields<&T::numFrames, &T::fps, &T::data>();
    c.property<&T::currentFrame, &T::setCurrentFrame>();
    c.property<&T::loop, &T::setLoop>();
    c.property<&T::paused, &T::setPaused>();
    c.property<&T::processManagerName, &T::setProcessManagerName>();
    c.readOnly<&T::isPlaying>();
    c.readOnly<&T::isComplete>();
    c.readOnly<&T::currentTime>();
    c.readOnly<&T::totalTime>();
    c.operation<&T::play>();
    c.operation<&T::playReverse>();
    c.operation<&T::playIfNotPaused>();
    c.operation<&T::pause>();
    c.operation<&T::stop>();
}

}
