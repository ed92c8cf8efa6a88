#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "data/Json.h"
#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "popups/GenericToaster.h"
#include "popups/GenericToasterModel.h"
#include "slots/AutoSpinSelectorView.h"
#include "store/Shop.h"

namespace {

using view::ICelebrations;
using Lines = std::vector<std::string>;

struct Machine : Shop {
    explicit Machine(const char* plan = "{}", device::Screen screen = {})
        : Shop(nullptr, nullptr, plan, {.screen = screen})
    {
        sitDown();
        player().sawHelp("floater");
    }
    view::GenericToaster* toaster(const char* group = "toasterGroupTop")
    {
        auto* toasters = find<view::GenericToasterView>(view::Layer::POPUP);
        auto* place = toasters ? toasters->getLayoutGroup(group) : nullptr;
        return place && place->numChildren() ? dynamic_cast<view::GenericToaster*>(place->childAt(0)) : nullptr;
    }
    // All celebrations and dialogs on the screen, in one line.
    std::string shown()
    {
        std::string all;
        auto* frame = find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP);
        if (frame && frame->getControl("frame")->visible())
            all += "win ";
        if (dialog("LevelUpDialogView"))
            all += "level ";
        if (dialog("MissionPendingReward"))
            all += "mission ";
        if (toaster())
            all += "thanks ";
        return all;
    }
    // Brings the first mission close to its end, so that the next spin finishes it.
    void prepareMission()
    {
        const Value& mission = guest().missions.all.begin()->second;
        guest().counters[packedShelf().spec("MissionSpec", mission["spec"].toNumber())["counter"].toText()]
            += mission["needed"].toNumber();
    }
    void nearlyRise()
    {
        for (const int level = guest().level(); guest().level() == level;)
            ++guest().xp;
        --guest().xp;
    }
};

}

// A spin brings a mission, a new level and more at once.
TEST(Celebrations, ComeOneAfterTheOther)
{
    Machine game(R"({"tags": ["exp.daily_challenges.on"]})");
    game.prepareMission();
    game.nearlyRise();
    game.casino().plan().read(json::read(R"({"news": [{"after": 0, "event": {"_type": "DirectMessage",
        "sender": {"person": "901"}, "message": "Thank you!"}}]})"));
    game.spin(json::read(R"({"symbols": "5xWhale"})"));
    Lines order;
    double pause = 0; // seconds without any
    for (int i = 0; i < 600 && order.size() < 4; ++i) {
        game.frames(1, 0.1);
        const std::string now = game.shown();
        pause += now.empty() ? 0.1 : 0;
        if (now.empty() || (!order.empty() && order.back() == now))
            continue;
        order.push_back(now);
        EXPECT_EQ(std::exchange(pause, 0) > 5, order.size() > 2)
            << now << ": a win and its level belong together, the rest waits";
        game.seconds(1.5);
        game.keepPicture(("one after the other " + std::to_string(order.size()) + " " + now).c_str());
        if (now == "win ")
            game.tap(game.find<view::SlotsTemplatePayoutFrameView>(view::Layer::POPUP)->getButton("okFeedCloseButton"));
        else if (auto* level = game.dialog("LevelUpDialogView")) {
            EXPECT_TRUE(level->getButton("wheelButton")->visible());
            game.tap(level->getButton("laterButton"));
        }
    }
    EXPECT_EQ(order, (Lines{"win ", "level ", "mission ", "thanks "}));
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
}

// The celebration of a new level opens its prize wheel.
TEST(Celebrations, ALevelBringsItsWheel)
{
    Machine game;
    game.nearlyRise();
    game.spin(json::read(R"({"lose": true})"));
    auto* level = game.waitForDialog("LevelUpDialogView", 20);
    ASSERT_TRUE(level);
    game.seconds(1);
    game.tap(level->getButton("wheelButton"));
    auto* wheel = game.waitForDialog("DailySpinView");
    ASSERT_TRUE(wheel);
    const double before = game.chipsAtHouse();
    game.tap(wheel->getControl<view::BaseView>("prizeWheel")->getButton("spinButton"));
    game.seconds(12);
    game.tap(wheel->getControl<view::BaseView>("totalDisplay")->getButton("continueButton"));
    game.seconds(4);
    EXPECT_GT(game.chipsAtHouse(), before);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    EXPECT_EQ(game.state(), "idle") << "where the player came from";
}

