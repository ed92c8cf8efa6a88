#include "bonusGames/SlotsTemplateBonusGameView.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "data/Json.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "doors/Slots.h"
#include "games/IMasterControlProgram.h"
#include "kit/Label.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"

namespace {

// A player at a machine whose next spin starts its bonus game.
struct Player : Application {
    explicit Player(bool hasPhone)
        : Application(nullptr, InProcess, {.screen = hasPhone ? device::Screen{1136, 640, 326} : device::Screen{2048, 1536, 264}})
    {
        device = hasPhone ? "phone-" : "tablet-";
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    std::string state() { return find<view::SlotsTemplateView>()->getContextValue("CURRENT_STATE").toText(); }
    bool sitDown(int specId)
    {
        openHarbours();
        get<model::IMasterControlProgram>().setState("map_slots_game");
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(specId);
        const bool isThere = waitFor([this] { return find<view::SlotsTemplateView>() && state() != "intro"; }, 60);
        seconds(1);
        return isThere;
    }
    void spin(house::Wish wish)
    {
        casino().plan().spin(std::move(wish));
        find<view::SlotsTemplateView>()->getButton("spinButton")->dispatch(display::EventType::Triggered);
    }
    view::SlotsTemplateBonusGameView* winBonus(Value wish)
    {
        spin(house::Wish::bonus(std::move(wish)));
        waitFor([this] { return find<view::SlotsTemplateBonusGameView>(); }, 40);
        return find<view::SlotsTemplateBonusGameView>();
    }
    void backToReels()
    {
        EXPECT_TRUE(waitFor(
            [this] {
                auto* frame = find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP);
                if (frame && frame->getButton("okFeedCloseButton")->visible())
                    frame->getButton("okFeedCloseButton")->dispatch(display::EventType::Triggered);
                return state() == "idle" || state() == "show_paylines";
            },
            60))
            << state();
        auto& player = get<model::ZAZSlotsPlayerModel>();
        EXPECT_EQ(player.chips, casino().guest(player.playerId)->chips);
    }
    void keep(const std::string& name) { keepPicture((device + name).c_str()); }
    Point pixel(display::DisplayObject& on, Point at)
    {
        return on.toStage(at) * (double(options.screen.width) / on.stage()->size().width);
    }
    std::string device;
};

}

TEST(BonusGames, ThePlayerPlantsABed)
{
    for (const bool hasPhone : {true, false}) {
        Player game(hasPhone);
        ASSERT_TRUE(game.sitDown(4102));
        auto& player = game.get<model::ZAZSlotsPlayerModel>();
        game.casino().guest(player.playerId)->chips = 100; // the last ones: nobody offers others over the game
        player.chips.set(100);
        auto* bed = game.winBonus(Value::list({"PIPE", "PIPE", "BOX", "TEE3", "JAY1", "ELL2"}));
        ASSERT_TRUE(bed);
        game.seconds(1);
        game.keep("bed-1");
        EXPECT_GE(bed->getControl("currentArea")->toStage({}).y, 0) << "upright pieces are seen whole";

        // The first piece is dragged to the left, the second one moved by keys. Together they fill a row.
        auto& field = *bed->getControl("playfield");
        game.hand.drag(game.pixel(field, {200, 100}), game.pixel(field, {95, 100}));
        game.keep("bed-2");
        game.hand.drag(game.pixel(field, {200, 50}), game.pixel(field, {200, 190}));
        game.seconds(0.5);
        game.keep("bed-3");
        game.seconds(1);
        game.get<model::IChatModel>().setChatView(true); // writes to the others at the machine
        game.seconds(1);
        game.hand.key(' ');
        game.seconds(1);
        game.get<model::IChatModel>().setChatView(false);
        EXPECT_EQ(bed->getContextValue("piececount"), "2/10");
        game.hand.key(device::Key::Right);
        game.hand.key(device::Key::Right);
        game.hand.key(device::Key::Right);
        game.hand.key(' ');
        game.seconds(1.3);
        game.keep("bed-4");
        EXPECT_EQ(dynamic_cast<kit::Label*>(bed->getChildByNameR("sum"))->text(), "220") << "the piece and its row";
        game.seconds(1.5);
        EXPECT_EQ(bed->getContextValue("totalScore"), (12 + 12 + 10) * 10);

        // A player who leaves finds the game again.
        if (!hasPhone) {
            game.get<model::IMasterControlProgram>().executeAction("back");
            ASSERT_TRUE(
                game.waitFor([&] { return game.find<view::LobbyMapSlotsView>() && !game.find<view::SlotsTemplateView>(); }, 40));
            game.seconds(2);
            game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4102);
            const auto isBackInTheGame = [&] { // the button is pressed as soon as it is there
                if (auto* machine = game.find<view::SlotsTemplateView>();
                    machine && !machine->getContextValue("CURRENT_STATE").truth())
                    machine->getButton("spinButton")->dispatch(display::EventType::Triggered);
                return game.find<view::SlotsTemplateBonusGameView>();
            };
            ASSERT_TRUE(game.waitFor(isBackInTheGame, 60)) << game.state();
            bed = game.find<view::SlotsTemplateBonusGameView>();
            EXPECT_EQ(bed->getContextValue("totalScore"), 0);
        }
        for (int piece = 0; piece < 10 && game.state() == "bonus_game"; ++piece) {
            for (int step = 0; step < 4; ++step)
                game.hand.key(piece % 2 ? device::Key::Right : device::Key::Left);
            game.hand.key(device::Key::Down);
            game.seconds(1.4);
            if (piece == 4)
                game.keep("bed-5");
        }
        EXPECT_TRUE(game.waitFor([&] { return game.state() == "bonus_game_summary"; }, 20)) << game.state();
        game.seconds(1);
        game.keep("bed-6");
        game.backToReels();
        game.seconds(1);
        game.keep("bed-7");
    }
}

