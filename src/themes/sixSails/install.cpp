#include "Kernel.h"
#include "sixSails/Crates.h"
#include "sixSails/Regatta.h"
#include "sixSails/ShipTransition.h"
#include "slots/classic/installTheme.h"

namespace features {

void installSixSails(Kernel& k)
{
    installTheme<view::ZazorevoViZevUdedoView, mediator::ZazorevoViZevUdedoMediator>(k, "ZazorevoViZevUdedo");
    k.mediators.map<view::ZazorevoViZevUdedoTransitionView, mediator::ZazorevoViZevUdedoTransitionMediator>();
    k.mediators.map<view::ZazorevoViZevUdedoBonusGameView, mediator::ZazorevoViZevUdedoBonusGameMediator>();
}

}