// A change of language builds all screens anew.
TEST(Celebrations, TellANewLevelAlsoOnANewScreen)
{
    Machine game;
    view::Stage stage = game.get<ICelebrations>().take();
    game.nearlyRise();
    ++game.guest().xp;
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(2);
    game.signal("ReloadClientSignal").dispatch();
    game.seconds(10);
    stage = nullptr;
    EXPECT_TRUE(game.waitForDialog("LevelUpDialogView", 20));
}

// Automatic spins pause for a new level. Messages wait until the last spin.
TEST(Celebrations, NeverHideReelsThatTurn)
{
    Machine game;
    game.nearlyRise();
    for (int i = 0; i < 3; ++i)
        game.casino().plan().spin(house::Wish::lose());
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(3);
    ASSERT_TRUE(game.waitFor([&] { return game.state() == "bet_spin"; }));
    game.get<model::GenericToasterModel>().queueToaster(
        {.viewLayoutUrl = "labelToasterLayout.json", .labels = {{.controlId = "label", .text = "Ahoy!"}}});
    Lines order;
    for (int i = 0; i < 600 && (order.empty() || order.back() != "thanks "); ++i) {
        game.frames(1, 0.1);
        const std::string now = game.state() == "bet_spin" ? "spin " + game.shown() : game.shown();
        if (now.empty() || (!order.empty() && order.back() == now))
            continue;
        order.push_back(now);
        if (auto* level = game.dialog("LevelUpDialogView")) {
            game.seconds(3);
            game.tap(level->getButton("laterButton"));
        }
    }
    EXPECT_EQ(order, (Lines{"spin ", "level ", "spin ", "thanks "}));

    // A new spin closes the message as soon as it was read.
    game.seconds(0.7);
    ASSERT_TRUE(game.toaster());
    game.spin(json::read(R"({"lose": true})"));
    game.seconds(0.3);
    EXPECT_TRUE(game.toaster());
    game.seconds(1.7);
    EXPECT_FALSE(game.toaster());
}

// A drink is offered after sixty spins. The offer must not appear where the player taps to spin.
TEST(Celebrations, SellNothingByAccident)
{
    for (const device::Screen& screen : {device::Screen{1280, 800, 160}, device::Screen{1136, 640, 326}}) {
        Machine game("{}", screen);
        while (game.guest().level() < 6)
            game.guest().xp += 10;
        game.get<service::IPlayerService>().forceUpdatePlayerData();
        if (auto* level = game.waitForDialog("LevelUpDialogView"))
            game.tap(level->getButton("okButton"));
        game.seconds(1);
        game.player().slotsSpinCount = 59;
        game.spin(json::read(R"({"lose": true})"));
        ASSERT_TRUE(game.waitFor([&] { return game.toaster("toasterGroupBottom"); }, 20));
        game.seconds(1);
        game.keepPicture(screen.width > 1200 ? "drink offered" : "drink offered, phone");
        const auto* stage = game.machine()->stage();
        const Rect offer = game.toaster("toasterGroupBottom")->bounds(stage);
        for (const char* name : {"spinButton", "betButton", "autoSpinButton", "helpPaysButton"}) {
            const Rect button = game.machine()->getButton(name)->bounds(stage);
            EXPECT_TRUE(offer.x + offer.width <= button.x || button.x + button.width <= offer.x
                || offer.y + offer.height <= button.y || button.y + button.height <= offer.y)
                << name;
        }
        for (int tap = 0; tap < 40; ++tap) {
            game.hand.tap(game.machine()->getButton("spinButton"));
            game.frames(6);
        }
        EXPECT_TRUE(game.guest().drinks.glasses.empty());
    }
}

// They are not shown above the login screen.
TEST(Celebrations, EndWithALogout)
{
    Machine game;
    Scope scope;
    bool isShown = false;
    auto& celebrations = game.get<ICelebrations>();
    view::Stage stage = celebrations.take();
    celebrations.ask(ICelebrations::Level, scope.bind([&] { isShown = true; }));
    game.signal("LogoutSignal").dispatch();
    game.seconds(8);
    ASSERT_TRUE(game.get<model::LoginModel>().userId.empty());
    stage = nullptr;
    game.seconds(8);
    EXPECT_FALSE(isShown);
}
