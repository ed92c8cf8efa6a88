#include "AtMachine.h"
#include "device/LifeCycle.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "records/MessagePopupContent.h"
#include "server/GameSpecService.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "slots/SlotsBankModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

using house::Mishap;

namespace {

// A player who wants to play at Harbour Lights while requests fail.
struct Troubles : Application {
    Troubles()
    {
        open();
        seconds(2);
        logIn(*this);
        seconds(3);
    }
    void play(int32_t machine = 4101)
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
    }
    void sitDown()
    {
        get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
        play();
        ASSERT_TRUE(waitForState("idle", 60));
    }
    view::SlotsTemplateView* machine() { return find<view::SlotsTemplateView>(); }
    std::string state() { return machine() ? machine()->getContextValue("CURRENT_STATE").toText() : ""; }
    bool waitForState(const char* name, double seconds)
    {
        return waitFor([&] { return state() == name; }, seconds);
    }
    bool isInLobby() { return get<model::IMasterControlProgram>().isCurrentStateLobby() && !machine(); }
    view::MessagePopupDialogView* notice() { return get<view::PopupManager>().getPopupByClass<view::MessagePopupDialogView>(); }
    void pressNotice()
    {
        const Ref<view::MessagePopupDialogView> shown = notice();
        if (shown && shown->content->buttonSignal)
            shown->content->buttonSignal->dispatch();
    }
    void spin() { machine()->getButton("spinButton")->dispatch(display::EventType::Triggered); }
    double chipsAtHouse() { return casino().guest(player().playerId)->chips; }
};

}

// With any error, the player ends up at the machine, or in the lobby with a message.
TEST(Troubles, OpeningAMachineAlwaysEnds)
{
    const Mishap mishaps[]
        = {{}, {.times = -1, .status = 404}, {.kind = Mishap::Fail, .times = -1}, {.kind = Mishap::Silence, .times = -1}};
    for (const char* path : {"staticdataslice", "asset_hash", "layoutDataFiltered", "slots/sit"}) {
        for (Mishap mishap : mishaps) {
            SCOPED_TRACE(std::string(path) + " " + std::to_string(mishap.kind) + " " + std::to_string(mishap.status));
            mishap.path = path;
            Troubles game;
            game.casino().plan().mishap(mishap);
            game.play();
            game.waitFor([&] { return game.state() == "idle" || game.notice(); }, 200);
            if (game.state() != "idle") {
                EXPECT_TRUE(game.notice()) << "the player is told";
                game.casino().plan().clearMishaps();
                game.pressNotice();
                EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
                game.seconds(90);
                EXPECT_FALSE(game.notice()) << "once is enough";
                EXPECT_TRUE(game.isInLobby());
            }
            game.takeReported();
            game.takeFaults();
        }
    }
}

// If the session ends while a machine opens, one message tells why the player is in the lobby again.
TEST(Troubles, WhoIsBroughtBackIsToldOnce)
{
    Troubles game;
    Scope scope;
    int told = 0;
    game.get<signals::DisplayMessagePopupSignal>().add(scope.bind([&] { ++told; }));
    game.casino().plan().mishap({.path = "staticdataslice", .status = 401});
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.play();
    EXPECT_TRUE(game.waitFor([&] { return told > 0; }, 60));
    game.seconds(10);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(game.isInLobby());
}

TEST(Troubles, WhatIsKnownToBeMissingIsNotAwaited)
{
    Troubles game;
    game.casino().plan().mishap({.path = "content/*", .times = -1, .status = 404});
    game.play();
    ASSERT_TRUE(game.waitFor([&] { return game.notice(); }, 30));
    game.casino().plan().clearMishaps();
    game.pressNotice();
    EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
    game.seconds(90);
    EXPECT_FALSE(game.notice()) << "once is enough";
    game.takeReported();
    game.takeFaults();
}

// The server may have been replaced by a newer version while the game was running.
TEST(Troubles, AMachineThatTheServerNoLongerHasIsNotAwaited)
{
    Troubles game;
    auto startup = make<dataModel::StartupData>();
    startup->slotSpecs = dataModel::SpecList(Value::list({Value::map({{"id", 4999}, {"theme", "Harbour Lights"}})}));
    game.get<model::GameSpecs>().setStartupData(startup);
    game.play(4999);
    ASSERT_TRUE(game.waitFor([&] { return game.notice(); }, 3));
    game.pressNotice();
    EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
    game.seconds(90);
    EXPECT_FALSE(game.notice()) << "once is enough";
}

