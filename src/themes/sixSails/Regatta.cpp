#include "sixSails/Regatta.h"
#include "sixSails/Crates.h"
#include "sixSails/ShipTransition.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"

namespace view {

namespace {

constexpr int ships = 6;
enum SymbolSet { Day, Night };

}

ZazorevoViZevUdedoView::ZazorevoViZevUdedoView(const SlotMachineSpec& machine, bool skipSplash)
    : SlotsWindow(machine, "slots/ZazorevoViZevUdedo/zazorevoViZevUdedoLayout.json", skipSplash)
{
}

void ZazorevoViZevUdedoView::registerResources(resources::ResourceBundle& bundle)
{
    SlotsWindow::registerResources(bundle);
    bundle.addTextureAtlas("TTCoinFlip", "images2/SlotThemes/ZazorevoViZevUdedo/TTCoinFlip.jxr", {.deferrable = false});
}

void ZazorevoViZevUdedoView::layoutComplete()
{
    SlotsWindow::layoutComplete();
    if (auto* ocean = getControl("ocean")) {
        constexpr double swell = 0.05, time = 10; // seconds
        machineClock().tweens.addUntracked(
            Tween::to(*ocean, time, {{"scaleX", ocean->scaleX() + swell}, {"scaleY", ocean->scaleY() + swell}},
                {.ease = ease::sineInOut, .repeat = -1, .yoyo = true}));
    }
    for (int ship = 1; ship <= ships; ++ship) {
        const std::string name = "ship" + std::to_string(ship) + "Animation";
        play(name.c_str(), name);
    }
}

void ZazorevoViZevUdedoView::freeSpinTransitionInAnimationComplete()
{
    SlotsWindow::freeSpinTransitionInAnimationComplete();
    reelEngine().setSymbolSetIndex(Night, true);
    play("freeSpinTransitionInAnimationPartTwo", "fadeToNightPartTwo");
}

void ZazorevoViZevUdedoView::freeSpinTransitionOutAnimationComplete()
{
    SlotsWindow::freeSpinTransitionOutAnimationComplete();
    reelEngine().setSymbolSetIndex(Day, true);
    play("freeSpinTransitionOutAnimationPartTwo", "fadeToDayPartTwo");
}

}

namespace mediator {

void ZazorevoViZevUdedoMediator::onFreeSpinsButtonClicked()
{
    if (freeSpins().awaitsStart()) // not at a second press
        view().playSound("freeSpinButton");
    OwnMusicMediator::onFreeSpinsButtonClicked();
}

// Bonus game with the crates

void ZazorevoViZevUdedoMediator::displayBonusGameStartTransition()
{
    bonus().show(make<view::ZazorevoViZevUdedoTransitionView>());
    view().playSound("BonusStart");
}

void ZazorevoViZevUdedoMediator::displayBonusGame()
{
    view().playMusic("BonusMusic");
    _isMusicOff = true;
    bonus().show(make<view::ZazorevoViZevUdedoBonusGameView>(*bonus().outcome()));
}

void ZazorevoViZevUdedoMediator::displayBonusGameEndTransition()
{
    auto ship = make<view::ZazorevoViZevUdedoTransitionView>(bonus().outcome());
    listenOnce(ship->removeFromStageSignal, [this] {
        if (view().removed()) // the player leaves
            return;
        view().playMusic(freeSpins().isInSeries() ? "freeSpinsMusic" : "mainMusic");
        _isMusicOff = false;
    });
    bonus().show(ship);
}

}
