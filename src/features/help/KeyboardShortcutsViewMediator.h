#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace mediator {

class KeyboardShortcutsViewMediator : public BaseDialog2ViewMediator {
    void layoutComplete() override;
};

}
