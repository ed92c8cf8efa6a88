#include "media/AudioOutput.h"
#include "media/sdl/SdlAudioDevice.h"
#include "support/SoundFile.h"
#include "support/TestKernel.h"
#include <SDL2/SDL.h>

using namespace media;

namespace {

class Sounds : public testing::Test {
protected:
    void SetUp() override { device.open(mixer); }
    void TearDown() override { scope.close(); }

    // Advances the silent device by a frame.
    void frame(double seconds = 1. / 60)
    {
        device.advance(seconds);
        mixer.deliverEnds();
        now += seconds;
    }
    std::vector<float> hear(double seconds)
    {
        std::vector<float> stereo(size_t(std::lround(seconds * samplesPerSecond)) * 2);
        mixer.mix(stereo);
        return stereo;
    }
    auto noteEnd()
    {
        return scope.bind([this](VoiceEnd end) {
            ended = now;
            failed = end == VoiceEnd::Failed;
        });
    }

    TestKernel kernel;
    Mixer mixer{kernel.loop};
    SilentAudioDevice device;
    Scope scope;
    double now = 1. / 60, ended = 0; // `now` includes the frame that is being processed
    bool failed = false;
};

double loudest(std::span<const float> stereo)
{
    double most = 0;
    for (float sample : stereo)
        most = std::max(most, double(std::abs(sample)));
    return most;
}

// The largest difference between neighbouring samples of a channel. A click has a large one.
double steepest(std::span<const float> stereo)
{
    double most = 0;
    for (size_t i = 2; i < stereo.size(); i += 2)
        most = std::max(most, double(std::abs(stereo[i] - stereo[i - 2])));
    return most;
}

}

TEST_F(Sounds, ASoundEndsOnTime)
{
    auto clip = SoundClip::open(SoundFile().write(0.8, tone(440)));
    EXPECT_TRUE(clip->canPlay());
    EXPECT_NEAR(clip->seconds(), 0.8, 1e-3);
    auto voice = mixer.play(clip);
    voice->onEnd = noteEnd();
    for (int i = 0; i < 30; ++i)
        frame();
    EXPECT_TRUE(voice->isPlaying());
    EXPECT_NEAR(voice->position(), 500, 1);
    for (int i = 0; i < 60; ++i)
        frame();
    EXPECT_FALSE(voice->isPlaying());
    EXPECT_NEAR(ended, 0.8, 1e-9);
    EXPECT_FALSE(failed);
}

TEST_F(Sounds, EveryFormatIsHeard)
{
    const SoundFile files[] = {
        {"wav", "pcm_s16le", 22050, 1},
        {"mp3", "libmp3lame", 44100},
        {"mp3", "libmp3lame", 48000, 1},
        {"ipod", "aac", 44100},
        {"ogg", "libvorbis", 44100},
        {"ogg", "libopus", 48000},
        {"flac", "flac", 44100},
    };
    for (const SoundFile& file : files) {
        SCOPED_TRACE(file.codec);
        for (double seconds : {0.5, 11.}) {
            Bytes bytes = file.write(seconds, tone(400));
            auto clip = SoundClip::open(bytes);
            ASSERT_TRUE(clip->canPlay());
            EXPECT_NEAR(clip->seconds(), seconds, 0.06);
            now = ended = 0;
            auto voice = mixer.play(clip);
            voice->onEnd = noteEnd();
            hear(0.2);
            std::vector<float> heard = hear(0.1);
            EXPECT_NEAR(loudest(heard), 0.5, 0.03);
            int waves = 0;
            for (size_t i = 2; i < heard.size(); i += 2)
                waves += heard[i - 2] < 0 && heard[i] >= 0;
            EXPECT_NEAR(waves, 40, 1);
            while (voice->isPlaying() && now < 20)
                frame(0.05);
            EXPECT_NEAR(ended + 0.3, seconds, 0.1);

            // A truncated or damaged file also ends.
            std::vector<uint8_t> broken(bytes.begin(), bytes.begin() + ptrdiff_t(bytes.size() * 2 / 3));
            for (size_t i = broken.size() / 3; i < broken.size(); i += 7)
                broken[i] ^= uint8_t(i);
            voice = mixer.play(SoundClip::open(Bytes(broken)));
            for (now = 0; voice && voice->isPlaying() && now < 20;)
                frame(0.05);
            EXPECT_LT(now, 20);
        }
    }
    for (const char* text : {"", "no sound", "#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n"})
        EXPECT_TRUE(SoundClip::open(Bytes(std::string(text)))->failed());
    EXPECT_FALSE(mixer.play(SoundClip::open(Bytes())));
}

