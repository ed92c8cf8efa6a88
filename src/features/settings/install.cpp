#include "Kernel.h"
#include "doors/MakeView.h"
#include "settings/SettingsViewMediator.h"

namespace features {

void installSettings(Kernel& k)
{
    using namespace view;
    k.mediators.map<SettingsView, mediator::SettingsViewMediator>();
    k.injector.value(MakeView([] { return make<SettingsView>(); }), "SettingsView");
}

}
