#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "twoDivers/TwoDivers.h"

namespace features {

void installTwoDivers(Kernel& k)
{
    installTheme<view::DazeveriView, mediator::DazeveriMediator>(k, "Dazeveri");
}

}
