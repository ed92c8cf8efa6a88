#include "sounds/Presses.h"
#include "base/KernelParts.h"
#include "wiring/Injector.h"

namespace sounds {

void Presses::pressed()
{
    constexpr int patience = 2; // frames: most sounds of animations begin one or two after their press
    auto* presses = KernelParts::current().injector.find<Presses>();
    if (!presses)
        return;
    presses->_echo.cancel();
    if (presses->_answer.isPending())
        return;
    presses->_answer = presses->afterFrames(patience, [presses] {
        constexpr double moment = 1;
        presses->_echo = presses->later(moment, [] {});
        presses->_sounds->playSoundFromList(clickSound);
    });
}

void Presses::answered()
{
    if (auto* presses = KernelParts::current().injector.find<Presses>())
        presses->_answer = presses->later(0, [] {});
}

bool Presses::hasClicked()
{
    const auto* presses = KernelParts::current().injector.find<Presses>();
    return presses && presses->_echo.isPending();
}

}
