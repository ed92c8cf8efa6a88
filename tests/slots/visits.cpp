#include "display/TextureMemory.h"
#include "doors/Slots.h"
#include "games/IMasterControlProgram.h"
#include "slots/template/SlotsTemplateView.h"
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
    }
    view::SlotsTemplateView* machine()
    {
        display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        auto* view = game.numChildren() ? dynamic_cast<view::SlotsTemplateView*>(game.childAt(0)) : nullptr;
        return view && view->isLoaded() && view->getContextValue("CURRENT_STATE") == Value("idle") ? view : nullptr;
    }
    bool visit()
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101); // Harbour Lights
        if (!waitFor([&] { return machine(); }, 60))
            return false;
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
    Visits game;
    double second = 0;
    for (int i = 1; i <= 20; ++i) {
        ASSERT_TRUE(game.visit()) << i;
        if (i == 2)
            second = game.megabytes();
    }
    EXPECT_LT(game.megabytes(), second + 5);
}
