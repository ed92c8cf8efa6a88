#include "display/TextureMemory.h"
#include "doors/Slots.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/machine/SlotMachineView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"
#include <malloc.h>

namespace {

struct Visits : Application {
    Visits()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
        casino().guest(get<model::ZAZSlotsPlayerModel>().playerId)->xp = 3000; // all are open to him
    }
    view::SlotMachineView* machine()
    {
        display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        auto* view = game.numChildren() ? dynamic_cast<view::SlotMachineView*>(game.childAt(0)) : nullptr;
        return view && view->isLoaded() && get<model::ZAZSlotsPlayerModel>().tableId() > 0 ? view : nullptr;
    }
    bool visit(int32_t specId)
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(specId);
        if (!waitFor([&] { return machine(); }, 60))
            return false;
        seconds(3);
        machine()->getButton("spinButton")->dispatch(display::EventType::Triggered);
        seconds(2);
        signal("ForceReturnToLobbySignal").dispatch();
        seconds(5);
        return get<model::IMasterControlProgram>().isCurrentStateLobby();
    }
    static double megabytes()
    {
        const struct mallinfo2 heap = mallinfo2();
        return (double(heap.uordblks) + double(heap.hblkhd) + double(display::TextureMemory::used())) / (1 << 20);
    }
};

}

// Whoever plays the whole evening has as much memory left as after the second machine.
TEST(Slots, MachinesTakeTheirMemoryWithThem)
{
    for (const int32_t machine : {4101, 4120}) { // Harbour Lights from the map, and Six Sails, which is built by hand
        SCOPED_TRACE(machine);
        Visits game;
        double second = 0;
        for (int i = 1; i <= 20; ++i) {
            ASSERT_TRUE(game.visit(machine)) << i;
            if (i == 2)
                second = game.megabytes();
        }
        EXPECT_LT(game.megabytes(), second + 5);
    }
}
