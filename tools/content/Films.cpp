#include "Drawing.h"
#include "Steps.h"
#include "data/Hash.h"
#include "display/ImageFiles.h"
#include <cmath>
#include <future>
#include <sstream>
#include <thread>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

// Makes films from animated SVG files. The root has the length and the sound: data-seconds="3" data-sound="sounds/...". An
// animated element begins with <animate> or <animateTransform>, with keyTimes (0 to 1 for the whole film) and values, as browsers
// read them. Pictures of other drawings are included by xlink:href="parts/art/...".
namespace pack {

namespace {

constexpr int picturesPerSecond = 25;
constexpr int encoderThreads = 4; // fixed, because the encoded file depends on it

// An animated attribute.
struct Track {
    std::string attribute, transform; // "opacity", or "transform" and "rotate"
    std::vector<double> times;
    std::vector<std::vector<double>> values;

    std::string at(double time) const
    {
        const size_t next = std::ranges::upper_bound(times, time) - times.begin();
        const std::vector<double>&from = values[next ? next - 1 : 0], &to = values[std::min(next, times.size() - 1)];
        const double part = next && next < times.size() ? (time - times[next - 1]) / (times[next] - times[next - 1]) : 0;
        std::ostringstream text;
        text << ' ' << attribute << "=\"" << transform << (transform.empty() ? "" : "(");
        for (size_t i = 0; i < from.size(); ++i)
            text << (i ? " " : "") << from[i] + (to[i] - from[i]) * part;
        text << (transform.empty() ? "\"" : ")\"");
        return text.str();
    }
};

// A part of the drawing, and the animated attributes that follow it.
struct Piece {
    std::string text;
    std::vector<Track> moving;
};

std::vector<double> numbers(std::string text)
{
    std::ranges::replace_if(
        text, [](char c) { return c == ',' || c == ';'; }, ' ');
    std::istringstream stream(text);
    std::vector<double> all;
    for (double number; stream >> number;)
        all.push_back(number);
    return all;
}

Track readTrack(const std::string& source, const std::string& tag)
{
    const xml::Element element = xml::read(tag);
    Track track{std::string(element.attribute("attributeName")), std::string(element.attribute("type")),
        numbers(std::string(element.attribute("keyTimes"))), {}};
    std::istringstream values{std::string(element.attribute("values"))};
    for (std::string value; std::getline(values, value, ';');)
        track.values.push_back(numbers(value));
    const auto hasOtherSize = [&](const std::vector<double>& value) { return value.size() != track.values[0].size(); };
    if (track.times.empty() || track.times.size() != track.values.size() || std::ranges::any_of(track.values, hasOtherSize)
        || !std::ranges::is_sorted(track.times))
        throw SourceError(source, "what moves needs as many values as rising times: " + tag);
    return track;
}

std::vector<Piece> takeApart(const std::string& source, const std::string& drawing)
{
    std::vector<Piece> pieces;
    size_t from = 0;
    for (size_t tag; (tag = drawing.find("<animate", from)) != drawing.npos;) {
        const size_t end = drawing.find("/>", tag) + 2;
        const std::string between = drawing.substr(from, tag - from);
        if (between.find_first_not_of(" \n") != between.npos) {
            if (drawing[drawing.find_last_not_of(" \n", tag - 1)] != '>')
                throw SourceError(source, "what moves is told at the beginning of an element");
            pieces.push_back({between.substr(0, between.rfind('>')), {}});
        }
        if (pieces.empty() || end < tag)
            throw SourceError(source, "an animation outside of everything");
        pieces.back().moving.push_back(readTrack(source, drawing.substr(tag, end - tag)));
        from = end;
    }
    pieces.push_back({drawing.substr(from), {}});
    return pieces;
}

std::string drawingAt(const std::vector<Piece>& pieces, double time)
{
    std::string drawing;
    for (const Piece& piece : pieces) {
        drawing += piece.text;
        for (const Track& track : piece.moving)
            drawing += track.at(time);
        if (!piece.moving.empty())
            drawing += '>';
    }
    return drawing;
}

// The paths of all "parts/art/..." in a drawing.
std::vector<std::string> picturesIn(std::string_view drawing)
{
    constexpr std::string_view mark = "href=\"parts/";
    std::vector<std::string> all;
    for (size_t at = 0; (at = drawing.find(mark, at)) != drawing.npos; ++at) {
        const size_t from = at + mark.find("parts");
        all.emplace_back(drawing.substr(from, drawing.find('"', from) - from));
    }
    return all;
}

std::string soundOf(const xml::Element& film)
{
    return "app/assets/" + std::string(film.attribute("data-sound"));
}

// Deleter for FFmpeg's objects.
template <auto free> struct Free {
    template <class T> void operator()(T* thing) const
    {
        if constexpr (std::is_invocable_v<decltype(free), T**>)
            free(&thing);
        else
            free(thing);
    }
};

void check(int result, const char* what)
{
    if (result < 0)
        throw Error(std::string("the film's ") + what + " fails");
}

class FilmFile {
public:
    FilmFile(const std::string& place, int width, int height, const std::string& sound)
        : _width(width)
        , _height(height)
    {
        av_log_set_level(AV_LOG_ERROR);
        AVFormatContext* file = nullptr;
        check(avformat_alloc_output_context2(&file, nullptr, "mp4", place.c_str()), "file");
        _file.reset(file);
        _file->flags |= AVFMT_FLAG_BITEXACT;
        const AVCodec* codec = avcodec_find_encoder_by_name("libx264");
        if (!codec)
            throw Error("there is no encoder for films");
        _encoder.reset(avcodec_alloc_context3(codec));
        _encoder->width = width;
        _encoder->height = height;
        _encoder->time_base = {1, picturesPerSecond};
        _encoder->framerate = {picturesPerSecond, 1};
        _encoder->pix_fmt = AV_PIX_FMT_YUV420P;
        _encoder->colorspace = AVCOL_SPC_SMPTE170M;
        _encoder->color_range = AVCOL_RANGE_MPEG;
        _encoder->thread_count = encoderThreads;
        _encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT;
        av_opt_set(_encoder->priv_data, "crf", "19", 0);
        av_opt_set(_encoder->priv_data, "tune", "animation", 0);
        check(avcodec_open2(_encoder.get(), codec, nullptr), "encoder");
        _pictures = avformat_new_stream(_file.get(), nullptr);
        _pictures->time_base = _encoder->time_base;
        _pictures->avg_frame_rate = _encoder->framerate;
        check(avcodec_parameters_from_context(_pictures->codecpar, _encoder.get()), "encoder");

        AVFormatContext* tune = nullptr;
        check(avformat_open_input(&tune, sound.c_str(), nullptr, nullptr), "sound");
        _tune.reset(tune);
        check(avformat_find_stream_info(tune, nullptr), "sound");
        _sound = avformat_new_stream(_file.get(), nullptr);
        check(avcodec_parameters_copy(_sound->codecpar, tune->streams[0]->codecpar), "sound");
        _sound->codecpar->codec_tag = 0;
        _sound->time_base = tune->streams[0]->time_base;

        check(avio_open(&_file->pb, place.c_str(), AVIO_FLAG_WRITE), "file");
        check(avformat_write_header(_file.get(), nullptr), "file");
        _converter.reset(sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, AV_PIX_FMT_YUV420P,
            SWS_BICUBIC | SWS_ACCURATE_RND, nullptr, nullptr, nullptr));
    }

