#pragma once
#include <benchmark/benchmark.h>

// The baseline for all that moves at a machine.
template <class Game> void frameAtRest(benchmark::State& state)
{
    Game game;
    game.sitDown();
    for (auto _ : state)
        game.frames(1);
}
