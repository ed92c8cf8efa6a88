#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "zoruvuVodaruvo/Lane.h"
#include "zoruvuVodaruvo/Sleepwalkers.h"
#include "zoruvuVodaruvo/ZombieDrumReel.h"

namespace features {

void installZoruvuVodaruvo(Kernel& k)
{
    k.classes.add<util::ZombieDrumReel>();
    installTheme<view::ZoruvuVodaruvoView, mediator::ZoruvuVodaruvoMediator>(k, "ZoruvuVodaruvo");
    k.mediators.map<view::ZoruvuVodaruvoBonusGameView, mediator::ZoruvuVodaruvoBonusGameMediator>();
}

}
