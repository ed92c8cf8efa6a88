#include "map/MapScreen.h"
#include <benchmark/benchmark.h>

// What a frame of the lobby costs without its drawing: at most 2 ms of the 16 that there are.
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
