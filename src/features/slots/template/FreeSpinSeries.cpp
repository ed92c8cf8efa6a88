#include "slots/template/FreeSpinSeries.h"
#include "animations/AnimationUtil.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinCycle.h"
#include "slots/template/SpinStates.h"
#include "slots/template/WinCelebrations.h"
#include "texts/LocUtil.h"

namespace mediator {

using view::SlotsControls;
using view::WinDisplay;

namespace {

constexpr double pickTime = 6, shortPickTime = 1; // seconds

}

FreeSpinSeries::FreeSpinSeries(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onEnter("waiting_for_free_spins", &FreeSpinSeries::enterWaiting);
    onEnter("free_spins_intro", &FreeSpinSeries::enterIntro);
    onLeave("free_spins_intro", [this] { view().controls().show(SlotsControls::FreeSpins); });
    onEnter("free_spins_spin", &FreeSpinSeries::spinNext);
    onEnter("free_spins_show_paylines", &FreeSpinSeries::enterShowPaylines);
    onLeave("free_spins_show_paylines", [this] {
        _machine.bets().enableSkipping("skipButton", false);
        view().wins().kill(WinDisplay::Silently);
    });
    onEnter("free_spins_summary", &FreeSpinSeries::enterSummary);
    _machine.state<states::slots::SlotsBaseSpinState>("free_spins_spin").spinServiceCallFunction = [this] {
        if (_player->tableId() > 0)
            _service->freeSpin(_player->tableId());
    };
    _machine.state<states::slots::SlotsShowPaylinesState>("free_spins_show_paylines").highlightOutcomesHandler = [this] {
        view().wins().highlightMBallStyle(*_machine.answer, whileHere([this] {
            if (record().spins > 0)
                _machine.changeStateAfter(0, "free_spins_spin");
            else
                laterHere(0, [this] { end(); });
        }));
    };
    onLeave("free_spins_summary", [this] { view().controls().showTotalBet(); });
}

dataModel::slots::FreeSpins& FreeSpinSeries::record() const
{
    return _bank->getFreeSpins(spec().id);
}

// Transition to the series

bool FreeSpinSeries::announce(const Answer& answer)
{
    const bool isNew = answer.freeSpinsAwarded > 0;
    if (isNew)
        _bank->shareSocialSpinsSignal.dispatch();
    return (isNew || (answer.freeSpinsRemaining > 0 && _machine.hasFreeSpins())) && !BonusRounds::bonusOutcome(answer);
}

void FreeSpinSeries::enterWaiting()
{
    _machine.bets().showSpinText();
    view().playSound("freeSpinsSuccess");
    const Ref<const Answer> answer = _machine.answer;
    const auto start = whileHere([this] { _machine.changeStateAfter(0, "free_spins_intro"); });
    if (answer)
        view().wins().highlightBonusOrFreeSpinLine(*answer, WinDisplay::FreeSpins, start);
    else
        laterHere(0, [this] { _machine.changeState("free_spins_intro"); });
}

void FreeSpinSeries::enterIntro()
{
    _isPicked = false;
    listenOnceHere(view().freeSpinTransitionInCompleteSignal, [this] { awaitPlayer(); });
    _machine.bonuses().refreshSpinResponseVariables();
    SlotsControls& controls = view().controls();
    controls.setFreeSpinsRemaining(record().spins);
    controls.setFreeSpinWinAmount(std::max(0., record().totalWinnings));
    view().setContextValue("numberFreeSpins", record().spins);
    view().setContextValue("gameMode", "freeSpin");
    std::string payout;
    if (const Ref<const Answer> answer = _machine.answer) {
        for (const auto& outcome : answer->outcomes) {
            if (payout.empty() && outcome && outcome->freeSpins > 0)
                payout = "= " + util::LocUtil::numberWithGrouping(outcome->payout);
        }
    }
    view().setContextText("freeSpinPayout", payout);
    controls.hide(SlotsControls::SocialSpins);
    controls.hide(SlotsControls::Main);
    view().wins().kill(WinDisplay::Silently);
    view().playFreeSpinTransitionInAnimation();
    if (spec().dynamicMusic) {
        sounds().fadeInMusic(); // the win has silenced it, and its level may be the highest already
        return sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_HIGH);
    }
    sounds().stopMusic();
    _machine.spins().playMusic("freeSpinsMusic");
    view().playSound("freeSpinIntro");
}

