#include "slots/classic/SlotsWindowMediator.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void SlotsWindowMediator::registerButtons()
{
    for (const char* name : {"spinButton", "phoneSpinButton"}) {
        addButtonListeners(name, [this] {
            stopAutoSpins();
            mainAction();
        });
    }
}

void SlotsWindowMediator::begin()
{
    listen(*_answered, &SlotsWindowMediator::onBetResponse);
    listen(*_reelsStopped, &SlotsWindowMediator::onReelsStopped);
}

void SlotsWindowMediator::enableSpinButtons(bool isEnabled)
{
    for (const char* name : {"spinButton", "maxSpinButton", "phoneSpinButton", "phoneMaxSpinButton"}) {
        if (auto* button = getButton(name, true))
            button->setEnabled(isEnabled);
    }
}

void SlotsWindowMediator::mainAction()
{
    if (!areReelsAtRest())
        return tryStop(true);
    if (!_isGateOpen)
        return void(_isSpinDue = _now.autoSpins > 0);
    if (!std::ranges::all_of(parts(), &MachinePart::allowsBet))
        return;
    _isGateOpen = _isResting = false;
    _now.autoSpins -= _now.autoSpins > 0;
    spin();
}

void SlotsWindowMediator::spin()
{
    answer = nullptr;
    tell(&MachinePart::spinBegins, SpinKind::Bet);
    _service->bet(_player->defaultLineBet, spec().paylines(), _player->tableId());
    view().spin();
    _tryStop = view().machineClock().clock().after(view().reelEngine().defaultSpinTime, bind([this] { tryStop(false); }));
}

void SlotsWindowMediator::tryStop(bool quickly)
{
    _tryStop.cancel();
    if (answer)
        stop(quickly);
    else
        _tryStop = view().machineClock().clock().after(QUICKSTOP_RETRY_TIME, bind([this, quickly] { tryStop(quickly); }));
}

void SlotsWindowMediator::stop(bool quickly)
{
    view().stopWindow(*answer, quickly);
}

void SlotsWindowMediator::onBetResponse(const Answer& result)
{
    answer = &result;
    _gate = view().machineClock().clock().after(MIN_TIME_BETWEEN_SPINS, bind([this] { openGate(); }));
}

void SlotsWindowMediator::openGate()
{
    if (!areReelsAtRest())
        return void(_gate = view().machineClock().clock().after(QUICKSTOP_RETRY_TIME, bind([this] { openGate(); })));
    _isGateOpen = true;
    if (std::exchange(_isSpinDue, false))
        mainAction();
}

// What follows

void SlotsWindowMediator::onReelsStopped()
{
    bookWin();
    _now.pays = answer->payout > 0;
    if (std::ranges::none_of(parts(), &MachinePart::showsBeforeWin))
        goOn();
}

void SlotsWindowMediator::waitFor(const char*, const std::function<void(Callback<> over)>& show)
{
    _isResting = false;
    show(bind([this] { goOn(); }));
}

void SlotsWindowMediator::goOn()
{
    const WhatFollows next = whatFollows(_now);
    _now.pays = false;
    if (next.wins == WhatFollows::All)
        return view().wins().highlightMBallStyle(*answer, bind([this, next] { take(next); }));
    if (next.wins == WhatFollows::AllForEver)
        view().wins().highlightMBallStyle(*answer);
    take(next);
}

void SlotsWindowMediator::take(const WhatFollows& next)
{
    if (next.step == WhatFollows::AutoSpin)
        return mainAction();
    _isResting = true;
    if (next.wins == WhatFollows::None)
        tell(&MachinePart::rests);
}

void SlotsWindowMediator::comeToRest()
{
    if (!_isResting)
        return;
    view().wins().kill(view::WinDisplay::Silently);
    tell(&MachinePart::rests);
}

}
