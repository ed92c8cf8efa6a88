#include "slots/classic/FreeSpins.h"
#include "machines/SlotsBetResponse.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/Spins.h"

namespace mediator {

FreeSpins::FreeSpins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void FreeSpins::setUp()
{
    listen(view().freeSpinTransitionInCompleteSignal, [this] { machine().freeSpinTransitionInComplete(); });
    listen(view().freeSpinTransitionOutCompleteSignal, [this] { machine().freeSpinTransitionOutComplete(); });
}

dataModel::slots::FreeSpins& FreeSpins::record() const
{
    return _bank->getFreeSpins(spec().id);
}

void FreeSpins::introEnds(bool wasSeen)
{
    if (wasSeen && record().spins > 0)
        machine().goOn();
}

void FreeSpins::spinEnds(const Answer& answer)
{
    if (isInSeries())
        record().totalWinnings += answer.spinPayout();
}

void FreeSpins::tellWhatWaits(AfterSpin& now) const
{
    now.freeSpins = record().spins;
    now.isInFreeSpins = isInSeries();
}

bool FreeSpins::play(WhatFollows::Step step)
{
    switch (step) {
    case WhatFollows::StartFreeSpins:
        _phase = ComingIn;
        _hold = machine().gate().hold("free spins");
        machine().tell(&MachinePart::turnsTo, SpinKind::Free);
        view().playFreeSpinTransitionInAnimation();
        return true;
    case WhatFollows::FreeSpin:
        machine().spins().start();
        return true;
    case WhatFollows::EndFreeSpins:
        _phase = GoingOut;
        view().playFreeSpinTransitionOutAnimation();
        return true;
    default:
        return false;
    }
}

void FreeSpins::transitionInComplete()
{
    _phase = Waiting;
}

void FreeSpins::start()
{
    if (!awaitsStart())
        return;
    _phase = Running;
    machine().goOn(AfterSpin::ReelsStand);
}

void FreeSpins::transitionOutComplete()
{
    _phase = None;
    _hold.release();
    record().totalWinnings = 0;
    machine().tell(&MachinePart::turnsTo, SpinKind::Bet);
    machine().goOn(AfterSpin::SeriesIsTold);
}

}
