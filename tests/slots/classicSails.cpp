#include "data/Json.h"
#include "device/Panels.h"
#include "doors/Slots.h"
#include "friends/AmongFriends.h"
#include "games/IMasterControlProgram.h"
#include "kit/TextInput.h"
#include "sixSails/Crates.h"
#include "sixSails/Regatta.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "sounds/Sound.h"
#include "sounds/SoundManager.h"
#include "store/Shop.h"
#include "ui/controls/LocLabel.h"

namespace {

struct Regatta : Shop {
    Regatta() { guest().xp = 3000; }
    void sitDown()
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4120);
        ASSERT_TRUE(waitFor([&] { return machine() && player().tableId() > 0; }, 60));
        seconds(4);
    }
    view::ZazorevoViZevUdedoView* machine() { return find<view::ZazorevoViZevUdedoView>(); }
    mediator::SlotsWindowMediator& mediator()
    {
        return dynamic_cast<mediator::SlotsWindowMediator&>(*mediators.find(*machine()));
    }
    mediator::AutoSpins& autoSpins() { return mediator().autoSpins(); }
    bool turns() { return !mediator().spins().areReelsAtRest(); }
    bool shows(const char* control) { return machine()->getControl(control)->visible(); }
    void wish(const std::string& wishes) { casino().plan().read(json::read(R"({"spins": [)" + wishes + "]}")); }
    void spin(const char* wished)
    {
        wish(wished);
        tap(machine()->getButton("spinButton"));
        ASSERT_TRUE(waitFor([&] { return turns(); }, 5)) << "the press is accepted";
        ASSERT_TRUE(waitFor([&] { return !turns(); }, 20));
    }
    void startFreeSpins()
    {
        ASSERT_TRUE(waitFor([&] { return mediator().freeSpins().awaitsStart(); }, 60));
        seconds(1);
        tap(machine()->getButton("startFreeSpinsButton"));
    }
    // Waits for the end of a spin, and closes frames that wait for the player.
    bool rests(double seconds = 300)
    {
        return waitFor(
            [&] {
                if (mediator().wins().frame().isShown()) {
                    for (const char* name : {"okFeedCloseButton", "continueButton"}) {
                        if (auto* button = machine()->getButton(name); button->visible())
                            tap(button);
                    }
                }
                return !turns() && mediator().gate().isOpen() && autoSpins().left() == 0 && !autoSpins().isSocial();
            },
            seconds);
    }
};

}

TEST(ClassicWins, AreShownByTheirSize)
{
    Regatta game;
    game.sitDown();
    auto& frame = game.mediator().wins().frame();
    game.spin(R"({"symbols": "4xKnot"})");
    game.seconds(0.5);
    const auto& sounds = *game.machine()->localSoundManager();
    const auto* music = sounds.getTrackBySoundId((*sounds.lists().musicList.find("mainMusic"))->url);
    EXPECT_GT(music->volume(), 0.5) << "it plays on while the win is counted";
    game.seconds(0.5);
    game.keepPicture("sails words");
    EXPECT_TRUE(game.shows("bigWinMessage1"));
    EXPECT_FALSE(frame.isShown());
    EXPECT_TRUE(game.machine()->wins().isHighlightingPaylines()
        || game.waitFor([&] { return game.machine()->wins().isHighlightingPaylines(); }, 5));
    game.keepPicture("sails line");

    game.spin(R"({"symbols": "5xCaptain"})");
    ASSERT_TRUE(game.waitFor([&] { return frame.isShown(); }, 5));
    game.seconds(2);
    game.keepPicture("sails big win");
    EXPECT_FALSE(game.shows("controls"));
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.tap(game.machine()->getButton("spinButton"));
    game.seconds(2);
    EXPECT_FALSE(game.turns()) << "the player reads first";
    EXPECT_TRUE(game.rests(10));
    game.seconds(0.5);
    game.keepPicture("sails after big win");
    EXPECT_TRUE(game.shows("controls"));
    game.spin(R"({"lose": true})");

    Scope scope;
    game.mediator().wins().showPayout(300, view::PayoutFrame::FreeSpins, 300, scope.bind([] {}));
    game.tap(game.machine()->getButton("paytableButton"));
    game.get<view::PopupManager>().clearAllPopups(true);
    EXPECT_TRUE(game.rests(10));
    game.seconds(1);
    EXPECT_TRUE(game.shows("controls")) << "the player has read what pays while a small sum was shown";
}

