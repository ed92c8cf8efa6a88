#include "Kernel.h"
#include "mediator/ImageEditorViewMediator.h"
#include "mediator/MobileLoginViewMediator2.h"
#include "view/Forward.h"

void view::installLogin(Kernel& k)
{
    for (const char* signal : {"CreationTokenResponse", "ZAZAccountActiveSignal", "ZAZLoginSuccessSignal", "ZAZLoginFailedSignal",
             "MobileFBLoginCommandSignal", "fb_login_success", "fb_login_fail", "LoginFailedSignal", "HideLoginSignal",
             "GameInteractiveSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<MobileLoginView2, mediator::MobileLoginViewMediator2>();
    k.mediators.map<ImageEditorView, mediator::ImageEditorViewMediator>();
}
