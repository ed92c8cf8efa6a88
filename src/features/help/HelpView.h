#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// The links to the game's help pages.
class HelpView : public BaseDialog2View {
public:
    HelpView()
        : BaseDialog2View("helpViewLayout.json")
    {
    }
};

}
