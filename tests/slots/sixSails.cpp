#include "data/Json.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "popups/MessagePopupDialogView.h"
#include "records/MessagePopupContent.h"
#include "sixSails/Regatta.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "store/Shop.h"
#include "support/game/Application.h"

namespace {

constexpr int sixSails = 4120;

struct Regatta : Application {
    Regatta(const char* device, device::Screen screen)
        : Application(nullptr, InProcess, {.screen = screen})
        , device(device)
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(4);
        guest().xp = 3000;
        get<model::ZAZSlotsPlayerModel>().setXp(3000);
    }
    void sitDown()
    {
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(sixSails);
        ASSERT_TRUE(waitFor([&] { return machine() && spins().areReelsAtRest() && mediator().gate().isOpen(); }, 60));
    }
    double chips() { return get<model::ZAZSlotsPlayerModel>().chips; }
    view::ZazorevoViZevUdedoView* machine()
    {
        return get<model::ZAZSlotsPlayerModel>().tableId() > 0 ? find<view::ZazorevoViZevUdedoView>() : nullptr;
    }
    mediator::SlotsWindowMediator& mediator()
    {
        return dynamic_cast<mediator::SlotsWindowMediator&>(*mediators.find(*machine()));
    }
    mediator::Spins& spins() { return mediator().spins(); }
    void press(const char* tablet, const char* phone)
    {
        auto* button = machine()->getButton(machine()->getControl("phoneControls")->visible() ? phone : tablet);
        ASSERT_TRUE(button && button->isEnabled());
        button->dispatch(display::EventType::Triggered);
    }
    void spin(const char* wish)
    {
        casino().plan().spin(house::Wish::read(json::read(wish)));
        press("spinButton", "phoneSpinButton");
        ASSERT_TRUE(waitFor([&] { return !spins().areReelsAtRest(); }, 3));
    }
    void spinToEnd(const char* wish)
    {
        spin(wish);
        ASSERT_TRUE(waitFor([&] { return spins().areReelsAtRest(); }, 20));
    }
    void waitUntilFree() // also closes frames that wait for the player
    {
        ASSERT_TRUE(waitFor(
            [&] {
                for (const char* name : {"continueButton", "okFeedCloseButton"}) {
                    if (auto* button = machine()->getButton(name, true); button && button->visible() && isSeen(*button))
                        button->dispatch(display::EventType::Triggered);
                }
                return spins().areReelsAtRest() && mediator().gate().isOpen();
            },
            90));
    }
    static bool isSeen(const display::DisplayObject& object)
    {
        return object.visible() && object.alpha() > 0.9 && (!object.parent() || isSeen(*object.parent()));
    }
    void look(const std::string& name) { keepPicture(("sails " + std::string(device) + " " + name).c_str()); }
    const char* device;
};

}

