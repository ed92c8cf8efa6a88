#include "sharing/NullViralService.h"
#include "popups/FacebookRequiredDialogView.h"
#include "view/PopupManager.h"

namespace service {

void NullViralService::offerLogin()
{
    if (_popups)
        _popups->addPopup(make<view::FacebookRequiredDialogView>(), {.queueable = false});
}

}
