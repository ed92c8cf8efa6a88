#pragma once
#include "data/Json.h"
#include "display/Container.h"
#include "machines/SlotsBetResponse.h"
#include "reels/ReelEngine.h"
#include "slots/AtMachine.h"
#include "view/BaseView.h"
#include "view/ViewLayerManager.h"

// A machine's reels with the settings of its layout, and rectangles as symbols.
struct Reels : AtMachine {
    using BaseSymbol = util::BaseSymbol;
    using SlotsBetResponse = data::betable::SlotsBetResponse;

    explicit Reels(const std::string& theme)
        : spec(machine(theme))
    {
        const std::string name = char(std::tolower(theme[0])) + theme.substr(1);
        const Value layout = json::read(pack::readFile("content/layouts/slots/" + theme + "/" + name + "Layout.json").text());
        reels = serializer.fromObject<util::ReelEngine>(layout["data"]["reelEngine"]);
        Value styles = Value::map(), drums = Value::list();
        for (const auto& symbol : spec->symbols)
            styles.set(symbol->name,
                Value::map({{"_type", "display.Quad"}, {"width", reels->symbolWidth},
                    {"height", reels->symbolHeight * symbol->height}}));
        for (size_t drum = 0; reels->isGrid() && drum < spec->numReels(); ++drum)
            drums.add(Value::map({{"_type", "ui.controls.LayoutGroup"}, {"x", drum % 3 * 200}, {"y", drum / 3 * 140}}));
        const Value clips = Value::list({Value::map(
            {{"_type", "ui.controls.LayoutGroup"}, {"id", "clip"}, {"width", 704}, {"height", 402}, {"children", drums}})});
        get<model::ILayoutDataModel>().addLayoutData("reels.json", Value::map({{"styles", styles}, {"controls", clips}}));
        view = make<view::BaseView>("reels.json");
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, view);
        seconds(0.5);
        injector.fill(*reels);
        clip = view->getControl<display::Container>("clip");
        windowHeight = reels->isGrid() ? reels->symbolHeight : reels->symbolHeight * spec->windowHeight;
        reels->initialize({*view, {clip}, windowHeight});
        reels->setSpec(*spec);
        view->processManager().clock().add(*reels);
        get<signals::SlotsSymbolStoppedSignal>("SlotsSymbolStopped").add(scope.bind([this](BaseSymbol& symbol) {
            landed.push_back({symbol.reelIndex, symbol.rowIndex});
        }));
        get<signals::SlotsSymbolMatchedSignal>("SlotsSymbolMatched").add(scope.bind([this](BaseSymbol& symbol) {
            matched.push_back({symbol.reelIndex, symbol.rowIndex});
        }));
        get<BaseSignal>("SlotsReelStopped").add(scope.bind([this](int reel) { stopped.push_back(reel); }));
        count("SlotsReelsStopped");
    }
    ~Reels() { reels->dispose(); }

    Ref<SlotsBetResponse> answer(const std::string& rows, const Value& outcomes = Value::list())
    {
        Value window = Value::list();
        for (size_t at = 0; at < rows.size();) {
            const size_t end = std::min(rows.find_first_of(" /", at), rows.size());
            if (at == 0 || rows[at - 1] == '/')
                window.add(Value::list());
            Value row = window[window.size() - 1];
            row.add(rows.substr(at, end - at));
            window.setAt(window.size() - 1, row);
            at = end + 1;
        }
        return serializer.fromObject<SlotsBetResponse>(
            Value::map({{"window", window}, {"spinType", "BET"}, {"reelSetName", "regular"}, {"outcomes", outcomes}}));
    }
    std::string seen()
    {
        std::string all;
        for (int row = 0; row < spec->windowHeight; ++row) {
            for (int reel = 0; reel < reels->numReels(); ++reel) {
                const BaseSymbol* symbol = reels->getVisibleSymbolDisplayObject(reel, row);
                all += (reel ? " " : row ? "/" : "") + (symbol ? symbol->spec->name : "-");
            }
        }
        return all;
    }
    bool waitForEnd(double most = 8)
    {
        for (int frame = 0; frame < most * 60 && !count("SlotsReelsStopped"); ++frame)
            frames(1);
        return count("SlotsReelsStopped") == 1;
    }

    util::Serialization serializer = [] {
        util::Serialization made{util::Serialization::Lenient};
        made.defaultPackages = {"dataModel", "dataModel.slots", "data.betable"};
        return made;
    }();
    Ref<const dataModel::spec::SlotMachineSpec> spec;
    Ref<util::ReelEngine> reels;
    Ref<view::BaseView> view;
    display::Container* clip = nullptr;
    double windowHeight = 0;
    std::vector<std::pair<int, int>> landed, matched; // reel, row
    std::vector<int> stopped;
};
