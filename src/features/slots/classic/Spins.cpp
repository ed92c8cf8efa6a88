#include "slots/classic/Spins.h"
#include "base/Log.h"
#include "core/ConsoleModel.h"
#include "core/ErrorManager.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/VersionModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"

namespace mediator {

using dataModel::ResponsibleGamingDisplayContent;
using util::i18n::Translation;

namespace {

constexpr const char *SPIN_TEXT = "{UI.slots_spin}", *STOP_TEXT = "{UI.slots_spin_stop}";
constexpr double longSpin = 30; // seconds

}

Spins::Spins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void Spins::setUp()
{
    showText();
    listen(*_answered, &Spins::take);
    listen(*_failed, &Spins::fail);
    listen(*_reelStopped, [this](int reel) {
        if (!stopsQuickly())
            machine().onReelStopped(reel);
    });
    listen(*_reelsStopped, &Spins::reelsStopped);
    listen(machine().gate().opened, &Spins::gateOpens);
}

// Requesting a spin

bool Spins::mainAction(Action action)
{
    machine().extras().countFirst();
    machine().endIntro(false);
    if (!areReelsAtRest())
        stopReels();
    else if (machine().gate().isOpen() && !_pressed)
        return startIfAllowed();
    else if (action == Spin)
        return pressAtGate();
    else
        _dropped = action;
    return false;
}

void Spins::stopReels()
{
    machine().bets().killTooBigButton();
    if (!std::exchange(_stopsQuickly, true))
        tryStop(true);
}

bool Spins::startIfAllowed()
{
    if (mayStart()) {
        start();
        return true;
    }
    machine().stopAutoSpins(); // the last win is still shown
    return false;
}

// The first press ends what still delays the last spin's result, or is remembered until the gate opens.
bool Spins::pressAtGate()
{
    if (_turning && machine().hurry())
        return false;
    if (_pressed) { // a second press stops the reels quickly when they turn
        _stopsQuickly = true;
        return false;
    }
    if (!isFree())
        return false;
    if (!mayStart()) {
        machine().stopAutoSpins();
        return false;
    }
    machine().interrupt();
    _pressed = now();
    showText();
    return true;
}

// The last spin has its result, and at most the server's pause delays the next one.
bool Spins::isFree() const
{
    return areReelsAtRest() && machine().gate().isHeldOnlyBy({&_pause});
}

// If the player doesn't have enough chips, the shop opens.
bool Spins::mayStart()
{
    BetPanel& bets = machine().bets();
    if (!std::ranges::all_of(machine().parts(), &MachinePart::allowsBet))
        return false;
    if (nextKind() == SpinKind::Bet && !bets.canAffordSpin()) {
        if (spec().tournament)
            bets.tellWhatIsLeft();
        else if (!machine().extras().checkBustOut())
            _giftShop->dispatch();
        return false;
    }
    bets.killTooBigButton();
    if (nextKind() == SpinKind::Bet && bets.isOverLimit()) {
        if (_betLimit)
            _betLimit->dispatch({Translation(ResponsibleGamingDisplayContent::RGBetLimit)});
        return false;
    }
    return true;
}

void Spins::forget()
{
    _dropped.reset();
    _pressed.reset();
    _debugSpinTimer.cancel();
}

void Spins::gateOpens()
{
    const auto dropped = std::exchange(_dropped, std::nullopt);
    if (!std::exchange(_isCounted, true))
        machine().extras().countForOffers();
    const auto pressed = std::exchange(_pressed, std::nullopt);
    showText();
    if (pressed && now() - *pressed <= MIN_TIME_BETWEEN_SPINS && mayStart()) // an older press is ignored
        return start();
    _stopsQuickly = false;
    if (dropped == Autoplay)
        machine().play(WhatFollows::AutoSpin);
    else if (dropped == SocialSpin)
        machine().play(WhatFollows::SocialSpin);
}

// The text on the spin button says what the next press does.
void Spins::showText()
{
    view().setContextText("spinButtonText", isFree() && !_pressed ? SPIN_TEXT : STOP_TEXT);
}

// Turning reels

bool Spins::stopsQuickly() const
{
    return _stopsQuickly && view().canStopQuickly();
}

SpinKind Spins::nextKind() const
{
    return machine().hasFreeSpins() ? SpinKind::Free : machine().autoSpins().hasSocialSpin() ? SpinKind::Social : SpinKind::Bet;
}

void Spins::start()
{
    _dropped.reset();
    if (_version->pendingReset()) { // the game is about to reload
        machine().stopSpins();
        _turning = machine().gate().hold("reload");
        return;
    }
    machine().interrupt();
    _turning = machine().gate().hold("the reels turn");
    if (!machine().isPlayedForChips())
        return machine().spin();
    _pause = machine().gate().hold("the server wants a pause");
    _endOfPause.cancel();
    _kind = nextKind();
    _isCounted = false;
    view().playSound(std::exchange(clickSound, "spinButtonClick"));
    machine().answer = nullptr;
    machine().tell(&MachinePart::spinBegins, _kind);
    startDebugSpinTimer();
    send();
    machine().spin();
    showText();
    if (machine().canPlaySpinSound())
        _reelSoundId = sounds().playLoopSoundFromList("spinSound", "game"); // until the reels stand
    if (_player->slotsPlayer)
        _player->slotsPlayer->lastSpinTime = Date{epochNow()};
    if (_stopsQuickly)
        tryStop(true);
    else
        _tryStop = view().machineClock().clock().after(view().reelEngine().defaultSpinTime, bind([this] { tryStop(false); }));
}

void Spins::send()
{
    const BetPanel& bets = machine().bets();
    _player->setHighestMinBetPlayed(uint32_t(bets.leastBet()));
    const uint32_t table = _player->tableId();
    if (table == 0)
        return;
    if (_kind == SpinKind::Free)
        _service->freeSpin(table);
    else if (_kind == SpinKind::Social)
        _service->socialSpin(table);
    else
        _service->bet(bets.lineBet(), bets.paylines(), table);
}

void Spins::take(const Answer& answer)
{
    machine().answer = &answer;
    startDebugSpinTimer();
    _endOfPause = later(MIN_TIME_BETWEEN_SPINS, [this] { _pause.release(); });
    machine().onBetResponse(answer);
}

void Spins::fail(const std::string& message)
{
    _debugSpinTimer.cancel();
    machine().extras().fail(message);
}

void Spins::startDebugSpinTimer()
{
    _debugSpinTimer = later(longSpin, [this] {
        const bool canStop = bool(machine().answer);
        _stopsQuickly = true;
        tryStop(true);
        const std::string what = canStop ? "Spin took too long - trying quickstop" : "Spin took too long - unable to stop";
        log(Level::WARNING, what + ".");
        _errors->reportClientError({.name = what,
            .message = "",
            .stackTrace = util::ErrorManager::getConsoleTrace(*_console),
            .details = Value::map({{"theme", view().themeName()}})});
    });
}

void Spins::tryStop(bool quickly)
{
    _tryStop.cancel();
    if (!machine().isPlayedForChips())
        return machine().stop(quickly);
    if (!machine().answer) {
        _tryStop = view().machineClock().clock().after(QUICKSTOP_RETRY_TIME, bind([this, quickly] { tryStop(quickly); }));
        return;
    }
    if (quickly && view().canStopQuickly()) { // stops all sounds of the game
        sounds().muteSound("game");
        sounds().unmuteSound("game");
    }
    machine().stop(quickly);
}

// Stopped reels

void Spins::reelsStopped()
{
    _tryStop.cancel();
    _debugSpinTimer.cancel();
    if (_reelSoundId)
        sounds().stopSoundBySoundId(*std::exchange(_reelSoundId, std::nullopt));
    const bool isQuick = stopsQuickly();
    _stopsQuickly = false;
    if (isQuick)
        machine().playReelStopSound(0);
    machine().onReelsStopped(bind([this, isQuick] { settle(isQuick); }));
}

void Spins::settle(bool isQuick)
{
    SpinGate::Hold turning = std::move(_turning); // the next spin may begin before this function ends
    if (const Ref<const Answer> answer = machine().answer)
        machine().extras().learn(*answer);
    if (!machine().hasPayout()) {
        view().playSound("allReelsStoppedSound");
        later(SpinExtras::bustOutAfterLoss, &Spins::checkBustOut);
    }
    machine().settle(isQuick ? 0 : machine().winCelebrationDelay());
    machine().extras().processDelayedEvents();
    turning.release();
    showText();
}

void Spins::winShows(const Answer&, const WhatFollows&)
{
    if (!machine().extras().isBustOut())
        return;
    machine().stopAutoSpins();
    later(SpinExtras::bustOutAfterWin, &Spins::checkBustOut);
}

// Given and free spins may still bring chips.
void Spins::checkBustOut()
{
    if (nextKind() == SpinKind::Bet && machine().extras().checkBustOut())
        machine().stopAutoSpins(); // they would spend the chips that the player gets now
}

}
