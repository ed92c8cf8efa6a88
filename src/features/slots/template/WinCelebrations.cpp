#include "slots/template/WinCelebrations.h"
#include "celebrations/JackpotDialogView.h"
#include "display/Display.h"
#include "machines/SlotsBetResponse.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinCycle.h"
#include "sounds/AnnouncerModel.h"
#include "texts/LocUtil.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using data::betable::SlotsOutcome;
using dataModel::spec::SlotMachineSpec;

namespace {

constexpr int32_t usualThreshold = 20, usualStreak = 4;
constexpr double newWinnerDelay = 5; // seconds
constexpr const char* JACKPOT_PTE_NAME = "ProgressiveWin";

}

WinCelebrations::WinCelebrations(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onEnter("big_win", &WinCelebrations::enterBigWin);
    onLeave("big_win", [this] { highlightBetSpin(); });
    onEnter("jackpot_win", &WinCelebrations::enterJackpotWin);
}

void WinCelebrations::setUp()
{
    _frame = make<Frame>(spec());
    _layers->layerAddChild(view::Layer::POPUP, _frame);
}

void WinCelebrations::disposing()
{
    if (_frame)
        _frame->removeFromParent(true);
    TemplatePart::disposing();
}

// Measures

// Of an answer without lines those count that were sent.
bool WinCelebrations::isBig(double wager, int lines, double amount, int32_t threshold) const
{
    const double bet = (wager > 0 ? wager : _machine.bets().lineBet()) * (lines > 0 ? lines : _machine.bets().lines());
    return bet > 0 && amount / bet >= (threshold ? threshold : usualThreshold);
}

bool WinCelebrations::hasBigWin(const Answer& answer) const
{
    return isBig(answer.wager, answer.linesPlayed(), answer.spinPayout(),
        SlotMachineSpec::scaledThreshold(spec().bigWinThreshold, *_specs));
}

bool WinCelebrations::hasBigWinFreeSpins(const Answer& answer) const
{
    const int32_t threshold = SlotMachineSpec::scaledThreshold(spec().bigWinFreeSpinThreshold, *_specs);
    const double wager = answer.freeSpinWager * spec().betMultiplier;
    if (!isBig(wager, answer.linesPlayed(), answer.totalFreeSpinWinnings, threshold))
        return false;
    playHorn(wager, answer.totalFreeSpinWinnings, threshold);
    return true;
}

bool WinCelebrations::hasBigWinBonusGame(const Answer& answer, double amount) const
{
    const int32_t threshold = SlotMachineSpec::scaledThreshold(spec().bigWinBonusGameThreshold, *_specs);
    const double wager = answer.wager * spec().betMultiplier;
    if (!isBig(wager, answer.linesPlayed(), amount, threshold))
        return false;
    playHorn(wager, amount, threshold);
    return true;
}

// The horn measures by the bet on a line.
void WinCelebrations::playHorn(double wager, double amount, int32_t threshold) const
{
    const double size = amount / (wager > 0 ? wager : _machine.bets().lineBet()) / (threshold ? threshold : usualThreshold);
    sounds().playSoundFromCollection(size >= 2 ? "bigWinHornSoundLarge"
            : size >= 1.5                      ? "bigWinHornSoundMedium"
                                               : "bigWinHornSound",
        "game");
}

bool WinCelebrations::hasProgressiveJackpotWin(const Answer& answer)
{
    return std::ranges::any_of(answer.outcomes, [](const Ref<const SlotsOutcome>& outcome) {
        return outcome && outcome->pteName == JACKPOT_PTE_NAME && outcome->payout > 0
            && outcome->outcome == SlotsOutcome::JACKPOT;
    });
}

// Celebrations

bool WinCelebrations::begin(bool hasCoins)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return true;
    showMessage(*answer);
    _wins = std::max(_wins, 0) + 1;
    if (_wins >= (spec().onFireWinThreshold ? spec().onFireWinThreshold : usualStreak))
        setOnFire(true);
    if (hasCoins) {
        const double lineBet = answer->wager > 0 ? answer->wager : _machine.bets().lineBet();
        _frame->playCoinSpray(answer->spinPayout(), lineBet * std::max(1, answer->linesPlayed()));
    }
    return _machine.bonuses().start(*answer);
}

