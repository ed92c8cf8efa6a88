#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"

namespace {

// A new guest of the house, at the map.
struct Road : Application {
    Road()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    template <class V> V* find()
    {
        display::Container& game = get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = 0; i < game.numChildren(); ++i) {
            auto* view = dynamic_cast<V*>(game.childAt(i));
            if (view && view->isLoaded())
                return view;
        }
        return nullptr;
    }
    view::SlotsTemplateView* sitDown()
    {
        auto* map = find<view::LobbyMapSlotsView>();
        dynamic_cast<kit::Button&>(*map->getControlFromGroup("mapButton", 0)).dispatch(display::EventType::Triggered);
        EXPECT_TRUE(waitFor([this] { return find<view::SlotsTemplateView>(); }, 60));
        return find<view::SlotsTemplateView>();
    }
    void press(view::BaseView& view, const char* button)
    {
        view.getButton(button)->dispatch(display::EventType::Triggered);
    }
    std::string state() { return find<view::SlotsTemplateView>()->getContextValue("CURRENT_STATE").toText(); }
    bool waitForState(const char* name, double seconds = 20) { return waitFor([&] { return state() == name; }, seconds); }
};

}

TEST(Slots, AGuestSpinsFromTheMapAndWins)
{
    Road game;
    game.keepPicture("road-1-map");
    auto* machine = game.sitDown();
    if (!machine)
        return;
    game.keepPicture("road-2-splash");
    ASSERT_TRUE(game.waitForState("idle", 30));
    game.keepPicture("road-3-machine");

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const double before = player.chips;
    game.casino().plan().spin(house::Wish::symbols("5xWhale"));
    game.press(*machine, "spinButton");
    game.frames(40);
    game.keepPicture("road-4-spinning");
    ASSERT_TRUE(game.waitFor([&] { return game.state() != "bet_spin"; }, 20)) << game.state();
    game.frames(60);
    game.keepPicture("road-5-win");
    EXPECT_EQ(player.chips, before + 24. * 20 * player.defaultLineBet) << "25 times the bet, less the bet";
    ASSERT_TRUE(game.waitForState("idle", 30)) << game.state();
    game.frames(120);
    game.keepPicture("road-6-after");
}
