#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "twentyOne/BJSlotsPaytableView.h"
#include "twentyOne/Moonlight.h"
#include "twentyOne/Quayside.h"

namespace features {

void installTwentyOne(Kernel& k)
{
    k.classes.add<util::BJSlotsReel>();
    k.injector.singleton<BaseSignal>("BJSlotsDealerDone");
    installTheme<view::BanditView, mediator::BanditMediator>(k, "Rirada");
    installTheme<view::PlunderView, mediator::PlunderMediator>(k, "Zizidid");
    k.mediators.map<view::BJSlotsPaytableView, mediator::BJSlotsPaytableViewMediator>();
}

}
