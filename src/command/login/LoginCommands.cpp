#include "command/login/LoginCommands.h"
#include "Kernel.h"
#include "service/IFacebookService.h"
#include "service/ILoginService.h"
#include "service/ZAZService.h"

namespace command::login {

void CheckFacebookLoginCommand::execute()
{
    if (!_network || !_network->isLoggedIn())
        _fail->dispatch();
}

// Once the player has come in this way, "MobileFBLoginCommandSignal" logs him in again.
void MobileFBLoginCommand::execute()
{
    if (_network && !_network->accessToken().empty() && !_network->userId().empty())
        _login->loginWithFacebookAccessToken(_network->accessToken(), _network->userId());
    Kernel::current().commands.map<BaseSignal, MobileFBLoginCommand>("MobileFBLoginCommandSignal");
}

void ZAZLoginCommand::execute()
{
    if (!_accounts->hasKesId()) {
        _noLogin->dispatch();
        return;
    }
    // The login screen ends this attempt: what the player does there is his own.
    stay();
    listenOnce(*_displayLogin, [this] { finish(); });
    listenOnce(*_accountActive, [this] {
        later(1, [this] {
            _accounts->login();
            finish();
        });
    });
    _accounts->loginStatus();
}

void ZAZLoginTokenCommand::execute()
{
    _accounts->renewLoginToken();
}

}
