#include "map/MapScreen.h"
#include <benchmark/benchmark.h>

// A frame of the map without drawing may take 2 of its 16 ms.
namespace {

void restingMap(benchmark::State& state)
{
    MapScreen game;
    game.enter();
    const DrawingPause pause = game.loop.pauseDrawing();
    for (auto _ : state)
        game.frames(1);
}
BENCHMARK(restingMap)->Unit(benchmark::kMillisecond);

void draggedMap(benchmark::State& state)
{
    MapScreen game;
    game.enter();
    const DrawingPause pause = game.loop.pauseDrawing();
    game.hand.press({1000, 200});
    int frame = 0;
    for (auto _ : state) {
        const int way = ++frame % 160;
        game.hand.move({1000. - 10 * (way < 80 ? way : 160 - way), 200});
    }
    game.hand.release({1000, 200});
}
BENCHMARK(draggedMap)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
