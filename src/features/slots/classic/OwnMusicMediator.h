#pragma once
#include "slots/classic/SlotsWindowMediator.h"

namespace mediator {

// For machines whose "mainMusic" starts with the first paid spin, and again after free spins, which have music of their own.
class OwnMusicMediator : public SlotsWindowMediator {
public:
    void spin() override;
    bool canPlaySpinSound() const override; // not over the music of free spins
    void freeSpinTransitionOutComplete() override;

protected:
    bool _isMusicOff = true; // the next paid spin starts the music; set it when other music has replaced it
};

}
