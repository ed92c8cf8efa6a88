#include "Kernel.h"
#include "duzeruVevive/OldBrass.h"
#include "slots/classic/installTheme.h"

namespace features {

void installDuzeruVevive(Kernel& k)
{
    installTheme<view::DuzeruVeviveView, mediator::DuzeruVeviveMediator>(k, "DuzeruVevive");
}

}
