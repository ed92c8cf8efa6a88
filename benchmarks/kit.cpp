#include "Allocations.h"
#include "display/Stage.h"
#include "display/text/Fonts.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "kit/List.h"
#include "kit/ListSource.h"
#include "kit/Services.h"
#include "support/Fonts.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>

using namespace kit;

namespace {

// Ten panels with a hundred controls each, which don't overlap.
struct Screen : TestKernel {
    Screen()
    {
        addTestFonts(display::Fonts::current());
        for (int i = 0; i < 10; ++i) {
            auto panel = make<Control>();
            for (int j = 0; j < 100; ++j) {
                auto control = make<Button>();
                control->setSize(10, 10);
                control->setX(j % 10 * 12);
                control->setY(j / 10 * 12);
                panel->addChild(control);
                controls.push_back(control);
            }
            panel->setX(i * 120);
            stage->addChild(panel);
        }
        services->validateAll();
    }
    ~Screen()
    {
        stage->dispose();
        services->dispose();
    }

    Ref<display::Stage> stage = make<display::Stage>();
    Ref<Services> services = make<Services>(*stage);
    std::vector<Ref<Control>> controls;
};

// The baseline: visits a thousand objects and reads one field of each.
void WalkTree(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state) {
        double sum = 0;
        for (int i = 0; i < screen.stage->numChildren(); ++i) {
            auto& panel = static_cast<const display::Container&>(*screen.stage->childAt(i));
            for (int j = 0; j < panel.numChildren(); ++j)
                sum += panel.childAt(j)->x();
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(WalkTree)->Arg(1000);

// At most 0.02 x WalkTree.
void ValidateNothing(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state)
        screen.services->validateAll();
}
BENCHMARK(ValidateNothing)->Arg(1000);

// At most 20 x WalkTree.
void InvalidateAll(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state) {
        for (const Ref<Control>& control : screen.controls)
            control->invalidate();
        screen.services->validateAll();
    }
}
BENCHMARK(InvalidateAll)->Arg(1000);

// At most 5 x WalkTree. No control is hit, so all are tested.
void HitControls(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state)
        benchmark::DoNotOptimize(screen.stage->hitTest({1270, 700}));
}
BENCHMARK(HitControls)->Arg(1000);

// A label that changes in every frame.
void NewText(benchmark::State& state)
{
    Screen screen;
    auto label = make<Label>();
    screen.stage->addChild(label);
    uint64_t number = 0;
    for (auto _ : state) {
        label->setText(std::to_string(100'000'000'000 + ++number));
        screen.services->validateAll();
    }
}
BENCHMARK(NewText);

// At most 0.02 x NewText.
void SameText(benchmark::State& state)
{
    Screen screen;
    auto label = make<Label>();
    screen.stage->addChild(label);
    label->setText("100,000,000,000");
    for (auto _ : state) {
        label->setText("100,000,000,000");
        screen.services->validateAll();
    }
}
BENCHMARK(SameText);

// Scrolls by a row, down and up again. With 100,000 items at most 1.5 x as long as with 100.
void ScrollList(benchmark::State& state)
{
    Screen screen;
    std::vector<Value> items;
    for (int i = 0; i < state.range(0); ++i)
        items.emplace_back(i);
    auto list = make<List>();
    list->setItemRendererFactory([] {
        auto row = make<ItemRenderer>();
        row->setSize(100, 20);
        return row;
    });
    list->setSize(100, 300);
    list->setDataProvider(make<ListCollection>(std::move(items)));
    screen.stage->addChild(list);
    screen.services->validateAll();
    double way = 20;
    auto scroll = [&] {
        const double next = list->verticalScrollPosition() + way;
        if (next <= 0 || next >= list->maxVerticalScrollPosition())
            way = -way;
        list->setVerticalScrollPosition(next);
        screen.services->validateAll();
    };
    for (int i = 0; i < 100; ++i)
        scroll();
    const size_t before = allocations;
    for (auto _ : state)
        scroll();
    countAllocations(state, before);
}
BENCHMARK(ScrollList)->Arg(100)->Arg(100'000);

}

BENCHMARK_MAIN();
