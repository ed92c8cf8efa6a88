#include "Kernel.h"
#include "lampmothMeadow/LampmothMeadow.h"
#include "slots/classic/installTheme.h"

namespace features {

void installLampmothMeadow(Kernel& k)
{
    installTheme<view::RazeRirezavorView, mediator::RazeRirezavorMediator>(k, "RazeRirezavor");
}

}
