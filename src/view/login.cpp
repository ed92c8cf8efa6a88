#include "Kernel.h"
#include "command/login/DisplayMobileLoginViewCommand.h"
#include "mediator/ImageEditorViewMediator.h"
#include "mediator/MobileLoginViewMediator2.h"
#include "view/Forward.h"

void view::installLogin(Kernel& k)
{
    for (const char* signal : {"CreationTokenResponse", "ZAZAccountActiveSignal", "ZAZLoginSuccessSignal", "ZAZLoginFailedSignal",
             "MobileFBLoginCommandSignal", "fb_login_success", "fb_login_fail", "LoginFailedSignal", "HideLoginSignal",
             "GameInteractiveSignal"})
        k.injector.singleton<BaseSignal>(signal);
    using command::login::DisplayMobileLoginViewCommand;
    k.commands.map<BaseSignal, DisplayMobileLoginViewCommand>("DisplayMobileLoginViewSignal");
    for (const char* signal : {"ZAZNoLoginKesIdSignal", "ZAZNoLoginTokenSignal", "ZAZAccountCreatedSignal",
             "ZAZAccountVerifiedSignal", "ZAZLoginFailedSignal"})
        k.commands.mapOnce<BaseSignal, DisplayMobileLoginViewCommand>(signal);
    k.mediators.map<MobileLoginView2, mediator::MobileLoginViewMediator2>();
    k.mediators.map<ImageEditorView, mediator::ImageEditorViewMediator>();
}
