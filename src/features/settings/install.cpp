#include "settings/install.h"
#include "Kernel.h"
#include "doors/Makers.h"
#include "settings/SettingsViewMediator.h"

void view::installSettings(Kernel& k)
{
    k.mediators.map<SettingsView, mediator::SettingsViewMediator>();
    k.injector.value(MakeView([] { return make<SettingsView>(); }), "SettingsView");
}
