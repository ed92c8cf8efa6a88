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

// The result of one call of read().
struct VideoPictures {
    std::vector<VideoPicture> pictures;
    int width = 0, height = 0;
    double seconds = 0; // of the whole video, as given in the file
    double end = 0; // of the last picture
    size_t place = 0; // how far the file has been read
    size_t needed = 0; // bytes of the file that must have arrived before more can be read; 0 if none are missing
    bool isOver = false;
    bool hasFailed = false;
};

// Reads the pictures of a video file. All get the size of the first one. May be used on any thread, but only by one at a time.
class VideoReader {
public:
    static constexpr size_t largestFile = 128 << 20;

    explicit VideoReader(MediaFile);
    ~VideoReader();
    VideoReader(const VideoReader&) = delete;

    void seek(double seconds);
    // The next pictures. Those that are already over at `from` are left out.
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
    double _from = 0; // pictures before this time have been returned already or aren't wanted
};

}