// As when an invitation opens another machine.
TEST(Troubles, TheNextMachineTakesThePlaceOfTheLast)
{
    Troubles game;
    game.sitDown();
    game.seconds(60); // until all seats are taken
    const Weak<display::DisplayObject> last = game.machine();
    game.openHarbours();
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4102);
    ASSERT_TRUE(game.waitFor([&] { return game.machine() && game.machine() != last.get() && game.state() == "idle"; }, 60));
    EXPECT_FALSE(last.get() && last->stage());
    EXPECT_EQ(game.get<model::SlotsBankModel>().company().size(), 4u) << "one seat is free at first, and nobody has come along";
    auto& states = game.get<model::IMasterControlProgram>();
    game.signal("LeaveTableCommandSignal").dispatch();
    EXPECT_TRUE(game.waitFor([&] { return states.isCurrentStateLobby() && !game.machine(); }, 20)) << "and it can be left";
    game.takeReported();
}

TEST(Troubles, WhoeverTurnsBackStaysInTheLobby)
{
    for (const int frames : {1, 7, 15}) {
        SCOPED_TRACE(frames);
        Troubles game;
        const auto turnBack = [&] {
            game.play();
            game.frames(frames);
            game.signal("ForceReturnToLobbySignal").dispatch(); // the splash has a button for this
            game.seconds(70);
            EXPECT_TRUE(game.isInLobby());
            EXPECT_FALSE(game.notice());
            EXPECT_FALSE(game.get<view::ViewLayerManager>().layer(view::Layer::OVERLAY).numChildren());
        };
        turnBack();
        game.sitDown();
        game.signal("ForceReturnToLobbySignal").dispatch();
        game.seconds(5);
        game.casino().plan().mishap({.path = "asset_hash", .kind = Mishap::Silence});
        turnBack(); // at a machine that is already loaded
    }
}

// With any error in its answer, a spin is paid once, and the reels stop.
TEST(Troubles, ASpinIsPaidOnce)
{
    Troubles game;
    game.sitDown();
    const Mishap mishaps[] = {
        {.kind = Mishap::Fail}, // refused as too fast
        {.kind = Mishap::Silence},
        {.kind = Mishap::HangUp},
        {.kind = Mishap::Garbled},
        {.kind = Mishap::Status},
        {.kind = Mishap::Status, .status = 401}, // the session has expired
        {.kind = Mishap::Slow, .seconds = 9},
        {.kind = Mishap::Slow, .seconds = 15},
    };
    for (Mishap mishap : mishaps) {
        SCOPED_TRACE(mishap.kind);
        const double before = game.chipsAtHouse();
        mishap.path = "slots/dospin";
        game.casino().plan().mishap(mishap);
        game.casino().plan().spin(house::Wish::lose());
        game.spin();
        EXPECT_TRUE(game.waitForState("bet_spin", 5));
        EXPECT_TRUE(game.waitForState("idle", 60)) << game.state();
        EXPECT_EQ(game.chipsAtHouse(), before - 20 * game.player().defaultLineBet);
        EXPECT_EQ(game.player().chips, game.chipsAtHouse());
        EXPECT_FALSE(game.notice());
        game.takeReported();
        game.takeFaults();
    }

    // A player who wants to leave while the reels turn leaves after the answer.
    game.casino().plan().spin(house::Wish::symbols("3xShip"));
    game.casino().plan().mishap({.path = "slots/dospin", .kind = Mishap::Slow, .seconds = 3});
    game.spin();
    game.seconds(2);
    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
    game.seconds(15);
    EXPECT_EQ(game.player().chips, game.chipsAtHouse());
    EXPECT_EQ(game.casino().guest(game.player().playerId)->slots.machine, 0) << "the seat is free";
    game.takeReported();
}

// One thumb spins while the other one leaves.
TEST(Troubles, ASpinAtTheLastMomentDisturbsNobody)
{
    Troubles game;
    for (bool spinsFirst : {true, false}) {
        SCOPED_TRACE(spinsFirst);
        game.sitDown();
        if (spinsFirst)
            game.spin();
        game.get<model::IMasterControlProgram>().executeAction("back");
        if (!spinsFirst)
            game.spin();
        EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
        game.seconds(5);
        EXPECT_FALSE(game.notice());
        EXPECT_EQ(game.player().chips, game.chipsAtHouse());
    }
}

