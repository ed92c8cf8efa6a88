#include "games/IMasterControlProgram.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsTemplatePayoutFrameView.h"
#include "slots/machine/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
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
    // Closes the frame that celebrates a win, when one is up.
    void goOn()
    {
        display::Container& popups = get<view::ViewLayerManager>().layer(view::Layer::POPUP);
        for (int i = 0; i < popups.numChildren(); ++i) {
            auto* frame = dynamic_cast<view::SlotsTemplatePayoutFrameView*>(popups.childAt(i));
            if (frame && frame->isLoaded() && frame->getButton("okFeedCloseButton")->visible())
                press(*frame, "okFeedCloseButton");
        }
    }
    void spin(view::BaseView& machine, house::Wish wish)
    {
        casino().plan().spin(std::move(wish));
        press(machine, "spinButton");
    }
    // Whatever a spin leads to, the player gets to the moment at which he may spin again.
    std::string playOn(view::BaseView& machine, double seconds = 90)
    {
        std::string way, last = state();
        const bool arrives = waitFor(
            [&] {
                if (const std::string now = state(); now != last)
                    way += (last = now) + " ";
                if (last == "free_spins_intro" && frames_++ % 200 == 199)
                    press(machine, "spinButton");
                if (last.ends_with("summary") || last == "big_win")
                    goOn();
                return last == "idle" || last == "show_paylines";
            },
            seconds);
        EXPECT_TRUE(arrives) << way;
        return way;
    }
    int frames_ = 0;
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
    game.seconds(2);
    game.keepPicture("road-3-machine");

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const double before = player.chips;
    game.spin(*machine, house::Wish::symbols("5xWhale"));
    game.seconds(0.7);
    game.keepPicture("road-4-spinning");
    ASSERT_TRUE(game.waitForState("big_win"));
    game.seconds(2);
    game.keepPicture("road-5-win");
    EXPECT_EQ(player.chips, before + 24. * 20 * player.defaultLineBet) << "25 times the bet, less the bet";
    game.playOn(*machine);
    game.seconds(1.5);
    game.keepPicture("road-6-after");
}

TEST(Slots, EverySpinLeadsToTheNext)
{
    Road game;
    auto* machine = game.sitDown();
    if (!machine)
        return;
    ASSERT_TRUE(game.waitForState("idle", 30));
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const struct {
        const char* name;
        house::Wish wish;
        const char* way; // a state on it
    } spins[] = {
        {"a small win", house::Wish::symbols("3xShip"), "show_paylines"},
        {"nothing", house::Wish::lose(), "idle"},
        {"free spins", house::Wish::freeSpins(), "free_spins_spin"},
        {"a bonus game", house::Wish::bonus(), "bonus_game_summary"},
    };
    for (const auto& spin : spins) {
        game.spin(*machine, spin.wish);
        game.seconds(0.5);
        const std::string way = game.playOn(*machine);
        EXPECT_NE(way.find(spin.way), std::string::npos) << spin.name << ": " << way;
        game.seconds(1);
        game.keepPicture((std::string("after ") + spin.name).c_str());
        EXPECT_EQ(player.chips, game.casino().guest(player.playerId)->chips) << spin.name;
    }
}

TEST(Slots, ThePlayerReadsThePaysAndLeaves)
{
    Road game;
    auto* machine = game.sitDown();
    if (!machine)
        return;
    ASSERT_TRUE(game.waitForState("idle", 30));
    game.press(*machine, "helpPaysButton");
    game.seconds(2);
    EXPECT_EQ(game.state(), "show_paytable");
    game.keepPicture("paytable");
    game.get<view::PopupManager>().clearAllPopups(true);
    game.seconds(0.5);
    EXPECT_EQ(game.state(), "idle");

    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<view::SlotsTemplateView>(); }, 30));
    game.seconds(1);
    game.keepPicture("back on the map");
}

TEST(Slots, SpinsFollowByThemselvesUntilTheyAreStopped)
{
    Road game;
    auto* machine = game.sitDown();
    if (!machine)
        return;
    ASSERT_TRUE(game.waitForState("idle", 30));
    for (int i = 0; i < 3; ++i)
        game.casino().plan().spin(i == 1 ? house::Wish::symbols("3xShip") : house::Wish::lose());
    machine->getButton("spinButton")->dispatch(display::EventType::LongPress);
    int spins = 0;
    std::string last = "idle";
    EXPECT_TRUE(game.waitFor(
        [&] {
            if (const std::string now = game.state(); now != last)
                spins += (last = now) == "bet_spin";
            return spins == 3;
        },
        60));
    game.keepPicture("auto-spin");
    game.press(*machine, "autoSpinStopButton");
    EXPECT_TRUE(game.waitForState("idle", 30)) << game.state();
}

TEST(Slots, ASecondTapStopsTheReels)
{
    Road game;
    auto* machine = game.sitDown();
    if (!machine)
        return;
    ASSERT_TRUE(game.waitForState("idle", 30));
    game.spin(*machine, house::Wish::lose());
    game.seconds(0.3);
    game.press(*machine, "spinButton");
    EXPECT_TRUE(game.waitForState("idle", 1.5)) << "as soon as the answer is there";

    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    player.chips.set(5);
    game.press(*machine, "spinButton");
    game.seconds(0.5);
    EXPECT_EQ(game.state(), "idle") << "not without chips";
}
