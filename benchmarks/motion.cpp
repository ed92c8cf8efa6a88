#include "Allocations.h"
#include "display/Container.h"
#include "display/Quad.h"
#include "reflect/Describe.h"
#include "support/TestKernel.h"
#include "time/Timeline.h"

// Limits: Tweens/3000 at most 8 x Setters/9000, Timelines/300 2 x TheirTweens/300, MakeAndKillTween 6 x MakeObject; no
// allocations in a frame. A thousand tweens take less than a tenth of a frame (1.6 ms).

namespace {

constexpr double frame = 1e-6; // so short that no tween ends

struct Sprite : display::Quad {
    static void describe(Describe<Sprite>& c) { c.base<display::DisplayObject>(); }
};

// Objects with a parent, as most tweens move them.
struct Sprites {
    explicit Sprites(int64_t count)
    {
        for (int64_t i = 0; i < count; ++i) {
            all.push_back(make<Sprite>());
            parent->addChild(all.back());
        }
    }
    auto begin() const { return all.begin(); }
    auto end() const { return all.end(); }

    Ref<display::Container> parent = make<display::Container>();
    std::vector<Ref<Sprite>> all;
};

Ref<Tween> move(Object& sprite)
{
    return Tween::to(sprite, 1000, {{"x", 100}, {"y", 50}, {"alpha", 0}});
}

void Setters(benchmark::State& state)
{
    TestKernel kernel;
    Sprites moved(state.range(0) / 3);
    double value = 0;
    for (auto _ : state) {
        value = value < 1 ? value + 1e-6 : 0;
        for (auto& sprite : moved) {
            sprite->setX(value);
            sprite->setY(value);
            sprite->setAlpha(value);
        }
        benchmark::ClobberMemory();
    }
}
BENCHMARK(Setters)->Arg(9000);

void Tweens(benchmark::State& state)
{
    TestKernel kernel;
    Sprites moved(state.range(0));
    for (auto& sprite : moved)
        move(*sprite);
    kernel.animator.advance(frame);
    size_t before = allocations;
    for (auto _ : state)
        kernel.animator.advance(frame);
    countAllocations(state, before);
}
BENCHMARK(Tweens)->Arg(1000)->Arg(3000);

// The two tweens for each sprite that run at a time in Timelines, without their timelines.
void TheirTweens(benchmark::State& state)
{
    TestKernel kernel;
    Sprites moved(state.range(0));
    for (auto& sprite : moved) {
        move(*sprite);
        move(*sprite);
    }
    kernel.animator.advance(frame);
    for (auto _ : state)
        kernel.animator.advance(frame);
}
BENCHMARK(TheirTweens)->Arg(300);

void Timelines(benchmark::State& state)
{
    TestKernel kernel;
    Sprites moved(state.range(0));
    for (auto& sprite : moved) {
        auto line = Timeline::make();
        for (int i = 0; i < 3; ++i)
            line->appendTogether({move(*sprite), move(*sprite)});
    }
    kernel.animator.advance(1500);
    size_t before = allocations;
    for (auto _ : state)
        kernel.animator.advance(frame);
    countAllocations(state, before);
}
BENCHMARK(Timelines)->Arg(300);

struct TwoVectors : Object {
    std::vector<double> numbers = std::vector<double>(4);
    std::vector<std::string> names = std::vector<std::string>(2);
    static void describe(Describe<TwoVectors>&) { }
};

void MakeObject(benchmark::State& state)
{
    for (auto _ : state) {
        benchmark::DoNotOptimize(make<TwoVectors>());
        freeReleasedObjects();
    }
}
BENCHMARK(MakeObject);

void MakeAndKillTween(benchmark::State& state)
{
    TestKernel kernel;
    auto sprite = make<Sprite>();
    for (auto _ : state) {
        Tween::to(*sprite, 1, {{"x", 100}})->kill();
        kernel.animator.advance(0);
        freeReleasedObjects();
    }
}
BENCHMARK(MakeAndKillTween);

}

BENCHMARK_MAIN();
