#include "accounts/MobileLoginViewMediator.h"
#include "accounts/IQLVService.h"
#include "core/ElapsedTimer.h"
#include "doors/SocialNetwork.h"
#include "kit/Button.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"

namespace mediator {

void MobileLoginViewMediator::onAddedToStage()
{
    setContextValue("displayButton", _specs->settings().showMobileGuestLoginButton);
}

void MobileLoginViewMediator::registerListeners()
{
    addButtonListeners("loginWithFacebookButton", &MobileLoginViewMediator::loginWithNetwork);
    if (_specs->settings().showMobileGuestLoginButton)
        addButtonListeners("tryAsGuestButton", &MobileLoginViewMediator::playAsGuest);
    for (BaseSignal* failure : {_networkFail.get(), _loginFailed.get(), _aborted.get()})
        listen(*failure, [this] { setEnabled(true); });
    listen(*_hideLogin, [this] { view().removeFromParent(); });
}

void MobileLoginViewMediator::layoutComplete()
{
    if (_loadTimer)
        _loadTimer->stop();
}

void MobileLoginViewMediator::setEnabled(bool isEnabled)
{
    for (const char* name : {"loginWithFacebookButton", "tryAsGuestButton"}) {
        if (auto* button = getControl<kit::Button>(name, true))
            button->setEnabled(isEnabled);
    }
}

void MobileLoginViewMediator::loginWithNetwork()
{
    if (!_network)
        return;
    setEnabled(false);
    ignore(*_networkSuccess); // of an earlier attempt
    listenOnce(*_networkSuccess, [this] {
        if (_loadTimer)
            _loadTimer->start();
        _networkLogin->dispatch();
    });
    _network->login();
}

void MobileLoginViewMediator::playAsGuest()
{
    if (_loadTimer)
        _loadTimer->start();
    setEnabled(false);
    ignore(*_creationToken);
    listenOnce(
        *_creationToken, [this](const std::string& token) { _accounts->createUserAccount(token, "Guest", "", "", false); });
    _accounts->requestCreationToken();
}

}
