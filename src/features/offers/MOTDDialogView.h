#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// The messages of the day, a page for each. Load the model first, and show this only when it has any.
class MOTDDialogView : public BaseDialog2View {
public:
    MOTDDialogView()
        : BaseDialog2View("motdDialogViewLayout.json")
    {
    }
};

}
