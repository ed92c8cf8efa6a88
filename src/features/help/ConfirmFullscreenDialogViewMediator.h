#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace device {
class Window;
}

namespace mediator {

class ConfirmFullscreenDialogViewMediator : public BaseDialog2ViewMediator {
    void viewLoaded() override;
    void registerListeners() override;
    void change();

    Inject<device::Window> _window;
};

}
