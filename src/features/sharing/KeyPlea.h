#pragma once
#include "doors/KeyPlea.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class IGameSpecs;
class IMFSModel;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct PublishFeedSignal;
}
namespace view {
class PopupManager;
}

namespace service {

class KeyPlea : public Scoped, public IKeyPlea {
public:
    bool isAllowed() const override;
    bool publish() override;

private:
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::LoginModel> _login;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMFSModel> _rules;
    Inject<view::PopupManager> _popups;
    Inject<signals::PublishFeedSignal> _publish;
};

}