TEST(SixSails, IsPlayedOnEachScreen)
{
    for (const auto& [name, screen] :
        {std::pair("tablet", device::Screen{1280, 800, 160}), std::pair("phone", device::Screen{1136, 640, 326})}) {
        SCOPED_TRACE(name);
        Regatta game(name, screen);
        const double before = game.now();
        game.sitDown();
        EXPECT_LT(game.now() - before, 1) << "to reels that can be spun";
        game.look("1 coming");
        game.seconds(4);
        game.look("2 seated");
        auto& bets = game.mediator().bets();
        const int bet = bets.lineBet();
        game.press("betPerLineButton", "phoneBetButton");
        EXPECT_NE(bets.lineBet(), bet);

        game.spin(R"({"lose": true})");
        game.seconds(0.4);
        game.look("3 turning");
        game.press("spinButton", "phoneSpinButton");
        ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest(); }, 1.5)) << "hurried";
        game.frames(2); // then the button says Spin
        game.spin(R"({"lose": true})");
        game.press("spinButton", "phoneSpinButton");
        game.press("paytableButton", "phonePaytableButton");
        ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest(); }, 1.5));
        game.frames(2);
        game.get<view::PopupManager>().clearAllPopups(true);
        ASSERT_FALSE(game.mediator().gate().isOpen()) << "the server still wants a pause";
        EXPECT_EQ(game.machine()->getContextValue("spinButtonText").toText(), "{UI.slots_spin}") << "a press asks for a spin";
        game.spinToEnd(R"({"symbols": "4xKnot"})");
        game.seconds(1);
        game.look("4 all wins");
        game.seconds(2.5);
        game.look("5 line");
        EXPECT_EQ(game.chips(), game.guest().chips);

        game.press("paytableButton", "phonePaytableButton");
        game.seconds(1);
        game.look("6 paytable");
        game.get<view::PopupManager>().clearAllPopups(true);
        game.seconds(1);

        game.press("maxSpinButton", "phoneMaxSpinButton");
        game.seconds(1);
        game.look("7 turning again");
        game.waitUntilFree();

        game.spinToEnd(R"({"freeSpins": true})");
        ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 30));
        game.seconds(1.5);
        game.look("8 night");
        game.machine()->getButton("startFreeSpinsButton")->dispatch(display::EventType::Triggered);
        game.seconds(6);
        game.look("9 free spins");
        ASSERT_TRUE(game.waitFor([&] { return !game.mediator().freeSpins().isInSeries(); }, 300));
        game.seconds(1.5);
        game.look("10 sum");
        game.waitUntilFree();
        EXPECT_EQ(game.chips(), game.guest().chips);
        game.seconds(2);
        game.look("11 day again");
    }
}

// With any error in its answer, a spin is paid once, and the next press works.
TEST(SixSails, GoesOnAfterEachMishap)
{
    using house::Mishap;
    Regatta game("tablet", {1280, 800, 160});
    game.sitDown();
    game.seconds(2);
    for (Mishap mishap : {Mishap{.kind = Mishap::Fail}, {.kind = Mishap::Silence}, {.kind = Mishap::HangUp},
             {.kind = Mishap::Garbled}, {.kind = Mishap::Slow, .seconds = 15}}) {
        SCOPED_TRACE(mishap.kind);
        const double before = game.guest().chips;
        mishap.path = "slots/dospin";
        game.casino().plan().mishap(mishap);
        game.spin(R"({"lose": true})");
        game.seconds(2);
        game.press("spinButton", "phoneSpinButton"); // a second press during the wait
        ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest() && game.mediator().gate().isOpen(); }, 60));
        EXPECT_EQ(game.guest().chips, before - game.mediator().bets().totalBet());
        EXPECT_EQ(game.chips(), game.guest().chips);
        game.takeReported();
        game.takeFaults();
    }

    // If the server refuses the spin each time, a message offers a way out.
    game.casino().plan().mishap({.path = "slots/dospin", .kind = Mishap::Fail, .message = "The sails are being mended."});
    game.spin(R"({"lose": true})");
    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(game.waitFor([&] { return popups.getPopupByClass<view::MessagePopupDialogView>(); }, 60));
    popups.getPopupByClass<view::MessagePopupDialogView>()->content->buttonSignal->dispatch();
    EXPECT_TRUE(
        game.waitFor([&] { return game.get<model::IMasterControlProgram>().isCurrentStateLobby() && !game.machine(); }, 30));
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.takeReported();
    game.takeFaults();
}

TEST(SixSails, DoesntOpenWithoutItsPictures)
{
    Regatta game("tablet", {1280, 800, 160});
    game.casino().plan().mishap({.path = "content/*", .times = -1, .status = 404});
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(sixSails);
    auto& popups = game.get<view::PopupManager>();
    ASSERT_TRUE(game.waitFor([&] { return popups.getPopupByClass<view::MessagePopupDialogView>(); }, 60));
    game.look("12 no pictures");
    popups.getPopupByClass<view::MessagePopupDialogView>()->content->buttonSignal->dispatch();
    EXPECT_TRUE(game.waitFor([&] { return game.get<model::IMasterControlProgram>().isCurrentStateLobby(); }, 30));
    game.seconds(90);
    EXPECT_FALSE(popups.getPopupByClass<view::MessagePopupDialogView>()) << "once is enough";
    game.takeReported();
    game.takeFaults();
}