void FreeSpinSeries::awaitPlayer()
{
    const int items = view().getControlGroupLength("freeSpinStart");
    if (items > 0 && _machine.answer) {
        for (int i = 0; i < items; ++i) {
            auto* item = view().getControlFromGroup("freeSpinStart", i);
            item->on(
                display::EventType::Touch, whileHere([this, item](const display::TouchEvent& event) { pick(event, *item); }));
        }
        return;
    }
    if (items > 0)
        view().play("showFreeSpinPrompt2", "showFreeSpinPrompt2");
    _machine.spins().whenSpinAsked([this] { begin(); });
    view().stage()->on(display::EventType::Touch, whileHere([this](const display::TouchEvent& event) {
        if (event.touch(nullptr, display::TouchPhase::Ended))
            begin();
    }));
}

void FreeSpinSeries::pick(const display::TouchEvent& event, display::DisplayObject& item)
{
    if (!event.touch(&item, display::TouchPhase::Ended) || std::exchange(_isPicked, true))
        return;
    const int32_t awarded = _machine.answer ? _machine.answer->freeSpinsAwarded : 0;
    if (awarded > 0)
        animations::AnimationUtil::animate(&item, std::to_string(awarded));
    laterHere(awarded > 0 ? pickTime : shortPickTime, [this] { begin(); });
}

void FreeSpinSeries::begin()
{
    view().playSound("freeSpinsStart");
    _service->keepAlive();
    view().controls().hideFreeSpinPrompt();
    _machine.changeState("free_spins_spin");
}

// Spins

void FreeSpinSeries::spinNext()
{
    view().wins().kill(WinDisplay::Silently);
    _machine.spins().stopWhenAsked();
    _next = laterHere(view().reelEngine().msBetweenFreeSpins / 1000, [this] { spin(); });
    _freeSpin->dispatch();
}

void FreeSpinSeries::spin()
{
    view().controls().setFreeSpinsRemaining(std::max(0, record().spins - 1));
    _machine.spins().start({SpinKind::Free, [this](double) { reelsStopped(); }, /*hasSound=*/spec().playSpinSoundInFreeSpins});
    _machine.bets().showStopText();
}

void FreeSpinSeries::reelsStopped()
{
    _machine.bonuses().refreshSpinResponseVariables();
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return end();
    view().controls().showTotalBet(answer->lineBet, answer->linesPlayed());
    view().controls().setFreeSpinsRemaining(answer->freeSpinsRemaining);
    view().controls().setFreeSpinWinAmount(record().totalWinnings);
    if (answer->payout > 0 || BonusRounds::bonusOutcome(*answer)) { // games of skill pay only when they have been played
        constexpr int dialogOdds = 5;
        view().controls().playWinVoiceDialog("winScoreDialog", dialogOdds);
        if (answer->bonusPayout() <= 0)
            _machine.bookWin();
        return _machine.changeStateAfter(
            spec().winCelebrationDelay + _machine.wins().showWhatHasWon(*answer), "free_spins_show_paylines");
    }
    _machine.wins().nothingWon();
    if (record().spins <= 0)
        return end();
    spinNext();
}

void FreeSpinSeries::enterShowPaylines()
{
    _machine.bets().enableSkipping("skipButton", true);
    _machine.bets().enableSpin();
    _machine.spins().whenSpinAsked([this] { view().wins().kill(); });
    _machine.wins().celebrate(true);
    _machine.extras().processDelayedEvents();
}

// End of the series

void FreeSpinSeries::end()
{
    if (record().totalWinnings > 0)
        return _machine.changeStateAfter(0, "free_spins_summary");
    listenOnceHere(view().freeSpinTransitionOutCompleteSignal, [this] { _machine.goBack(); });
    view().controls().showTotalBet();
    exitFreeSpinMode();
}

void FreeSpinSeries::exitFreeSpinMode()
{
    _machine.bets().showSpinText(); // if the last one has won nothing, the button still says "Stop"
    view().wins().kill(WinDisplay::Silently);
    view().controls().hide(SlotsControls::FreeSpins);
    view().playFreeSpinTransitionOutAnimation();
}

void FreeSpinSeries::enterSummary()
{
    exitFreeSpinMode();
    const double counted = std::exchange(record().totalWinnings, 0);
    const Ref<const Answer> answer = _machine.answer;
    const double total = answer && answer->totalFreeSpinWinnings > 0 ? answer->totalFreeSpinWinnings : counted;
    view().controls().setWinAmount(total);
    const bool isBig = answer && _machine.wins().hasBigWinFreeSpins(*answer);
    _machine.wins().showPayoutFrame(
        {total, isBig, WinCelebrations::Frame::FreeSpins, {}, answer ? answer->ogRewardSignedData : ""},
        whileHere([this] { _machine.spins().handleSpinContinue(); }));
}

}
