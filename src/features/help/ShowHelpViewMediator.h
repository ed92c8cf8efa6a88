#pragma once
#include "help/ShowHelpView.h"
#include "view/BaseDialog2ViewMediator.h"

namespace mediator {

class ShowHelpViewMediator : public DialogMediatorOf<view::ShowHelpView> {
    void registerListeners() override;
    void layoutComplete() override;
    void accept();
    void openHelp();

    bool _isAccepted = false;
};

}
