#include "Kernel.h"
#include "aztecs/TideStairs.h"
#include "aztecs/Tiles.h"
#include "slots/classic/installTheme.h"

namespace features {

void installAztecs(Kernel& k)
{
    installTheme<view::AztecsView, mediator::AztecsMediator>(k, "Aztecs");
    k.mediators.map<view::AztecsBonusFlipGameView, mediator::AztecsBonusFlipGameMediator>();
}

}
