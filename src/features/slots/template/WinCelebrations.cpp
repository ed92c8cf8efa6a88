#include "slots/template/WinCelebrations.h"
#include "celebrations/JackpotDialogView.h"
#include "display/Display.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinCycle.h"
#include "slots/template/SpinStates.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace mediator {

using dataModel::spec::SlotMachineSpec;
using states::slots::SlotsBigWinState;

namespace {

constexpr int32_t usualThreshold = 20;
constexpr double quietTune = 0.2; // of the music while the payout frame is open
constexpr double lineTime = 1.2; // seconds in which the player sees what has won

}

WinCelebrations::WinCelebrations(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onEnter("big_win", &WinCelebrations::enterBigWin);
    for (const char* state : {"big_win", "jackpot_win"}) { // the play continues when the frame or the dialog closes
        _machine.state<SlotsBigWinState>(state).highlightOutcomesHandler = [this] {
            if (const Ref<const Answer> answer = _machine.answer)
                view().wins().highlightMBallStyle(*answer);
        };
    }
    onLeave("big_win", [this] {
        if (!_machine.bets().spinsAgain()) // which would cut off the sound of the win
            _machine.state<SlotsBigWinState>("big_win").highlightOutcomesHandler();
    });
    onEnter("jackpot_win", &WinCelebrations::enterJackpotWin);
}

void WinCelebrations::postConstruct()
{
    _applause = _injector->make<Applause>(_machine);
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
    _applause->dispose();
    TemplatePart::disposing();
}

// Thresholds

// If the answer contains no lines, the lines of the current bet count.
bool WinCelebrations::isBig(double wager, int lines, double amount, int32_t threshold) const
{
    const double bet = (wager > 0 ? wager : _machine.bets().lineBet()) * (lines > 0 ? lines : _machine.bets().lines());
    return Applause::isBig(amount, bet, threshold ? threshold : usualThreshold);
}

bool WinCelebrations::hasBigWin(const Answer& answer) const
{
    return isBig(answer.wager, answer.linesPlayed(), answer.spinPayout(),
        SlotMachineSpec::scaledThreshold(spec().bigWinThreshold, *_specs));
}

bool WinCelebrations::leadsToBigWin(const Answer& answer) const
{
    return answer.payout > 0 && !answer.hasMysteryBonus() && !BonusRounds::bonusOutcome(answer) && answer.freeSpinsAwarded <= 0
        && hasBigWin(answer);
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

// The horn depends on the bet per line, not on the total bet.
void WinCelebrations::playHorn(double wager, double amount, int32_t threshold) const
{
    const double bet = wager > 0 ? wager : _machine.bets().lineBet();
    sounds().play(Applause::horn(amount, bet, threshold ? threshold : usualThreshold), "game");
}

// Celebrations

// Wins with the machine's best symbols intensify the music.
void WinCelebrations::liftMusic(const Answer& answer) const
{
    const auto isMajor = [this](const std::string& name) {
        const dataModel::spec::Symbol* symbol = spec().getSymbolByName(name);
        return symbol && symbol->tags == dataModel::spec::Symbol::MAJOR;
    };
    const auto hasMajor = [&](const auto& outcome) {
        return outcome && outcome->payout > 0 && outcome->win && std::ranges::any_of(outcome->win->symbols, isMajor);
    };
    if (spec().dynamicMusic && std::ranges::any_of(answer.outcomes, hasMajor))
        sounds().incrementThemeMusic();
}

double WinCelebrations::showWhatHasWon(const Answer& answer, bool hasFrame)
{
    if (!hasFrame && !Applause::hasJackpotWin(answer))
        return 0;
    view().wins().highlightMBallStyle(answer);
    return lineTime;
}

void WinCelebrations::celebrate(bool hasCoins)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return;
    _applause->showMessage(*answer, answer->wager);
    _applause->won();
    liftMusic(*answer);
    if (hasCoins) {
        const double lineBet = answer->wager > 0 ? answer->wager : _machine.bets().lineBet();
        _frame->coins().play(answer->spinPayout(), lineBet * std::max(1, answer->linesPlayed()));
    }
    showJackpot(whileHere([this, answer] {
        if (!_machine.bonuses().start(*answer))
            dynamic_cast<states::slots::SlotsShowPaylinesState&>(_machine.state()).highlightOutcomesHandler();
    }));
}

