#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// For who wants something with friends and is here without the social network.
class FacebookRequiredDialogView : public BaseDialog2View {
public:
    FacebookRequiredDialogView()
        : BaseDialog2View("facebookRequiredDialogViewLayout.json")
    {
    }
};

}
