#include "Kernel.h"
#include "doors/Accounts.h"
#include "settings/SettingsViewMediator.h"
#include "view/offerDialog.h"

namespace {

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
    view::offerDialog<mediator::SettingsViewMediator>(k, "SettingsView", "settingsViewLayout.json", {.showsActivity = false});
}

}
