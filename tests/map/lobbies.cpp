#include "MapScreen.h"
#include "doors/Accounts.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyView.h"

using model::MasterControlProgram;

TEST(LobbyView, PutsTheLobbyOfEachStateIntoItsFrame)
{
    MapScreen game;
    for (const char* lobby : {"LobbyMainView", "LobbySlotsView2"}) {
        game.injector.value(view::MakeView([lobby] {
            auto made = make<display::Container>();
            made->setName(lobby);
            return made;
        }),
            lobby);
    }
    auto& mcp = game.get<model::IMasterControlProgram>();
    mcp.reset(); // back to the top lobby
    for (const char* signal : {"ShowLobbySignal", "GameInteractiveSignal", "HideLoadingViewSignal", "ShowLoadingViewSignal"})
        game.count(signal);
    game.get<service::IPlayerService>().setPlayerDataFromLogin(Value::map());
    Ref<view::LobbyView> frame = make<view::LobbyView>();
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, frame);
    EXPECT_EQ(game.count("ShowLobbySignal"), 1);
    game.seconds(0.5);
    ASSERT_TRUE(frame->isLoaded());
    EXPECT_EQ(game.count("GameInteractiveSignal"), 1);
    EXPECT_EQ(game.count("HideLoadingViewSignal"), 1);

    auto shown = [&] {
        std::string names;
        auto* layer = frame->getLayer("lobby");
        for (int i = 0; i < layer->numChildren(); ++i)
            names += layer->childAt(i)->name() + " ";
        return names;
    };
    EXPECT_EQ(shown(), "LobbyMainView ");
    mcp.setState(MasterControlProgram::STATE_SLOTS_LOBBY);
    game.seconds(0.5);
    EXPECT_EQ(shown(), "LobbyMainView LobbySlotsView2 ") << "one fades below the other";
    mcp.executeAction(MasterControlProgram::ACTION_BACK);
    EXPECT_EQ(shown(), "LobbySlotsView2 LobbyMainView ") << "never more than two";
    game.seconds(1.1);
    EXPECT_EQ(shown(), "LobbyMainView ");

    game.get<BaseSignal>("HideLobbySignal").dispatch();
    EXPECT_EQ(game.count("ShowLoadingViewSignal"), 1);
    EXPECT_TRUE(frame->stage()) << "it stays until it is covered";
    game.get<BaseSignal>("LoadingViewLoadedSignal").dispatch();
    EXPECT_FALSE(frame->stage());
}
