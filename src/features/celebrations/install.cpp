#include "Kernel.h"
#include "celebrations/Celebrations.h"
#include "celebrations/JackpotDialogView.h"
#include "celebrations/LevelUp.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "celebrations/WinSharing.h"
#include "player/CTRLimiterModel.h"

namespace features {

void installCelebrations(Kernel& k)
{
    k.injector.singleton<model::Celebrations>();
    k.injector.bind<view::ICelebrations, model::Celebrations>();
    k.injector.singleton<model::CTRLimiterModel>();
    k.injector.singleton<model::WinSharing>();
    k.injector.singleton<BaseSignal>("SlotsPayoutFrameFinishedSignal");
    k.mediators.map<view::SlotsTemplatePayoutFrameView, mediator::SlotsTemplatePayoutFrameMediator>();
    k.mediators.map<view::JackpotDialogView, mediator::JackpotDialogViewMediator>();
    view::offerLevelUp(k);
}

}