void WinCelebrations::highlightBetSpin()
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return;
    if (!_machine.bets().isAutoSpinning())
        return view().wins().highlightMBallStyle(*answer);
    view().wins().highlightMBallStyle(*answer, hasBigWin(*answer) ? Callback<>() : whileHere([this] { _machine.goBack(); }));
}

void WinCelebrations::endStreak()
{
    _wins = 0;
    setOnFire(false);
}

void WinCelebrations::setOnFire(bool isOnFire)
{
    auto* flames = view().getControl<ui::controls::ZAZParticleSystem>("controls_effectHolder", true);
    if (!flames)
        return;
    if (!isOnFire)
        return flames->stop();
    if (const auto* button = view().getButton("spinButton")) {
        flames->emitterXVariance = button->width() / 3;
        flames->startSize = button->width();
    }
    flames->start();
    if (!spec().dynamicMusic)
        view().playSound("onFire");
}

// A full line shines, a shorter one throws a hard shadow.
void WinCelebrations::light(ui::controls::LocLabel& message, bool isFull)
{
    auto* letters = dynamic_cast<ui::controls::text::ZAZTextFieldTextRenderer*>(&message.textRenderer());
    if (!letters)
        return;
    if (_letterFilters.empty())
        _letterFilters = letters->nativeFilters();
    std::vector<Value> filters = _letterFilters;
    filters.push_back(isFull
            ? Value::map(
                {{"_type", "GlowFilter"}, {"color", "0xFFD166"}, {"alpha", 0.9}, {"blurX", 10}, {"blurY", 10}, {"strength", 2}})
            : Value::map({{"_type", "DropShadowFilter"}, {"distance", 3}, {"angle", 0.8}, {"color", "0x05091C"}, {"alpha", 1}}));
    letters->setNativeFilters(std::move(filters));
}

// Four or more in a row that pay more than twice the bet.
void WinCelebrations::showMessage(const Answer& answer)
{
    auto* first = view().getLocLabel("bigWinMessage1", true);
    auto* second = view().getLocLabel("bigWinMessage2", true);
    size_t longest = 0;
    for (const auto& outcome : answer.outcomes) {
        if (outcome && outcome->win && !outcome->bonusResult)
            longest = std::max(longest, outcome->win->symbols.size());
    }
    if (!first || !second || longest < 4 || answer.spinPayout() <= 2 * answer.wager * double(spec().paylines().size()))
        return;
    if (longest <= 5) {
        const bool isFull = longest == 5;
        first->setPlainText(isFull ? "OUTSTANDING" : "EXCELLENT");
        light(*first, isFull);
        light(*second, isFull);
        _announcer->playAnnouncerSound(isFull ? model::AnnouncerModel::OUTSTANDING : model::AnnouncerModel::EXCELLENT);
    }
    second->setPlainText("WIN");

    Ref<Timeline> both = Timeline::make();
    double wait = 0;
    for (const char* id : {"bigWinGroup1", "bigWinGroup2"}) {
        auto* group = view().getControl(id);
        if (!group)
            return;
        group->setAlpha(0);
        group->setScaleX(4);
        group->setScaleY(4);
        both->insert(Tween::to(*group, 0.3, {{"alpha", 1}, {"scaleX", 0.95}, {"scaleY", 0.95}}), wait);
        both->insert(Tween::to(*group, 0.2, {{"scaleX", 1.2}, {"scaleY", 1.2}}), wait + 0.3);
        both->insert(Tween::to(*group, 0.1, {{"scaleX", 1}, {"scaleY", 1}}), wait + 0.5);
        wait = 0.85;
    }
    both->hold(1);
    first->setVisible(true);
    second->setVisible(true);
    both->onComplete = bind([first = Weak(first), second = Weak(second)] {
        for (const auto& label : {first, second}) {
            if (label) {
                label->setVisible(false);
                label->setPlainText(" ");
            }
        }
    });
    view().machineClock().tweens.add("bigWinMessage", both);
}

// For players in an experiment, to show it to their friends.
std::shared_ptr<const display::Bitmap> WinCelebrations::takePicture() const
{
    constexpr double width = 500; // pixels
    if (!_display || _experiments->variant("big_win_screenshot").value_or("off") == "off")
        return nullptr;
    const auto& stage = _display->stage();
    return std::make_shared<const display::Bitmap>(
        _display->picture({.scale = width / stage.size().width, .background = stage.color()}));
}