    void add(const display::Bitmap& picture)
    {
        if (picture.width() != _width || picture.height() != _height)
            throw Error("pictures of a film have one size");
        const std::unique_ptr<AVFrame, Free<av_frame_free>> frame(av_frame_alloc());
        frame->width = _width;
        frame->height = _height;
        frame->format = AV_PIX_FMT_YUV420P;
        frame->pts = _count++;
        check(av_frame_get_buffer(frame.get(), 0), "memory");
        const uint8_t* rows[] = {picture.bytes()};
        const int lengths[] = {_width * 4};
        sws_scale(_converter.get(), rows, lengths, 0, _height, frame->data, frame->linesize);
        encode(frame.get());
    }

    void finish()
    {
        encode(nullptr);
        while (av_read_frame(_tune.get(), _packet.get()) >= 0) {
            const bool isSound = _packet->stream_index == 0; // not the picture of a cover
            if (isSound)
                write(*_sound, _tune->streams[0]->time_base);
            av_packet_unref(_packet.get());
        }
        check(av_write_trailer(_file.get()), "file");
        check(avio_closep(&_file->pb), "file");
    }

private:
    void encode(const AVFrame* frame)
    {
        check(avcodec_send_frame(_encoder.get(), frame), "encoder");
        while (avcodec_receive_packet(_encoder.get(), _packet.get()) == 0)
            write(*_pictures, _encoder->time_base);
    }

