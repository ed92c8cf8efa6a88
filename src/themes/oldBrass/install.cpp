#include "Kernel.h"
#include "oldBrass/OldBrass.h"
#include "slots/classic/installTheme.h"

namespace features {

void installOldBrass(Kernel& k)
{
    installTheme<view::DuzeruVeviveView, mediator::DuzeruVeviveMediator>(k, "DuzeruVevive");
}

}
