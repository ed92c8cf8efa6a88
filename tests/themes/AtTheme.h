#pragma once
#include "data/Json.h"
#include "device/Input.h"
#include "display/Stage.h"
#include "doors/Slots.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "store/Shop.h"
#include "support/Hand.h"
#include "support/game/Application.h"
#include "view/PopupManager.h"

// A guest with a high level at a machine that is built by hand.
struct AtTheme : Application {
    AtTheme(const std::string& name, device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen})
        , name(name)
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(4);
        constexpr double experience = 500'000;
        guest().xp = experience;
        get<model::ZAZSlotsPlayerModel>().setXp(uint32_t(experience));
    }
    void sitDown(int machine)
    {
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(machine);
        ASSERT_TRUE(waitFor([&] { return window() && spins().areReelsAtRest() && mediator().gate().isOpen(); }, 60));
        seconds(3);
    }
    double chips() { return get<model::ZAZSlotsPlayerModel>().chips; }
    view::SlotsWindow* window() { return get<model::ZAZSlotsPlayerModel>().tableId() > 0 ? find<view::SlotsWindow>() : nullptr; }
    mediator::SlotsWindowMediator& mediator() { return dynamic_cast<mediator::SlotsWindowMediator&>(*mediators.find(*window())); }
    mediator::Spins& spins() { return mediator().spins(); }

    void spin(const char* wish)
    {
        casino().plan().read(json::read(std::string(R"({"spins": [)") + wish + "]}"));
        spins().mainAction();
        ASSERT_TRUE(waitFor([&] { return !spins().areReelsAtRest(); }, 3));
    }
    void spinToEnd(const char* wish)
    {
        spin(wish);
        ASSERT_TRUE(waitFor([&] { return spins().areReelsAtRest(); }, 20));
    }
    void goOnFromFrame()
    {
        for (const char* id : {"continueButton", "okFeedCloseButton"}) {
            auto* button = window() ? window()->getButton(id, true) : nullptr;
            if (button && button->visible() && isSeen(*button))
                button->dispatch(display::EventType::Triggered);
        }
    }
    void waitUntilFree() // also closes dialogs that wait for the player
    {
        ASSERT_TRUE(waitFor(
            [&] {
                goOnFromFrame();
                return window() && spins().areReelsAtRest() && mediator().gate().isOpen();
            },
            120));
    }
    // Plays random spins with everything that they bring. `playBonusGame` is called in bonus games.
    void play(int count, const std::function<void()>& playBonusGame = {})
    {
        for (int i = 0; i < count; ++i) {
            spins().mainAction();
            ASSERT_TRUE(waitFor(
                [&] {
                    get<view::PopupManager>().clearAllPopups(true); // offers, and the question for a rating
                    if (mediator().freeSpins().awaitsStart())
                        mediator().onFreeSpinsButtonClicked();
                    if (playBonusGame)
                        playBonusGame();
                    goOnFromFrame();
                    return spins().areReelsAtRest() && mediator().gate().isOpen();
                },
                400));
            ASSERT_EQ(chips(), guest().chips) << i;
        }
    }
    void playFreeSpins() // call it when free spins have just been won
    {
        ASSERT_TRUE(waitFor([&] { return mediator().freeSpins().awaitsStart(); }, 40));
        seconds(1.5);
        look("free spins won");
        if (window()->getControlGroupLength("freeSpinMonsterPick") > 2)
            tap(window()->getControlFromGroup("freeSpinMonsterPick", 2));
        else if (auto* splash = window()->getControl("freeSpinSplash", true))
            tap(splash);
        else if (window()->getControl("freespinSplashContainer", true))
            tap(window()->getControl("freeSpinPlaybarContainer")); // beside the sign
        else
            mediator().onFreeSpinsButtonClicked();
        seconds(6);
        look("free spins");
        ASSERT_TRUE(waitFor(
            [&] {
                if (!mediator().freeSpins().isInSeries())
                    return true;
                goOnFromFrame(); // of a bonus game
                return false;
            },
            600));
        seconds(1.5);
        look("sum");
        waitUntilFree();
        EXPECT_EQ(chips(), guest().chips);
    }
    void tap(display::DisplayObject* object)
    {
        hand.tap(object);
        frames(2);
    }
    static bool isSeen(const display::DisplayObject& object)
    {
        return object.visible() && object.alpha() > 0.9 && (!object.parent() || isSeen(*object.parent()));
    }
    void look(const std::string& what) { keepPicture((name + " " + what).c_str()); }
    const std::string name;
};

inline const std::pair<const char*, device::Screen> themeScreens[] = {{"tablet", {1280, 800, 160}}, {"phone", {1136, 640, 326}}};
