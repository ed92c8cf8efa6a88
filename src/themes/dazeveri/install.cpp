#include "Kernel.h"
#include "dazeveri/TwoDivers.h"
#include "slots/classic/installTheme.h"

namespace features {

void installDazeveri(Kernel& k)
{
    installTheme<view::DazeveriView, mediator::DazeveriMediator>(k, "Dazeveri");
}

}