// A win is posted with a message of the player's; the machine waits until the network's dialog has closed.
TEST(ClassicWins, AreSharedWithFriends)
{
    AmongFriends game({1136, 640, 326});
    const auto machine = [&]() -> view::ZazorevoViZevUdedoView* {
        display::Container& layer = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
        auto* view = layer.numChildren() ? dynamic_cast<view::ZazorevoViZevUdedoView*>(layer.childAt(0)) : nullptr;
        return view && view->isLoaded() && game.get<model::ZAZSlotsPlayerModel>().tableId() > 0 ? view : nullptr;
    };
    game.casino().guest(game.player().playerId)->xp = 3000;
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4120);
    ASSERT_TRUE(game.waitFor([&] { return machine(); }, 60));
    game.seconds(4);
    auto& mediator = dynamic_cast<mediator::SlotsWindowMediator&>(*game.mediators.find(*machine()));
    for (const bool shares : {true, false}) {
        SCOPED_TRACE(shares);
        game.casino().plan().spin(house::Wish::symbols("5xCaptain"));
        game.press(*machine(), "phoneSpinButton");
        ASSERT_TRUE(game.waitFor([&] { return mediator.wins().frame().isShown(); }, 20));
        game.seconds(1.5);
        game.keepPicture(shares ? "sails share" : "sails share again");
        EXPECT_FALSE(machine()->getControl("okFeedCloseButton")->visible());
        auto& panels = game.get<device::Panels>();
        game.get<device::Script>().askPlayer(&panels);
        machine()->getTextInput("messageTextInput")->setText("Ahoy!");
        game.press(*machine(), shares ? "shareOnFacebook" : "dismissButton");
        game.seconds(4);
        game.keepPicture(shares ? "sails sharing" : "sails not sharing");
        EXPECT_EQ(bool(panels.shown()), shares);
        EXPECT_EQ(mediator.gate().isOpen(), !shares);
        for (int pages = 0; panels.shown() && pages < 4; ++pages) {
            panels.press(0);
            game.seconds(2);
        }
        EXPECT_TRUE(game.waitFor([&] { return mediator.gate().isOpen(); }, 5));
        EXPECT_EQ(machine()->getTextInput("messageTextInput")->text(), "") << "it was about this win";
    }
}

TEST(ClassicSpins, FollowByThemselves)
{
    Regatta game;
    game.sitDown();
    game.wish(R"({"lose": true}, {"freeSpins": true})");
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(4);
    game.seconds(1);
    EXPECT_TRUE(game.shows("autoplayStopButton"));
    EXPECT_FALSE(game.shows("autoplayButton"));
    EXPECT_EQ(game.autoSpins().left(), 3);
    game.keepPicture("sails auto");
    game.startFreeSpins();
    EXPECT_EQ(game.autoSpins().left(), 2) << "they wait";
    game.seconds(5);
    game.keepPicture("sails free spins");
    ASSERT_TRUE(game.waitFor([&] { return !game.mediator().freeSpins().isInSeries(); }, 200));
    game.seconds(1);
    game.keepPicture("sails sum of free spins");
    EXPECT_TRUE(game.rests()) << game.autoSpins().left();
    EXPECT_TRUE(game.shows("autoplayButton"));
    EXPECT_FALSE(game.shows("autoplayStopButton"));
    EXPECT_EQ(game.chips(), game.chipsAtHouse());

    game.wish(R"({"lose": true})");
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(1);
    ASSERT_TRUE(game.waitFor([&] { return game.turns(); }, 5));
    EXPECT_TRUE(game.shows("autoplayStopButton")) << "the last one still turns";
    EXPECT_FALSE(game.shows("autoplayButton"));
    EXPECT_TRUE(game.rests());
    EXPECT_TRUE(game.shows("autoplayButton"));
}

