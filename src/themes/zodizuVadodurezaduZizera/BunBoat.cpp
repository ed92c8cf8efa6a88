#include "zodizuVadodurezaduZizera/BunBoat.h"
#include "animations/AnimationUtil.h"
#include "reels/BaseSymbol.h"
#include "slots/classic/BonusSession.h"
#include "texts/LocUtil.h"
#include "wiring/Injector.h"
#include "zodizuVadodurezaduZizera/Kitchen.h"

namespace view {

using animations::AnimationUtil;

namespace {

class GalleyControls : public FamilyControls {
public:
    explicit GalleyControls(SlotMachineView& view)
        : FamilyControls(view)
    {
    }

private:
    std::string betText(double amount) const override { return util::LocUtil::numberToCurrency(amount, true, false, 4, 1); }
};

// The middle row decides: what stands there is heard as its drum stops.
class GalleySparkles : public StagedSparkles {
public:
    explicit GalleySparkles(SlotMachineView& view)
        : StagedSparkles(view, {}, {})
    {
    }
    void clear() override
    {
        _freeSpins = _bonus = 0;
        StagedSparkles::clear();
    }

private:
    void onFakeAnticipation(int reel, const util::AnticipationCells& freeSpins, const util::AnticipationCells& bonus) override
    {
        if (lands(reel, freeSpins))
            _view.playSound("freespinSymbolShow" + std::to_string(++_freeSpins));
        if (util::BaseSymbol* bun = lands(reel, bonus)) {
            _view.reelEngine().animateSymbol(*bun, "pop");
            _view.playSound("bonusSymbolShow" + std::to_string(++_bonus));
        }
        const bool isLost = (reel == 4 && _bonus <= 1) || (reel == 8 && _bonus <= 2);
        if (isLost && !bonus.empty())
            _view.reelEngine().stopAllAnimationSymbols();
    }
    util::BaseSymbol* lands(int reel, const util::AnticipationCells& cells) const
    {
        if (cells.empty())
            return nullptr;
        util::BaseSymbol* symbol = _view.reelEngine().getVisibleSymbolDisplayObject(reel, 0);
        return symbol && symbol->spec && symbol->spec->name == cells.front().symbolName ? symbol : nullptr;
    }
    int _freeSpins = 0, _bonus = 0;
};

}

ZodizuVadodurezaduZizeraView::ZodizuVadodurezaduZizeraView(const SlotMachineSpec& machine, bool skipSplash)
    : FamilySlotsView(machine, "slots/ZodizuVadodurezaduZizera/zodizuVadodurezaduZizeraLayout.json", skipSplash,
        {.atlases = {"Background", "UI", "PhoneUI", "FreeSpin", "FreeSpinSign", "Symbols", "FreeSpinIntros"}, .spinSounds = 8})
{
}

Ref<SlotsControls> ZodizuVadodurezaduZizeraView::makeControls()
{
    return _injector->make<GalleyControls>(*this);
}

Ref<ReelSparkles> ZodizuVadodurezaduZizeraView::makeSparkles()
{
    return _injector->make<GalleySparkles>(*this);
}

void ZodizuVadodurezaduZizeraView::playFreeSpinTransitionInAnimation()
{
    constexpr double untilSplash = 1; // seconds
    _freespinSplash = nullptr;
    FamilySlotsView::playFreeSpinTransitionInAnimation();
    machineClock().clock().after(untilSplash, bind([this] { showFreespinSplashScreen(); }));
}

void ZodizuVadodurezaduZizeraView::showFreespinSplashScreen()
{
    if (auto* place = getControl<display::Container>("freespinSplashContainer"); place && layout().hasStyle("freespinIntro"))
        _freespinSplash = instantiateStyle("freespinIntro", place, /*useCache=*/false, /*autoReturn=*/false);
}

void ZodizuVadodurezaduZizeraView::removeFreeSpinSplash()
{
    if (auto splash = std::exchange(_freespinSplash, nullptr))
        AnimationUtil::animate(splash.get(), "freeSpinIntroClick", bind([splash] { splash->removeFromParent(true); }));
}

}

namespace mediator {

// The boat shows until the kitchen has come up before it.
void ZodizuVadodurezaduZizeraMediator::displayBonusGame()
{
    auto plan = view::BunPlan::read(*bonus().outcome());
    if (!plan)
        return FamilySlotsMediator::displayBonusGame();
    auto kitchen = make<view::ZodizuVadodurezaduZizeraBonusGameView>(std::move(*plan), bonus().totalBet());
    listenOnce(kitchen->introComplete, [this] { bonus().hideMachine(); });
    bonus().show(kitchen, BonusSession::StaysInView);
}

}
