#pragma once
#include "languages/LocaleSelectionDialogView.h"
#include "view/BaseDialog2ViewMediator.h"

namespace service {
class IPlayerService;
}

namespace mediator {

// Closing the dialog confirms the choice.
class LocaleSelectionDialogViewMediator : public DialogMediatorOf<view::LocaleSelectionDialogView> {
    void viewLoaded() override;
    void onCloseClick() override;

    Inject<service::IPlayerService> _players;
};

}
