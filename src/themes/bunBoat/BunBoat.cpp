#include "bunBoat/BunBoat.h"
#include "animations/AnimationUtil.h"
#include "bunBoat/Kitchen.h"
#include "kit/Label.h"
#include "reels/BaseSymbol.h"
#include "slots/classic/BonusSession.h"
#include "slots/family/FamilyPayoutFrame.h"
#include "texts/LocUtil.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

// The bar of free spins shows the current bet. Social spins have no bet, but counters of their own.
class GalleyControls : public FamilyControls {
public:
    explicit GalleyControls(SlotMachineView& view)
        : FamilyControls(view)
    {
    }
    void show(Group which) override
    {
        if (!isShown(which) && which == FreeSpins)
            setFreeSpinBetControlsToCurrent();
        if (!isShown(which) && which == SocialSpins) {
            setFreeSpinBetControlsToBlank();
            setSocialSpinBar(true);
        }
        FamilyControls::show(which);
    }
    void hide(Group which) override
    {
        if (isShown(which) && which == SocialSpins) {
            setSocialSpinBar(false);
            setFreeSpinBetControlsToCurrent();
        }
        FamilyControls::hide(which);
    }
    void setBet(double lineBet, double lines) override
    {
        FamilyControls::setBet(lineBet, lines);
        if (isShown(SocialSpins))
            setFreeSpinBetControlsToBlank();
    }
    void setSocialSpinsRemaining(double value) override
    {
        _view.writeIfThere("socialSpinsRemaining", numberText(std::trunc(value)));
    }

private:
    std::string betText(double amount) const override { return util::LocUtil::numberToCurrency(amount, true, false, 4, 1); }
    void showPlayed(Group series, int spins) override
    {
        if (series == SocialSpins)
            _view.writeIfThere("socialSpinsUsed", std::to_string(spins));
        else
            FamilyControls::showPlayed(series, spins);
    }
    void setFreeSpinBetControlsToCurrent() const
    {
        for (const auto& [from, to] : {std::pair("betPerLine", "freeSpinsBetPerLine"), {"betAmount", "freeSpinBetAmount"}}) {
            if (const auto* label = _view.getLabel(from, true))
                _view.writeIfThere(to, label->text());
        }
    }
    void setFreeSpinBetControlsToBlank() const
    {
        _view.writeIfThere("freeSpinsBetPerLine", "");
        _view.writeIfThere("freeSpinBetAmount", "");
    }
    void setSocialSpinBar(bool isShown) const
    {
        for (const char* id : {"socialSpinsUsedBG", "socialSpinsUsed", "socialSpinsUsedText", "socialSpinsRemainingBG",
                 "socialSpinsRemaining", "socialSpinsRemainingText"}) {
            _view.setShownIfThere(id, isShown);
        }
        for (const char* id : {"freeSpinsBetPerLineButton", "freeSpinsPlayButton"})
            _view.setShownIfThere(id, !isShown);
    }
};

// The sum of free spins has a background of its own.
class GalleyPayoutFrame : public FamilyPayoutFrame {
public:
    using FamilyPayoutFrame::FamilyPayoutFrame;

private:
    void hide(Callback<> gone) override
    {
        _view.setShownIfThere("freeSpinBackground", false);
        FamilyPayoutFrame::hide(std::move(gone));
    }
    void tell(const Win& win) override
    {
        PayoutFrame::tell(win);
        const bool hasSky = win.kind == FreeSpins;
        _view.setShownIfThere("payoutTitleTextfields", !hasSky);
        _view.setShownIfThere("payoutTitleImages", hasSky);
        _view.setShownIfThere("freeSpinBackground", hasSky);
    }
};

// Plays a sound for each scatter and bonus symbol when its reel stops, and ends their animations when too few have landed.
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

Ref<PayoutFrame> ZodizuVadodurezaduZizeraView::makePayoutFrame()
{
    return _injector->make<GalleyPayoutFrame>(*this);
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
    playTheme("FSMusic");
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

// The machine stays visible until the intro of the bonus game covers it.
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
