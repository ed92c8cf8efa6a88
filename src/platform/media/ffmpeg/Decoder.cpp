#include "media/ffmpeg/Decoder.h"
#include "base/Error.h"
#include "base/Numbers.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
}

namespace media {

namespace {

constexpr int bufferSize = 32 * 1024;
constexpr int mostBrokenPieces = 1000; // in a row

int refuse(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**)
{
    return AVERROR(EACCES);
}

}

void Freer::operator()(AVFormatContext* file) const
{
    avformat_close_input(&file);
}
void Freer::operator()(AVCodecContext* codec) const
{
    avcodec_free_context(&codec);
}
void Freer::operator()(AVFrame* frame) const
{
    av_frame_free(&frame);
}
void Freer::operator()(AVPacket* packet) const
{
    av_packet_free(&packet);
}

// The file in memory, as the library reads it. Without seeking, MP3 files would keep the silence around their content.
struct Decoder::Source {
    explicit Source(MediaFile content)
        : file(std::move(content))
        , io(avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this, &read, nullptr, &seek))
    {
    }
    ~Source()
    {
        av_freep(&io->buffer);
        avio_context_free(&io);
    }
    Source(const Source&) = delete;

    static int read(void* self, uint8_t* buffer, int size)
    {
        auto& source = *static_cast<Source*>(self);
        const bool isComing = source.file.isComing(); // ask this first, because more may arrive in between
        const int64_t come = int64_t(source.file.come());
        const bool isDry = isComing && source.at >= come && source.at < source.size();
        int count = int(std::min<int64_t>(size, (isDry ? source.size() : come) - source.at));
        if (count <= 0)
            return AVERROR_EOF;
        constexpr int lastTag = 256; // bytes at the end, at which the library looks first; they may be missing
        if (isDry && source.at < source.size() - lastTag && source.missing == 0)
            source.missing = size_t(source.at + count);
        if (isDry)
            std::memset(buffer, 0, size_t(count));
        else
            std::memcpy(buffer, source.file.data() + source.at, size_t(count));
        source.at += count;
        return count;
    }
    static int64_t seek(void* self, int64_t offset, int from)
    {
        auto& source = *static_cast<Source*>(self);
        from &= ~AVSEEK_FORCE;
        if (from == AVSEEK_SIZE)
            return source.size();
        int64_t base = from == SEEK_CUR ? source.at : from == SEEK_END ? source.size() : 0;
        if (offset < -base || offset > source.size() - base)
            return AVERROR(EINVAL);
        return source.at = base + offset;
    }
    int64_t size() const { return int64_t(file.size()); }

    const MediaFile file;
    int64_t at = 0;
    size_t missing = 0;
    AVIOContext* io;
};

Decoder::Decoder(MediaFile given, Kind kind)
    : _source(std::make_unique<Source>(std::move(given)))
    , _packet(av_packet_alloc())
    , _frame(av_frame_alloc())
{
    auto need = [](bool isThere, const char* what) {
        if (!isThere)
            throw DataError(what);
    };
    av_log_set_level(AV_LOG_QUIET); // no output: how a sound or video ends tells that its file is broken
    AVFormatContext* file = avformat_alloc_context();
    file->pb = _source->io;
    file->io_open = refuse;
    av_opt_set(file, "format_whitelist", "mp3,mov,matroska,ogg,flac,wav", 0);
    need(avformat_open_input(&file, nullptr, nullptr, nullptr) == 0, "neither a sound nor a video"); // frees `file` if it fails
    _file.reset(file);
    need(avformat_find_stream_info(file, nullptr) >= 0, "a sound or video without streams");
    const AVCodec* codec = nullptr;
    int found = av_find_best_stream(file, kind == Sound ? AVMEDIA_TYPE_AUDIO : AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
    need(found >= 0 && codec, kind == Sound ? "no sound that can be played" : "no pictures that can be shown");
    _stream = file->streams[found];
    for (unsigned i = 0; i < file->nb_streams; ++i)
        file->streams[i]->discard = int(i) == found ? AVDISCARD_DEFAULT : AVDISCARD_ALL;
    _codec.reset(avcodec_alloc_context3(codec));
    need(avcodec_parameters_to_context(_codec.get(), _stream->codecpar) >= 0, "a codec with impossible settings");
    _codec->pkt_timebase = _stream->time_base;
    _codec->thread_count = 1;
    need(avcodec_open2(_codec.get(), codec, nullptr) == 0, "a codec that cannot be opened");
}

Decoder::~Decoder() = default;

size_t Decoder::place() const
{
    return size_t(_source->at);
}

size_t Decoder::missing() const
{
    return _source->missing;
}

double Decoder::seconds() const
{
    if (_stream->duration > 0)
        return double(_stream->duration) * av_q2d(_stream->time_base);
    return _file->duration > 0 ? double(_file->duration) / AV_TIME_BASE : 0;
}

const AVFrame* Decoder::next()
{
    for (int broken = 0; broken < mostBrokenPieces;) {
        int received = avcodec_receive_frame(_codec.get(), _frame.get());
        if (received == 0)
            return _frame.get();
        if (received == AVERROR_EOF || _isDrained)
            return nullptr;
        if (received != AVERROR(EAGAIN)) {
            ++broken;
            continue;
        }
        if (av_read_frame(_file.get(), _packet.get()) < 0) {
            _isDrained = true;
            avcodec_send_packet(_codec.get(), nullptr);
            continue;
        }
        if (_packet->stream_index == _stream->index && avcodec_send_packet(_codec.get(), _packet.get()) < 0)
            ++broken;
        av_packet_unref(_packet.get());
    }
    return nullptr;
}

double Decoder::timeOf(const AVFrame& frame) const
{
    int64_t time = frame.best_effort_timestamp;
    if (time == AV_NOPTS_VALUE)
        return unset;
    if (_stream->start_time != AV_NOPTS_VALUE)
        time -= _stream->start_time;
    return double(time) * av_q2d(_stream->time_base);
}

void Decoder::seek(double seconds)
{
    int64_t time = int64_t(seconds / av_q2d(_stream->time_base));
    if (_stream->start_time != AV_NOPTS_VALUE)
        time += _stream->start_time;
    av_seek_frame(_file.get(), _stream->index, time, AVSEEK_FLAG_BACKWARD);
    avcodec_flush_buffers(_codec.get());
    _isDrained = false;
}

}
