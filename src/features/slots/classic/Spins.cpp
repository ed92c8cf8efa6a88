#include "slots/classic/Spins.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/machine/WinDisplay.h"

namespace mediator {

Spins::Spins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void Spins::setUp()
{
    listen(*_answered, &Spins::take);
    listen(*_reelStopped, [this](int reel) {
        if (!_stopsQuickly)
            machine().onReelStopped(reel);
    });
    listen(*_reelsStopped, &Spins::reelsStopped);
    listen(machine().gate().opened, &Spins::gateOpens);
}

// Asking for one

bool Spins::mainAction(Action action)
{
    if (!areReelsAtRest()) {
        if (!std::exchange(_stopsQuickly, true))
            tryStop(true);
        return false;
    }
    const SpinGate& gate = machine().gate();
    const bool isInPause = gate.isHeldOnlyBy(_pause);
    if (!gate.isOpen() && (!isInPause || action != Spin)) {
        if (action != Spin)
            _dropped = action;
        return false;
    }
    if (isInPause && std::exchange(_isPressed, true)) {
        _stopsQuickly = true; // the player can't wait
        return false;
    }
    if (!mayBet()) {
        _isPressed = false;
        return false;
    }
    if (isInPause)
        view().wins().kill(view::WinDisplay::Silently);
    else
        start();
    return true;
}

bool Spins::mayBet()
{
    return std::ranges::all_of(machine().parts(), &MachinePart::allowsBet);
}

void Spins::gateOpens()
{
    const auto dropped = std::exchange(_dropped, std::nullopt);
    if (std::exchange(_isPressed, false))
        start();
    else if (dropped == Autoplay)
        machine().play(WhatFollows::AutoSpin);
    else if (dropped == SocialSpin)
        machine().play(WhatFollows::SocialSpin);
}

// Turning

void Spins::start()
{
    _dropped.reset();
    _turning = machine().gate().hold("the reels turn");
    _pause = machine().gate().hold("the server wants a pause");
    _kind = machine().hasFreeSpins() ? SpinKind::Free : machine().autoSpins().isSocial() ? SpinKind::Social : SpinKind::Bet;
    machine().answer = nullptr;
    machine().tell(&MachinePart::spinBegins, _kind);
    send();
    machine().spin();
    if (machine().canPlaySpinSound())
        _reelSoundId = sounds().playSoundFromList("spinSound", "game");
    if (_stopsQuickly)
        tryStop(true);
    else
        _tryStop = view().machineClock().clock().after(view().reelEngine().defaultSpinTime, bind([this] { tryStop(false); }));
}

void Spins::send()
{
    const uint32_t table = _player->tableId();
    if (table == 0)
        return;
    if (_kind == SpinKind::Free)
        return _service->freeSpin(table);
    if (_kind == SpinKind::Social)
        return _service->socialSpin(table);
    const BetPanel& bets = machine().bets();
    _player->tableChips().changed.dispatch(_player->tableBalance() - bets.totalBet());
    _service->bet(bets.lineBet(), bets.paylines(), table);
}

void Spins::take(const Answer& answer)
{
    machine().answer = &answer;
    _endOfPause = later(MIN_TIME_BETWEEN_SPINS, [this] { _pause.release(); });
    machine().onBetResponse(answer);
}

void Spins::tryStop(bool quickly)
{
    _tryStop.cancel();
    if (machine().answer)
        machine().stop(quickly);
    else
        _tryStop = view().machineClock().clock().after(QUICKSTOP_RETRY_TIME, bind([this, quickly] { tryStop(quickly); }));
}

void Spins::reelsStopped()
{
    _tryStop.cancel();
    if (_reelSoundId)
        sounds().stopSoundBySoundId(*std::exchange(_reelSoundId, std::nullopt));
    const bool isQuick = std::exchange(_stopsQuickly, false);
    if (isQuick)
        machine().playReelStopSound(0);
    machine().onReelsStopped(bind([this, isQuick] {
        machine().settle(isQuick ? 0 : spec().winCelebrationDelay);
        _turning.release();
    }));
}

}