// If a spin is refused or never answered, a message leads on.
TEST(Troubles, ASpinThatFailsIsTold)
{
    for (const Mishap& mishap : {Mishap{.path = "slots/dospin", .kind = Mishap::Fail, .message = "The reels are being oiled."},
             Mishap{.path = "slots/dospin", .kind = Mishap::Fail, .message = ""},
             Mishap{.path = "slots/dospin", .kind = Mishap::Silence, .times = -1},
             Mishap{.path = "slots/dospin", .times = -1, .status = 404}}) {
        SCOPED_TRACE(mishap.kind);
        Troubles game;
        game.sitDown();
        const double before = game.chipsAtHouse();
        game.casino().plan().mishap(mishap);
        game.casino().plan().spin(house::Wish::lose());
        game.spin();
        ASSERT_TRUE(game.waitFor([&] { return game.notice(); }, 300));
        game.seconds(1);
        game.keepPicture(("a spin that failed " + mishap.message).c_str());
        game.casino().plan().clearMishaps();
        game.pressNotice();
        game.seconds(10);
        logIn(game); // in case the message has led to the login
        EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
        game.seconds(5);
        EXPECT_EQ(game.player().chips, game.chipsAtHouse());
        EXPECT_GE(game.chipsAtHouse(), before - 20 * game.player().defaultLineBet);
        game.takeReported();
        game.takeFaults();
    }
}

// Whoever comes back to such a message presses its button at once, while the game still logs in again.
TEST(Troubles, AMachineThatHasStoppedIsLeft)
{
    Troubles game;
    game.sitDown();
    game.casino().plan().mishap({.path = "slots/dospin", .kind = Mishap::Silence, .times = -1});
    game.spin();
    ASSERT_TRUE(game.waitFor([&] { return game.notice(); }, 300));
    game.casino().plan().clearMishaps();
    game.casino().plan().mishap({.path = "user/login", .kind = Mishap::Slow, .seconds = 1});
    auto& life = game.get<device::LifeCycle>();
    life.deactivate();
    game.step(200);
    life.activate();
    game.seconds(0.5);
    game.pressNotice();
    EXPECT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30)) << "the reels turn for ever";
}

// A player who has used the free spins on another device can go on here: at once after the login that this takes, and otherwise
// after one refusal.
TEST(Troubles, SpinsThatWereUsedElsewhereDontShutTheMachine)
{
    Troubles game;
    const auto waitForLobby = [&] {
        ASSERT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
        game.seconds(5);
    };
    for (const bool logsInAgain : {true, false}) {
        SCOPED_TRACE(logsInAgain);
        game.sitDown();
        game.casino().plan().spin(house::Wish::freeSpins());
        game.spin();
        ASSERT_TRUE(game.waitForState("free_spins_intro", 30));
        game.get<model::IMasterControlProgram>().executeAction("back");
        waitForLobby();
        game.casino().guest(game.player().playerId)->slots.freeSpins[4101].spins = 0;
        if (logsInAgain) {
            game.signal("ReloadClientSignal").dispatch();
            game.seconds(5);
        } else {
            game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
            game.play();
            ASSERT_TRUE(game.waitForState("free_spins_intro", 60));
            game.seconds(4);
            game.spin();
            ASSERT_TRUE(game.waitFor([&] { return game.notice(); }, 20));
            game.seconds(1);
            game.pressNotice();
        }
        waitForLobby();
    }
    game.sitDown();
    game.takeReported();
}

// After a new login all specs load again. On a slow line they arrive while the player opens a familiar machine.
TEST(Troubles, SpecsThatComeLateShutNoMachine)
{
    Troubles game;
    game.sitDown();
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
    game.casino().plan().mishap({.path = "slots/sit", .kind = Mishap::Slow, .seconds = 3});
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.play();
    ASSERT_TRUE(game.waitFor([&] { return game.asked("slots/sit") == 2; }, 20));
    game.get<service::GameSpecService>().loadGameSpecs();
    ASSERT_TRUE(game.waitForState("idle", 60));
    game.casino().plan().spin(house::Wish::lose());
    game.spin();
    EXPECT_TRUE(game.waitForState("bet_spin", 5));
    EXPECT_TRUE(game.waitForState("idle", 20)) << game.state();
    EXPECT_FALSE(game.notice());
}

