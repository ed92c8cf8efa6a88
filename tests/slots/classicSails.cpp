#include "data/Json.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/classic/installTheme.h"
#include "slots/machine/WinDisplay.h"
#include "store/Shop.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "zazorevoViZevUdedo/Crates.h"
#include "zazorevoViZevUdedo/ShipTransition.h"

namespace {

struct Sails : view::SlotsWindow {
    Sails(const SlotMachineSpec& machine, bool skipSplash)
        : SlotsWindow(machine, "slots/ZazorevoViZevUdedo/zazorevoViZevUdedoLayout.json", skipSplash)
    {
    }
};

struct SailsMediator : mediator::SlotsWindowMediator {
    void displayBonusGameStartTransition() override { bonus().show(make<view::ZazorevoViZevUdedoTransitionView>()); }
    void displayBonusGame() override { bonus().show(make<view::ZazorevoViZevUdedoBonusGameView>(*bonus().outcome())); }
    void displayBonusGameEndTransition() override
    {
        bonus().show(make<view::ZazorevoViZevUdedoTransitionView>(bonus().outcome()));
    }
};

struct Regatta : Shop {
    Regatta()
    {
        features::installTheme<Sails, SailsMediator>(*this, "ZazorevoViZevUdedo");
        guest().xp = 3000;
        get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4120);
        EXPECT_TRUE(waitFor([&] { return machine() && player().tableId() > 0; }, 60));
        seconds(4);
    }
    Sails* machine() { return screen<Sails>(); }
    SailsMediator& mediator() { return dynamic_cast<SailsMediator&>(*mediators.find(*machine())); }
    bool turns() { return machine()->reelEngine().reelState() != util::ReelEngine::REEL_STATE_STOPPED; }
    void spin(const char* wish)
    {
        casino().plan().read(json::read(std::string(R"({"spins": [)") + wish + "]}"));
        tap(machine()->getButton("spinButton"));
        ASSERT_TRUE(waitFor([&] { return turns(); }, 5)) << "the press is accepted";
        ASSERT_TRUE(waitFor([&] { return !turns(); }, 20));
    }
};

}

TEST(SixSails, IsPlayed)
{
    Regatta game;
    ASSERT_TRUE(game.machine());
    game.keepPicture("sails 1 seated");
    game.spin(R"({"symbols": "4xKnot"})");
    game.seconds(1);
    game.keepPicture("sails 2 all wins");
    game.seconds(2.5);
    game.keepPicture("sails 3 line");
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
    game.seconds(4);
    game.spin(R"({"symbols": "5xCaptain"})");
    game.seconds(3);
    game.keepPicture("sails 4 big win");
}
