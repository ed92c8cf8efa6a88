#include "slots/company/Intermissions.h"

namespace mediator {

Intermissions::Intermissions(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

// Machines may show a win until the next spin. After some seconds it counts as seen, and the queue can continue.
void Intermissions::setUp()
{
    constexpr double winTime = 4; // seconds until a win counts as seen
    _celebrations->keep(_reels, machine().hasFreeSpins()); // free spins from the last visit start by themselves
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

// If a new level or a mission is due, it is shown first, and the spin that the player has asked for starts afterwards.
bool Intermissions::allowsBet()
{
    constexpr double patience = 20; // seconds; after that the spin isn't started any more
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
