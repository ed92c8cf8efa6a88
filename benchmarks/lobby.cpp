#include "app/Features.h"
#include "data/Json.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyGridView2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/GameSpecService.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "support/game/Shown.h"
#include "ui/controls/ZAZButton.h"
#include <benchmark/benchmark.h>

// The lobby grid with sixty machines, every third with a jackpot. It must open within 300 ms. Of the 16 ms of a frame it may take
// 2, and 12 when the page turns.
namespace {

struct Grid : Shown {
    Grid()
    {
        for (auto* install : {features::installFriends, features::installSharing, features::installLobby, features::installMap})
            install(*this);
        get<service::GameSpecService>().loadStartupData();
        frames(10);
        Value machines = Value::list();
        const Value known = packedShelf().json("startup.json");
        for (int i = 0; i < 60; ++i) {
            Value machine = known["slotSpecs"][size_t(i) % known["slotSpecs"].size()];
            machine.set("id", 6000 + i);
            machine.set("mapSlot", false);
            machine.set("releaseDate", 1);
            machine.set("minLevel", i / 4);
            machine.set("progressiveContributionRatio", i % 3 ? 0 : 0.01);
            machines.add(std::move(machine));
        }
        auto startup = make<dataModel::StartupData>();
        startup->slotSpecs = dataModel::SpecList(machines);
        get<model::GameSpecs>().setStartupData(startup);
        get<model::ZAZSlotsPlayerModel>().chips.set(20000);
        get<model::ZAZSlotsPlayerModel>().setXp(1); // otherwise the tutorial opens
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_SLOTS_LOBBY);
    }
    void open()
    {
        grid = make<view::LobbySlotsView2>();
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, grid);
        while (!grid->isLoaded())
            frames(1);
    }
    Ref<view::LobbySlotsView2> grid;
};

void openGrid(benchmark::State& state)
{
    Grid game;
    const DrawingPause pause = game.loop.pauseDrawing();
    for (auto _ : state) {
        game.open();
        state.PauseTiming();
        std::exchange(game.grid, nullptr)->removeFromParent(true);
        game.frames(2);
        state.ResumeTiming();
    }
}
BENCHMARK(openGrid)->Unit(benchmark::kMillisecond);

void restingGrid(benchmark::State& state)
{
    Grid game;
    game.open();
    game.seconds(5);
    const DrawingPause pause = game.loop.pauseDrawing();
    for (auto _ : state)
        game.frames(1);
}
BENCHMARK(restingGrid)->Unit(benchmark::kMillisecond);

void turnedPage(benchmark::State& state)
{
    Grid game;
    game.open();
    game.seconds(5);
    const DrawingPause pause = game.loop.pauseDrawing();
    for (auto _ : state) {
        auto* next = game.grid->getButton("rightPageButton");
        (next->isEnabled() ? next : game.grid->getButton("leftPageButton"))->dispatch(display::EventType::Triggered);
        game.frames(1);
        state.PauseTiming();
        game.frames(20);
        state.ResumeTiming();
    }
}
BENCHMARK(turnedPage)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
