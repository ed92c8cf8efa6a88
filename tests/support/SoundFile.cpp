#include "support/SoundFile.h"
#include <gtest/gtest.h>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
}

std::function<double(double)> tone(double frequency, double loudness)
{
    return [=](double time) { return loudness * std::sin(2 * M_PI * frequency * time); };
}

static AVSampleFormat firstSampleFormat(const AVCodec& encoder)
{
#if LIBAVCODEC_VERSION_INT < AV_VERSION_INT(61, 13, 100)
    return encoder.sample_fmts[0];
#else
    const void* formats = nullptr;
    avcodec_get_supported_config(nullptr, &encoder, AV_CODEC_CONFIG_SAMPLE_FORMAT, 0, &formats, nullptr);
    return *static_cast<const AVSampleFormat*>(formats);
#endif
}

Bytes SoundFile::write(double seconds, const std::function<double(double)>& wave) const
{
    AVFormatContext* file = nullptr;
    avformat_alloc_output_context2(&file, nullptr, format, nullptr);
    avio_open_dyn_buf(&file->pb);
    const AVCodec* encoder = avcodec_find_encoder_by_name(codec);
    EXPECT_TRUE(encoder) << codec;
    AVCodecContext* context = avcodec_alloc_context3(encoder);
    context->sample_rate = rate;
    context->sample_fmt = firstSampleFormat(*encoder);
    context->bit_rate = 192000;
    context->strict_std_compliance = FF_COMPLIANCE_EXPERIMENTAL;
    av_channel_layout_default(&context->ch_layout, channels);
    if (file->oformat->flags & AVFMT_GLOBALHEADER)
        context->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    EXPECT_EQ(avcodec_open2(context, encoder, nullptr), 0) << codec;
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = {1, rate};
    avcodec_parameters_from_context(stream->codecpar, context);
    EXPECT_GE(avformat_write_header(file, nullptr), 0);

    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(
        &converter, &context->ch_layout, context->sample_fmt, rate, &context->ch_layout, AV_SAMPLE_FMT_DBL, rate, 0, nullptr);
    swr_init(converter);
    AVPacket* packet = av_packet_alloc();
    auto send = [&](AVFrame* frame) {
        avcodec_send_frame(context, frame);
        while (avcodec_receive_packet(context, packet) == 0) {
            av_packet_rescale_ts(packet, context->time_base, stream->time_base);
            packet->stream_index = 0;
            av_interleaved_write_frame(file, packet);
        }
    };
    const int total = int(std::lround(seconds * rate)), block = context->frame_size ? context->frame_size : 1024;
    for (int at = 0; at < total; at += block) {
        int count = std::min(block, total - at);
        std::vector<double> samples;
        for (int i = 0; i < count * channels; ++i)
            samples.push_back(wave(double(at + i / channels) / rate));
        AVFrame* frame = av_frame_alloc();
        frame->nb_samples = count;
        frame->format = context->sample_fmt;
        frame->sample_rate = rate;
        frame->pts = at;
        av_channel_layout_copy(&frame->ch_layout, &context->ch_layout);
        av_frame_get_buffer(frame, 0);
        auto* input = reinterpret_cast<const uint8_t*>(samples.data());
        swr_convert(converter, frame->extended_data, count, &input, count);
        send(frame);
        av_frame_free(&frame);
    }
    send(nullptr);
    av_packet_free(&packet);
    swr_free(&converter);
    avcodec_free_context(&context);
    return finishMediaFile(file);
}

Bytes finishMediaFile(AVFormatContext* file)
{
    av_write_trailer(file);
    uint8_t* written = nullptr;
    int size = avio_close_dyn_buf(file->pb, &written);
    Bytes bytes(std::vector<uint8_t>(written, written + size));
    av_free(written);
    avformat_free_context(file);
    return bytes;
}
