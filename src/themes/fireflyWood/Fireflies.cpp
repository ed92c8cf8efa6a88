#include "fireflyWood/Fireflies.h"
#include "reflect/Describe.h"
#include "slots/machine/ReelSparkles.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "wiring/Injector.h"

namespace view {

namespace {

constexpr const char *theme = "ZuririzezUdevuzu", *sounds = "ZurirIzezUdevuzu";
constexpr const char *bonusSparkle = "bonusSymbolSparkle", *scatterSparkle = "scatterSymbolSparkle";

// Gives bonus and scatter symbols sparkles of their own.
class FairySparkles : public ReelSparkles {
public:
    using ReelSparkles::ReelSparkles;
    void sparkle(Cell cell, bool isLooping, const char* style) override
    {
        const util::ReelEngine& reels = _view.reelEngine();
        const auto* symbol = reels.getVisibleSymbol(cell.reel, cell.row);
        if (symbol && reels.isBonusSymbol(symbol->name) && _view.layout().hasStyle(bonusSparkle))
            style = bonusSparkle;
        if (symbol && reels.isScatterSymbol(symbol->name) && _view.layout().hasStyle(scatterSparkle))
            style = scatterSparkle;
        ReelSparkles::sparkle(cell, isLooping, style);
    }
    void clear() override
    {
        ReelSparkles::clear();
        for (const char* style : {bonusSparkle, scatterSparkle}) {
            if (_view.layout().hasStyle(style))
                _view.returnAllStyleInstances(style);
        }
    }
};

}

ZuririzezUdevuzuView::ZuririzezUdevuzuView(const SlotMachineSpec& machine, bool skipSplash)
    : SlotsWindow(machine, "slots/ZuririzezUdevuzu/zuririzezUdevuzuLayout.json", skipSplash)
{
}

void ZuririzezUdevuzuView::registerResources(resources::ResourceBundle& bundle)
{
    SlotsWindow::registerResources(bundle);
    bundle.addTextureAtlas("FreeSpinInfo", "images2/SlotThemes/ZuririzezUdevuzu/FreeSpinInfo.jxr");
}

std::string ZuririzezUdevuzuView::soundBundle() const
{
    return sounds;
}

void ZuririzezUdevuzuView::layoutComplete()
{
    SlotsWindow::layoutComplete();
    if (auto* fireflies = getControl<ui::controls::ZAZParticleSystem>("fireflies"))
        fireflies->start();
    listen(*_symbolStopped, &ZuririzezUdevuzuView::onSymbolStopped);
}

Ref<ReelSparkles> ZuririzezUdevuzuView::makeSparkles()
{
    return _injector->make<FairySparkles>(*this);
}

void ZuririzezUdevuzuView::freeSpinTransitionInAnimationComplete()
{
    SlotsWindow::freeSpinTransitionInAnimationComplete();
    reelEngine().setSymbolSetIndex(FREE_SPINS_REEL_SET);
}

void ZuririzezUdevuzuView::freeSpinTransitionOutAnimationComplete()
{
    SlotsWindow::freeSpinTransitionOutAnimationComplete();
    reelEngine().setSymbolSetIndex(NORMAL_REEL_SET);
}

void ZuririzezUdevuzuView::onSymbolStopped(util::BaseSymbol& symbol)
{
    if (activeReelSetIndex() != FREE_SPINS_REEL_SET || !symbol.spec || symbol.spec->name != "Wand")
        return;
    playSound("fairyHit" + std::to_string(symbol.reelIndex));
    reelEngine().animateSymbol(symbol, "highlight");
}

// Bonus game

ZuririzezUdevuzuBonusGameView::ZuririzezUdevuzuBonusGameView(const data::betable::SlotsOutcome& outcome)
    : BonusScreen(sounds, "slots/ZuririzezUdevuzu/zuririzezUdevuzuBonusGameLayout.json")
    , outcome(&outcome)
{
    _viewContext.set("theme", theme);
}

void ZuririzezUdevuzuBonusGameView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addTextureAtlas("UI", "images2/SlotThemes/ZuririzezUdevuzu/Slots_ZuririzezUdevuzu_UI.jxr");
    bundle.addTextureAtlas("BonusItem", "images2/SlotThemes/ZuririzezUdevuzu/BonusGame/BonusItem.jxr");
}

}

namespace view::slots {

ZuririzezUdevuzuBonusInfoView::ZuririzezUdevuzuBonusInfoView(const dataModel::spec::SlotMachineSpec& machine)
    : BaseView("slots/ZuririzezUdevuzu/zuririzezUdevuzuBonusInfoLayout.json")
    , _machine(&machine)
{
}

void ZuririzezUdevuzuBonusInfoView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addTextureAtlas("BonusGameInfo", "images2/SlotThemes/ZuririzezUdevuzu/BonusGameInfo.jxr");
    bundle.addTextureAtlas("UI", "images2/" + _machine->uiTextures() + ".jxr");
    bundle.addTextureAtlas("PhoneUI", "images2/" + _machine->phoneUiTextures() + ".jxr");
}

void ZuririzezUdevuzuBonusInfoView::describe(Describe<ZuririzezUdevuzuBonusInfoView>& c)
{
    c.base<BaseView>();
}

}
