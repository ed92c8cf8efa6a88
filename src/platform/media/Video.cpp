#include "media/Video.h"
#include "time/MainLoop.h"
#include "time/Moment.h"

namespace media {

namespace {

constexpr size_t ahead = 3; // pictures
constexpr double longestWait = 5; // seconds for the first picture

}

Ref<VideoPlayer> VideoPlayer::open(Bytes bytes, Mixer& mixer)
{
    return make<VideoPlayer>(std::move(bytes), mixer);
}

VideoPlayer::VideoPlayer(Bytes bytes, Mixer& mixer)
    : _mixer(mixer)
    , _sound(SoundClip::open(bytes, VideoReader::largestFile))
    , _reader(std::make_shared<VideoReader>(bytes))
{
    mainLoop().on(MainLoop::Results, bind(&VideoPlayer::advance));
}

void VideoPlayer::play()
{
    if (_isPlaying || isDisposed())
        return;
    _isPlaying = true;
    if (_texture)
        startSound();
}

void VideoPlayer::pause()
{
    _isPlaying = false;
    stopSound();
}

void VideoPlayer::stop()
{
    pause();
    ++_run;
    _pictures.clear();
    _time = _waited = 0;
    _isOver = false;
}

void VideoPlayer::setVolume(double volume)
{
    _volume = std::isfinite(volume) ? std::clamp(volume, 0., 1.) : 0;
    if (_voice)
        _voice->setGain(_volume);
}

void VideoPlayer::startSound()
{
    _voice = _mixer.play(_sound, _time * 1000, 0, _volume);
}

void VideoPlayer::stopSound()
{
    if (_voice)
        _voice->stop();
    _voice = nullptr;
}

void VideoPlayer::advance(const Frame& frame)
{
    if (!_isPlaying)
        return;
    if (_hasFailed)
        return end(VideoEnd::Failed);
    if (!_texture) {
        _waited += frame.elapsed;
        if (showDue()) {
            startSound();
            onReady();
        } else if (_waited > longestWait)
            return end(VideoEnd::TimedOut);
        return read();
    }
    // A voice that hasn't begun yet is at 0, so the time must not go back to its position.
    _time = isSounding() ? std::max(_time, _voice->position() / 1000) : _time + frame.elapsed;
    showDue();
    if (_isOver && _pictures.empty() && !isSounding() && _time > _end - sameMoment)
        return end(VideoEnd::Finished);
    read();
}

void VideoPlayer::read()
{
    if (_isReading || _isOver || _pictures.size() >= ahead || isDisposed())
        return;
    _isReading = true;
    const bool isFromStart = std::exchange(_readRun, _run) != _run;
    mainLoop().work(
        [reader = _reader, isFromStart, count = ahead - _pictures.size(), from = _time] {
            if (isFromStart)
                reader->rewind();
            return reader->read(count, from);
        },
        bind([this, run = _run](VideoPictures read) {
            _isReading = false;
            if (run == _run)
                take(std::move(read));
        }));
}

void VideoPlayer::take(VideoPictures read)
{
    _hasFailed = read.hasFailed;
    if (_hasFailed)
        return;
    std::ranges::move(read.pictures, std::back_inserter(_pictures));
    _width = read.width;
    _height = read.height;
    _end = read.end;
    _duration = read.seconds;
    _isOver = read.isOver;
}

// Shows the latest picture that is due. The very first one is shown at once.
bool VideoPlayer::showDue()
{
    bool isNew = false;
    while (!_pictures.empty() && (_pictures.front().time < _time + sameMoment || (!_texture && !isNew))) {
        _shown = std::move(_pictures.front().bitmap);
        _pictures.pop_front();
        isNew = true;
    }
    if (!isNew)
        return false;
    if (_texture) {
        _texture->replace(0, 0, _shown);
        return true;
    }
    _texture = display::Texture::fromBitmap(_shown);
    _texture->onRestore = bind([this] { _texture->upload(_shown, 1); });
    return true;
}

void VideoPlayer::end(VideoEnd how)
{
    stop();
    onEnd(how);
}

void VideoPlayer::disposing()
{
    stop();
    onReady = nullptr;
    onEnd = nullptr;
    _texture = nullptr;
    Scoped::disposing();
}

Rect letterbox(Size picture, Size stage)
{
    if (!(picture.width > 0 && picture.height > 0))
        return {0, 0, stage.width, stage.height};
    const double scale = std::min(stage.width / picture.width, stage.height / picture.height);
    const double width = std::floor(picture.width * scale + sameMoment), height = std::floor(picture.height * scale + sameMoment);
    return {std::floor((stage.width - width) / 2), std::floor((stage.height - height) / 2), width, height};
}

}
