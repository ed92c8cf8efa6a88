// What the display tree costs without drawing: finding what a touch hits, and dialogs that come and go.
#include "display/DrawList.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>

using namespace display;

namespace {

Ref<Container> group(int children, double size)
{
    auto group = make<Container>();
    for (int i = 0; i < children; ++i) {
        auto quad = make<Quad>(size, size);
        quad->setX(i * size);
        quad->setRotation(i * 0.01);
        group->addChild(quad);
    }
    return group;
}

// 3,000 objects in 100 groups, none of them where the touch is.
struct Scene {
    Scene()
    {
        for (int i = 0; i < 100; ++i) {
            auto row = group(29, 8);
            row->setY(i * 7);
            stage->addChild(row);
        }
    }
    TestKernel kernel;
    Ref<Stage> stage = make<Stage>();
};

void SceneWalk(benchmark::State& state)
{
    Scene scene;
    DrawList list;
    for (auto _ : state) {
        list.clear();
        Painter(list, {0, 0, 1280, 720}, {}).draw(*scene.stage);
        benchmark::DoNotOptimize(list.vertices().data());
    }
}
BENCHMARK(SceneWalk);

void HitTest(benchmark::State& state) // at most half of SceneWalk
{
    Scene scene;
    for (auto _ : state)
        benchmark::DoNotOptimize(scene.stage->hitTest({1000, 400}));
}
BENCHMARK(HitTest);

Ref<Container> dialog()
{
    auto dialog = make<Container>();
    for (int i = 0; i < 15; ++i)
        dialog->addChild(group(9, 10));
    return dialog;
}

void MakeDialog(benchmark::State& state)
{
    TestKernel kernel;
    for (auto _ : state) {
        dialog();
        kernel.endFrame();
    }
}
BENCHMARK(MakeDialog);

void OpenDialog(benchmark::State& state) // at most 3 times MakeDialog
{
    TestKernel kernel;
    auto stage = make<Stage>();
    Scope scope;
    stage->watch(Entry::Theme, scope.bind([](DisplayObject&) {}));
    stage->watch(Entry::Members, scope.bind([&](DisplayObject& object) { kernel.injector.fill(object); }));
    stage->watch(Entry::Mediator, scope.bind([&](DisplayObject& object) { kernel.mediators.enter(object); }),
        scope.bind([&](DisplayObject& object) { kernel.mediators.leave(object); }));
    for (auto _ : state) {
        auto opened = dialog();
        stage->addChild(opened);
        opened->removeFromParent(true);
        opened = nullptr;
        kernel.endFrame();
    }
}
BENCHMARK(OpenDialog);

}

BENCHMARK_MAIN();
