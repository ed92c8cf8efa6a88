#pragma once
#include "mediator/BaseDialog2ViewMediator.h"

namespace service {
class IFacebookService;
}

namespace mediator {

class FacebookRequiredDialogViewMediator : public BaseDialog2ViewMediator {
    void registerListeners() override;
    void login();

    Inject<service::IFacebookService> _network;
    Inject<BaseSignal> _logout{"LogoutSignal"}, _networkLogin{"MobileFBLoginCommandSignal"};
};

}
