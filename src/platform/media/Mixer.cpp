#include "base/Error.h"
#include "media/Desk.h"
#include "media/Feeder.h"
#include "time/MainLoop.h"

namespace media {

namespace {

constexpr double longestWhole = 10; // seconds; longer clips are decoded while they play

using Takes = std::vector<std::shared_ptr<const Samples>>;

struct DecodedClip {
    Takes takes; // empty: the clip must be decoded while it plays
    bool isBroken;
};

std::shared_ptr<const Samples> readAll(const MediaFile& file)
{
    SampleReader reader(file);
    auto samples = std::make_shared<Samples>();
    std::vector<int16_t>& stereo = samples->stereo;
    constexpr size_t most = size_t(2 * longestWhole) * samplesPerSecond * 2;
    for (size_t block = samplesPerSecond;;) {
        size_t filled = stereo.size();
        if (filled >= most)
            return nullptr; // it is longer than the file says
        stereo.resize(filled + block);
        size_t count = reader.read(std::span(stereo).subspan(filled));
        stereo.resize(filled + count);
        if (count < block)
            break;
    }
    reader.finish();
    std::array<int16_t, 4096> last;
    stereo.insert(stereo.end(), last.begin(), last.begin() + ptrdiff_t(reader.read(last)));
    stereo.shrink_to_fit();
    if (stereo.empty())
        throw DataError("a sound without content");
    return samples;
}

std::shared_ptr<const Samples> atSpeed(double speed, const Samples& samples)
{
    auto result = std::make_shared<Samples>();
    const auto count = size_t(double(samples.count() - 1) / speed);
    result->stereo.reserve(count * 2);
    for (size_t i = 0; i < count; ++i) {
        const double place = double(i) * speed;
        const size_t before = size_t(place) * 2;
        for (const size_t side : {0, 1}) {
            const double from = samples.stereo[before + side], to = samples.stereo[before + 2 + side];
            result->stereo.push_back(int16_t(from + (to - from) * (place - std::floor(place))));
        }
    }
    return result;
}

// The same click again and again would sound like a machine gun, so short sounds also get a slower and a faster version.
Takes takesOf(std::shared_ptr<const Samples> samples)
{
    constexpr double longest = 2, difference = 0.02; // seconds; share of the speed
    Takes takes{samples};
    if (samples && samples->count() > 1 && double(samples->count()) < longest * samplesPerSecond) {
        takes.push_back(atSpeed(1 - difference, *samples));
        takes.push_back(atSpeed(1 + difference, *samples));
    }
    return samples ? takes : Takes();
}

DecodedClip decodeWhole(const MediaFile& file)
{
    try {
        return {takesOf(readAll(file)), false};
    } catch (const DataError&) {
        return {{}, true};
    }
}

}

SoundClip::SoundClip(MediaFile file, size_t most)
    : _file(std::move(file))
{
    _failed = _file.size() > most;
    if (_failed)
        return;
    try {
        const SampleReader reader(_file);
        _seconds = reader.seconds();
        _isLong = _seconds > longestWhole || most > largestFile; // a video's sound plays only once, so it isn't kept decoded
        _failed = reader.missing() > 0;
    } catch (const DataError&) {
        _failed = true;
    }
}

Ref<SoundClip> SoundClip::open(MediaFile file, size_t most)
{
    return make<SoundClip>(std::move(file), most);
}

Voice::Voice(Ref<SoundClip> clip, std::shared_ptr<Track> track)
    : _clip(std::move(clip))
    , _track(std::move(track))
{
}

void Voice::setGain(double gain)
{
    _track->gain = std::isfinite(gain) ? float(std::max(0., gain)) : 0;
}

double Voice::position() const
{
    if (_track->stream)
        return _track->stream->position() * 1000;
    return double(_track->at) * 1000 / samplesPerSecond;
}

void Voice::stop()
{
    _track->isStopped = true;
    _isPlaying = false;
    onEnd = nullptr;
}

Mixer::Mixer(MainLoop& loop)
    : _loop(loop)
    , _desk(std::make_unique<Desk>())
{
}

Mixer::~Mixer() = default;

double Mixer::masterVolume() const
{
    return _desk->volume;
}

void Mixer::setMasterVolume(double volume)
{
    _desk->volume = std::isfinite(volume) ? float(std::max(0., volume)) : 0;
}

Ref<Voice> Mixer::play(Ref<SoundClip> clip, double startMilliseconds, int loops, double gain)
{
    if (!clip || !clip->canPlay())
        return nullptr;
    auto track = std::make_shared<Track>();
    track->start = startMilliseconds > 0 && std::isfinite(startMilliseconds) ? startMilliseconds / 1000 : 0;
    track->passes = int64_t(std::max(loops, 0)) + 1;
    if (loops == std::numeric_limits<int>::max())
        track->passes = std::numeric_limits<int64_t>::max();
    auto voice = make<Voice>(clip, track);
    voice->setGain(gain);
    _voices.push_back(voice);
    if (clip->_takes.empty() && !clip->_isLong)
        decode(*clip);
    begin(*voice);
    return voice;
}

void Mixer::goOnWith(const Ref<SoundClip>& again, const SoundClip& brokenOff)
{
    for (const auto& voice : _voices) {
        if (voice->_clip != &brokenOff || !voice->_track->stream || !again->canPlay())
            continue;
        voice->_clip = again;
        voice->_track->stream->goOnWith(again->_file);
    }
}

// Decodes a short clip at its first play. Voices that wait for it begin in deliverEnds().
void Mixer::decode(SoundClip& clip)
{
    if (clip._isDecoding)
        return;
    auto finish = [kept = Ref(&clip)](const DecodedClip& decoded) {
        kept->_isDecoding = false;
        kept->_takes = decoded.takes;
        kept->_failed = decoded.isBroken;
        kept->_isLong = decoded.takes.empty();
        if (!decoded.takes.empty())
            kept->_seconds = double(decoded.takes.front()->count()) / samplesPerSecond;
    };
    if (_isStepped)
        return finish(decodeWhole(clip._file));
    clip._isDecoding = true;
    _loop.work([file = clip._file] { return decodeWhole(file); }, _scope.bind(finish));
}

// Hands a voice over to the device's thread as soon as there is something to hear.
void Mixer::begin(Voice& voice)
{
    SoundClip& clip = *voice._clip;
    Track& track = *voice._track;
    if (clip._isDecoding || clip._failed)
        return;
    if (!clip._takes.empty()) {
        track.samples = clip._takes[track.passes > 1 ? 0 : clip._plays++ % clip._takes.size()];
        track.at = int64_t(std::min(track.start * samplesPerSecond, double(track.samples->count())));
    } else if (!track.stream) {
        track.stream = std::make_shared<SampleStream>(clip._file, track.start, track.passes);
        feed(track);
    }
    voice._isHandedOver = _desk->begun.push(&track);
}

void Mixer::feed(const Track& track)
{
    if (_isStepped || !track.stream)
        return;
    if (!_feeder)
        _feeder = std::make_unique<Feeder>();
    _feeder->add(track.stream);
}

void Mixer::setStepped(bool isStepped)
{
    _isStepped = _desk->isStepped = isStepped;
    _feeder = nullptr;
    for (const auto& voice : _voices)
        feed(*voice->_track);
}

void Mixer::deliverEnds()
{
    std::vector<std::pair<Ref<Voice>, VoiceEnd>> ended;
    for (Track* track; _desk->ended.pop(track);) {
        auto voice = std::ranges::find_if(_voices, [&](const auto& voice) { return voice->_track.get() == track; });
        ended.emplace_back(*voice, track->end);
        _voices.erase(voice);
    }
    std::erase_if(_voices, [&](const auto& voice) {
        if (!voice->_isHandedOver && voice->_isPlaying && !voice->_clip->_failed)
            begin(*voice);
        bool isGone = !voice->_isHandedOver && (!voice->_isPlaying || voice->_clip->_failed);
        if (isGone)
            ended.emplace_back(voice, VoiceEnd::Failed);
        return isGone;
    });
    for (auto& [voice, end] : ended) {
        if (!std::exchange(voice->_isPlaying, false))
            continue; // stopped
        try {
            voice->onEnd(end);
        } catch (...) {
            report(std::current_exception(), "the end of a sound");
        }
    }
}

void Mixer::mix(std::span<float> stereo)
{
    _desk->mix(stereo);
}

}
