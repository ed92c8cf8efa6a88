#pragma once
#include "languages/LocaleSelectionDialogView.h"
#include "view/BaseDialog2ViewMediator.h"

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