    void write(const AVStream& stream, AVRational timeBase)
    {
        av_packet_rescale_ts(_packet.get(), timeBase, stream.time_base);
        _packet->stream_index = stream.index;
        _packet->pos = -1;
        check(av_interleaved_write_frame(_file.get(), _packet.get()), "file");
    }

    const int _width, _height;
    int _count = 0;
    std::unique_ptr<AVFormatContext, Free<avformat_free_context>> _file;
    std::unique_ptr<AVFormatContext, Free<avformat_close_input>> _tune;
    std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> _encoder;
    std::unique_ptr<AVPacket, Free<av_packet_free>> _packet{av_packet_alloc()};
    std::unique_ptr<SwsContext, Free<sws_freeContext>> _converter;
    AVStream *_pictures = nullptr, *_sound = nullptr;
};

display::Bitmap drawPicture(const std::string& place, const std::string& drawing)
{
    writeFile(place, drawing);
    return display::readImage(run({"rsvg-convert", "--unlimited", place}));
}

void makeFilm(Bench& bench, const std::string& source, const std::string& made)
{
    std::string drawing(bench.read(source).text());
    const xml::Element root = xml::read(drawing);
    for (const std::string& picture : picturesIn(drawing))
        drawing.replace(drawing.find(picture), picture.size(), "data:image/png;base64," + hash::base64(bench.read(picture)));
    const std::vector<Piece> pieces = takeApart(source, withSharedArt(bench, drawing));
    const int count = int(std::lround(root.number("data-seconds") * picturesPerSecond));
    if (count < 1)
        throw SourceError(source, "a film without a length");

    const std::string place = bench.scratch("film.mp4");
    FilmFile film(place, int(root.number("width")), int(root.number("height")), bench.at(soundOf(root)).place);
    const int together = int(std::max(std::thread::hardware_concurrency(), 1u));
    for (int first = 0; first < count; first += together) {
        std::vector<std::future<display::Bitmap>> pictures;
        for (int i = first; i < std::min(first + together, count); ++i)
            pictures.push_back(std::async(std::launch::async, drawPicture, bench.scratch(std::to_string(i) + ".svg"),
                drawingAt(pieces, count > 1 ? double(i) / (count - 1) : 0)));
        for (auto& picture : pictures)
            film.add(picture.get());
    }
    film.finish();
    bench.write(made, readFile(place));
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    for (const std::string& source : files.list("film", ".svg")) {
        const Bytes drawing = files.read(source);
        std::vector<std::string> sources = picturesIn(drawing.text());
        sources.insert(sources.end(), {source, "art/palette.svg", soundOf(xml::read(drawing.text()))});
        const std::string made = "app/" + source.substr(source.find('/') + 1, source.rfind('.') - source.find('/')) + "mp4";
        all.push_back({source, std::move(sources), [=](Bench& bench) { makeFilm(bench, source, made); }});
    }
    return all;
}

}

const Step films{"films", __FILE__, tasks};

}
