#pragma once
#include "display/Texture.h"
#include "media/Sound.h"
#include "media/ffmpeg/VideoReader.h"
#include "wiring/Scoped.h"
#include <deque>

struct Frame;

namespace media {

enum class VideoEnd { Finished, Failed, TimedOut };

// A playing video as a texture. It moves by itself in the loop's step Results, in time with its sound. One whose file is still on
// its way begins with what is there, and stands still whenever the rest is late.
class VideoPlayer : public Scoped {
public:
    static Ref<VideoPlayer> open(MediaFile, Mixer&); // plays at once

    void play(); // on from where it stands
    void pause();
    void stop(); // pauses at the beginning; the picture stays until it plays again
    // Its file has broken off. Until it hears how that goes on, it stands where it has no more to show.
    void goOnWith(MediaFile); // the same once more
    void goOnWithout(); // it ends there

    void setVolume(double);
    double volume() const { return _volume; }
    double duration() const { return _duration; } // this and the next two are 0 until known
    int width() const { return _width; }
    int height() const { return _height; }
    const Ref<display::Texture>& texture() const { return _texture; } // none before the first picture

    Callback<> onReady; // the texture is there
    Callback<VideoEnd> onEnd; // always one of them, then it stands stopped

    VideoPlayer(MediaFile, Mixer&);

protected:
    void disposing() override;

private:
    void advance(const Frame&);
    void read();
    void take(VideoPictures);
    bool showDue();
    void seek(double seconds);
    bool lacks(size_t bytes) const;
    bool mustWait() const;
    void startSound();
    void stopSound();
    bool isSounding() const { return _voice && _voice->isPlaying(); }
    void end(VideoEnd);

    Mixer& _mixer;
    MediaFile _file;
    Ref<SoundClip> _sound; // once it is heard
    Ref<Voice> _voice;
    std::shared_ptr<VideoReader> _reader; // on another thread while it reads
    std::deque<VideoPicture> _pictures; // that come next
    display::Bitmap _shown;
    Ref<display::Texture> _texture;
    double _volume = 1, _duration = 0;
    int _width = 0, _height = 0;
    double _time = 0, _end = 0, _waited = 0;
    size_t _place = 0, _needed = 0; // in the file: what was read, and what must be there before more is
    uint32_t _run = 0, _readRun = 0; // another one after each stop
    bool _isPlaying = true, _isReading = false, _isOver = false, _hasFailed = false;
    bool _isWaiting = true; // for its file
    bool _isCutOff = false; // the rest of it never comes
};

// The largest place in the middle of the stage that keeps the picture's shape, in whole pixels.
Rect letterbox(Size picture, Size stage);

}