TEST(ClassicSpins, EndWithADoubleTapOnStop)
{
    Regatta game;
    game.sitDown();
    game.wish(R"({"lose": true}, {"lose": true})");
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(4);
    ASSERT_TRUE(game.waitFor([&] { return game.turns(); }, 5));
    for (int taps = 0; taps < 2; ++taps) {
        game.seconds(1);
        game.tap(game.machine()->getButton("spinButton"));
    }
    game.seconds(1);
    EXPECT_TRUE(game.rests());
    EXPECT_EQ(std::ranges::count(game.casino().visits(), "slots/dospin", &house::Visit::path), 1) << "no other one is paid";
    game.spin(R"({"lose": true})");
}

// Automatic spins wait while a dialog is open. They must not take the place of the next free spin.
TEST(ClassicSpins, FreeOnesGoOnIfAutomaticOnesAreChosen)
{
    Regatta game;
    game.sitDown();
    game.spin(R"({"freeSpins": true})");
    game.startFreeSpins();
    game.get<signals::StartAutoSpinSignal>("StartAutoSpinSignal").dispatch(1);
    auto dialog = make<display::Container>();
    game.get<view::PopupManager>().addPopup(dialog);
    game.seconds(1);
    dialog->removeFromParent();
    EXPECT_TRUE(game.rests());
}

