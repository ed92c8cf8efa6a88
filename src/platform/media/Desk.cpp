#include "media/Desk.h"

namespace media {

namespace {

constexpr int mostHeard = 64;
constexpr float changeSamples = 0.010f * samplesPerSecond;
constexpr float stopSamples = 0.005f * samplesPerSecond;

float gainOf(const Track& track)
{
    return track.isStopped ? 0 : track.gain.load();
}

// Works in blocks of a fixed size, which the compiler turns into vector instructions.
void add(float* output, const int16_t* input, size_t count, float factor)
{
    constexpr size_t block = 16;
    size_t i = 0;
    for (; i + block <= count; i += block) {
        for (size_t k = 0; k < block; ++k)
            output[i + k] += float(input[i + k]) * factor;
    }
    for (; i < count; ++i)
        output[i] += float(input[i]) * factor;
}

// Compresses samples that are too loud for the device instead of cutting them off.
void soften(std::span<float> stereo)
{
    constexpr float knee = 0.8f, room = 1 - knee;
    for (float& sample : stereo) {
        const float over = std::abs(sample) - knee;
        if (over > 0)
            sample = std::copysign(1 - room * room / (room + over), sample);
    }
}

}

void Desk::mix(std::span<float> stereo)
{
    std::fill(stereo.begin(), stereo.end(), 0.f);
    takeNew();
    Limit limit = findLimit();
    for (Track* track = _tracks; track; track = track->next) {
        if (track->isOver)
            continue;
        float gain = gainOf(*track);
        bool isHeard = gain > limit.gain || (gain == limit.gain && limit.places-- > 0);
        play(*track, stereo, isHeard ? gain : 0);
    }
    giveBackEnded();

    _level.aim(volume, changeSamples);
    for (size_t i = 0; i < stereo.size() && !(_level.isSteady() && _level.now() == 1); i += 2) {
        float factor = _level.next();
        stereo[i] *= factor;
        stereo[i + 1] *= factor;
    }
    soften(stereo);
}

void Desk::takeNew()
{
    for (Track* track; begun.pop(track);) {
        *_last = track;
        _last = &track->next;
    }
}

Desk::Limit Desk::findLimit() const
{
    std::array<float, mostHeard> loudest; // a heap with the quietest of them on top
    size_t count = 0;
    for (const Track* track = _tracks; track; track = track->next) {
        float gain = gainOf(*track);
        if (count < loudest.size()) {
            loudest[count++] = gain;
            std::push_heap(loudest.begin(), loudest.begin() + ptrdiff_t(count), std::greater());
        } else if (gain > loudest[0]) {
            std::pop_heap(loudest.begin(), loudest.end(), std::greater());
            loudest.back() = gain;
            std::push_heap(loudest.begin(), loudest.end(), std::greater());
        }
    }
    if (count < loudest.size())
        return {};
    return {loudest[0], int(std::count(loudest.begin(), loudest.end(), loudest[0]))};
}

void Desk::play(Track& track, std::span<float> stereo, float goal)
{
    track.level.aim(goal, track.isStopped ? stopSamples : changeSamples);
    // A sound from its beginning has its full volume at once. From its middle that would click, so it fades in.
    if (!std::exchange(track.hasBegun, true) && track.start == 0)
        track.level.jump();

    for (;;) {
        if (track.isStopped && track.level.now() == 0) {
            track.isOver = true;
            return;
        }
        std::span<const int16_t> input = ready(track);
        if (input.empty() || stereo.empty())
            return; // it is over, or wasn't decoded in time
        bool isSteady = track.level.isSteady();
        size_t count = isSteady ? std::min(input.size(), stereo.size()) / 2 : 1;
        float level = track.level.next();
        if (level > 0)
            add(stereo.data(), input.data(), count * 2, level / 32768);
        stereo = stereo.subspan(count * 2);
        take(track, count);
    }
}

std::span<const int16_t> Desk::ready(Track& track) const
{
    if (SampleStream* stream = track.stream.get()) {
        if (isStepped && stream->ready().empty())
            stream->fill();
        if (stream->isOver()) {
            track.isOver = true;
            track.end = stream->hasFailed() ? VoiceEnd::Failed : VoiceEnd::Finished;
            return {};
        }
        return stream->ready();
    }
    if (track.at >= track.samples->count()) {
        track.isOver = --track.passes <= 0 || track.samples->count() == 0;
        if (track.isOver)
            return {};
        track.at = 0;
    }
    return std::span(track.samples->stereo).subspan(size_t(track.at) * 2);
}

void Desk::take(Track& track, size_t samples) const
{
    if (track.stream)
        track.stream->take(samples);
    else
        track.at += int64_t(samples);
}

// Returns ended tracks to the game's thread, which frees them. If the ring is full, the rest is returned later.
void Desk::giveBackEnded()
{
    for (Track** place = &_tracks; *place;) {
        Track* track = *place;
        Track* next = track->next;
        if (track->isOver && ended.push(track))
            *place = next;
        else
            place = &track->next;
        if (!next)
            _last = place;
    }
    if (!_tracks)
        _last = &_tracks;
}

}
