#include "device/Window.h"
#include "display/Stage.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/CashTables.h"
#include "poker/lobby/PlayerProfileDisplay.h"
#include "poker/lobby/PokerLobby.h"
#include "poker/lobby/Tournaments.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using model::MasterControlProgram;
using model::PokerLobbyModel;

// The game as it is started with hold'em alone: ./play --games poker
struct Inn : Application {
    explicit Inn(const std::string& name = "tablet", device::Screen screen = {1280, 800, 160})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"poker"}})
        , name(name)
        , hand(get<device::Input>(), [this] { frames(1); })
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(4);
        get<signals::command::PlayPokerCommandSignal>().add(
            _scope.bind([this](const service::JoinTableData& table, const std::string& state, const service::PlayTableData& how) {
                ways.push_back(state + (how.spectate ? " watch " : " sit ") + std::to_string(table.specId)
                    + (table.gameId > 0 ? " there" : ""));
            }));
    }
    void look(const std::string& what) { keepPicture(("pl " + name + " " + what).c_str()); }
    void tap(display::DisplayObject* object)
    {
        ASSERT_TRUE(object);
        display::Stage& stage = *object->stage();
        const Rect box = object->bounds(&stage);
        hand.tap(
            Point{box.x + box.width / 2, box.y + box.height / 2} * (get<device::Window>().pixels().width / stage.size().width));
        frames(2);
    }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }
    view::PokerLobbyView* lobby()
    {
        auto* frame = dynamic_cast<view::LobbyView*>(
            get<view::ViewLayerManager>().layerGetChildByName(view::Layer::GAME, view::LobbyView::NAME));
        auto* layer = frame ? frame->getLayer(view::LobbyView::LOBBY) : nullptr;
        return layer && layer->numChildren() ? dynamic_cast<view::PokerLobbyView*>(layer->childAt(layer->numChildren() - 1))
                                             : nullptr;
    }
    view::BaseView& front() { return *lobby()->getControl<view::BaseView>("frontendView"); }
    view::BaseView& tables() { return *lobby()->getControl<view::BaseView>("cashGamesView"); }
    view::BaseView& cups() { return *lobby()->getControl<view::BaseView>("sngView"); }
    view::LobbyTableView& table() { return *tables().getControl<view::LobbyTableView>("lobbyTable"); }
    view::PokerTournamentIconView& postcard(int index)
    {
        return *cups().getControl<view::PokerTournamentIconView>("pokerTournamentIconView" + std::to_string(index));
    }
    static std::string text(const view::BaseView& view, const char* label) { return view.getLocLabel(label)->plainText(); }
    int asked(std::string_view path, std::string_view fields = {})
    {
        int count = 0;
        for (const house::Visit& visit : casino().visits())
            count += visit.path == path && visit.fields.find(fields) != std::string::npos;
        return count;
    }
    void enter(const char* option, const char* way)
    {
        tap(front().getControl(option));
        seconds(0.6);
        tap(front().getControl(way));
        seconds(2);
    }

    const std::string name;
    Hand hand;
    std::vector<std::string> ways; // to tables

private:
    Scope _scope;
};

}

TEST(PokerLobby, HasThreeWaysInside)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        Inn game(name, screen);
        ASSERT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        ASSERT_TRUE(game.lobby());
        EXPECT_TRUE(game.front().visible());
        EXPECT_FALSE(game.tables().visible() || game.cups().visible());
        game.look("front");
        game.tap(game.front().getControl("selectTableZAZImage"));
        game.seconds(0.6);
        game.look("front tables");
        game.tap(game.front().getControl("subButtonNoLimit"));
        game.seconds(3);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_TABLE_LOBBY);
        EXPECT_TRUE(game.tables().visible());
        game.look("tables");
        game.get<model::IMasterControlProgram>().executeAction(MasterControlProgram::ACTION_BACK);
        game.seconds(0.5);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_LOBBY);
        EXPECT_TRUE(game.front().visible());
        game.tap(game.front().getControl("tournamentsZAZImage"));
        game.seconds(0.6);
        game.look("front cups");
        game.tap(game.front().getControl("subButtonSNG"));
        game.seconds(3);
        EXPECT_EQ(game.state(), MasterControlProgram::STATE_POKER_SNG_LOBBY);
        EXPECT_TRUE(game.cups().visible());
        game.look("cups");
    }
}
