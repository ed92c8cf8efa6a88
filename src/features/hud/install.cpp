#include "Kernel.h"
#include "doors/MakeView.h"
#include "hud/ConcurrentsView.h"
#include "hud/ConcurrentsViewMediator.h"
#include "hud/HUDMediator.h"
#include "hud/ProfileListItemRenderer.h"
#include "records/DrinkSpec.h"
#include "reflect/Describe.h"

namespace view {

void ConcurrentsView::describe(Describe<ConcurrentsView>& c)
{
    c.base<BaseView>();
}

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
    k.mediators.map<HUD, mediator::HUDMediator>();
    k.mediators.map<ConcurrentsView, mediator::ConcurrentsViewMediator>();
    k.injector.value(MakeView([] { return make<HUD>(); }), HUD::NAME);
}

}
