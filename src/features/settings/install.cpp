#include "Kernel.h"
#include "settings/SettingsViewMediator.h"
#include "view/offerDialog.h"

namespace features {

void installSettings(Kernel& k)
{
    view::offerDialog<mediator::SettingsViewMediator>(k, "SettingsView", "settingsViewLayout.json");
}

}
