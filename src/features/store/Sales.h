#pragma once
#include "Kernel.h"
#include "view/PopupManager.h"

namespace command {

// Opens a dialog unless it is open or queued already.
template <auto& dialog> class OpenOnceCommand : public Command {
public:
    void execute()
    {
        if (!_popups->isOpen(dialog))
            _popups->open(dialog);
    }

private:
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installBustOutSale(Kernel&);
void installSales(Kernel&);

}
