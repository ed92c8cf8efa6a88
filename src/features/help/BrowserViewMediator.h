#pragma once
#include "kit/Button.h"
#include "view/BaseViewMediator.h"

namespace mediator {

class BrowserViewMediator : public BaseViewMediator {
    void registerListeners() override
    {
        addButtonListeners("closeButton", [this] { view().removeFromParent(true); });
    }
};

}
