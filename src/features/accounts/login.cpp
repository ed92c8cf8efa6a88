#include "Kernel.h"
#include "accounts/ImageEditorViewMediator.h"
#include "accounts/MobileLoginViewMediator2.h"
#include "accounts/Reauthorization.h"
#include "accounts/SessionCommands.h"

namespace features {

void installLogin(Kernel& k)
{
    using namespace view;
    for (const char* signal : {"CreationTokenResponse", "ZAZAccountActiveSignal", "ZAZLoginSuccessSignal", "ZAZLoginFailedSignal",
             "MobileFBLoginCommandSignal", "fb_login_success", "fb_login_fail", "LoginSuccessSignal", "LoginFailedSignal",
             "HideLoginSignal", "ZAZAccountAbortedSignal", "GameInteractiveSignal", "LoadPlayerSignal", "ReauthSuccessSignal",
             "ResetTableCommandSignal", "ShowLobbySignal", "HideLobbySignal", "HideLoadingViewSignal", "LoadingViewLoadedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<MobileLoginView2, mediator::MobileLoginViewMediator2>();
    k.mediators.map<ImageEditorView, mediator::ImageEditorViewMediator>();

    using namespace command::session;
    k.injector.singleton<service::Reauthorization>();
    k.commands.map<BaseSignal, LogoutCommand>("LogoutSignal");
    k.commands.map<BaseSignal, DisplayMobileLoginViewCommand>("DisplayMobileLoginViewSignal");
    for (const char* firstTime : {"ZAZNoLoginKesIdSignal", "ZAZNoLoginTokenSignal", "ZAZAccountCreatedSignal",
             "ZAZAccountVerifiedSignal", "ZAZLoginFailedSignal"})
        k.commands.mapOnce<BaseSignal, DisplayMobileLoginViewCommand>(firstTime);
}

}
