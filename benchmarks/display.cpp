// What drawing costs with a software driver, each against a baseline of the same run. benchmarks/pictures-beside-love compares
// the first scene with another engine's.
#include "display/Image.h"
#include "support/TestScreen.h"
#include <benchmark/benchmark.h>
#include <numbers>

using namespace display;

namespace {

// One picture with 64 regions of 8 x 8 pixels.
Ref<Texture> sheet()
{
    Bitmap bitmap(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            bitmap.row(y)[x] = {uint8_t(x % 8 * 32), uint8_t(y % 8 * 32), uint8_t(y / 8 * 32), 255};
    return Texture::fromBitmap(bitmap);
}

// 10,000 of them move and turn, each a picture of its own in the tree.
void MovingPictures(benchmark::State& state)
{
    TestScreen screen({1280, 720});
    Stage& stage = screen.stage();
    Ref<Texture> texture = sheet();
    struct Moving {
        Ref<Image> image;
        Point speed;
        double turn;
    };
    std::vector<Moving> all;
    Random random(1);
    for (int i = 0; i < 10000; ++i) {
        auto image = make<Image>(texture->part({double(i % 8 * 8), double(i / 8 % 8 * 8), 8, 8}));
        image->setPivotX(4);
        image->setPivotY(4);
        image->setX(random.uniform() * 1280);
        image->setY(random.uniform() * 720);
        image->setRotation(random.uniform() * 6);
        stage.addChild(image);
        all.push_back({image, {random.uniform() - 0.5, random.uniform() - 0.5}, random.uniform() * 0.1});
    }
    for (auto _ : state) {
        for (Moving& one : all) {
            one.image->setX(one.image->x() + one.speed.x);
            one.image->setY(one.image->y() + one.speed.y);
            one.image->setRotation(one.image->rotation() + one.turn);
        }
        if (!screen.display->draw())
            state.SkipWithError("nothing was drawn");
    }
}

}

BENCHMARK(MovingPictures)->Unit(benchmark::kMillisecond)->UseRealTime();

BENCHMARK_MAIN();
