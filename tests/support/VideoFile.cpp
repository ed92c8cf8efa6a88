#include "support/VideoFile.h"
#include "support/SoundFile.h"
#include <gtest/gtest.h>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

Bytes VideoFile::write(int pictures, const std::function<void(display::Bitmap&, int)>& draw) const
{
    av_log_set_level(AV_LOG_ERROR);
    AVFormatContext* file = nullptr;
    avformat_alloc_output_context2(&file, nullptr, format, nullptr);
    avio_open_dyn_buf(&file->pb);
    AVPacket* packet = av_packet_alloc();
    auto open = [&](const char* name, auto set) {
        const AVCodec* encoder = avcodec_find_encoder_by_name(name);
        EXPECT_TRUE(encoder) << name;
        AVCodecContext* context = avcodec_alloc_context3(encoder);
        set(*context);
        if (file->oformat->flags & AVFMT_GLOBALHEADER)
            context->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        EXPECT_EQ(avcodec_open2(context, encoder, nullptr), 0) << name;
        AVStream* stream = avformat_new_stream(file, nullptr);
        stream->time_base = context->time_base;
        avcodec_parameters_from_context(stream->codecpar, context);
        return context;
    };
    auto send = [&](AVCodecContext* context, int stream, AVFrame* frame) {
        avcodec_send_frame(context, frame);
        while (avcodec_receive_packet(context, packet) == 0) {
            av_packet_rescale_ts(packet, context->time_base, file->streams[stream]->time_base);
            packet->stream_index = stream;
            av_interleaved_write_frame(file, packet);
        }
    };

    AVCodecContext* video = open(codec, [&](AVCodecContext& context) {
        context.width = width;
        context.height = height;
        context.time_base = {1, rate};
        context.framerate = {rate, 1};
        context.pix_fmt = AV_PIX_FMT_YUV420P;
        context.bit_rate = 2'000'000;
    });
    file->streams[0]->avg_frame_rate = {rate, 1};
    AVCodecContext* sound = soundSeconds <= 0 ? nullptr : open("aac", [](AVCodecContext& context) {
        context.sample_rate = 48000;
        context.time_base = {1, 48000};
        context.sample_fmt = AV_SAMPLE_FMT_FLTP;
        av_channel_layout_default(&context.ch_layout, 1);
    });
    if (beginsWithIndex)
        av_opt_set_int(file->priv_data, "moov_size", 64 << 10, 0);
    EXPECT_GE(avformat_write_header(file, nullptr), 0);

    SwsContext* converter = sws_getContext(
        width, height, AV_PIX_FMT_RGBA, width, height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr);
    const auto wave = tone(440);
    int heard = 0; // samples
    auto sendSound = [&](double until) { // sound and pictures must alternate in the file
        for (; sound && heard < int(std::min(until, soundSeconds) * 48000); heard += sound->frame_size) {
            AVFrame* frame = av_frame_alloc();
            frame->nb_samples = sound->frame_size;
            frame->format = sound->sample_fmt;
            frame->sample_rate = sound->sample_rate;
            frame->pts = heard;
            av_channel_layout_copy(&frame->ch_layout, &sound->ch_layout);
            av_frame_get_buffer(frame, 0);
            for (int i = 0; i < frame->nb_samples; ++i)
                reinterpret_cast<float*>(frame->data[0])[i] = float(wave((heard + i) / 48000.));
            send(sound, 1, frame);
            av_frame_free(&frame);
        }
    };
    for (int i = 0; i < pictures; ++i) {
        sendSound(double(i) / rate);
        display::Bitmap bitmap(width, height);
        draw(bitmap, i);
        AVFrame* frame = av_frame_alloc();
        frame->width = width;
        frame->height = height;
        frame->format = AV_PIX_FMT_YUV420P;
        frame->pts = i;
        av_frame_get_buffer(frame, 0);
        const uint8_t* rows[] = {bitmap.bytes()};
        const int lengths[] = {width * 4};
        sws_scale(converter, rows, lengths, 0, height, frame->data, frame->linesize);
        send(video, 0, frame);
        av_frame_free(&frame);
    }
    send(video, 0, nullptr);
    sws_freeContext(converter);

    sendSound(soundSeconds);
    if (sound)
        send(sound, 1, nullptr);

    av_packet_free(&packet);
    avcodec_free_context(&video);
    avcodec_free_context(&sound);
    return finishMediaFile(file);
}
