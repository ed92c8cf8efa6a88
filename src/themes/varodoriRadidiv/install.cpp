#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "varodoriRadidiv/Archive.h"
#include "varodoriRadidiv/MatineeDrumReel.h"
#include "varodoriRadidiv/PictureHouse.h"

namespace features {

void installVarodoriRadidiv(Kernel& k)
{
    k.classes.add<util::MatineeDrumReel>();
    installTheme<view::VarodoriRadidivView, mediator::VarodoriRadidivMediator>(k, "VarodoriRadidiv");
    k.mediators.map<view::VarodoriRadidivBonusGameView, mediator::VarodoriRadidivBonusGameMediator>();
}

}
