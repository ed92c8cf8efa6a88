#include "blackjack/TableView.h"
#include "blackjackLobby/BlackjackLobbyModel.h"
#include "device/Input.h"
#include "device/Window.h"
#include "display/Container.h"
#include "display/Stage.h"
#include "doors/Blackjack.h"
#include "games/IMasterControlProgram.h"
#include "kit/TextInput.h"
#include "lobby/LobbyButton2.h"
#include "lobby/LobbyGridView2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using ui::controls::LobbyButton2;

namespace {

// The whole game, offered with blackjack alone.
struct Rooms : Application {
    explicit Rooms(std::vector<std::string> games = {"blackjack"})
        : Application(nullptr, InProcess, {.games = std::move(games)})
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(6);
    }

    template <class V> V* shown(display::Container* in = nullptr)
    {
        if (!in)
            in = &get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = in->numChildren() - 1; i >= 0; --i) {
            auto* child = dynamic_cast<display::Container*>(in->childAt(i));
            if (V* found = dynamic_cast<V*>(child); found && found->isLoaded())
                return found;
            if (V* found = child ? shown<V>(child) : nullptr)
                return found;
        }
        return nullptr;
    }
    LobbyButton2* tile(int index)
    {
        auto* lobby = shown<view::LobbyGridView2>();
        return lobby ? lobby->getFromGroup<LobbyButton2>("lobbyButton", index) : nullptr;
    }
    std::string tiles() // "BlackjackTutorial, LampRoom (locked)"
    {
        std::string all;
        for (int i = 0; tile(i) && tile(i)->data(); ++i)
            all += (i ? ", " : "") + tile(i)->data()->theme() + (tile(i)->data()->locked ? " (locked)" : "");
        return all;
    }
    void tap(const display::DisplayObject& control)
    {
        const Rect place = control.bounds(nullptr);
        tap({place.x + place.width / 2, place.y + place.height / 2});
    }
    void tap(Point at) // on the stage
    {
        Hand hand(get<device::Input>(), [this] { frames(1); });
        const auto& stage = *get<view::ViewLayerManager>().layer(view::Layer::GAME).stage();
        const double pixels = get<device::Window>().pixels().width / stage.size().width;
        hand.tap({at.x * pixels, at.y * pixels});
        seconds(0.5);
    }
    display::DisplayObject* find(const char* control, const char* layer = view::Layer::HUD) // of any view there
    {
        display::Container& views = get<view::ViewLayerManager>().layer(layer);
        for (int i = 0; i < views.numChildren(); ++i) {
            auto* view = dynamic_cast<view::BaseView*>(views.childAt(i));
            if (auto* found = view ? view->getControl(control, true) : nullptr)
                return found;
        }
        return nullptr;
    }
    view::BaseView* dialog(const char* name)
    {
        waitFor([&] { return popups().find(name) && popups().find(name)->isLoaded(); }, 20);
        seconds(1);
        return popups().find(name);
    }
    view::PopupManager& popups() { return get<view::PopupManager>(); }
    model::ITableModel& table() { return get<model::ITableModel>(); }
    const std::string& state() { return get<model::IMasterControlProgram>().currentState(); }
    model::ZAZSlotsPlayerModel& player() { return get<model::ZAZSlotsPlayerModel>(); }
};

}

TEST(BlackjackRooms, AreFound)
{
    Rooms game;
    EXPECT_EQ(game.state(), "blackjack_lobby");
    EXPECT_EQ(game.tiles(), "BlackjackTutorial, LampRoom (locked), FerrySaloon (locked), GlassPier (locked)");
    game.keepPicture("bjl-1-lobby");
}

// Among other games: through the door of theirs, and back again.
TEST(BlackjackRooms, HaveADoor)
{
    for (const char* slots : {"slots", "map:4001"}) {
        Rooms game({slots, "blackjack"});
        EXPECT_EQ(game.state(), "top_lobby");
        auto* doors = game.shown<view::LobbyMainView>();
        ASSERT_TRUE(doors);
        game.keepPicture("bjl-0-doors");
        game.tap(*doors->getControl("blackjackButton"));
        game.seconds(2);
        EXPECT_EQ(game.state(), "blackjack_lobby");
        EXPECT_TRUE(game.tile(0));
        game.tap(*game.find("backBtn"));
        game.seconds(2);
        EXPECT_EQ(game.state(), "top_lobby");

        doors = game.shown<view::LobbyMainView>();
        ASSERT_TRUE(doors);
        game.tap(*doors->getControl("slotsButton"));
        game.seconds(8);
        EXPECT_EQ(game.state(), slots == std::string("slots") ? "slots_lobby" : "map_slots_lobby");
        game.keepPicture("bjl-0-slots");
        game.tap(*game.find("backBtn"));
        game.seconds(8);
        EXPECT_EQ(game.state(), "top_lobby");
        EXPECT_TRUE(game.shown<view::LobbyMainView>());
    }
}

// A person taps where the arrow points. Pairs are split, and nobody needs an insurance.
TEST(BlackjackRooms, TeachTheGame)
{
    Rooms game;
    game.tap(*game.tile(0));
    ASSERT_TRUE(game.waitFor([&] { return game.table().isTutorialTable(); }, 20));
    game.waitFor([&] { return game.shown<view::TableView>(); }, 10);
    const double before = game.player().chips;
    auto* teacher = game.find("tutorialArrow");
    int taps = 0;
    for (; taps < 40 && !game.popups().find("TravelNowDialog2View"); ++taps) {
        auto* table = game.shown<view::TableView>();
        ASSERT_TRUE(table);
        teacher = game.find("tutorialArrow");
        game.keepPicture(("bjl-2-lesson-" + std::to_string(10 + taps)).c_str());
        if (table->getControl("insurance")->visible())
            game.tap(*table->getButton("declineInsuranceButton"));
        else if (auto* split = table->getButton("splitButton"); split->visible())
            game.tap(*split);
        else if (teacher && teacher->visible()) {
            const Rect arrow = teacher->bounds(nullptr);
            game.tap({arrow.x + arrow.width / 2, arrow.y + arrow.height + 30});
        } else
            for (const char* known : {"minBetButton", "standButton"}) { // he needs no arrow any more
                if (table->getButton(known)->visible())
                    game.tap(*table->getButton(known));
            }
        game.seconds(1.5);
    }
    ASSERT_LT(taps, 40);
    EXPECT_EQ(game.player().chips, before + 50 + 100 + 150 + 75 + 50) << "every round is won";
    auto* travel = game.dialog("TravelNowDialog2View");
    ASSERT_TRUE(travel);
    game.keepPicture("bjl-3-travel");
    game.tap(*travel->getButton("travelButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.table().currentThemeId() == 5001 && game.shown<view::TableView>(); }, 20));
    game.seconds(3);
    game.keepPicture("bjl-4-lampRoom");
}
