#include "media/ffmpeg/VideoReader.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "time/Moment.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace media {

namespace {

constexpr int longestSide = 1920;
constexpr double mostPicturesPerSecond = 60;
constexpr double longest = 10 * 60; // seconds

}

VideoReader::VideoReader(MediaFile file)
    : _file(std::move(file))
{
}

VideoReader::~VideoReader()
{
    sws_freeContext(_converter);
}

void VideoReader::open()
{
    if (_file.size() > largestFile)
        throw DataError("a video file that is too large");
    auto decoder = std::make_unique<Decoder>(_file, Decoder::Video);
    const AVRational given = decoder->stream().avg_frame_rate;
    const double rate = given.num > 0 && given.den > 0 ? av_q2d(given) : 25;
    if (rate > mostPicturesPerSecond * 1.01 || decoder->seconds() > longest)
        throw DataError("a video that is too long or too fast");
    _duration = 1 / rate;
    if (_from > 0)
        decoder->seek(_from);
    _decoder = std::move(decoder);
}

void VideoReader::seek(double seconds)
{
    _decoder = nullptr;
    _from = _end = seconds;
}

VideoPictures VideoReader::read(size_t count, double from)
{
    VideoPictures result;
    const bool isComing = _file.isComing();
    const size_t come = _file.come();
    try {
        readInto(result, count, from);
    } catch (const std::exception&) { // the player must always get an end
        result = {};
        result.hasFailed = !isComing;
        result.needed = isComing ? come * 2 : 0; // the file's index may be at its end, so try again when more has arrived
    }
    return result;
}

void VideoReader::readInto(VideoPictures& result, size_t count, double from)
{
    if (!_decoder)
        open();
    while (result.pictures.size() < count) {
        const AVFrame* frame = _end < longest ? _decoder->next() : nullptr;
        if (const size_t missing = _decoder->missing()) {
            result.needed = missing + Decoder::behind;
            break;
        }
        if (!frame) {
            result.isOver = true;
            break;
        }
        const double given = _decoder->timeOf(*frame), time = isSet(given) ? given : _end;
        _end = std::max(time, 0.) + _duration;
        if (_end < std::max(from, _from) + sameMoment)
            continue;
        _from = _end;
        result.pictures.push_back({time, convert(*frame)});
    }
    if (_width == 0 && !result.needed)
        throw DataError("a video without pictures");
    result.width = _width;
    result.height = _height;
    result.seconds = _decoder->seconds();
    result.end = _end;
    result.place = _decoder->place();
    if (result.needed)
        _decoder = nullptr; // it has read zeros in place of the missing data
}

display::Bitmap VideoReader::convert(const AVFrame& frame)
{
    if (frame.width < 1 || frame.height < 1 || frame.width > longestSide || frame.height > longestSide)
        throw DataError("a video of an impossible size");
    if (_width == 0) {
        _width = frame.width;
        _height = frame.height;
    }
    _converter = sws_getCachedContext(_converter, frame.width, frame.height, AVPixelFormat(frame.format), _width, _height,
        AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!_converter)
        throw DataError("a video with unknown colours");
    const int* colors = sws_getCoefficients(frame.colorspace);
    sws_setColorspaceDetails(
        _converter, colors, frame.color_range == AVCOL_RANGE_JPEG, colors, 1, 0, 1 << 16, 1 << 16); // normal contrast
    display::Bitmap bitmap(_width, _height);
    uint8_t* rows[] = {reinterpret_cast<uint8_t*>(bitmap.row(0).data())};
    const int lengths[] = {_width * int(sizeof(display::Pixel))};
    sws_scale(_converter, frame.data, frame.linesize, 0, frame.height, rows, lengths);
    return bitmap;
}

}
