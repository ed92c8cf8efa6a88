#include "slots/family/FamilySlotsMediator.h"
#include "animations/AnimationUtil.h"
#include "display/Touch.h"
#include "machines/SlotsBetResponse.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/FreeSpins.h"
#include "slots/family/FamilyPaytable.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace mediator {

using view::FamilyControls;

namespace {

double scatterPayout(const data::betable::SlotsBetResponse& answer)
{
    for (const auto& outcome : answer.outcomes) {
        if (outcome && outcome->win && outcome->win->align == "scatter" && outcome->payout > 0)
            return outcome->payout;
    }
    return 0;
}

}

// The win of the symbols that start a series is part of its total, even if the player leaves before it begins.
void FamilySlotsMediator::onBetResponse(const Answer& result)
{
    if (totalHasScatterPayout() && result.freeSpinsAwarded > 0 && result.spinType != Answer::SPINTYPE_FREE)
        series().totalWinnings += scatterPayout(result);
}

void FamilySlotsMediator::highlightOutcomes(WhatFollows::Wins wins, Callback<> complete)
{
    if (wins == WhatFollows::All || (wins == WhatFollows::AllForEver && !flashesAllFirst()))
        return view().wins().highlightOutcomes(*answer, std::move(complete));
    SlotsWindowMediator::highlightOutcomes(wins, std::move(complete));
}

dataModel::slots::FreeSpins& FamilySlotsMediator::series() const
{
    return _bank->getFreeSpins(spec().id);
}

void FamilySlotsMediator::freeSpinTransitionInComplete()
{
    freeSpins().transitionInComplete(/*showsPrompt=*/false);
    view().controls().forceSetFreeSpinWinAmount(series().totalWinnings);
    if (auto* splash = freeSpinSplash()) {
        openToTouches(*splash);
        // The splash is used again in each series. A member function isn't added twice, a lambda would be.
        listen(*splash, display::EventType::Touch, &FamilySlotsMediator::onSplashTouch);
    } else
        onFreeSpinsButtonClicked(); // there is no splash to touch
}

void FamilySlotsMediator::openToTouches(display::DisplayObject& object)
{
    object.setTouchable(true);
    auto* container = dynamic_cast<display::Container*>(&object);
    for (int i = 0; container && i < container->numChildren(); ++i)
        openToTouches(*container->childAt(i));
}

void FamilySlotsMediator::onSplashTouch(const display::TouchEvent& event)
{
    if (event.touch(event.currentTarget(), display::TouchPhase::Ended))
        onFreeSpinsButtonClicked();
}

void FamilySlotsMediator::onFreeSpinsButtonClicked()
{
    if (!freeSpins().awaitsStart())
        return;
    view().playSound("fsTouchScreen");
    splashTouched();
    SlotsWindowMediator::onFreeSpinsButtonClicked();
}

void FamilySlotsMediator::freeSpinTransitionOutComplete()
{
    if (autoSpins().isSocial())
        view().controls().hide(FamilyControls::Main);
    view().controls().showMessage(1, FamilyControls::BONUS_PAYOUT, series().totalWinnings);
    view().controls().showMessage(2, FamilyControls::TOTAL_PAYOUT, series().totalWinnings);
    SlotsWindowMediator::freeSpinTransitionOutComplete();
}

bool FamilySlotsMediator::isPaytableOverReels() const
{
    return !view::FamilyPaytableView::isThereFor(spec());
}

Ref<view::BaseDialog2View> FamilySlotsMediator::makePaytable()
{
    if (isPaytableOverReels())
        return SlotsWindowMediator::makePaytable();
    return make<view::FamilyPaytableView>(spec(), view().reelEngine());
}

// Bonus games

void FamilySlotsMediator::displayBonusGameStartTransition()
{
    view().controls().stopBangupSound();
    view().localSoundManager()->fadeOutMusic(0.5); // the game has its own
    SlotsWindowMediator::displayBonusGameStartTransition();
}

void FamilySlotsMediator::displayBonusGameEndTransition()
{
    const double prize = answer ? answer->bonusPayout() : 0, all = answer ? prize + answer->spinPayout() : 0;
    const double totalBet = bonus().totalBet();
    const bool isBig = wins().isBig(prize, view::PayoutFrame::BonusGame, totalBet);
    view().controls().showMessage(1, FamilyControls::BONUS_PAYOUT, all);
    view().controls().showMessage(2, FamilyControls::TOTAL_PAYOUT, all);
    if (!isBig)
        playCoinSpray(all, totalBet);
    bonus().showBonusGameResults(isBig ? BonusSession::IsTold : BonusSession::IsCounted);
}

bool showWinCelebration(view::FamilySlotsView& machine, double amount, double totalBet)
{
    constexpr double BIG_WIN_THRESHOLD_MULTIPLIER = 10, HUGE_WIN_THRESHOLD_MULTIPLIER = 40;
    if (!(totalBet > 0) || amount < totalBet * BIG_WIN_THRESHOLD_MULTIPLIER)
        return false;
    const bool isHuge = amount >= totalBet * HUGE_WIN_THRESHOLD_MULTIPLIER;
    animations::AnimationUtil::animate(machine.getControl(isHuge ? "hugeWinCelebration" : "bigWinCelebration", true), "play");
    if (auto* coins = machine.getControl<ui::controls::ZAZParticleSystem>("coinSprayEmitter", true))
        coins->start();
    return true;
}

}
