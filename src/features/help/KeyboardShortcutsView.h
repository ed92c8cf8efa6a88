#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// What the keys do at a table.
class KeyboardShortcutsView : public BaseDialog2View {
public:
    KeyboardShortcutsView()
        : BaseDialog2View("keyboardShortcutsViewLayout.json")
    {
    }
};

}
