#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "zazorevoViZevUdedo/Crates.h"
#include "zazorevoViZevUdedo/Regatta.h"
#include "zazorevoViZevUdedo/ShipTransition.h"

namespace features {

void installZazorevoViZevUdedo(Kernel& k)
{
    installTheme<view::ZazorevoViZevUdedoView, mediator::ZazorevoViZevUdedoMediator>(k, "ZazorevoViZevUdedo");
    k.mediators.map<view::ZazorevoViZevUdedoTransitionView, mediator::ZazorevoViZevUdedoTransitionMediator>();
    k.mediators.map<view::ZazorevoViZevUdedoBonusGameView, mediator::ZazorevoViZevUdedoBonusGameMediator>();
}

}
