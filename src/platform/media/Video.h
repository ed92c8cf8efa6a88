#pragma once
#include "display/Texture.h"
#include "media/Sound.h"
#include "media/ffmpeg/VideoReader.h"
#include "wiring/Scoped.h"
#include <deque>

struct Frame;

namespace media {

enum class VideoEnd { Finished, Failed, TimedOut };

// A playing video as a texture. It advances by itself in the loop's step Results, in time with its sound.
class VideoPlayer : public Scoped {
public:
    static Ref<VideoPlayer> open(Bytes, Mixer&); // starts to play at once

    void play(); // continues from the present time
    void pause();
    void stop(); // pauses at the beginning; the last picture stays until it plays again
    void setVolume(double);
    double volume() const { return _volume; }
    double duration() const { return _duration; } // this and the next two are 0 until known
    int width() const { return _width; }
    int height() const { return _height; }
    const Ref<display::Texture>& texture() const { return _texture; } // null before the first picture

    Callback<> onReady; // the texture is there now
    Callback<VideoEnd> onEnd; // called at each end; the player is stopped then

    VideoPlayer(Bytes, Mixer&);

protected:
    void disposing() override;

private:
    void advance(const Frame&);
    void read();
    void take(VideoPictures);
    bool showDue();
    void startSound();
    void stopSound();
    bool isSounding() const { return _voice && _voice->isPlaying(); }
    void end(VideoEnd);

    Mixer& _mixer;
    const Ref<SoundClip> _sound;
    Ref<Voice> _voice;
    const std::shared_ptr<VideoReader> _reader; // used by a worker thread while it reads
    std::deque<VideoPicture> _pictures; // the next ones
    display::Bitmap _shown;
    Ref<display::Texture> _texture;
    double _volume = 1, _duration = 0;
    int _width = 0, _height = 0;
    double _time = 0, _end = 0, _waited = 0;
    uint32_t _run = 0, _readRun = 0; // _run changes with each stop
    bool _isPlaying = true, _isReading = false, _isOver = false, _hasFailed = false;
};

// The largest area in the middle of the stage that has the picture's proportions, in whole pixels.
Rect letterbox(Size picture, Size stage);

}
