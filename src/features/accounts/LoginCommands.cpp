#include "accounts/LoginCommands.h"
#include "accounts/ILoginService.h"
#include "accounts/ZAZService.h"
#include "doors/SocialNetwork.h"
#include "server/LoginModel.h"
#include "wiring/CommandMap.h"

namespace command::login {

void CheckFacebookLoginCommand::execute()
{
    if (!_network || !_network->isLoggedIn())
        _fail->dispatch();
}

// From the first login on, "MobileFBLoginCommandSignal" repeats it.
void MobileFBLoginCommand::execute()
{
    if (_network && !_network->accessToken().empty() && !_network->userId().empty())
        _login->loginWithFacebookAccessToken(_network->accessToken(), _network->userId());
    _commands->map<BaseSignal, MobileFBLoginCommand>("MobileFBLoginCommandSignal");
}

void WebLoginCommand::execute()
{
    _login->loginWithUserName(*_userName);
}

void ZAZLoginCommand::execute()
{
    if (!_login->userId.empty())
        return;
    if (_accounts->hasKesId())
        _accounts->loginWhenActive();
    else
        _noLogin->dispatch();
}

void ZAZLoginTokenCommand::execute()
{
    _accounts->renewLoginToken();
}

}
