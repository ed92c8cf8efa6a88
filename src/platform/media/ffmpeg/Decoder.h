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

// Reads one stream of a sound or video file in memory. The library never gets an address or a file name, so a file can't make it
// open another one. May be used on any thread, but only by one at a time.
class Decoder {
public:
    enum Kind { Sound, Video };
    static constexpr size_t behind = 80 << 10; // bytes that must have arrived beyond the place where a reader is

    Decoder(MediaFile, Kind); // DataError if there is no readable stream of this kind
    ~Decoder();

    const AVCodecContext& codec() const { return *_codec; }
    const AVStream& stream() const { return *_stream; }
    size_t place() const; // how far it has read the file
    // 0, or after it has read parts that hadn't arrived: how many bytes of the file it needs. Its output is useless then.
    size_t missing() const;
    double seconds() const; // as given in the file; 0 if unknown

    // The next picture or piece of sound; null at the end. Broken pieces are left out. Valid until the next call.
    const AVFrame* next();
    double timeOf(const AVFrame&) const; // seconds; NaN if unknown
    void seek(double seconds); // to the last position, at or before this one, from which it can read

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
