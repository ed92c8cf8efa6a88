#include "media/ffmpeg/SampleReader.h"
#include "support/SoundFile.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>
#include <thread>

// Limits: Mix/32 at most 2 x AddBuffers/32, MixAtPace/WhileDecoding 1.3 x MixAtPace/Short.

using namespace media;

namespace {

constexpr size_t block = 512 * 2;

void AddBuffers(benchmark::State& state)
{
    std::vector<std::vector<float>> buffers(size_t(state.range(0)), std::vector<float>(block, 0.01f));
    std::vector<float> mixed(block);
    for (auto _ : state) {
        std::fill(mixed.begin(), mixed.end(), 0.f);
        for (const auto& buffer : buffers) {
            for (size_t i = 0; i < block; ++i)
                mixed[i] += buffer[i];
            benchmark::ClobberMemory();
        }
    }
}
BENCHMARK(AddBuffers)->Arg(32);

void play(Mixer& mixer, const Ref<SoundClip>& clip, int64_t count)
{
    for (int64_t i = 0; i < count; ++i)
        mixer.play(clip, 0, std::numeric_limits<int>::max(), 0.1);
}

void Mix(benchmark::State& state)
{
    TestKernel kernel;
    Mixer mixer(kernel.loop);
    mixer.setStepped(true);
    play(mixer, SoundClip::open(SoundFile().write(0.5, tone(440))), state.range(0));
    std::vector<float> stereo(block);
    for (auto _ : state)
        mixer.mix(stereo);
}
BENCHMARK(Mix)->Arg(4)->Arg(32);

// Mixes four sounds at the pace of a sound device: short ones, and long ones that another thread decodes meanwhile.
void MixAtPace(benchmark::State& state, double seconds)
{
    using Clock = std::chrono::steady_clock;
    TestKernel kernel;
    Mixer mixer(kernel.loop);
    const Bytes file = SoundFile{"mp3", "libmp3lame", 44100}.write(seconds, tone(440));
    for (int i = 0; i < 4; ++i)
        play(mixer, SoundClip::open(file), 1);
    kernel.frames(1);
    mixer.deliverEnds();
    std::vector<float> stereo(block);
    for (auto _ : state) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        auto start = Clock::now();
        mixer.mix(stereo);
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
    }
}
BENCHMARK_CAPTURE(MixAtPace, Short, 5)->UseManualTime()->Iterations(300);
BENCHMARK_CAPTURE(MixAtPace, WhileDecoding, 20)->UseManualTime()->Iterations(300);

void OpenClip(benchmark::State& state)
{
    const Bytes file = SoundFile{"mp3", "libmp3lame", 44100}.write(5, tone(440));
    for (auto _ : state) {
        benchmark::DoNotOptimize(SoundClip::open(file));
        freeReleasedObjects();
    }
}
BENCHMARK(OpenClip);

void DecodeSecond(benchmark::State& state)
{
    SampleReader reader(SoundFile{"mp3", "libmp3lame", 44100}.write(60, tone(440)));
    std::vector<int16_t> second(samplesPerSecond * 2);
    for (auto _ : state) {
        if (reader.read(second) < second.size())
            reader.repeat();
    }
}
BENCHMARK(DecodeSecond);

}

BENCHMARK_MAIN();
