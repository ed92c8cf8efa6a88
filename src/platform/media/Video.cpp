#include "media/Video.h"
#include "time/MainLoop.h"
#include "time/Moment.h"

namespace media {

namespace {

constexpr size_t ahead = 3; // pictures
constexpr double longestWait = 5; // seconds for the first picture
constexpr double least = 0.5, enough = 2; // seconds that an arriving video must be ahead: to keep playing, to resume

}

Ref<VideoPlayer> VideoPlayer::open(MediaFile file, Mixer& mixer)
{
    return make<VideoPlayer>(std::move(file), mixer);
}

VideoPlayer::VideoPlayer(MediaFile file, Mixer& mixer)
    : _mixer(mixer)
    , _file(std::move(file))
    , _reader(std::make_shared<VideoReader>(_file))
{
    mainLoop().on(MainLoop::Results, bind(&VideoPlayer::advance));
}

void VideoPlayer::play()
{
    if (_isPlaying || isDisposed())
        return;
    _isPlaying = true;
    if (_texture && !_isWaiting)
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
    seek(0);
}

void VideoPlayer::seek(double seconds)
{
    ++_run;
    _pictures.clear();
    _time = seconds;
    _waited = 0;
    _place = _needed = 0;
    _isOver = false;
}

void VideoPlayer::goOnWith(MediaFile file)
{
    stopSound();
    _sound = nullptr;
    _file = std::move(file);
    _reader = std::make_shared<VideoReader>(_file);
    _isWaiting = true;
    _isCutOff = false;
    seek(_time);
}

void VideoPlayer::goOnWithout()
{
    _isCutOff = true;
}

bool VideoPlayer::lacks(size_t bytes) const
{
    return !_isCutOff && _file.come() < std::min(bytes, _file.size());
}

// Pauses shortly before the data ends, so that the sound doesn't break off, and resumes only with a larger reserve.
bool VideoPlayer::mustWait() const
{
    const double bytesPerSecond = _duration > 0 ? double(_file.size()) / _duration : 0;
    return lacks(_place + 2 * Decoder::behind + size_t(bytesPerSecond * (_isWaiting ? enough : least)));
}

void VideoPlayer::setVolume(double volume)
{
    _volume = std::isfinite(volume) ? std::clamp(volume, 0., 1.) : 0;
    if (_voice)
        _voice->setGain(_volume);
}

void VideoPlayer::startSound()
{
    if (!_sound)
        _sound = SoundClip::open(_file, VideoReader::largestFile);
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
        _waited = lacks(_needed) ? 0 : _waited + frame.elapsed;
        if (showDue())
            onReady();
        else if (_waited > longestWait)
            return end(VideoEnd::TimedOut);
        return read();
    }
    if (_isWaiting != mustWait()) {
        _isWaiting = !_isWaiting;
        _isWaiting ? stopSound() : startSound();
    }
    if (_isWaiting)
        return read();
    // A voice that hasn't begun yet is at 0, so the time must not go back to its position.
    _time = isSounding() ? std::max(_time, _voice->position() / 1000) : _time + frame.elapsed;
    showDue();
    if (_isOver && _pictures.empty() && !isSounding() && _time > _end - sameMoment)
        return end(VideoEnd::Finished);
    read();
}

void VideoPlayer::read()
{
    if (_isReading || _isOver || _pictures.size() >= ahead || lacks(_needed) || isDisposed())
        return;
    _isReading = true;
    const bool isElsewhere = std::exchange(_readRun, _run) != _run;
    mainLoop().work(
        [reader = _reader, isElsewhere, count = ahead - _pictures.size(), from = _time] {
            if (isElsewhere)
                reader->seek(from);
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
    _needed = read.hasFailed ? _file.size() : read.needed;
    _hasFailed = read.hasFailed && !lacks(_needed);
    if (read.width == 0)
        return;
    std::ranges::move(read.pictures, std::back_inserter(_pictures));
    _width = read.width;
    _height = read.height;
    _end = read.end;
    _place = read.place;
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
