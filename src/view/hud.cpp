#include "Kernel.h"
#include "dataModel/spec/DrinkSpec.h"
#include "mediator/ConcurrentsViewMediator.h"
#include "mediator/HUDMediator.h"
#include "mediator/LocaleSelectionDialogViewMediator.h"
#include "mediator/SettingsViewMediator.h"
#include "reflect/Describe.h"
#include "ui/listItemRenderer/LanguageListItemRenderer.h"
#include "ui/listItemRenderer/ProfileListItemRenderer.h"
#include "view/ConcurrentsView.h"
#include "view/Forward.h"
#include "view/Makers.h"

namespace view {

void ConcurrentsView::describe(Describe<ConcurrentsView>& c)
{
    c.base<LayoutGroup>();
}

void installHud(Kernel& k)
{
    k.classes.add<ui::controls::MiniMenuView, ConcurrentsView, dataModel::spec::DrinkSpec>();
    for (const char* signal : {"HideHudContentSignal", "ShowHudContentSignal", "BAMSignal", "TournamentRoundsRemainingSignal",
             "TournamentCountdownSignal", "SlotsTournamentTimeRemainingSignal", "LeaveTableRequestedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.classes.add<ui::listItemRenderer::ProfileListItemRenderer, ui::listItemRenderer::LanguageListItemRenderer>();
    k.mediators.map<HUD, mediator::HUDMediator>();
    k.mediators.map<ConcurrentsView, mediator::ConcurrentsViewMediator>();
    k.mediators.map<SettingsView, mediator::SettingsViewMediator>();
    k.mediators.map<LocaleSelectionDialogView, mediator::LocaleSelectionDialogViewMediator>();
    k.injector.value(MakeView([] { return make<HUD>(); }), HUD::NAME);
    k.injector.value(MakeView([] { return make<SettingsView>(); }), "SettingsView");
}

}
