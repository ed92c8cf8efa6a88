#include "slots/company/Intermissions.h"

namespace mediator {

Intermissions::Intermissions(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

// A machine may show the last win until somebody spins again.
void Intermissions::setUp()
{
    constexpr double winTime = 4; // seconds in which a win has been seen
    listen(*_reelsStopped, [this] {
        if (!_reels)
            return;
        _settling = every(winTime, [this] {
            if (_celebrations->isWaiting())
                machine().comeToRest();
        });
    });
}

void Intermissions::spinBegins(SpinKind)
{
    _settling.cancel();
    _celebrations->keep(_reels, true);
}

void Intermissions::rests()
{
    _settling.cancel();
    _reels = nullptr;
}

// A level or a mission that has waited for this spin's end comes before the next one.
bool Intermissions::allowsBet()
{
    _reels = nullptr;
    return !_celebrations->isGreatDue();
}

bool Intermissions::letsNextSpinFollow()
{
    _celebrations->stayBusy();
    return allowsBet() && !_celebrations->isGreatShown();
}

}
