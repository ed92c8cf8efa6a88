#include "gullBeach/Beach.h"
#include "base/Random.h"
#include "slots/classic/ClassicWinDisplay.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace view {

namespace {

constexpr const char* theme = "DuvodizeZavoriv";

// Also plays the sound of the first wild symbol in each winning line, when the line is shown for the first time.
class BeachWinDisplay : public ClassicWinDisplay {
public:
    using ClassicWinDisplay::ClassicWinDisplay;

private:
    void animateWinningSymbols(const Turn& turn, bool isFirstTime) override
    {
        ClassicWinDisplay::animateWinningSymbols(turn, isFirstTime);
        if (!isFirstTime)
            return;
        for (const Cell& cell : turn.cells) {
            const util::BaseSymbol* shown = symbolAt(cell);
            if (shown && shown->spec && shown->spec->wild)
                return _view.playSound(shown->spec->highlightSound);
        }
    }
};

}

DuvodizeZavorivView::DuvodizeZavorivView(const SlotMachineSpec& machine, bool skipSplash)
    : SlotsWindow(machine, "slots/DuvodizeZavoriv/duvodizeZavorivLayout.json", skipSplash)
{
}

void DuvodizeZavorivView::layoutComplete()
{
    SlotsWindow::layoutComplete();
    listen(*_reelStopped, [this] { reelEngine().setSymbolSetIndex(0, true); });
    const auto* background = getControl<display::Container>("background");
    if (background && background->numChildren() > 0) {
        _buzzards = make<DuvodizeZavorivBuzzards>(*this, *background->childAt(0));
        clock().add(*_buzzards);
    }
    startSandStorm();
}

void DuvodizeZavorivView::startSandStorm()
{
    constexpr double passing = 1.5, longestCalm = 16; // passing in lifespans of the particles, longestCalm in seconds
    auto* sand = getControl<ui::controls::ZAZParticleSystem>("sandStorm");
    if (!sand)
        return;
    sand->start();
    later(sand->lifespan * passing + longestCalm * random().uniform(), &DuvodizeZavorivView::startSandStorm);
}

Ref<WinDisplay> DuvodizeZavorivView::makeWinDisplay()
{
    return make<BeachWinDisplay>(*this);
}

void DuvodizeZavorivView::spin()
{
    SlotsWindow::spin();
    reelEngine().setSymbolSetIndex(1, true);
}

void DuvodizeZavorivView::removeFromStage()
{
    SlotsWindow::removeFromStage();
    ignore(*_reelStopped);
    _buzzards = nullptr;
}

// Bonus game

DuvodizeZavorivBonusGameView::DuvodizeZavorivBonusGameView(const data::betable::SlotsOutcome& outcome)
    : BonusScreen(theme, "slots/DuvodizeZavoriv/duvodizeZavorivBonusGameLayout.json")
    , outcome(&outcome)
{
}

void DuvodizeZavorivBonusGameView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addTextureAtlas("UI", "images2/SlotThemes/DuvodizeZavoriv/Slots_DuvodizeZavoriv_UI.jxr");
    bundle.addTextureAtlas("BonusItem", "images2/SlotThemes/DuvodizeZavoriv/BonusGame/Slots_DuvodizeZavoriv_BonusItem.jxr");
    bundle.addTextureAtlas("Shatter", "images2/SlotThemes/DuvodizeZavoriv/BonusGame/BrokenBottles.jxr");
}

void DuvodizeZavorivBonusGameView::addedToStage()
{
    BonusScreen::addedToStage();
    _localProcessManager = _processes->createMiniProcessManager("DuvodizeZavorivBonusGameView");
}

void DuvodizeZavorivBonusGameView::layoutComplete()
{
    BonusScreen::layoutComplete();
    _background = getControl("background");
    _bonusItemsContainer = getControl("bonusItemsTwo");
    if (_background) {
        setClipRect(_background->bounds(this));
        _buzzards = make<DuvodizeZavorivBuzzards>(*this, *_background, /*isMachine=*/false);
        _localProcessManager->clock().add(*_buzzards);
    }
    playAnimation("intro");
}

void DuvodizeZavorivBonusGameView::removeFromStage()
{
    BonusScreen::removeFromStage();
    _localProcessManager = nullptr;
    _buzzards = nullptr;
}

}
