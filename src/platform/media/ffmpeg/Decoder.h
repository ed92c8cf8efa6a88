#pragma once
#include "media/MediaFile.h"
#include <memory>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct AVStream;

namespace media {

struct Freer {
    void operator()(AVFormatContext*) const;
    void operator()(AVCodecContext*) const;
    void operator()(AVFrame*) const;
    void operator()(AVPacket*) const;
};

// Reads one stream of a sound or video file that lies in memory. It never gets an address or a file name, so nothing in a file
// can make it open another one. Used on any thread, by one at a time.
class Decoder {
public:
    enum Kind { Sound, Video };
    static constexpr size_t behind = 80 << 10; // bytes that a reader stays behind what has come

    Decoder(MediaFile, Kind); // DataError when there is no such stream that can be read
    ~Decoder();

    const AVCodecContext& codec() const { return *_codec; }
    const AVStream& stream() const { return *_stream; }
    size_t place() const; // up to which it has read the file
    // Of the file, when it has read what had not come yet; what it gives since is of no use. 0: all is well.
    size_t missing() const;
    double seconds() const; // as the file says; 0 when it doesn't

    // The next picture or piece of sound; none at the end. Broken pieces are left out. It lives until the next call.
    const AVFrame* next();
    double timeOf(const AVFrame&) const; // seconds, not a number when unknown
    void seek(double seconds); // to the last place at or before this from which it can read

private:
    struct Source;

    std::unique_ptr<Source> _source;
    std::unique_ptr<AVFormatContext, Freer> _file;
    std::unique_ptr<AVCodecContext, Freer> _codec;
    std::unique_ptr<AVPacket, Freer> _packet;
    std::unique_ptr<AVFrame, Freer> _frame;
    AVStream* _stream = nullptr;
    bool _isDrained = false;
};

}
