#pragma once
#include "display/Bitmap.h"
#include "media/ffmpeg/Decoder.h"
#include <vector>

struct SwsContext;

namespace media {

struct VideoPicture {
    double time; // seconds since the beginning
    display::Bitmap bitmap;
};

// What one call brought.
struct VideoPictures {
    std::vector<VideoPicture> pictures;
    int width = 0, height = 0;
    double seconds = 0; // of the whole video, as the file says
    double end = 0; // of the last picture
    size_t place = 0; // up to which the file was read
    size_t needed = 0; // of a file that is still on its way, before more can be read
    bool isOver = false;
    bool hasFailed = false;
};

// The pictures of a video file, all of the size of the first. Used on any thread, by one at a time.
class VideoReader {
public:
    static constexpr size_t largestFile = 128 << 20;

    explicit VideoReader(MediaFile);
    ~VideoReader();
    VideoReader(const VideoReader&) = delete;

    void seek(double seconds);
    // The next ones. What is over at this time is left out.
    VideoPictures read(size_t count, double from);

private:
    void open();
    void readInto(VideoPictures&, size_t count, double from);
    display::Bitmap convert(const AVFrame&);

    const MediaFile _file;
    std::unique_ptr<Decoder> _decoder;
    SwsContext* _converter = nullptr;
    int _width = 0, _height = 0;
    double _duration = 0; // of one picture
    double _end = 0;
    double _from = 0; // what lies before it was given already, or isn't wanted
};

}