void WinCelebrations::nothingWon()
{
    view().playSound("allReelsStoppedSound");
    _applause->lost();
    _machine.bookWin();
}

void WinCelebrations::highlightBetSpin()
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return;
    view().wins().highlightMBallStyle(
        *answer, _machine.bets().isAutoSpinning() ? whileHere([this] { _machine.goBack(); }) : Callback<>());
}

// For an experiment in which players can share a picture of their win.
std::shared_ptr<const display::Bitmap> WinCelebrations::takePicture() const
{
    constexpr double width = 500; // pixels
    if (!_display || _experiments->variant(enums::ActiveExperiments::BIG_WIN_SCREENSHOT).value_or("off") == "off")
        return nullptr;
    const auto& stage = _display->stage();
    return std::make_shared<const display::Bitmap>(
        _display->picture({.scale = width / stage.size().width, .background = stage.color()}));
}

void WinCelebrations::enterBigWin()
{
    const Ref<const Answer> answer = _machine.answer;
    Frame::Win win{.isBig = true};
    if (answer) {
        win = {answer->spinPayout(), true, Frame::SingleSpin, answer->giftOpportunity, answer->ogRewardSignedData, takePicture()};
        auto& state = _machine.state<SlotsBigWinState>("big_win");
        state.feedAmount = win.amount;
        state.openGraphObject = _frame->openGraphObject(win);
        liftMusic(*answer);
    }
    showPayoutFrame(std::move(win), whileHere([this] { _machine.spins().handleSpinContinue(); }));
    view().controls().hide(view::SlotsControls::Main);
    _machine.bets().disableBetSpinControls();
    _machine.bets().showSpinText();
    _machine.bets().checkBustOutSoon();
    _machine.extras().processDelayedEvents();
}

void WinCelebrations::showPayoutFrame(Frame::Win win, Callback<> complete)
{
    constexpr int dialogOdds = 2;
    view().controls().playWinVoiceDialog("payoutFrameDialog", dialogOdds);
    if (_frame->removed()) // it could not be loaded with the machine
        setUp();
    if (!spec().usePayoutFrame || spec().tournament || win.amount <= 0 || _frame->removed())
        return (void)laterHere(0, complete);
    view().controls().pauseWinAmount(true);
    if (spec().dynamicMusic)
        sounds().fadeOutMusic(1, quietTune);
    // A comma beside the text field is no lower bet.
    listenOnceHere(*_frame->finished, [this, complete, keys = _player->enteringChatText.hold(win.isBig)] {
        view().controls().pauseWinAmount(false);
        complete();
    });
    _frame->initPayoutFrameAndPlay(std::move(win));
}

// The jackpot

void WinCelebrations::showJackpot(const Callback<>& goOn)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer || answer == _jackpot || !Applause::hasJackpotWin(*answer))
        return goOn();
    _jackpot = answer;
    auto dialog = make<view::JackpotDialogView>(answer->payout, spec().theme(), answer->ogRewardSignedData);
    if (auto* state = dynamic_cast<states::slots::SlotsJackpotWinState*>(&_machine.state())) {
        state->feedAmount = dialog->amount;
        state->openGraphObject = dialog->bigWinOpenGraphObject();
    }
    if (spec().dynamicMusic) // it plays on among free and given spins; the dialog has its own
        sounds().fadeOutMusic();
    _machine.bets().disableBetSpinControls();
    view().controls().hide(view::SlotsControls::Main);
    _machine.tell(&MachinePart::greatWinShows, true);
    listenOnce(dialog->removeFromStageSignal, [this, goOn] {
        _machine.tell(&MachinePart::greatWinShows, false);
        _machine.bets().enableBetSpinControls();
        if (_machine.state().name() != "free_spins_show_paylines")
            view().controls().show(view::SlotsControls::Main);
        goOn();
    });
    _popups->addPopup(dialog);
}

void WinCelebrations::enterJackpotWin()
{
    _machine.state<SlotsBigWinState>("jackpot_win").highlightOutcomesHandler();
    _machine.bets().disableBetSpinControls();
    _machine.bets().showSpinText();
    laterHere(lineTime, [this] { showJackpot(whileHere([this] { _machine.spins().handleSpinContinue(); })); });
}

}
