#include "viewLayout/LayoutScreen.h"
#include "viewLayout/SampleBundle.h"
#include <benchmark/benchmark.h>

namespace {

// A layout like a lobby's: cards of ten controls each.
Value layoutOf(int controls)
{
    const Value styles = json::read(R"json({
        "box": {"_type": "ui.controls.LayoutGroup", "direction": "vertical", "gap": 4, "paddingTop": "2%", "paddingLeft": 6},
        "caption": {"_type": "Label", "touchable": false, "horizontalCenter": 0},
        "plate": {"_type": "Scale9Image", "textureId": "Lobby/Panel", "width": "80%", "height": "0.2in", "height.phone": "0.1in"},
        "card": {"style": "box", "width": "18%", "height": 190, "children": [
            {"id": "title", "style": "caption", "text": "{room} table"},
            {"id": "chips", "style": "caption", "text": "@(chips + ' chips')"},
            {"id": "plate", "style": "plate", "group": "plates"},
            {"id": "level", "style": "plate", "width": "(plate.width / 2)", "alpha": "@(level / 10 + plate.width / 1000)"},
            {"id": "row", "style": "box", "direction": "horizontal", "width": "90%", "height": 30, "children": [
                {"style": "plate", "width": 12}, {"style": "plate", "width": "25%"}, {"style": "plate", "width": "(6 * 4 + gap)"}]},
            {"id": "play", "_type": "Button", "textureId": "Lobby/Red_Big", "width": "100%", "height": 24, "context": {"room": "{room}"}}]}})json");
    Value cards = Value::list();
    for (int i = 0; i < controls / 10; ++i)
        cards.add(Value::map({{"id", "card"}, {"style", "card"}, {"x", i % 5 * 190}, {"y", i / 5 * 200}}));
    return Value::map({{"styles", styles}, {"controls", cards}});
}

struct Lobby : LayoutScreen {
    explicit Lobby(int controls)
        : LayoutScreen(util::DEVICE_PROFILE_N10, {1280, 800})
        , data(layoutOf(controls))
    {
        bundle = make<SampleBundle>();
    }

    void build()
    {
        view = make<PlainView>("lobby.json");
        view->layout().setContextValues(Value::map({{"chips", 1200}, {"room", "Gold"}, {"level", 3}, {"gap", 2}}));
        stage().addChild(view);
        view->layout().loadViewLayoutFromJson(data, bundle.get(), store());
        view->layout().addResourceBundle(bundle);
        view->layout().addControlsAsChildren();
    }
    void close()
    {
        view->removeFromParent(true);
        view->layout().dispose();
        view = nullptr;
        endFrame();
    }
    const Value data;
};

// From a prepared layout to controls at their places.
void BuildAndPlace(benchmark::State& state)
{
    Lobby lobby(int(state.range(0)));
    lobby.build();
    lobby.frames(3);
    lobby.close();
    for (auto _ : state) {
        lobby.build();
        lobby.frames(1);
        state.PauseTiming();
        lobby.close();
        state.ResumeTiming();
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(BuildAndPlace)->Arg(100)->Arg(300)->Arg(1000)->Arg(3000)->Unit(benchmark::kMillisecond)->Complexity();

void Prepare(benchmark::State& state)
{
    Lobby lobby(int(state.range(0)));
    for (auto _ : state) {
        viewLayout::ViewLayout::clearCache();
        benchmark::DoNotOptimize(viewLayout::LayoutLibrary::current().prepare("lobby.json", lobby.data, lobby.store()));
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(Prepare)->Arg(300)->Arg(3000)->Unit(benchmark::kMillisecond)->Complexity();

void ValueThatChanges(benchmark::State& state)
{
    Lobby lobby(300);
    lobby.build();
    lobby.frames(3);
    double chips = 0;
    for (auto _ : state)
        lobby.view->layout().setContextValue("chips", ++chips);
}
BENCHMARK(ValueThatChanges)->Unit(benchmark::kMicrosecond);

// The check in each frame of a view whose expressions read controls, while nothing changes.
void IdleBindings(benchmark::State& state)
{
    Lobby lobby(300);
    lobby.build();
    lobby.frames(3);
    for (auto _ : state)
        lobby.view->layout().context.updateControlBindings();
}
BENCHMARK(IdleBindings)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
