#pragma once
#include "mediator/BaseDialog2ViewMediator.h"
#include "view/LocaleSelectionDialogView.h"

namespace signals::command {
struct SetLocaleCommandSignal;
}

namespace mediator {

// Closing the dialog confirms the choice.
class LocaleSelectionDialogViewMediator : public DialogMediatorOf<view::LocaleSelectionDialogView> {
    void viewLoaded() override;
    void onCloseClick() override;

    Inject<signals::command::SetLocaleCommandSignal> _setLocale;
};

}
