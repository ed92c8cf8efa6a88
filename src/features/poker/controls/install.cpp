#include "Kernel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/ActionControls.h"
#include "poker/controls/EmojiPanel.h"
#include "poker/controls/HudCurtain.h"
#include "poker/controls/InfoControls.h"
#include "poker/controls/TableControls.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZButton.h"

namespace features {

void installBuyInDialog(Kernel&);
void installPokerNotices(Kernel&);
void installTournamentDialogs(Kernel&);

namespace {

template <class V, class M> void offerPanel(Kernel& k, const char* name)
{
    k.mediators.map<V, M>();
    k.injector.value(view::MakeTablePanel([](view::PokerTableView& table) { return make<V>(table); }), name);
}

}

// The player's own panels and dialogs.
void installPokerControls(Kernel& k)
{
    k.classes.add<view::TableMenuView>();
    k.injector.singleton<mediator::HudCurtain>();
    offerPanel<view::ActionControlsView, mediator::ActionControlsMediator>(k, "ActionControlsView");
    offerPanel<view::InfoControlsView, mediator::InfoControlsMediator>(k, "InfoControlsView");
    offerPanel<view::TableControlsView, mediator::TableControlsMediator>(k, "TableControlsView");
    k.injector.value(view::MakeSeatPanel([&injector = k.injector](view::PokerTableView& table, view::SeatView& seat) {
        return injector.make<mediator::EmojiPanel>(table, seat);
    }),
        "SeatPanel");
    installBuyInDialog(k);
    installPokerNotices(k);
    installTournamentDialogs(k);
}

}
