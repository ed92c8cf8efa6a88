#pragma once
#include "accounts/MobileLoginView.h"
#include "view/BaseViewMediator.h"

namespace model {
class IGameSpecs;
}
namespace processes {
class ElapsedTimer;
}
namespace service {
class IFacebookService;
class IQLVService;
}

namespace mediator {

class MobileLoginViewMediator : public ViewMediatorOf<view::MobileLoginView> {
    void onAddedToStage() override;
    void registerListeners() override;
    void layoutComplete() override;
    void loginWithNetwork();
    void playAsGuest();
    void setEnabled(bool);

    Inject<service::IQLVService> _accounts;
    InjectOptional<service::IFacebookService> _network;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<processes::ElapsedTimer> _loadTimer{"loadTimer"};
    Inject<BaseSignal> _creationToken{"CreationTokenResponse"}, _aborted{"ZAZAccountAbortedSignal"},
        _loginFailed{"ZAZLoginFailedSignal"}, _networkLogin{"MobileFBLoginCommandSignal"}, _networkSuccess{"fb_login_success"},
        _networkFail{"fb_login_fail"}, _hideLogin{"HideLoginSignal"};
};

}