TEST(Troubles, AnExpiredSessionShutsNoMachine)
{
    Troubles game;
    game.sitDown();
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return game.isInLobby(); }, 30));
    game.casino().plan().mishap({.path = "asset_hash", .kind = Mishap::Slow, .seconds = 0.9});
    game.casino().plan().mishap({.path = "common/playerData", .status = 401});
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.play();
    game.seconds(0.3);
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    EXPECT_TRUE(game.waitForState("idle", 60)) << "the splash stays for ever";
}

// The player's record comes with the new login, and before the answer to the spin.
TEST(Troubles, AnExpiredSessionDoublesNoFreeSpins)
{
    Troubles game;
    game.sitDown();
    game.casino().plan().mishap({.path = "slots/dospin", .status = 401});
    game.casino().plan().mishap({.path = "slots/dospin", .kind = Mishap::Slow, .seconds = 0.5});
    game.casino().plan().spin(house::Wish::freeSpins());
    game.spin();
    EXPECT_TRUE(game.waitForState("free_spins_intro", 30));
    EXPECT_EQ(game.get<model::SlotsBankModel>().getFreeSpins(4101).spins, game.guest().slots.freeSpins[4101].spins);
}

// The client's balance must match the server's after each spin.
TEST(Troubles, TenThousandSpinsAddUp)
{
    AtMachine game;
    game.start();
    logIn(game);
    game.get<service::GameSpecService>().loadSpecificSpecs(game.get<util::SlotsUtil>().getSpecDataObj(4101));
    game.seconds(1);
    auto& service = game.get<service::ISlotsService>();
    auto& bank = game.get<model::SlotsBankModel>();
    Ref<const data::betable::SlotsBetResponse> answer;
    game.get<signals::BetableSlotsBetResponseSignal>().add(
        game.scope.bind([&](const data::betable::SlotsBetResponse& each) { answer = &each; }));
    service.sit(4101);
    game.seconds(1);
    ASSERT_GT(bank.id, 0);
    house::Guest& guest = *game.casino.guest(game.player.playerId);
    guest.chips = 1e6;
    const auto xp = guest.xp;
    const auto machine = game.machine("HarbourLights");
    const auto later = [&] { return guest.count("CompleteCollectionSpec", 4101) * 25'000; }; // comes with the congratulations
    for (int at = 0; at < 10'000; ++at) {
        answer = nullptr;
        guest.xp = xp; // a new level would change the allowed bets
        if (bank.getFreeSpins(4101).spins > 0)
            service.freeSpin(bank.id);
        else
            service.bet(5, machine->paylines(), bank.id);
        for (int frame = 0; frame < 10 && !answer; ++frame)
            game.frames(1);
        ASSERT_TRUE(answer) << at;
        ASSERT_EQ(game.player.chips + answer->payout + later(), guest.chips) << at;
        ASSERT_EQ(game.player.tableBalance() + answer->payout + later(), guest.chips) << at;
        ASSERT_EQ(bank.getFreeSpins(4101).spins, guest.slots.freeSpins[4101].spins) << at;
    }
}

// The price of a spin is gone at once: where a machine multiplies its bets, all of it.
TEST(Troubles, APriceIsPaidWhole)
{
    AtMachine game;
    game.start();
    logIn(game);
    game.get<service::GameSpecService>().loadSpecificSpecs(game.get<util::SlotsUtil>().getSpecDataObj(4101));
    game.seconds(1);
    auto& service = game.get<service::ISlotsService>();
    auto& bank = game.get<model::SlotsBankModel>();
    service.sit(4101);
    game.seconds(1);
    ASSERT_GT(bank.id, 0);
    const auto lines = game.machine("HarbourLights")->paylines();
    for (int times : {1, 3}) {
        bank.spec = game.machine("HarbourLights", Value::map({{"betMultiplier", times}}));
        const double before = game.player.tableBalance();
        service.bet(5, lines, bank.id);
        EXPECT_EQ(game.player.tableBalance(), before - times * 5. * double(lines.size()));
        game.seconds(5);
    }
}
