#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// Asks before the game fills the whole screen, or goes back into its window.
class ConfirmFullscreenDialogView : public BaseDialog2View {
public:
    ConfirmFullscreenDialogView()
        : BaseDialog2View("confirmFullscreenDialogViewLayout.json")
    {
    }
};

}
