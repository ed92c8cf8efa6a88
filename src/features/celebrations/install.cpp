#include "Kernel.h"
#include "celebrations/JackpotDialogView.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "celebrations/WinSharing.h"
#include "player/CTRLimiterModel.h"

namespace features {

void installCelebrations(Kernel& k)
{
    k.injector.singleton<model::CTRLimiterModel>();
    k.injector.singleton<model::WinSharing>();
    k.injector.singleton<BaseSignal>("SlotsPayoutFrameFinishedSignal");
    k.mediators.map<view::SlotsTemplatePayoutFrameView, mediator::SlotsTemplatePayoutFrameMediator>();
    k.mediators.map<view::JackpotDialogView, mediator::JackpotDialogViewMediator>();
}

}