void WinCelebrations::enterBigWin()
{
    const Ref<const Answer> answer = _machine.answer;
    Frame::Win win{.isBig = true};
    if (answer)
        win = {answer->spinPayout(), true, Frame::SingleSpin, answer->giftOpportunity, answer->ogRewardSignedData, takePicture()};
    showPayoutFrame(std::move(win), whileHere([this] { _machine.spins().handleSpinContinue(); }));
    view().controls().hide(view::SlotsControls::Main);
    _machine.bets().disableBetSpinControls();
    _machine.bets().showSpinText();
    _machine.bets().checkBustOutSoon();
    _machine.spins().processDelayedEvents();
}

void WinCelebrations::showPayoutFrame(Frame::Win win, Callback<> complete)
{
    constexpr int dialogOdds = 2;
    view().controls().playWinVoiceDialog("payoutFrameDialog", dialogOdds);
    if (!spec().usePayoutFrame || spec().tournament || win.amount <= 0)
        return (void)laterHere(0, complete);
    view().controls().pauseWinAmount(true);
    if (spec().dynamicMusic)
        sounds().fadeOutMusic();
    listenOnceHere(*_frame->finished, [this, complete] {
        view().controls().pauseWinAmount(false);
        complete();
    });
    _frame->initPayoutFrameAndPlay(std::move(win));
}

// The jackpot

void WinCelebrations::showWaitingJackpot()
{
    if (!std::exchange(jackpotWaits, false) || !_machine.answer || _popups->isPopupShown<view::JackpotDialogView>())
        return;
    const Answer& answer = *_machine.answer;
    auto dialog = make<view::JackpotDialogView>(answer.payout, spec().theme(), answer.ogRewardSignedData);
    _machine.bets().disableBetSpinControls();
    view().controls().hide(view::SlotsControls::Main);
    listenOnce(dialog->removeFromStageSignal, [this] {
        _machine.bets().enableBetSpinControls();
        if (_machine.hasFreeSpins())
            _machine.changeStateAfter(0, "free_spins_intro");
        else if (_machine.state().name() == "jackpot_win")
            _machine.goBack();
        else
            view().controls().show(view::SlotsControls::Main);
    });
    _popups->addPopup(dialog);
}

void WinCelebrations::enterJackpotWin()
{
    highlightBetSpin();
    showWaitingJackpot();
}

void WinCelebrations::setUpBanner()
{
    auto* banner = view().getControl("progressiveJackpotBanner", true);
    view().controls().progressiveEnabled = banner && spec().hasJackpot();
    if (!view().controls().progressiveEnabled)
        return;
    banner->setVisible(true);
    _jackpot = spec().progressiveInitialAmount;
    if (const auto* known = _bank->jackpot()) {
        _lastWinner = known->lastWinnerWinTime;
        _jackpot = known->pjCachedTwoMinute;
        _jackpotGrowth = std::abs(known->pjCachedOneMinute - known->pjCachedTwoMinute) / 60;
    }
    if (std::isnan(_jackpotGrowth))
        _jackpotGrowth = 0;
}

void WinCelebrations::growJackpot()
{
    const double passed = now() - std::exchange(_lastGrowth, now());
    if (std::isnan(_jackpot) || !view().controls().progressiveEnabled)
        return;
    _jackpot += _jackpotGrowth * passed;
    view().setContextValue("progressiveJackpotBannerLabel", util::LocUtil::numberToCurrency(std::trunc(_jackpot), false, false));
}

// Towards what it was a minute ago. After a win it falls. Spins without a bet know nothing new.
void WinCelebrations::followJackpot(const Answer& answer)
{
    const auto& state = answer.themeState;
    if (!state || !view().controls().progressiveEnabled || answer.spinType == Answer::SPINTYPE_FREE
        || answer.spinType == Answer::SPINTYPE_SOCIAL)
        return;
    if (state->lastWinnerWinTime.milliseconds <= _lastWinner.milliseconds) {
        const double growth = std::abs(state->pjCachedOneMinute - _jackpot) / 60;
        _jackpotGrowth = _jackpot > state->pjCachedOneMinute || std::isnan(growth) ? 0 : growth;
        return;
    }
    _lastWinner = state->lastWinnerWinTime;
    later(newWinnerDelay, [this, amount = state->pjCachedTwoMinute] {
        _jackpot = amount;
        _jackpotGrowth = 0;
    });
}

}
