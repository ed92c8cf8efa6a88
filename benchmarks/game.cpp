#include "AtRest.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "poker/PokerLobbyModel.h"
#include "poker/table/PokerTableView.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"

// Costs of the whole game without drawing. A frame lasts 16 ms; of these, turning reels and the display of a win may take 2.
namespace {

struct Game : Application {
    explicit Game(const std::vector<std::string>& games = {})
        : Application(nullptr, InProcess, {.games = games})
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(5);
    }
    view::SlotsTemplateView& sitDown()
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101); // Harbour Lights
        waitFor([&] { return state() == "idle"; }, 60);
        return *machine();
    }
    view::SlotsTemplateView* machine()
    {
        display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        return game.numChildren() ? dynamic_cast<view::SlotsTemplateView*>(game.childAt(0)) : nullptr;
    }
    std::string state() { return machine() ? machine()->getContextValue("CURRENT_STATE").toText() : ""; }
    view::PokerTableView& watchHoldem()
    {
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_POKER_LOBBY);
        get<model::PokerLobbyModel>().joinTable({.specId = 305});
        view::PokerTableView* table = nullptr;
        waitFor(
            [&] {
                display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
                for (int i = 0; i < game.numChildren() && !table; ++i)
                    table = dynamic_cast<view::PokerTableView*>(game.childAt(i));
                return table && table->isLoaded();
            },
            20);
        return *table;
    }
    void spin(house::Wish wish)
    {
        casino().plan().spin(std::move(wish));
        machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
    }
};

// From the program's start to the map, including files and the server.
void startToMap(benchmark::State& state)
{
    packedContent();
    for (auto _ : state)
        Game game;
}
BENCHMARK(startToMap)->Unit(benchmark::kMillisecond)->Iterations(3);

void frameOnMap(benchmark::State& state)
{
    Game game;
    for (auto _ : state)
        game.frames(1);
}
BENCHMARK(frameOnMap)->Unit(benchmark::kMillisecond)->Iterations(600);

// From the tap on a harbour until the reels can be spun: at most a second of work. "waits" are the seconds that pass for the
// player, including the splash.
void harbourToReels(benchmark::State& state)
{
    Game game;
    double waits = 0;
    for (auto _ : state) {
        const double before = game.time.now();
        game.sitDown();
        state.PauseTiming();
        waits += game.time.now() - before;
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.seconds(5);
        state.ResumeTiming();
    }
    state.counters["waits"] = waits / double(state.iterations());
}
BENCHMARK(harbourToReels)->Unit(benchmark::kMillisecond)->Iterations(5)->UseRealTime();

BENCHMARK(frameAtRest<Game>)->Name("frameAtRest")->Unit(benchmark::kMillisecond)->Iterations(600);

void frameWithTurningReels(benchmark::State& state)
{
    Game game;
    game.sitDown();
    for (auto _ : state) {
        if (game.state() != "bet_spin") {
            state.PauseTiming();
            game.waitFor([&] { return game.state() == "idle"; }, 60);
            game.spin(house::Wish::lose());
            game.frames(3);
            state.ResumeTiming();
        }
        game.frames(1);
    }
}
BENCHMARK(frameWithTurningReels)->Unit(benchmark::kMillisecond)->Iterations(600);

void frameOfAWin(benchmark::State& state)
{
    Game game;
    game.sitDown();
    game.spin(house::Wish::symbols("5xWhale"));
    game.waitFor([&] { return game.state() == "big_win" || game.state() == "show_paylines"; }, 30);
    for (auto _ : state)
        game.frames(1);
}
BENCHMARK(frameOfAWin)->Unit(benchmark::kMillisecond)->Iterations(300);

// Nine players with full stacks, while cards are dealt and bets collected.
void frameOfAHand(benchmark::State& state)
{
    constexpr int seats = 9, framesOfADeal = 90;
    Game game({"slots", "blackjack"});
    view::PokerTableView& table = game.watchHoldem();
    game.seconds(3);
    for (int seat = 1; seat <= seats; ++seat) {
        if (!table.hasSeatView(seat))
            table.addSeatView(seat);
        table.setSeatBalance(seat, 98'765, false);
    }
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % framesOfADeal == 0) {
            for (int seat = 1; seat <= seats; ++seat) {
                table.setSeatBet(seat, 1'234);
                table.dealToPlayer(seat, {"xx", "xx"});
            }
            table.collectBets(0, 9 * 1'234);
        }
        game.frames(1);
    }
}
BENCHMARK(frameOfAHand)->Unit(benchmark::kMillisecond)->Iterations(600);

}

BENCHMARK_MAIN();
