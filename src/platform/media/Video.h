#pragma once
#include "display/Texture.h"
#include "media/Sound.h"
#include "media/ffmpeg/VideoReader.h"
#include "wiring/Scoped.h"
#include <deque>

struct Frame;

namespace media {

enum class VideoEnd { Finished, Failed, TimedOut };

// A playing video as a texture. It advances by itself in the loop's step Results, in time with its sound. If its file is still
// arriving, it begins with what is there and pauses whenever the rest is late.
class VideoPlayer : public Scoped {
public:
    static Ref<VideoPlayer> open(MediaFile, Mixer&); // starts to play at once

    void play(); // continues from the present time
    void pause();
    void stop(); // pauses at the beginning; the last picture stays until it plays again
    // When the download of its file has failed, call one of these. Until then the video pauses where its data ends.
    void goOnWith(MediaFile); // the same file, loaded again
    void goOnWithout(); // plays what has arrived, and ends there

    void setVolume(double);
    double volume() const { return _volume; }
    double duration() const { return _duration; } // this and the next two are 0 until known
    int width() const { return _width; }
    int height() const { return _height; }
    const Ref<display::Texture>& texture() const { return _texture; } // null before the first picture

    Callback<> onReady; // the texture is there now
    Callback<VideoEnd> onEnd; // called at each end; the player is stopped then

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
    Ref<SoundClip> _sound; // null until it first plays
    Ref<Voice> _voice;
    std::shared_ptr<VideoReader> _reader; // used by a worker thread while it reads
    std::deque<VideoPicture> _pictures; // the next ones
    display::Bitmap _shown;
    Ref<display::Texture> _texture;
    double _volume = 1, _duration = 0;
    int _width = 0, _height = 0;
    double _time = 0, _end = 0, _waited = 0;
    size_t _place = 0, _needed = 0; // bytes of the file: read so far, and those that must have arrived before reading goes on
    uint32_t _run = 0, _readRun = 0; // _run changes with each seek
    bool _isPlaying = true, _isReading = false, _isOver = false, _hasFailed = false;
    bool _isWaiting = true; // for more of its file
    bool _isCutOff = false; // the rest of the file will never arrive
};

// The largest area in the middle of the stage that has the picture's proportions, in whole pixels.
Rect letterbox(Size picture, Size stage);

}
