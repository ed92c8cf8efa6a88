#include "media/ffmpeg/SampleReader.h"
#include "base/Error.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libswresample/swresample.h>
}

namespace media {

namespace {

constexpr int64_t mostSamples = int64_t(20 * 60) * samplesPerSecond;
constexpr int mostChannels = 8;
constexpr double runUp = 0.2; // seconds that a codec needs after a seek until it sounds right

std::unique_ptr<Decoder> open(const MediaFile& file)
{
    auto decoder = std::make_unique<Decoder>(file, Decoder::Sound);
    if (decoder->codec().ch_layout.nb_channels > mostChannels)
        throw DataError("a sound with too many channels");
    if (decoder->seconds() * samplesPerSecond > double(mostSamples))
        throw DataError("a sound that is too long");
    return decoder;
}

}

SampleReader::SampleReader(MediaFile file)
    : _file(std::move(file))
    , _decoder(open(_file))
{
}

SampleReader::~SampleReader()
{
    swr_free(&_converter);
}

void SampleReader::seek(double seconds)
{
    if (seconds > runUp)
        _decoder->seek(seconds - runUp);
    _skipUntil = seconds;
}

void SampleReader::repeat()
{
    _decoder = open(_file); // opened again: after seeking back, some formats lose the information about their first samples
    _passed = 0;
}

size_t SampleReader::read(std::span<int16_t> block)
{
    size_t filled = 0;
    while (filled < block.size()) {
        if (_taken == _ready.size()) {
            _ready.clear();
            _taken = 0;
            const AVFrame* frame = _passed < mostSamples ? _decoder->next() : nullptr;
            if (!frame)
                break;
            convert(*frame);
            continue;
        }
        size_t count = std::min(block.size() - filled, _ready.size() - _taken);
        std::copy_n(_ready.begin() + ptrdiff_t(_taken), count, block.begin() + ptrdiff_t(filled));
        _taken += count;
        filled += count;
    }
    return filled;
}

void SampleReader::convert(const AVFrame& frame)
{
    int channels = frame.ch_layout.nb_channels;
    if (channels < 1 || channels > mostChannels || frame.sample_rate < 1)
        return;
    int first = 0; // after seeking, the samples before the position are skipped
    if (_skipUntil > 0) {
        double start = _decoder->timeOf(frame);
        double missing = std::isnan(start) ? 0 : (_skipUntil - start) * frame.sample_rate;
        if (missing >= frame.nb_samples)
            return;
        first = std::max(0, int(missing));
        _skipUntil = 0;
    }
    std::array<int, 3> format{frame.format, frame.sample_rate, channels};
    if (format != _format) {
        finish();
        swr_free(&_converter);
        _format = format;
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, given = frame.ch_layout;
        if (given.order == AV_CHANNEL_ORDER_UNSPEC)
            av_channel_layout_default(&given, channels);
        int made = swr_alloc_set_opts2(&_converter, &stereo, AV_SAMPLE_FMT_S16, samplesPerSecond, &given,
            AVSampleFormat(frame.format), frame.sample_rate, 0, nullptr);
        constexpr double both[] = {1, 1}; // mono is as loud as each side of stereo
        if (made < 0 || (channels == 1 && swr_set_matrix(_converter, both, 1) < 0) || swr_init(_converter) < 0)
            throw DataError("a sound that cannot be converted");
    }
    int planes = av_sample_fmt_is_planar(AVSampleFormat(frame.format)) ? channels : 1;
    int offset = first * av_get_bytes_per_sample(AVSampleFormat(frame.format)) * (planes == 1 ? channels : 1);
    const uint8_t* input[mostChannels] = {};
    for (int i = 0; i < planes; ++i)
        input[i] = frame.extended_data[i] + offset;
    append(input, frame.nb_samples - first);
}

void SampleReader::finish()
{
    if (_converter)
        append(nullptr, 0);
}

void SampleReader::append(const uint8_t** input, int count)
{
    int room = swr_get_out_samples(_converter, count);
    if (room <= 0)
        return;
    size_t before = _ready.size();
    _ready.resize(before + size_t(room) * 2);
    auto* output = reinterpret_cast<uint8_t*>(_ready.data() + before);
    int made = std::max(0, swr_convert(_converter, &output, room, input, count));
    _ready.resize(before + size_t(made) * 2);
    _passed += made;
}

}
