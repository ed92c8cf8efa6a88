#include "Allocations.h"
#include "display/DrawList.h"
#include "display/QuadBatch.h"
#include "media/ParticleSystem.h"
#include "media/SkeletonPose.h"
#include "support/TestKernel.h"

// Limits: Particles/2000 at most 5 x PlainQuads/2000, SkeletonPose/60 3 x SinesAndProducts/60; no allocations in a frame.

using namespace media;

namespace {

void PlainQuads(benchmark::State& state)
{
    std::vector<display::Vertex> corners(size_t(state.range(0)) * 4, {1, 2, 0, 1});
    display::DrawList list;
    for (auto _ : state) {
        list.clear();
        display::Painter painter(list, {-1000, -1000, 2000, 2000}, {});
        painter.quads(corners);
        benchmark::DoNotOptimize(list.vertices().data());
    }
}
BENCHMARK(PlainQuads)->Arg(2000);

// Moves, turns and fades all particles, and calculates their corners.
void Particles(benchmark::State& state)
{
    TestKernel kernel;
    auto sparks = make<ParticleSystem>();
    sparks->setTexture(display::Texture::empty(16, 16));
    sparks->maxNumParticles = int(state.range(0));
    sparks->lifespan = 2;
    sparks->speed = sparks->gravityY = 100;
    sparks->emitAngleVariance = sparks->endRotation = 3;
    sparks->start();
    sparks->advanceTime(2);
    display::DrawList list;
    auto frame = [&] {
        sparks->advanceTime(1. / 60);
        list.clear();
        display::Painter painter(list, {-1000, -1000, 2000, 2000}, {});
        painter.draw(*sparks);
        benchmark::DoNotOptimize(list.vertices().data());
    };
    frame(); // allocates the memory that later frames reuse
    size_t before = allocations;
    for (auto _ : state)
        frame();
    countAllocations(state, before);
}
BENCHMARK(Particles)->Arg(2000);

void SinesAndProducts(benchmark::State& state)
{
    std::vector<display::Transform> bones(size_t(state.range(0)));
    double angle = 0;
    for (auto _ : state) {
        display::Transform above;
        for (display::Transform& bone : bones) {
            angle += 0.01;
            const double sine = std::sin(angle), cosine = std::cos(angle);
            bone = above = display::Transform{cosine, sine, -sine, cosine, 10, 0} * above;
        }
        benchmark::DoNotOptimize(bones.data());
    }
}
BENCHMARK(SinesAndProducts)->Arg(60);

void SkeletonPose(benchmark::State& state)
{
    SkeletonParts parts;
    parts.skins.push_back({"default", {}});
    SkeletonAnimation wave{"wave", 4};
    for (int i = 0; i < int(state.range(0)); ++i) {
        parts.bones.push_back({"bone", i - 1, {10, 0}});
        wave.bones.push_back({i, {{0, 0}, {1, 0.2}, {2, -0.2}, {4, 0}}, {}, {}});
    }
    media::SkeletonPose pose(parts);
    double time = 0;
    size_t before = allocations;
    for (auto _ : state) {
        time = time < 4 ? time + 1. / 60 : 0;
        pose.apply(wave, time);
        benchmark::DoNotOptimize(pose.bone(0));
    }
    countAllocations(state, before);
}
BENCHMARK(SkeletonPose)->Arg(60);

}

BENCHMARK_MAIN();
