#include "ui/controls/ZAZFrameClip.h"
#include "base/KernelParts.h"
#include "reflect/Describe.h"
#include "sounds/SoundManager.h"
#include "wiring/Injector.h"
#include <stdexcept>

namespace ui::controls {

using display::EventType;
using display::Texture;

ZAZFrameClip::ZAZFrameClip()
    : FramePlayer(static_cast<display::DisplayObject&>(*this), FramePlayback::Leave::AtFrameEnd)
{
}

void ZAZFrameClip::disposing()
{
    leaveClocks();
    _isPlaying = false;
    _book.clear();
    ZAZImage::disposing();
}

void ZAZFrameClip::setTextureAtlas(Ref<display::TextureAtlas> atlas)
{
    if (!_atlas && atlas)
        timeout(0, [this] { playIfNotPaused(); }); // also logs missing frames
    _atlas = std::move(atlas);
    if (_atlas && !_atlas->textures(_prefix).empty())
        prepare();
}

void ZAZFrameClip::setTexturePrefix(const std::string& prefix)
{
    _prefix = prefix;
    prepare();
}

void ZAZFrameClip::prepare()
{
    if (isReady() || !_atlas || isDisposed())
        return;
    for (const Ref<Texture>& texture : _atlas->textures(_prefix))
        _book.push_back({texture, nullptr, 1 / _fps});
    if (_book.empty())
        throw Error("No textures found for prefix " + _prefix);
    measure(0);
    showFrame(0);
    if (const int first = std::exchange(_firstFrame, -1); first >= 0)
        setCurrentFrame(first);
}

void ZAZFrameClip::measure(double time)
{
    std::vector<double> seconds;
    for (const Frame& each : _book)
        seconds.push_back(each.seconds);
    _frames.setFrames(std::move(seconds), time);
}

void ZAZFrameClip::setFps(double fps)
{
    if (!(fps > 0) || std::isinf(fps))
        throw std::invalid_argument("Invalid fps: " + Value(fps).toText());
    const double ratio = _fps / fps;
    _fps = fps;
    for (Frame& each : _book)
        each.seconds *= ratio;
    if (isReady())
        measure(_frames.time() * ratio);
}

void ZAZFrameClip::setReverse(bool reverse)
{
    _isReverse = reverse;
    _frames.setDirection(!reverse);
}

void ZAZFrameClip::setCurrentFrame(int frame)
{
    if (!isReady()) {
        _firstFrame = frame;
        return;
    }
    _frames.seek(frame);
    showFrame(_frames.frame());
    enteredFrame(_frames.frame());
}

void ZAZFrameClip::showFrame(int frame)
{
    setTexture(_book[size_t(frame)].texture);
}

void ZAZFrameClip::setTexture(Ref<Texture> texture)
{
    if (isDisposed())
        return;
    showTexture(std::move(texture));
    useTextureSize();
}

// As loud as the player wants sounds to be.
void ZAZFrameClip::enteredFrame(int frame)
{
    const Sound sound = size_t(frame) < _book.size() ? _book[size_t(frame)].sound : nullptr;
    auto* mixer = sound ? KernelParts::current().injector.find<media::Mixer>() : nullptr;
    if (mixer && !sounds::SoundManager::instance().isSoundMute())
        mixer->play(sound, 0, 0, sounds::SoundManager::instance().soundVolume());
}

// Playing

void ZAZFrameClip::play()
{
    _isPaused = false;
    if (!_atlas && !isReady()) {
        dispatch(EventType::Complete);
        return;
    }
    _isPlaying = true;
    setReverse(false);
    prepare();
    joinClock();
}

void ZAZFrameClip::playReverse()
{
    _isPlaying = true;
    const int first = std::exchange(_firstFrame, -1);
    prepare();
    setReverse(true);
    setCurrentFrame(first >= 0 ? first : numFrames() - 1);
}

void ZAZFrameClip::stop()
{
    _isPlaying = false;
    setCurrentFrame(0);
    leaveClocks();
}

ZAZFrameClip::Started ZAZFrameClip::startAnimation(const std::string&, const Callback<>& onComplete)
{
    if (onComplete)
        on(EventType::Complete, Bound<Callback<>>{onComplete, onComplete.era()});
    setCurrentFrame(0);
    play();
    return Started::Yes;
}

// Editing

const ZAZFrameClip::Frame& ZAZFrameClip::at(int frame) const
{
    if (frame < 0 || frame >= numFrames())
        throw std::invalid_argument("Invalid frame id");
    return _book[size_t(frame)];
}

void ZAZFrameClip::addFrameAt(int frame, Ref<Texture> texture, Sound sound, double seconds)
{
    if (frame != numFrames())
        at(frame);
    _book.insert(_book.begin() + frame, {std::move(texture), std::move(sound), seconds >= 0 ? seconds : 1 / _fps});
    measure(_frames.time());
}

void ZAZFrameClip::setFrameTexture(int frame, Ref<Texture> texture)
{
    at(frame).texture = std::move(texture);
    if (frame == _frames.frame())
        showFrame(frame);
}

void ZAZFrameClip::setFrameSound(int frame, Sound sound)
{
    at(frame).sound = std::move(sound);
}

void ZAZFrameClip::setFrameDuration(int frame, double seconds)
{
    at(frame).seconds = seconds;
    measure(_frames.time());
}

void ZAZFrameClip::removeFrameAt(int frame)
{
    at(frame);
    if (numFrames() == 1)
        throw std::invalid_argument("A clip keeps its last frame");
    _book.erase(_book.begin() + frame);
    measure(_frames.time());
}

void ZAZFrameClip::describe(Describe<ZAZFrameClip>& c)
{
    using T = ZAZFrameClip;
    c.base<ZAZImage>();
    c.property<&T::textureAtlas, &T::setTextureAtlas>();
    c.property<&T::texturePrefix, &T::setTexturePrefix>();
    c.property<&T::fps, &T::setFps>();
    c.property<&T::reverse, &T::setReverse>();
    c.property<&T::currentFrame, &T::setCurrentFrame>();
    c.property<&T::loop, &T::setLoop>();
    c.property<&T::paused, &T::setPaused>();
    c.property<&T::processManagerName, &T::setProcessManagerName>();
    c.readOnly<&T::numFrames>();
    c.readOnly<&T::isPlaying>();
    c.readOnly<&T::isComplete>();
    c.readOnly<&T::currentTime>();
    c.readOnly<&T::totalTime>();
    c.operation<&T::play>();
    c.operation<&T::playReverse>();
    c.operation<&T::playIfNotPaused>();
    c.operation<&T::pause>();
    c.operation<&T::stop>();
    c.operation<&T::setFrameDuration>();
    c.operation<&T::removeFrameAt>();
}

}
