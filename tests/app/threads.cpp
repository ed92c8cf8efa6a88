#include "hud/HUD.h"
#include "map/LobbyMapSlotsView.h"
#include "support/game/Application.h"
#include "view/ViewLayerManager.h"
#include <chrono>
#include <thread>

// Uses threads, a real network connection and slow files.
TEST(RealGame, LeadsToTheLobby)
{
    for (const int slow : {0, 60}) {
        Application game(nullptr, TestGame::Sockets);
        game.loop.workers = slow ? 1 : 3;
        if (slow) { // these jobs delay each file
            for (int i = 0; i < 5; ++i)
                game.loop.work(
                    [slow] { return std::this_thread::sleep_for(std::chrono::milliseconds(slow)), 0; }, Callback<int>());
        }
        game.watch({"GameInteractiveSignal"});
        game.open();
        ASSERT_TRUE(game.waitFor([&] { return !game.takeHeard().empty(); }, 30)) << "the login screen";
        logIn(game);
        auto isThere = [&] {
            auto& layers = game.get<view::ViewLayerManager>();
            const auto& screens = layers.layer(view::Layer::GAME);
            auto* map = screens.numChildren() == 1 ? dynamic_cast<view::LobbyMapSlotsView*>(screens.childAt(0)) : nullptr;
            return map && map->isLoaded() && layers.layerGetChildByName(view::Layer::HUD, "HUD");
        };
        EXPECT_TRUE(game.waitFor(isThere, 30)) << slow;
    }
}
