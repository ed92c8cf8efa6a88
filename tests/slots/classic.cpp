#include "games/MasterControlProgram.h"
#include "slots/PlaySlotsCommand.h"
#include "slots/classic/SlotsWindowMediator.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/SlotsTemplateView.h"
#include "store/Shop.h"

using mediator::AfterSpin;
using mediator::WhatFollows;
using mediator::whatFollows;

namespace {

// Looks like one kind of machine and is played like the other.
struct BetweenKinds : view::SlotsWindow {
    BetweenKinds(const SlotMachineSpec& machine, bool skipSplash)
        : SlotsWindow(machine, machine.mainLayout(), skipSplash)
    {
    }
    void registerResources(resources::ResourceBundle& bundle) override
    {
        for (const std::string& name : spec().symbolTextures())
            bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
        bundle.addTextureAtlas("Reels", "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_Reels.jxr");
        bundle.addTextureAtlas("UI", "images2/" + spec().uiTextures() + ".jxr");
    }
    void layoutComplete() override
    {
        auto* clip = getControl<display::Container>("regular_reels_clip");
        setUpReels(getLayoutGroup("regular_reels_window"), {clip, clip});
    }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn) const override
    {
        return getControl("regular_reels_" + std::string(id), dontWarn);
    }
};

}

TEST(ClassicMachine, GoesOnInOneOrder)
{
    using F = WhatFollows;
    AfterSpin now{.pays = true, .hasJackpot = true, .hasBonusGame = true, .freeSpins = 2, .socialSpins = 1, .autoSpins = 5};
    EXPECT_EQ(whatFollows(now), (F{F::AllForEver, F::Jackpot})) << "the player reads of it while the lines flash";
    now.pays = now.hasJackpot = false;
    EXPECT_EQ(whatFollows(now), (F{F::WhatBringsBonusGame, F::BonusGame}));
    now.hasBonusGame = false;
    EXPECT_EQ(whatFollows(now), (F{F::WhatBringsFreeSpins, F::StartFreeSpins}));
    now.isInFreeSpins = true;
    EXPECT_EQ(whatFollows(now), (F{F::None, F::FreeSpin, F::Breath}));
    now.freeSpins = 0;
    now.pays = true;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::EndFreeSpins})) << "no spin of another kind before the series has told its sum";
    now.isInFreeSpins = false;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::SocialSpin}));
    now.socialSpins = 0;
    EXPECT_EQ(whatFollows(now), (F{F::All, F::AutoSpin}));
    now.autoSpins = 0;
    EXPECT_EQ(whatFollows(now), (F{F::AllForEver, F::Rest}));

    now = {.autoSpins = 1};
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Breath})) << "one sees that the last one has lost";
    now.since = AfterSpin::SeriesIsTold;
    EXPECT_EQ(whatFollows(now), (F{F::None, F::AutoSpin, F::Second}));
}

// What other features add to machines: here the tray of a collection comes before the win.
TEST(ClassicMachine, HasThePartsOfAllMachines)
{
    Shop game;
    game.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<BetweenKinds>(machine, skipSplash);
        }),
        view::SlotsTemplateView::NAME);
    game.mediators.map<BetweenKinds, mediator::SlotsWindowMediator>();
    game.tap(game.screen<view::LobbyMapSlotsView>()->getControlFromGroup("mapButton", 0));
    ASSERT_TRUE(game.waitFor([&] { return game.screen<BetweenKinds>() && game.player().tableId() > 0; }, 60));
    game.seconds(8);
    game.keepPicture("classic-1-seated");
    auto& machine = *game.screen<BetweenKinds>();
    auto& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    const int before = popups.numChildren();

    game.casino().plan().read(
        Value::map({{"spins", Value::list({Value::map({{"symbols", "3xShip"}, {"collectible", 410112}})})}}));
    game.tap(machine.getButton("spinButton"));
    ASSERT_TRUE(game.waitFor([&] { return popups.numChildren() > before; }, 20));
    EXPECT_FALSE(machine.wins().isHighlightingPaylines());
    game.seconds(1);
    game.keepPicture("classic-2-found");
    ASSERT_TRUE(game.waitFor([&] { return machine.wins().isHighlightingPaylines(); }, 20));
    game.keepPicture("classic-3-won");
    EXPECT_EQ(popups.numChildren(), before);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());

    game.get<model::IMasterControlProgram>().executeAction("back");
    EXPECT_TRUE(game.waitFor([&] { return game.screen<view::LobbyMapSlotsView>() && !game.screen<BetweenKinds>(); }, 30));
}
