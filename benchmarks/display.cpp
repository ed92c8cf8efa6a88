// Costs of the display tree and of drawing, each beside a baseline of the same run. benchmarks/beside-love compares the moving
// pictures with another engine.
#include "display/Filters.h"
#include "display/Image.h"
#include "display/Painter.h"
#include "display/QuadBatch.h"
#include "support/TestScreen.h"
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

// 3,000 objects in 100 groups, none of them at the touched point.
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

// The corners of so many turned quads, placed as in the scene above.
std::vector<Vertex> flatQuads(int count)
{
    std::vector<Vertex> corners;
    for (int i = 0; i < count; ++i) {
        Transform placement = Transform::turned(i * 0.01) * Transform::moved(i % 160 * 8, i / 160 * 8);
        for (Point corner : {Point{0, 0}, {8, 0}, {0, 8}, {8, 8}}) {
            Point shown = placement.apply(corner);
            corners.push_back({float(shown.x), float(shown.y)});
        }
    }
    return corners;
}

void FlatQuads(benchmark::State& state)
{
    std::vector<Vertex> corners = flatQuads(int(state.range(0)));
    DrawList list;
    for (auto _ : state) {
        list.clear();
        Painter painter(list, {0, 0, 1280, 720}, Transform::scaled(0.9, 0.9));
        for (size_t i = 0; i < corners.size(); i += 4)
            painter.quads(std::span(corners).subspan(i, 4));
        benchmark::DoNotOptimize(list.vertices().data());
    }
}
BENCHMARK(FlatQuads)->Arg(3000)->Arg(400);

void SceneWalk(benchmark::State& state) // at most 4 times FlatQuads/3000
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

void StillScene(benchmark::State& state) // at most a hundredth of SceneWalk
{
    TestScreen screen({1280, 720});
    for (int i = 0; i < 100; ++i)
        screen.stage().addChild(group(29, 8));
    screen.display->draw();
    for (auto _ : state)
        benchmark::DoNotOptimize(screen.display->draw());
}
BENCHMARK(StillScene);

void HitTest(benchmark::State& state) // at most half of SceneWalk
{
    Scene scene;
    for (auto _ : state)
        benchmark::DoNotOptimize(scene.stage->hitTest({1000, 400}));
}
BENCHMARK(HitTest);

void PaylineStep(benchmark::State& state) // at most twice FlatQuads/400
{
    TestKernel kernel;
    auto batch = make<QuadBatch>();
    auto line = make<Quad>(40, 4, 0xFFD040);
    DrawList list;
    for (auto _ : state) {
        batch->reset();
        for (int i = 0; i < 400; ++i) {
            line->setCorner(1, 40, i % 7);
            batch->add(*line);
        }
        list.clear();
        Painter(list, {0, 0, 1280, 720}, {}).draw(*batch);
        benchmark::DoNotOptimize(list.vertices().data());
    }
}
BENCHMARK(PaylineStep);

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

// One picture with 64 regions of 8 x 8 pixels.
Ref<Texture> sheet()
{
    Bitmap bitmap(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            bitmap.row(y)[x] = {uint8_t(x % 8 * 32), uint8_t(y % 8 * 32), uint8_t(y / 8 * 32), 255};
    return Texture::fromBitmap(bitmap);
}

// Twelve portraits, with and without a filter that changes in each frame. Includes the work of the GPU.
void Portraits(benchmark::State& state)
{
    bool isFiltered = state.range(0);
    TestScreen screen({1280, 720});
    Ref<Texture> texture = sheet();
    std::vector<Ref<Image>> portraits;
    std::vector<Ref<ColorMatrixFilter>> filters;
    for (int i = 0; i < 12; ++i) {
        portraits.push_back(make<Image>(texture));
        portraits[i]->setX(i * 100);
        portraits[i]->setScaleX(1.5);
        portraits[i]->setScaleY(1.5);
        filters.push_back(make<ColorMatrixFilter>());
        if (isFiltered)
            portraits[i]->setFilter(filters[i]);
        screen.stage().addChild(portraits[i]);
    }
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (int i = 0; i < 12; ++i) {
            portraits[i]->setY(frame % 500);
            if (isFiltered)
                filters[i]->setMatrix(ColorMatrix::saturation(frame % 100 / 100. - 0.5));
        }
        benchmark::DoNotOptimize(screen.picture());
    }
}
BENCHMARK(Portraits)->ArgName("filtered")->Arg(0)->Arg(1)->UseRealTime(); // at most 3 times the plain ones

// 10,000 moving and turning pictures of one sheet, each an object of its own.
class MovingPictures {
public:
    MovingPictures()
    {
        Ref<Texture> texture = sheet();
        std::vector<Ref<Texture>> parts;
        for (int i = 0; i < 64; ++i)
            parts.push_back(texture->part({double(i % 8 * 8), double(i / 8 * 8), 8, 8}));
        Random random(1);
        for (int i = 0; i < 10000; ++i) {
            auto image = make<Image>(parts[i % 64]);
            image->setPivotX(4);
            image->setPivotY(4);
            image->setX(random.uniform() * 1280);
            image->setY(random.uniform() * 720);
            image->setRotation(random.uniform() * 6);
            _screen.stage().addChild(image);
            _all.push_back({image, {random.uniform() - 0.5, random.uniform() - 0.5}, random.uniform() * 0.1});
        }
    }

    void move()
    {
        for (Moving& one : _all) {
            one.image->setX(one.image->x() + one.speed.x);
            one.image->setY(one.image->y() + one.speed.y);
            one.image->setRotation(one.image->rotation() + one.turn);
        }
    }
    void draw() { _screen.display->draw(); }
    void record() // all of draw() but what the driver does
    {
        _list.clear();
        Painter(_list, {0, 0, 1280, 720}, {}).draw(_screen.stage());
    }

private:
    struct Moving {
        Ref<Image> image;
        Point speed;
        double turn;
    };
    TestScreen _screen{{1280, 720}};
    DrawList _list;
    std::vector<Moving> _all;
};

void Moving(benchmark::State& state)
{
    MovingPictures pictures;
    for (auto _ : state) {
        pictures.move();
        pictures.draw();
    }
}
BENCHMARK(Moving)->Unit(benchmark::kMillisecond)->UseRealTime();

// Prints the milliseconds of each frame without those of the driver, for benchmarks/beside-love.
int printFrames()
{
    MovingPictures pictures;
    for (int i = 0; i < 330; ++i) {
        const auto start = std::chrono::steady_clock::now();
        pictures.move();
        pictures.record();
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        if (i >= 30)
            std::printf("%.3f\n", time.count());
    }
    return 0;
}

}

int main(int count, char** arguments)
{
    if (count == 2 && arguments[1] == std::string_view("--frames"))
        return printFrames();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