TEST(BonusGames, TheLampHoldsOffTheImps)
{
    for (const bool hasPhone : {true, false}) {
        Player game(hasPhone);
        ASSERT_TRUE(game.sitDown(4105));
        game.seconds(2);
        game.keep("waves-0");
        game.spin(house::Wish::read(json::read(R"({"window": [["Gull", "Net", "Bell", "Horn", "Seal"],
            ["FlagRed", "FlagBlue", "FlagGold", "Keeper", "Net"], ["Bell", "Horn", "Seal", "Gull", "Horn"],
            ["Gull", "Seal", "Net", "Bell", "Keeper"]]})")));
        EXPECT_TRUE(game.waitFor([&] { return game.state() == "show_paylines"; }, 20)) << game.state();
        game.seconds(1.5);
        game.keep("waves-flags");
        game.seconds(2);
        auto* rock = game.winBonus(Value::list({1, 3, 1, 6, 5, 1, 1, 1}));
        ASSERT_TRUE(rock);
        game.seconds(1);
        game.keep("waves-1");
        auto* imp = dynamic_cast<ui::controls::VAVIvade*>(rock->getControl<display::Container>("targetItem")->childAt(0));
        const Weak skeleton = imp->data();
        for (int item = 0; item < 8 && game.state() == "bonus_game"; ++item) {
            auto* crate = rock->getControlFromGroup("pickItem", (item * 5) % 12);
            game.hand.tap(game.pixel(*crate, {41, 48}));
            game.seconds(1.25);
            game.keep("waves-2-" + std::to_string(item));
            game.seconds(3.5);
        }
        game.keep("waves-3");
        EXPECT_TRUE(game.waitFor([&] { return game.state() == "bonus_game_summary"; }, 30)) << game.state();
        game.seconds(1);
        game.keep("waves-4");
        game.backToReels();
        EXPECT_FALSE(skeleton) << "the imps and their pictures went with the game";
    }
}

TEST(BonusGames, TheRockLiesAtTheEndOfTheMap)
{
    Player game(false);
    auto* map = game.find<view::LobbyMapSlotsView>();
    ASSERT_TRUE(map);
    for (int i = 0; i < 8; ++i) {
        game.hand.drag({1900, 500}, {200, 500});
        game.seconds(0.5);
    }
    game.seconds(2);
    game.keep("map-end");
    const Rect rock = map->getControlFromGroup("mapButton", 4)->bounds(map->stage());
    EXPECT_TRUE(rock.x >= 0 && rock.x + rock.width <= map->stage()->size().width) << rock.x;
}
