#include "Kernel.h"
#include "zazorevoViZevUdedo/Crates.h"
#include "zazorevoViZevUdedo/ShipTransition.h"

namespace features {

void installZazorevoViZevUdedo(Kernel& k)
{
    k.mediators.map<view::ZazorevoViZevUdedoTransitionView, mediator::ZazorevoViZevUdedoTransitionMediator>();
    k.mediators.map<view::ZazorevoViZevUdedoBonusGameView, mediator::ZazorevoViZevUdedoBonusGameMediator>();
}

}
