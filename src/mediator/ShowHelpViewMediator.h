#pragma once
#include "mediator/BaseDialog2ViewMediator.h"
#include "view/ShowHelpView.h"

namespace mediator {

class ShowHelpViewMediator : public DialogMediatorOf<view::ShowHelpView> {
    void registerListeners() override;
    void layoutComplete() override;
    void accept();
    void openHelp();

    bool _isAccepted = false;
};

}
