#include "Kernel.h"
#include "sleepwalkers/Lane.h"
#include "sleepwalkers/Sleepwalkers.h"
#include "sleepwalkers/ZombieDrumReel.h"
#include "slots/classic/installTheme.h"

namespace features {

void installSleepwalkers(Kernel& k)
{
    k.classes.add<util::ZombieDrumReel>();
    installTheme<view::ZoruvuVodaruvoView, mediator::ZoruvuVodaruvoMediator>(k, "ZoruvuVodaruvo");
    k.mediators.map<view::ZoruvuVodaruvoBonusGameView, mediator::ZoruvuVodaruvoBonusGameMediator>();
}

}
