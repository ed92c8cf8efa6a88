#pragma once
#include "popups/MessagePopupDialogView.h"
#include "view/BaseDialog2ViewMediator.h"

namespace mediator {

class MessagePopupDialogViewMediator : public DialogMediatorOf<view::MessagePopupDialogView> {
    void registerListeners() override;
    void viewLoaded() override;
    void onCloseClick() override;
    void confirm();
    void showButton(const char* id, const std::optional<std::string>& label);
};

}
