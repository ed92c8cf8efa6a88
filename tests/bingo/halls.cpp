#include "bingo/BingoRoundResultsView.h"
#include "bingo/BingoTemplateMediator.h"
#include "bingo/Rules.h"
#include "device/Window.h"
#include "display/Stage.h"
#include "doors/Bingo.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "help/ShowHelpView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

using model::BingoRoomModel;
using model::MasterControlProgram;
constexpr int ferryHall = 2201, bellLoft = 2202, tutorialHall = 2200;

// The game as it is started with bingo alone: ./play --games bingo
struct Pier : Application {
    explicit Pier(device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = {"bingo"}})
        , hand(get<device::Input>(), [this] { frames(1); })
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    BingoRoomModel& room() { return get<BingoRoomModel>(); }
    model::ZAZSlotsPlayerModel& player() { return get<model::ZAZSlotsPlayerModel>(); }
    house::Guest& guest() { return *casino().guest(player().playerId); }
    std::string state() { return get<model::IMasterControlProgram>().currentState(); }

    void tap(display::DisplayObject* object)
    {
        ASSERT_TRUE(object);
        display::Stage& stage = *object->stage();
        const Rect box = object->bounds(&stage);
        hand.tap(
            Point{box.x + box.width / 2, box.y + box.height / 2} * (get<device::Window>().pixels().width / stage.size().width));
        frames(2);
    }
    template <class V> V* shown(const char* layer)
    {
        display::Container& views = get<view::ViewLayerManager>().layer(layer);
        for (int i = 0; i < views.numChildren(); ++i) {
            if (auto* view = dynamic_cast<V*>(views.childAt(i)))
                return view;
        }
        return nullptr;
    }
    view::BingoRoundResultsView* results() { return shown<view::BingoRoundResultsView>(view::Layer::POPUP); }
    void closeHelp()
    {
        if (auto* help = shown<view::ShowHelpView>(view::Layer::POPUP))
            tap(help->getButton("exitButton"));
        seconds(1);
    }
    view::BingoTemplateView* hall() { return shown<view::BingoTemplateView>(view::Layer::GAME); }

    // Whatever shall come, however long it takes.
    template <class F> bool await(F condition, double patience = 120)
    {
        for (double waited = 0; !condition(); waited += 0.1) {
            if (waited > patience)
                return false;
            seconds(0.1);
        }
        return true;
    }
    void enter(int spec)
    {
        get<model::IMasterControlProgram>().setState(MasterControlProgram::STATE_BINGO_GAME);
        get<signals::command::PlayBingoCommandSignal>("PlayBingoCommandSignal").dispatch(spec);
        ASSERT_TRUE(await([this] { return room().id > 0 && hall() && hall()->isLoaded(); }, 30));
        seconds(1);
    }
    void buy(int count) { tap(hall()->getButtonFromGroup("buyButton", count - 1)); }
    display::DisplayObject* partOf(int card, const char* part)
    {
        auto* display = dynamic_cast<display::Container*>(hall()->getControl<display::Container>("cardHolder")->childAt(0));
        auto* row = display ? dynamic_cast<display::Container*>(display->childAt((card - 1) / 2)) : nullptr;
        auto* group = row ? dynamic_cast<display::Container*>(row->childByName(std::to_string(card - 1))) : nullptr;
        return group ? view::BaseView::findChildByNameR(part, *group) : nullptr;
    }
    display::DisplayObject* square(int card, int index)
    {
        auto* container = dynamic_cast<display::Container*>(partOf(card, "cardContainer"));
        auto* column = dynamic_cast<display::Container*>(container->childByName("col" + std::to_string(index / 5)));
        auto* box = dynamic_cast<display::Container*>(column->childByName(std::to_string(index)));
        return box->childByName("touchQuad");
    }
    int requests(std::string_view path)
    {
        int count = 0;
        for (const house::Visit& visit : casino().visits())
            count += visit.path == path;
        return count;
    }
    Hand hand;
};

}

TEST(Bingo, IsPlayedFromThePierToTheResults)
{
    Pier game;
    ASSERT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    game.closeHelp();
    game.seconds(4);
    game.keepPicture("lobby");
    game.enter(ferryHall);
    game.keepPicture("hall buy");
    game.casino().plan().wish("bingo", Value::map({{"line", 6}}));
    game.buy(4);
    EXPECT_EQ(game.player().bingoBeans, 60 - 8);
    game.seconds(2);
    game.keepPicture("hall waiting");
    ASSERT_EQ(game.room().cards.size(), 4u);

    // He marks one corner before its call, the others after it, and claims his line.
    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_IN_PLAY; }));
    game.seconds(1);
    game.tap(game.square(1, 24));
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 3; }));
    game.seconds(1);
    for (const int corner : {0, 4, 20})
        game.tap(game.square(1, corner));
    game.seconds(1);
    EXPECT_EQ(game.requests("bingo/daub"), 3);
    game.keepPicture("hall play");
    ASSERT_TRUE(game.await([&] { return game.room().ballsCalled().size() >= 6; }));
    game.seconds(1);
    EXPECT_EQ(game.requests("bingo/daub"), 4) << "the marked one follows by itself";
    EXPECT_EQ(game.room().card(1)->daubedSquares().size(), 4u);
    game.tap(game.partOf(1, "bingoButton"));
    game.seconds(1);
    EXPECT_TRUE(game.room().card(1)->bingoed);
    EXPECT_TRUE(game.partOf(1, "bingoedOverlay")->visible());
    game.keepPicture("hall bingo");

    // The prize for the first place shows when he has seen the results.
    ASSERT_TRUE(game.await([&] { return game.results(); }, 300));
    EXPECT_EQ(game.player().bingoBeans, 60 - 8);
    game.seconds(2);
    game.keepPicture("results");
    game.tap(game.results()->getButton("skipButton"));
    game.seconds(1);
    game.keepPicture("results skipped");
    game.tap(game.results()->getButton("closeButton"));
    game.seconds(1);
    EXPECT_GE(game.player().bingoBeans, 60 - 8 + 12);
    EXPECT_EQ(game.player().bingoBeans, game.guest().bingo.beans);
    EXPECT_EQ(game.player().chips, game.guest().chips);

    ASSERT_TRUE(game.await([&] { return game.room().clientState() == BingoRoomModel::CLIENT_STATE_CAN_PURCHASE; }));
    EXPECT_TRUE(game.hall()->getControl("buyCards")->visible());
    EXPECT_TRUE(game.room().cards.empty());
    game.signal("LeaveTableCommandSignal").dispatch();
    game.seconds(6);
    EXPECT_EQ(game.state(), MasterControlProgram::STATE_BINGO_LOBBY);
    EXPECT_FALSE(game.hall());
    EXPECT_EQ(game.room().id, 0);
    game.keepPicture("lobby again");
}
