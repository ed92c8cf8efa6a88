#include "Kernel.h"
#include "doors/Celebrations.h"
#include "doors/MakeView.h"
#include "games/IMasterControlProgram.h"
#include "hud/ConcurrentsView.h"
#include "hud/ConcurrentsViewMediator.h"
#include "hud/HUDMediator.h"
#include "hud/ProfileListItemRenderer.h"
#include "records/DrinkSpec.h"
#include "reflect/Describe.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"

namespace view {

void ConcurrentsView::describe(Describe<ConcurrentsView>& c)
{
    c.base<BaseView>();
}

}

namespace {

// Waits until the game is idle, and until the player is neither in a tournament nor leaving a game; also while the HUD is built
// anew.
class CelebrateLevelCommand : public Command {
public:
    void execute()
    {
        stay();
        for (BaseSignal* over : {_newLevel.get(), &_login->onLogout, &_login->onPlayerReplaced}) // the next one is told instead
            listenOnce(*over, &CelebrateLevelCommand::finish);
        ask();
    }

private:
    void ask()
    {
        _celebrations->ask(view::ICelebrations::Level, bind([this] {
            const bool isBusy = _mcp->isCurrentStateTournament() || _mcp->currentState().ends_with("_leave");
            if (isBusy)
                return (void)listenOnce(_mcp->onChangeStateSignal, &CelebrateLevelCommand::ask);
            _popups->open("LevelUpDialogView");
            finish();
        }));
    }

    Inject<BaseSignal> _newLevel{"CelebrateLevelSignal"};
    Inject<view::ICelebrations> _celebrations;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installHud(Kernel& k)
{
    using namespace view;
    k.classes.add<ui::controls::MiniMenuView, ConcurrentsView, dataModel::spec::DrinkSpec>();
    for (const char* signal : {"HideHudContentSignal", "ShowHudContentSignal", "HideControlSignal", "ShowControlSignal",
             "BAMSignal", "TournamentRoundsRemainingSignal", "TournamentCountdownSignal", "SlotsTournamentTimeRemainingSignal",
             "LeaveTableRequestedSignal", "DisplayInboxViewSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.classes.add<ui::listItemRenderer::ProfileListItemRenderer>();
    k.commands.map<BaseSignal, CelebrateLevelCommand>("CelebrateLevelSignal");
    k.mediators.map<HUD, mediator::HUDMediator>();
    k.mediators.map<ConcurrentsView, mediator::ConcurrentsViewMediator>();
    k.injector.value(MakeView([] { return make<HUD>(); }), HUD::NAME);
}

}