// With a slow download, the music pauses for missing parts and skips nothing.
TEST_F(Sounds, MusicPlaysAsFarAsItHasCome)
{
    const Bytes file = SoundFile{"mp3", "libmp3lame", 44100}.write(30, tone(200));
    const auto inflow = std::make_shared<Inflow>(file.size());
    auto come = [&](double part) {
        const size_t from = inflow->come();
        inflow->add(std::span(file.data() + from, size_t(double(file.size()) * part) - from));
    };
    come(0.5);
    auto clip = SoundClip::open(MediaFile(inflow));
    ASSERT_TRUE(clip->canPlay() && clip->isLong());
    EXPECT_NEAR(clip->seconds(), 30, 0.1);
    auto voice = mixer.play(clip);
    voice->onEnd = noteEnd();
    EXPECT_NEAR(loudest(hear(5)), 0.5, 0.03);
    hear(12);
    const double waitsAt = voice->position();
    EXPECT_LT(waitsAt, 15'000);
    EXPECT_EQ(loudest(hear(1)), 0);
    mixer.deliverEnds();
    EXPECT_TRUE(voice->isPlaying());
    come(1);
    inflow->end();
    EXPECT_NEAR(loudest(hear(1)), 0.5, 0.03);
    EXPECT_NEAR(voice->position(), waitsAt + 1000, 1);
    for (now = 0; voice->isPlaying() && now < 40;)
        frame(0.05);
    EXPECT_NEAR(ended + waitsAt / 1000 + 1, 30, 0.2);
    EXPECT_FALSE(failed);
}

// The tone's waves fit the file's length exactly, so a gap or click shows as a larger step than a sine wave has.
TEST_F(Sounds, LoopsHaveNoGap)
{
    for (const SoundFile& file : {SoundFile{"wav", "pcm_s16le", 48000}, SoundFile{"mp3", "libmp3lame", 48000},
             SoundFile{"mp3", "libmp3lame", 44100}, SoundFile{"ogg", "libopus", 48000}}) {
        for (double seconds : {1., 12.}) {
            SCOPED_TRACE(std::string(file.codec) + " " + std::to_string(file.rate) + ", " + std::to_string(int(seconds)) + " s");
            auto voice = mixer.play(SoundClip::open(file.write(seconds, tone(100))), 0, 2);
            hear(0.1);
            double usual = steepest(hear(seconds / 2));
            std::vector<float> seam = hear(seconds);
            EXPECT_LT(steepest(seam), usual * 1.5);
            size_t quiet = 0, longest = 0;
            for (float sample : seam)
                longest = std::max(longest, quiet = std::abs(sample) < 0.01 ? quiet + 1 : 0);
            EXPECT_LT(longest, 60u) << "samples of silence";
            EXPECT_NEAR(voice->position(), (seconds / 2 + 0.1) * 1000, 2);
            hear(seconds * 1.5 - 0.2);
            mixer.deliverEnds();
            EXPECT_TRUE(voice->isPlaying());
            hear(0.2);
            mixer.deliverEnds();
            EXPECT_FALSE(voice->isPlaying()) << "three passes in all";
        }
    }
}

TEST_F(Sounds, FourTracksCrossFadeWithoutClicks)
{
    std::vector<Ref<Voice>> tracks;
    for (int i = 0; i < 4; ++i) {
        auto clip = SoundClip::open(SoundFile{"mp3", "libmp3lame", 44100}.write(20, tone(100 + 50 * i, 0.2)));
        tracks.push_back(mixer.play(clip, 5000, std::numeric_limits<int>::max(), i == 0));
        EXPECT_NEAR(tracks[size_t(i)]->position(), 5000, 1);
    }
    std::vector<float> all;
    for (int i = 0; i < 120; ++i) {
        double fade = i / 120.;
        tracks[0]->setGain(1 - fade);
        tracks[3]->setGain(fade);
        auto heard = hear(1. / 60);
        all.insert(all.end(), heard.begin(), heard.end());
    }
    EXPECT_LT(steepest(all), 0.02);
    EXPECT_GT(loudest(std::span(all).last(2000)), 0.15);
    for (auto& track : tracks)
        EXPECT_NEAR(track->position(), 7000, 5) << "the silent ones too";
    tracks[3]->stop();
    all = hear(0.1);
    EXPECT_LT(steepest(all), 0.02) << "a stop fades too";
    EXPECT_LT(loudest(std::span(all).last(2000)), 0.002);
}

TEST_F(Sounds, TheLoudestAreHeardAndAllEnd)
{
    auto clip = SoundClip::open(SoundFile().write(0.5, [](double) { return 0.5; }));
    int ends = 0;
    for (int i = 0; i < 100; ++i)
        mixer.play(clip, 0, 0, i < 40 ? 0.001 : 0.01)->onEnd = scope.bind([&] { ++ends; });
    EXPECT_NEAR(hear(0.1)[8000], 0.5 * (60 * 0.01 + 4 * 0.001), 1e-4);
    mixer.setMasterVolume(0.5);
    hear(0.02);
    EXPECT_NEAR(hear(0.1)[8000], 0.25 * (60 * 0.01 + 4 * 0.001), 1e-4);
    hear(0.4);
    mixer.deliverEnds();
    EXPECT_EQ(ends, 100);
}

TEST_F(Sounds, AreHeardAgainWhenTheSoundServerIsBack)
{
    struct Server : AudioDevice {
        explicit Server(const bool& runs)
            : runs(runs)
        {
        }
        bool open(Mixer&) override { return runs; } // nothing tells when it runs again
        const bool& runs;
    };
    bool runs = false;
    AudioOutput output(mixer, std::make_unique<Server>(runs));
    EXPECT_FALSE(output.isHeard());
    runs = true;
    for (int i = 0; i < 600; ++i)
        output.advance(1. / 60);
    EXPECT_TRUE(output.isHeard());
}

// With a device, clips are decoded on other threads. When the device is removed, sounds continue silently.
TEST_F(Sounds, ADeviceComesAndGoes)
{
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    auto sdl = std::make_unique<SdlAudioDevice>();
    SdlAudioDevice& plug = *sdl;
    AudioOutput output(mixer, std::move(sdl));
    ASSERT_TRUE(output.isHeard());
    auto tell = [&](uint32_t type) {
        SDL_Event event{};
        event.type = type;
        event.adevice.which = plug.id();
        SDL_PushEvent(&event);
    };
    auto music = mixer.play(SoundClip::open(SoundFile{"mp3", "libmp3lame", 44100}.write(15, tone(200))));
    auto click = mixer.play(SoundClip::open(SoundFile().write(0.05, tone(200))));
    auto wait = [&](auto&& isDone) {
        for (int i = 0; i < 400 && !isDone(); ++i) {
            SDL_Delay(5);
            kernel.frames(1);
            output.advance(1. / 60);
            mixer.deliverEnds();
        }
        return isDone();
    };
    EXPECT_TRUE(wait([&] { return music->position() > 100 && !click->isPlaying(); }));
    tell(SDL_AUDIODEVICEREMOVED);
    double before = music->position();
    // SDL's dummy device would open again at once; without any driver the output stays silent.
    SDL_setenv("SDL_AUDIODRIVER", "none", 1);
    output.advance(0.5);
    EXPECT_GT(music->position(), before - 1);
    tell(SDL_AUDIODEVICEADDED);
    output.advance(1. / 60);
    EXPECT_TRUE(output.isHeard());
    before = music->position();
    EXPECT_TRUE(wait([&] { return music->position() > before + 50; }));

    output.rest(true);
    before = music->position();
    SDL_Delay(100);
    EXPECT_EQ(music->position(), before) << "nobody hears a minimised game";
    output.rest(false);
    EXPECT_TRUE(wait([&] { return music->position() > before + 50; }));
}
