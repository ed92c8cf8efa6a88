#include "Kernel.h"
#include "doors/Accounts.h"
#include "settings/SettingsViewMediator.h"
#include "view/offerDialog.h"

namespace {

class SettingsView : public view::DialogFor<mediator::SettingsViewMediator> {
public:
    SettingsView()
        : DialogFor("SettingsView", "settingsViewLayout.json")
    {
        _showActivity = false;
    }
};

class SetEmailOptInCommand : public Command {
public:
    void execute(bool isOptedIn) { _players->setEmailOptout(!isOptedIn); }

private:
    Inject<service::IPlayerService> _players;
};

}

namespace features {

void installSettings(Kernel& k)
{
    k.commands.map<signals::SetEmailOptInCommandSignal, SetEmailOptInCommand>();
    k.mediators.map<SettingsView, mediator::SettingsViewMediator>();
    k.injector.value(view::MakeView([] { return make<SettingsView>(); }), "SettingsView");
}

}
