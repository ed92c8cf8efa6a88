#include "AtRest.h"
#include "display/TextureMemory.h"
#include "doors/Slots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/Spins.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/ViewLayerManager.h"
#include <chrono>
#include <malloc.h>
#include <thread>

// The ten machines built by hand. The player must be able to spin a second after the tap, a frame may take 2 of its 16 ms without
// drawing, and a machine that the player leaves must free its memory.
namespace {

constexpr int first = 4111, last = 4120, sixSails = 4120;

struct Game : Application {
    explicit Game(Line line = InProcess)
        : Application(nullptr, line)
    {
        if (line == Sockets)
            loop.workers = 4; // as on a player's device
        open();
        seconds(2);
        logIn(*this);
        seconds(line == Sockets ? 3 : 5);
        house::Guest* guest = casino().guest(get<model::ZAZSlotsPlayerModel>().playerId);
        if (!guest)
            throw std::runtime_error("The login takes too long");
        guest->xp = 500'000; // enough to play at all of them
    }
    template <class T> T* find(std::string_view layer)
    {
        display::Container& on = get<view::ViewLayerManager>().layer(layer);
        for (int i = 0; i < on.numChildren(); ++i) {
            if (auto* view = dynamic_cast<T*>(on.childAt(i)))
                return view;
        }
        return nullptr;
    }
    view::SlotsWindow* machine() { return find<view::SlotsWindow>(view::Layer::GAME); }
    mediator::SlotsWindowMediator& mediator()
    {
        return dynamic_cast<mediator::SlotsWindowMediator&>(*mediators.find(*machine()));
    }
    bool isSeated() { return machine() && machine()->isLoaded() && get<model::ZAZSlotsPlayerModel>().tableId() > 0; }
    bool canSpin() // false while the splash would still take the tap
    {
        const auto* splash = find<view::SlotsSplashView>(view::Layer::OVERLAY);
        return isSeated() && (!splash || !splash->touchable());
    }
    void tapMachine(int id) { get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(id); }
    void sitDown(int id = sixSails)
    {
        tapMachine(id);
        if (!waitFor([this] { return canSpin(); }, 60))
            throw std::runtime_error("There is no seat at machine " + std::to_string(id));
        seconds(2);
    }
    void leave()
    {
        signal("ForceReturnToLobbySignal").dispatch();
        seconds(5);
    }
    void spin(house::Wish wish)
    {
        casino().plan().spin(std::move(wish));
        mediator().spins().mainAction();
    }
    bool isAtRest() { return mediator().spins().areReelsAtRest() && mediator().gate().isOpen(); }
};

// Measured in real time, including the network. "ready" is the time until only the splash keeps the player waiting.
void tapToSpin(benchmark::State& state)
{
    Game game(Game::Sockets);
    const int id = int(state.range(0));
    const auto now = [] { return std::chrono::steady_clock::now(); };
    for (auto _ : state) {
        const auto start = now();
        auto waitFor = [&, last = start](auto isThere) mutable {
            while (!isThere()) {
                std::this_thread::sleep_for(std::chrono::milliseconds(4));
                const auto before = std::exchange(last, now());
                game.TestKernel::frames(1, std::chrono::duration<double>(last - before).count());
            }
            return std::chrono::duration<double>(last - start).count();
        };
        game.tapMachine(id);
        state.counters["ready"] = waitFor([&] { return game.isSeated(); });
        state.SetIterationTime(waitFor([&] { return game.canSpin(); }));
    }
}
BENCHMARK(tapToSpin)->DenseRange(first, last)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

BENCHMARK(frameAtRest<Game>)->Name("frameAtRest")->Unit(benchmark::kMillisecond)->Iterations(600);

void setParticlesGoing(Game& game)
{
    for (const char* id : {"effectHolder", "coinSprayEmitter", "coinSprayPlusEmitter"}) {
        if (auto* particles = game.machine()->getControl<ui::controls::ZAZParticleSystem>(id, true))
            particles->start();
    }
}

void frameWithTurningReels(benchmark::State& state)
{
    Game game;
    game.sitDown(int(state.range(0)));
    for (auto _ : state) {
        if (game.mediator().spins().areReelsAtRest()) {
            state.PauseTiming();
            game.waitFor([&] { return game.isAtRest(); }, 60);
            game.spin(house::Wish::lose());
            setParticlesGoing(game);
            game.frames(3);
            state.ResumeTiming();
        }
        game.frames(1);
    }
}
BENCHMARK(frameWithTurningReels)->DenseRange(first, last)->Unit(benchmark::kMillisecond)->Iterations(300);

void frameOfAWin(benchmark::State& state)
{
    Game game;
    game.sitDown();
    game.spin(house::Wish::symbols("5xCaptain"));
    game.waitFor([&] { return game.mediator().wins().frame().isShown(); }, 30);
    setParticlesGoing(game);
    for (auto _ : state)
        game.frames(1);
}
BENCHMARK(frameOfAWin)->Unit(benchmark::kMillisecond)->Iterations(300);

// Visits all ten machines, twice. "grown" are the megabytes that the second round has added.
void memoryOfAnEvening(benchmark::State& state)
{
    const auto megabytes = [] {
        const struct mallinfo2 heap = mallinfo2();
        return (double(heap.uordblks) + double(heap.hblkhd) + double(display::TextureMemory::used())) / (1 << 20);
    };
    Game game;
    double before = 0;
    for (auto _ : state) {
        before = megabytes();
        for (int id = first; id <= last; ++id) {
            game.sitDown(id);
            game.spin(house::Wish::lose());
            game.seconds(3);
            game.leave();
            if (std::getenv("VERBOSE"))
                std::fprintf(stderr, "%d %.1f MB\n", id, megabytes());
        }
    }
    state.counters["grown"] = megabytes() - before;
}
BENCHMARK(memoryOfAnEvening)->Unit(benchmark::kSecond)->Iterations(2);
}

BENCHMARK_MAIN();
