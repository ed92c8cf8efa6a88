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
    _celebrations->keep(_reels, machine().hasFreeSpins()); // of his last visit, which begin by themselves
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

// A level or a mission that has waited for this spin's end comes before the next one, and the spin that the player has asked for
// follows it.
bool Intermissions::allowsBet()
{
    constexpr double patience = 20; // seconds; a later spin would come as a surprise
    _reels = nullptr;
    _pressed.cancel();
    if (!_celebrations->isGreatDue())
        return true;
    _pressed = every(0, [this, since = now()] {
        const bool isLate = now() - since > patience;
        if (!isLate && (_celebrations->isGreatDue() || _celebrations->isGreatShown()))
            return;
        _pressed.cancel();
        if (!isLate)
            machine().pressSpin();
    });
    return false;
}

bool Intermissions::letsNextSpinFollow()
{
    _celebrations->stayBusy();
    _reels = nullptr;
    return !_celebrations->isGreatDue() && !_celebrations->isGreatShown();
}

}
