#include "mediator/FacebookRequiredDialogViewMediator.h"
#include "service/IFacebookService.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void FacebookRequiredDialogViewMediator::registerListeners()
{
    addButtonListeners("facebookLoginButton", &FacebookRequiredDialogViewMediator::login);
}

// The logout closes all dialogs, this one too.
void FacebookRequiredDialogViewMediator::login()
{
    service::IFacebookService& network = *_network;
    BaseSignal& networkLogin = *_networkLogin;
    _logout->dispatch();
    network.login();
    networkLogin.dispatch();
}

}
