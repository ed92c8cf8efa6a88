#include "Kernel.h"
#include "pictureHouse/Archive.h"
#include "pictureHouse/MatineeDrumReel.h"
#include "pictureHouse/PictureHouse.h"
#include "slots/classic/installTheme.h"

namespace features {

void installPictureHouse(Kernel& k)
{
    k.classes.add<util::MatineeDrumReel>();
    installTheme<view::VarodoriRadidivView, mediator::VarodoriRadidivMediator>(k, "VarodoriRadidiv");
    k.mediators.map<view::VarodoriRadidivBonusGameView, mediator::VarodoriRadidivBonusGameMediator>();
}

}
