#include "SpinAnswer.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"
#include "support/TestKernel.h"
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

// Limits: Typing at most 0.6 x JsonDocument, MakeCommand 4 x NewCommand, PropertyWrite/1000 4 x Setter/1000.

namespace {

struct Reel : Record {
    int32_t position = 0;
    std::vector<int32_t> symbols;
    bool anticipating = false;
    static void describe(Describe<Reel>& c) { c.fields<&Reel::position, &Reel::symbols, &Reel::anticipating>(); }
};

struct Win : Record {
    int32_t line = 0, count = 0, multiplier = 0;
    std::string symbol;
    double amount = 0;
    std::vector<int32_t> positions;
    static void describe(Describe<Win>& c)
    {
        c.fields<&Win::line, &Win::symbol, &Win::count, &Win::amount, &Win::multiplier, &Win::positions>();
    }
};

struct Spin : Record {
    std::vector<Ref<const Reel>> reels;
    std::vector<Ref<const Win>> wins;
    double total = 0;
    int32_t freeSpins = 0;
    Ref<const Record> bonus;
    static void describe(Describe<Spin>& c)
    {
        c.fields<&Spin::reels, &Spin::wins, &Spin::total, &Spin::freeSpins, &Spin::bonus>();
    }
};

struct Seat : Record {
    std::string playerId, name, pictureUrl, status;
    double chips = 0;
    int32_t level = 0;
    bool isBot = false;
    Date lastSpinTime;
    static void describe(Describe<Seat>& c)
    {
        c.fields<&Seat::playerId, &Seat::name, &Seat::chips, &Seat::level, &Seat::pictureUrl, &Seat::isBot, &Seat::lastSpinTime,
            &Seat::status>();
    }
};

struct Game : Record {
    int32_t revision = 0;
    std::vector<Ref<const Seat>> seats;
    static void describe(Describe<Game>& c) { c.fields<&Game::revision, &Game::seats>(); }
};

struct Event : Record {
    Date timestamp;
    int32_t amount = 0;
    double levelProgress = 0;
    std::vector<Ref<const Record>> collectibleRewards;
    std::string message;
    static void describe(Describe<Event>& c)
    {
        c.fields<&Event::timestamp, &Event::amount, &Event::levelProgress, &Event::collectibleRewards, &Event::message>();
    }
};

struct Answer : Record {
    std::string status, contextId, sessionVersion;
    std::vector<Ref<const Event>> playerEvents;
    Ref<const Spin> spin;
    Ref<const Game> game;
    static void describe(Describe<Answer>& c)
    {
        c.fields<&Answer::status, &Answer::contextId, &Answer::sessionVersion, &Answer::playerEvents, &Answer::spin,
            &Answer::game>();
    }
};

void JsonDocument(benchmark::State& state)
{
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(answerText().data(), answerText().size());
        benchmark::DoNotOptimize(document);
    }
}
BENCHMARK(JsonDocument);

void Typing(benchmark::State& state)
{
    const Value answer = json::read(answerText());
    for (auto _ : state) {
        Ref<Answer> typed = make<Answer>();
        ::Typing typing;
        typing.fill(*typed, answer);
        benchmark::DoNotOptimize(typed);
    }
}
BENCHMARK(Typing);

class Model : public Object {
public:
    double stake = 0;
};

class PlainCommand : public Command {
public:
    Model* model = nullptr;
    BaseSignal* first = nullptr;
    BaseSignal* second = nullptr;
    Model* other = nullptr;
};

class BetCommand : public Command {
public:
    Inject<Model> model;
    Inject<BaseSignal> first{"first"}, second{"second"};
    Inject<Model> other{"other"};
};

void NewCommand(benchmark::State& state)
{
    Ref<Model> model = make<Model>();
    BaseSignal signal;
    for (auto _ : state) {
        {
            Ref<PlainCommand> command = make<PlainCommand>();
            command->model = command->other = model.get();
            command->first = command->second = &signal;
            benchmark::DoNotOptimize(command);
        }
        freeReleasedObjects();
    }
}
BENCHMARK(NewCommand);

void MakeCommand(benchmark::State& state)
{
    TestKernel kernel;
    kernel.injector.singleton<Model>();
    kernel.injector.singleton<Model>("other");
    kernel.injector.singleton<BaseSignal>("first");
    kernel.injector.singleton<BaseSignal>("second");
    for (auto _ : state) {
        benchmark::DoNotOptimize(kernel.injector.make<BetCommand>());
        kernel.endFrame();
    }
}
BENCHMARK(MakeCommand);

class Quad : public Object {
public:
    virtual double x() const { return _x; }
    virtual void setX(double x)
    {
        if (x == _x)
            return;
        _x = x;
        ++changes;
    }
    static void describe(Describe<Quad>& c) { c.property<&Quad::x, &Quad::setX>(); }
    int changes = 0;

private:
    double _x = 0;
};

template <class Write> void writeAll(benchmark::State& state, Write write)
{
    std::vector<Ref<Quad>> quads(state.range(0));
    for (Ref<Quad>& quad : quads)
        quad = make<Quad>();
    double x = 0;
    for (auto _ : state) {
        ++x;
        for (const Ref<Quad>& quad : quads)
            write(*quad, x);
        benchmark::ClobberMemory();
    }
    quads.clear();
    freeReleasedObjects();
}

void Setter(benchmark::State& state)
{
    writeAll(state, [](Quad& quad, double x) { quad.setX(x); });
}
BENCHMARK(Setter)->Arg(1000);

void PropertyWrite(benchmark::State& state)
{
    const PropertyRef property(Class::of<Quad>(), "x");
    writeAll(state, [&](Quad& quad, double x) { property.setNumber(quad, x); });
}
BENCHMARK(PropertyWrite)->Arg(1000);

}

BENCHMARK_MAIN();
