#include "slots/classic/OwnMusicMediator.h"
#include "slots/classic/FreeSpins.h"

namespace mediator {

void OwnMusicMediator::spin()
{
    SlotsWindowMediator::spin();
    if (!spec().tournament && !freeSpins().isInSeries() && std::exchange(_isMusicOff, false))
        view().playMusic("mainMusic");
}

bool OwnMusicMediator::canPlaySpinSound() const
{
    return !freeSpins().isInSeries();
}

void OwnMusicMediator::freeSpinTransitionOutComplete()
{
    SlotsWindowMediator::freeSpinTransitionOutComplete();
    view().playMusic("mainMusic");
    _isMusicOff = false;
}

}
