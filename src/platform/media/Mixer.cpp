#include "base/Error.h"
#include "media/Desk.h"
#include "media/Feeder.h"
#include "time/MainLoop.h"

namespace media {

namespace {

constexpr double longestWhole = 10; // seconds of a clip that is decoded in one piece

struct DecodedClip {
    std::shared_ptr<const Samples> samples; // none: it must be decoded while it plays
    bool isBroken;
};

std::shared_ptr<const Samples> readAll(const Bytes& bytes)
{
    SampleReader reader(bytes);
    auto samples = std::make_shared<Samples>();
    std::vector<int16_t>& stereo = samples->stereo;
    constexpr size_t most = size_t(2 * longestWhole) * samplesPerSecond * 2;
    for (size_t block = samplesPerSecond;;) {
        size_t filled = stereo.size();
        if (filled >= most)
            return nullptr; // it is longer than it said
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

DecodedClip decodeWhole(const Bytes& bytes)
{
    try {
        return {readAll(bytes), false};
    } catch (const DataError&) {
        return {nullptr, true};
    }
}

}

SoundClip::SoundClip(Bytes bytes, size_t most)
    : _bytes(std::move(bytes))
{
    _failed = _bytes.size() > most;
    if (_failed)
        return;
    try {
        _seconds = SampleReader(_bytes).seconds();
        _isLong = _seconds > longestWhole;
    } catch (const DataError&) {
        _failed = true;
    }
}

Ref<SoundClip> SoundClip::open(Bytes bytes, size_t most)
{
    return make<SoundClip>(std::move(bytes), most);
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
    if (!clip->_samples && !clip->_isLong)
        decode(*clip);
    begin(*voice);
    return voice;
}

// A short clip at its first play. Voices that wait for it begin in deliverEnds().
void Mixer::decode(SoundClip& clip)
{
    if (clip._isDecoding)
        return;
    auto finish = [kept = Ref(&clip)](const DecodedClip& decoded) {
        kept->_isDecoding = false;
        kept->_samples = decoded.samples;
        kept->_failed = decoded.isBroken;
        kept->_isLong = !decoded.samples;
        if (decoded.samples)
            kept->_seconds = double(decoded.samples->count()) / samplesPerSecond;
    };
    if (_isStepped)
        return finish(decodeWhole(clip._bytes));
    clip._isDecoding = true;
    _loop.work([bytes = clip._bytes] { return decodeWhole(bytes); }, _scope.bind(finish));
}

// Gives a voice to the device's thread as soon as there is something to hear.
void Mixer::begin(Voice& voice)
{
    const SoundClip& clip = *voice._clip;
    Track& track = *voice._track;
    if (clip._isDecoding || clip._failed)
        return;
    if (clip._samples) {
        track.samples = clip._samples;
        track.at = int64_t(std::min(track.start * samplesPerSecond, double(clip._samples->count())));
    } else if (!track.stream) {
        track.stream = std::make_shared<SampleStream>(clip._bytes, track.start, track.passes);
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
