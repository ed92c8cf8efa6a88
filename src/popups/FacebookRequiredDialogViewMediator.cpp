#include "popups/FacebookRequiredDialogViewMediator.h"
#include "server/LoginModel.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

void FacebookRequiredDialogViewMediator::registerListeners()
{
    addButtonListeners("facebookLoginButton", &FacebookRequiredDialogViewMediator::login);
}

// The logout closes all dialogs, this one too. A login before its end would be undone by it.
void FacebookRequiredDialogViewMediator::login()
{
    _login->continuesWithNetwork = true;
    _logout->dispatch();
}

}