// Players without chips can play them too, and aren't offered any in between.
TEST(ClassicSpins, AreGivenByNeighbours)
{
    Regatta game;
    game.guest().chips = 10;
    game.player().chips.set(10);
    game.get<model::IMasterControlProgram>().travelTo("slots_game");
    game.sitDown();
    auto& bank = game.get<model::SlotsBankModel>();
    const auto group = [&](const char* name) { return game.machine()->getButtonFromGroup(name, 0); };
    EXPECT_FALSE(group("socialSpinsButton")->isEnabled());
    const auto give = [&](int spins) {
        game.guest().slots.socialSpins[4120] = spins;
        bank.setSocialSpinCount(4120, spins);
        bank.onUpdateSocialSpinCount.dispatch();
    };
    give(3);
    EXPECT_TRUE(group("socialSpinsButton")->isEnabled());
    const double before = game.chips();
    game.wish(R"({"symbols": "3xBarrel"}, {"freeSpins": true}, {"lose": true})");
    game.tap(group("socialSpinsButton"));
    game.seconds(0.5);
    EXPECT_TRUE(game.autoSpins().isSocial());
    EXPECT_EQ(bank.getSocialSpinCount(4120), 2);
    game.keepPicture("sails social spins");
    const auto won = [&] { return game.machine()->getContextValue("socialSpinsWinAmount").toNumber(); };
    game.startFreeSpins();
    const double sum = won();
    EXPECT_GT(sum, 0);
    EXPECT_TRUE(game.rests());
    EXPECT_EQ(won(), sum) << "the free spins were only a break";
    game.seconds(4);
    EXPECT_FALSE(game.get<view::PopupManager>().isOpen("NewBustOutDialogView")) << "they have brought chips";
    EXPECT_EQ(bank.getSocialSpinCount(4120), 0);
    EXPECT_GT(game.chips(), before) << "and nothing was paid for them";
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.seconds(0.5);
    EXPECT_TRUE(game.shows("controls"));
    EXPECT_FALSE(group("socialSpinsButton")->isEnabled());
    game.seconds(60);
    game.keepPicture("sails neighbours");

    give(1);
    game.wish(R"({"symbols": "3xKnot"})");
    game.tap(group("socialSpinsButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.machine()->wins().isHighlightingPaylines(); }, 20));
    EXPECT_TRUE(game.shows("socialSpinControls")) << "the player reads what the gifts have won";
    game.tap(game.machine()->getButton("socialSkipButton"));
    ASSERT_TRUE(game.waitFor([&] { return game.shows("controls"); }, 10));
    game.seconds(0.6);
    game.tap(game.machine()->getButton("spinButton"));
    game.seconds(2);
    EXPECT_FALSE(game.turns()) << "who presses \"Skip\" twice pays no spin";

    give(1);
    game.wish(R"({"lose": true})");
    game.tap(group("socialSpinsButton"));
    for (int taps = 0; taps < 20 && game.autoSpins().isSocial(); ++taps) {
        game.hand.tap(game.machine()->getButton("socialSkipButton"));
        game.seconds(0.6);
    }
    game.tap(game.machine()->getButton("spinButton"));
    game.seconds(1);
    EXPECT_FALSE(game.turns()) << "nor who presses it while it is dimmed, until nothing was won";

    give(1);
    game.wish(R"({"symbols": "3xKnot"}, {"lose": true})");
    game.tap(game.machine()->getButton("spinButton"));
    game.seconds(1);
    game.tap(group("socialSpinsButton"));
    ASSERT_TRUE(game.waitFor([&] { return !game.turns(); }, 20));
    game.seconds(0.7);
    game.tap(game.machine()->getButton("spinButton"));
    game.seconds(1);
    EXPECT_TRUE(game.turns());
    EXPECT_FALSE(game.shows("controls")) << "no other press on \"Spin\" pays one after the gift";
    EXPECT_TRUE(game.rests());

    game.guest().chips = 0;
    game.player().chips.set(0);
    give(1);
    game.wish(R"({"lose": true})");
    game.tap(group("socialSpinsButton"));
    EXPECT_TRUE(game.waitFor([&] { return game.get<view::PopupManager>().isOpen("NewBustOutDialogView"); }, 20)) << "at last";
}

// The player opens four of ten crates. With missing pictures the prize must be the same.
TEST(ClassicBonus, LeadsFromTheMachineToTheCratesAndBack)
{
    for (const bool hasPictures : {true, false}) {
        SCOPED_TRACE(hasPictures);
        Regatta game;
        game.sitDown();
        const auto crates = [&] { return game.find<view::ZazorevoViZevUdedoBonusGameView>(); };
        game.spin(R"({"bonus": true})");
        if (!hasPictures)
            game.casino().plan().mishap({.path = "content/*", .times = -1});
        ASSERT_TRUE(game.waitFor([&] { return game.mediator().bonus().isOpen(); }, 20));
        EXPECT_LT(game.chips(), game.chipsAtHouse());
        game.seconds(2);
        game.keepPicture(hasPictures ? "sails way to the crates" : "sails way without pictures");
        if (hasPictures) {
            const auto& sounds = *game.machine()->localSoundManager();
            const auto* music = sounds.getTrackBySoundId((*sounds.lists().musicList.find("mainMusic"))->url);
            EXPECT_GT(music->volume(), 0.5) << "it plays on until the crates have their own";
            ASSERT_TRUE(game.waitFor([&] { return crates(); }, 30));
            game.seconds(1);
            game.keepPicture("sails crates");
            for (int opened = 0; opened < 4; ++opened) {
                int place = 0;
                while (!crates()->getControlFromGroup("bonusItem", place)->visible())
                    ++place;
                game.hand.tap(crates()->getControlFromGroup("bonusItem", place));
                game.seconds(0.7);
            }
        }
        ASSERT_TRUE(game.waitFor([&] { return !game.mediator().bonus().isOpen(); }, 60));
        game.seconds(1.2);
        game.keepPicture(hasPictures ? "sails prize" : "sails prize without pictures");
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
        EXPECT_TRUE(game.rests(60));
        EXPECT_FALSE(crates());
        game.spin(R"({"lose": true})");
        game.takeFaults(); // about missing pictures
    }
}
