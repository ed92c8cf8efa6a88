#include "games/IMasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "slots/template/SlotsTemplateView.h"
#include "view/ViewLayerManager.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    if (walk.isInLobby()) {
        walk.may("enters a machine", [&] {
            auto* map = walk.find<view::LobbyMapSlotsView>(view::Layer::GAME);
            if (auto* button = map->isLoaded() ? map->getControlFromGroup("mapButton", 0, true) : nullptr)
                button->dispatch(display::EventType::Triggered);
        });
    }
    if (auto* machine = walk.find<view::SlotsTemplateView>(view::Layer::GAME)) {
        for (const char* button : {"spinButton", "spinButton", "betButton", "helpPaysButton"})
            walk.may(std::string("presses ") + button, [=, &walk] { walk.pressButton(*machine, button); });
        const bool isBonus = walk.pick(2);
        walk.may(isBonus ? "spins for a bonus" : "spins for free spins", [=, &walk] {
            walk.casino().plan().spin(isBonus ? house::Wish::bonus() : house::Wish::freeSpins());
            walk.pressButton(*machine, "spinButton");
        });
        if (walk.count<display::DisplayObject>(view::Layer::OVERLAY) == 0) // otherwise the splash covers the button
            walk.may("leaves the machine", [&] { walk.get<model::IMasterControlProgram>().executeAction("back"); });
    }
});
