#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "tideStairs/TideStairs.h"
#include "tideStairs/Tiles.h"

namespace features {

void installTideStairs(Kernel& k)
{
    installTheme<view::AztecsView, mediator::AztecsMediator>(k, "Aztecs");
    k.mediators.map<view::AztecsBonusFlipGameView, mediator::AztecsBonusFlipGameMediator>();
}

}
