#include "slots/template/SpinCycle.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/PlayerSettingsData.h"
#include "server/VersionModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/FreeSpinSeries.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SpinStates.h"
#include "slots/template/WinCelebrations.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using states::slots::SlotsBaseSpinState;
using view::SlotsControls;

namespace {

constexpr const char *REASON_NOT_ENOUGH_CHIPS = "not_enough_chips", *REASON_RGS_LIMIT_EXCEEDED = "rgs_limit_exceeded";
constexpr int winDialogOdds = 5;

}

SpinCycle::SpinCycle(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
{
    onLeave("intro", [this] {
        view().controls().finishIntro();
        _machine.tell(&MachinePart::introEnds, _isIntroSeen);
    });
    onEnter("intro", &SpinCycle::enterIntro);
    onEnter("idle", &SpinCycle::enterIdle);
    onEnter("bet_spin", &SpinCycle::enterBetSpin);
    onEnter("quick_stop_requested", &SpinCycle::enterQuickStop);
    onEnter("show_paylines", &SpinCycle::enterShowPaylines);
    listen(_machine.state("bet_spin").enteringGuard, &SpinCycle::mayBetSpin);
    _machine.state<SlotsBaseSpinState>("bet_spin").spinServiceCallFunction = [this] { sendBet(); };
    _machine.state<states::slots::SlotsShowPaylinesState>("show_paylines").highlightOutcomesHandler = [this] {
        if (_machine.hasFreeSpins()) // they were won together with the jackpot
            _machine.changeStateAfter(0, "free_spins_intro");
        else
            _machine.wins().highlightBetSpin();
    };
    for (const char* from : {"idle", "show_paylines", "big_win", "jackpot_win", "continue_auto_spins"})
        listen(_machine.state(from).cancelled, &SpinCycle::refuse);
}

void SpinCycle::setUp()
{
    listen(_bank->doIntroSignal, &SpinCycle::enterIntro);
}

// Intro and idle

void SpinCycle::enterIntro()
{
    if (_machine.state().name() != "intro")
        return;
    _machine.state().visit().clear();
    if (hasUnfinished()) {
        whenSpinAsked([this] { introComplete(); });
    } else {
        whenSpinAsked([this] {
            _machine.changeState("idle");
            _machine.changeState("bet_spin");
        });
        listenHere(_machine.paytableRequested, [this] {
            _machine.changeState("idle");
            _machine.changeState("show_paytable");
        });
        _machine.bets().offerAutoSpin();
    }
    view().controls().doIntro(whileHere([this] {
        _isIntroSeen = true;
        introComplete();
    }));
}

bool SpinCycle::hasUnfinished() const
{
    return _machine.hasFreeSpins() || _machine.bonuses().hasSavedGame();
}

void SpinCycle::introComplete()
{
    _machine.changeState("idle");
    if (_machine.bonuses().resumeSavedGame())
        _machine.changeState("bonus_game_intro");
    else if (_machine.hasFreeSpins())
        _machine.changeState("free_spins_intro");
}

void SpinCycle::offerSpin()
{
    whenSpinAsked([this] { _machine.changeState("bet_spin"); });
    listenHere(_machine.paytableRequested, [this] { _machine.changeStateAfter(0, "show_paytable"); });
    _machine.bets().offerAutoSpin();
    _machine.bets().enableSpin();
}

void SpinCycle::enterIdle()
{
    offerSpin();
    view().setContextValue("gameMode", "");
    view().controls().hide(SlotsControls::FreeSpins);
    view().controls().hide(SlotsControls::SocialSpins);
    view().controls().show(SlotsControls::Main);
    constexpr double untilQuiet = 5, fadeTime = 15;
    if (spec().dynamicMusic)
        laterHere(untilQuiet, [this] { sounds().fadeOutMusic(fadeTime); });
}

const char* SpinCycle::obstacle() const
{
    const double bet = _machine.bets().totalBet();
    if (_player->tableBalance() < bet * spec().betMultiplier)
        return REASON_NOT_ENOUGH_CHIPS;
    return !spec().tournament && _player->isOverBetLimit(bet) ? REASON_RGS_LIMIT_EXCEEDED : nullptr;
}

void SpinCycle::mayBetSpin()
{
    if (const char* reason = isInterrupted() ? nullptr : obstacle())
        _machine.refuse(reason);
}

void SpinCycle::refuse(const std::string& reason)
{
    const bool wasAutomatic = _machine.state().name() == "continue_auto_spins";
    if (!spec().tournament) {
        _machine.extras().processDelayedEvents();
        if (reason == REASON_NOT_ENOUGH_CHIPS) {
            if (!_machine.bets().checkBustOut())
                _giftShop->dispatch();
        } else if (reason == REASON_RGS_LIMIT_EXCEEDED)
            _machine.bets().showBetLimit();
    } else if (reason == REASON_NOT_ENOUGH_CHIPS)
        _machine.bets().tellWhatIsLeft();
    if (wasAutomatic) {
        _machine.bets().killAutoSpin();
        _machine.changeStateAfter(0, "idle");
    }
}

// Spinning

void SpinCycle::enterBetSpin()
{
    view().setContextValue("gameMode", "");
    if (!resume())
        awaitBetSpin();
    _betSpin->dispatch();
}

// The controls react to the press at once, although the reels may start a moment later. Another press in between stops them
// quickly.
void SpinCycle::awaitBetSpin()
{
    _machine.bonuses().forgetMystery();
    _isTurning = _stopsAtOnce = false;
    whenSpinAsked([this] {
        if (!_isTurning)
            _stopsAtOnce = true;
        else if (!view().keepReelsSpinning())
            _machine.changeState("quick_stop_requested");
    });
    view().wins().kill(view::WinDisplay::Silently);
    _machine.bets().showStopText();
    _machine.bets().hideGameControls();
    laterHere(untilNextSpin(), [this] { startBetSpin(); });
}

double SpinCycle::untilNextSpin() const
{
    return std::max(0., _lastAnswer + MIN_TIME_BETWEEN_SPINS - now());
}

void SpinCycle::startBetSpin()
{
    if (obstacle()) { // the bet has been raised since the press
        _machine.changeState("RETURN");
        if (_machine.state().name() == "idle") // automatic spins try again by themselves
            _machine.changeState("bet_spin");
        return;
    }
    view().controls().show(SlotsControls::Main);
    start({SpinKind::Bet, [this](double celebrationDelay) { decideBetSpin(celebrationDelay); }});
    if (_stopsAtOnce)
        _machine.changeStateAfter(0, "quick_stop_requested");
}

void SpinCycle::start(Spin spin)
{
    if (_version->pendingReset()) // the game is about to reload
        return;
    _spin = std::move(spin);
    _machine.answer = nullptr;
    _machine.tell(&MachinePart::spinBegins, _spin.kind);
    follow();
    // not in follow(): a quick stop has one sound for all reels
    _reelStopped->add(_machine.state().visit().bind(view(), &view::SlotsTemplateView::playReelStopSound));
    _machine.extras().countFirst();
    dynamic_cast<SlotsBaseSpinState&>(_machine.state()).spinServiceCallFunction();
    _machine.wins().stopCoinSpray();
    view().spin();
    _isTurning = true;
    _tryStop = view().machineClock().clock().after(view().reelEngine().defaultSpinTime, bind([this] { tryStop(false); }));
    if (_spin.hasSound)
        _spinSound = sounds().playSoundFromList("spinSound", "game");
    _player->setHighestMinBetPlayed(uint32_t(_machine.bets().leastBet()));
    if (spec().dynamicMusic)
        sounds().fadeInMusic(1, 0.7);
    else if (std::exchange(_musicEndsWithSpin, false))
        sounds().stopMusic();
}

void SpinCycle::playMusic(const char* id, Music lasts)
{
    view().playMusic(id);
    _musicEndsWithSpin = lasts == Music::UntilNextSpin;
}

// Free spins may follow each other within one visit of their state. Listeners that are member functions are only added once.
void SpinCycle::follow()
{
    Scope& visit = _machine.state().visit();
    _answered->add(visit.bind(*this, &SpinCycle::take));
    _failed->add(visit.bind(_machine.extras(), &SpinExtras::fail));
    _reelsStopped->add(visit.bind(*this, &SpinCycle::reelsStopped));
}

void SpinCycle::sendBet()
{
    if (_player->tableId() > 0)
        _service->bet(_machine.bets().lineBet(), _machine.bets().paylines(), _player->tableId());
}

void SpinCycle::take(const Answer& answer)
{
    _machine.answer = &answer;
    if (auto* spin = dynamic_cast<SlotsBaseSpinState*>(&_machine.state())) // otherwise the reels are stopping quickly
        spin->spinResponse = &answer;
    _lastAnswer = now();
}

// Stopping

void SpinCycle::stopWhenAsked()
{
    _machine.spinRequested.add(_machine.state().visit().bind(*this, &SpinCycle::stopNow));
}

void SpinCycle::stopNow()
{
    if (_isTurning && !view().keepReelsSpinning())
        tryStop(true);
}

SlotsBaseSpinState& SpinCycle::spinState() const
{
    return _machine.state<SlotsBaseSpinState>(_spin.kind == SpinKind::Free ? "free_spins_spin"
            : _spin.kind == SpinKind::Social                               ? "social_spins_spin"
                                                                           : "bet_spin");
}

double SpinCycle::celebrationDelay() const
{
    return _machine.state().name() == "quick_stop_requested" ? 0 : spec().winCelebrationDelay;
}

void SpinCycle::reelsStopped()
{
    _isTurning = false;
    if (_machine.state().name() == "quick_stop_requested") {
        sounds().muteSound("game");
        sounds().unmuteSound("game");
        view().playReelStopSound(0);
    }
    if (_spin.kind != SpinKind::Free) {
        if (const auto found = _machine.showBeforeWin()) {
            spinState().collectibleId = *found;
            return;
        }
    }
    decide(celebrationDelay());
}

bool SpinCycle::isInterrupted() const
{
    return spinState().collectibleId >= 0;
}

bool SpinCycle::resume()
{
    if (!isInterrupted())
        return false;
    spinState().collectibleId = -1;
    decide(celebrationDelay());
    return true;
}

void SpinCycle::decide(double celebrationDelay)
{
    stopSpinSound();
    _spin.decide(celebrationDelay);
}

void SpinCycle::tryStop(bool quickly)
{
    _tryStop.cancel();
    if (const Ref<const Answer> answer = _machine.answer) {
        view().reelEngine().onSymbolsHit(*answer);
        if (!quickly)
            return view().stopWindow(*answer, false);
        // The machine's script notes these symbols a moment later, and needs the notes when the reels stand.
        constexpr double scriptTime = 0.05; // seconds
        _tryStop = view().machineClock().clock().after(scriptTime, bind([this, answer] { view().stopWindow(*answer, true); }));
    } else {
        _tryStop = view().machineClock().clock().after(QUICKSTOP_RETRY_TIME, bind([this, quickly] { tryStop(quickly); }));
    }
}

// If a script keeps the reels spinning, they stop as soon as it releases them.
void SpinCycle::enterQuickStop()
{
    if (view().keepReelsSpinning())
        return (void)laterHere(QUICKSTOP_RETRY_TIME, [this] { enterQuickStop(); });
    if (resume())
        return;
    follow();
    _machine.bets().killAutoSpin();
    tryStop(true);
}

void SpinCycle::stopSpinSound()
{
    if (_spinSound)
        sounds().stopSoundBySoundId(*std::exchange(_spinSound, std::nullopt));
}

void SpinCycle::decideBetSpin(double celebrationDelay)
{
    const Ref<const Answer> answer = _machine.answer;
    if (!answer)
        return _machine.goBack();
    learn(*answer);
    _machine.bonuses().refreshSpinResponseVariables();

    if (answer->payout <= 0 && !_machine.hasFreeSpins() && !BonusRounds::bonusOutcome(*answer))
        return loseSpin();
    if (!Applause::hasJackpotWin(*answer) && _machine.bonuses().takeMystery(*answer)) // the win is shown after the player's pick
        return _machine.changeStateAfter(celebrationDelay, "mystery_bonus");
    if (answer->bonusPayout() <= 0) {
        _machine.bookWin();
        view().controls().setWinAmount(answer->payout);
    }
    const std::string_view next = announceWin(*answer);
    if (next != "jackpot_win") { // which shows by itself what has won
        const bool hasFrame = next == "big_win" && spec().usePayoutFrame && !spec().tournament;
        celebrationDelay += _machine.wins().showWhatHasWon(*answer, hasFrame);
    }
    _machine.changeStateAfter(celebrationDelay, next);
    _machine.extras().processDelayedEvents();
}

const char* SpinCycle::announceWin(const Answer& answer)
{
    if (Applause::hasJackpotWin(answer))
        return answer.freeSpinsAwarded < 0 ? "jackpot_win" : "show_paylines";
    if (_machine.wins().leadsToBigWin(answer)) {
        _wonBig->dispatch();
        return "big_win";
    }
    _won->dispatch();
    view().controls().playWinVoiceDialog("winScoreDialog", winDialogOdds);
    return _machine.freeSpins().announce(answer) ? "waiting_for_free_spins" : "show_paylines";
}

// Only once per spin, although this is called again after a mystery bonus.
void SpinCycle::learn(const Answer& answer)
{
    if (!_machine.bonuses().hasHadMystery())
        _machine.extras().learn(answer);
}

void SpinCycle::loseSpin()
{
    _machine.wins().nothingWon();
    _machine.goBack();
    later(SpinExtras::bustOutAfterLoss, [this] { _machine.bets().checkBustOut(); });
    if (const auto& gift = _machine.answer->giftOpportunity)
        _playerService->sendGift(dataModel::social::SendGiftData(gift->id));
    _lost->dispatch();
    _machine.extras().processDelayedEvents();
}

// Winning

void SpinCycle::enterShowPaylines()
{
    offerSpin();
    view().controls().show(SlotsControls::Main);
    _machine.wins().celebrate(true);
    if (!_machine.answer || !BonusRounds::bonusOutcome(*_machine.answer)) // the game brings new chips
        _machine.bets().checkBustOutSoon();
    _machine.extras().processDelayedEvents();
}

void SpinCycle::handleSpinContinue()
{
    _machine.bets().enableBetSpinControls();
    if (_machine.hasFreeSpins())
        _machine.changeStateAfter(0, "free_spins_intro");
    else if (view().activeReelSetIndex() == view::SlotsTemplateView::FREE_SPINS_REEL_SET)
        _machine.freeSpins().end(); // the last free spin has started a bonus game
    else
        _machine.goBack();
}

}
