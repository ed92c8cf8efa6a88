#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace model {
class LoginModel;
}

namespace mediator {

class FacebookRequiredDialogViewMediator : public BaseDialog2ViewMediator {
    void registerListeners() override;
    void login();

    Inject<model::LoginModel> _login;
    Inject<BaseSignal> _logout{"LogoutSignal"};
};

}
