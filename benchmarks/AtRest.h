#pragma once
#include <benchmark/benchmark.h>

// A frame at a machine where nothing moves: the baseline for frames with turning reels or wins.
template <class Game> void frameAtRest(benchmark::State& state)
{
    Game game;
    game.sitDown();
    for (auto _ : state)
        game.frames(1);
}
