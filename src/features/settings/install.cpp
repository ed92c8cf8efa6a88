#include "settings/install.h"
#include "Kernel.h"
#include "settings/SettingsViewMediator.h"
#include "view/offerDialog.h"

void view::installSettings(Kernel& k)
{
    offerDialog<mediator::SettingsViewMediator>(k, "SettingsView", "settingsViewLayout.json");
}
