#include "Kernel.h"
#include "razeRirezavor/LampmothMeadow.h"
#include "slots/classic/installTheme.h"

namespace features {

void installRazeRirezavor(Kernel& k)
{
    installTheme<view::RazeRirezavorView, mediator::RazeRirezavorMediator>(k, "RazeRirezavor");
}

}
