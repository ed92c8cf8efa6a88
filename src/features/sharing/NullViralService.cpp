#include "sharing/NullViralService.h"
#include "view/PopupManager.h"

namespace service {

void NullViralService::offerLogin()
{
    if (_popups)
        _popups->open("FacebookRequiredDialogView", {.queueable = false});
}

}
