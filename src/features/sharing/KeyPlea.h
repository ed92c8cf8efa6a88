#pragma once
#include "doors/KeyPlea.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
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
    Inject<processes::ProcessManager> _time;
    Inject<view::PopupManager> _popups;
    Inject<signals::PublishFeedSignal> _publish;
};

}
