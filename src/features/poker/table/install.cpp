#include "Kernel.h"
#include "doors/Drinks.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableMediator.h"

namespace features {

void installPokerTable(Kernel& k)
{
    for (const char* signal : {"BlindTimerStartSignal", "BlindTimerStopSignal", "BAMSignal", "ShowLoadingViewSignal",
             "LoadingViewLoadedSignal", "DisplayLobbySignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.value(model::IDrinksModel::DrinksAtSeat([&injector = k.injector](int32_t seat) {
        const auto* player = seat > 0 ? injector.get<model::PokerTableModel>().getPlayerAtSeat(seat) : nullptr;
        return player ? &player->activeDrinks : nullptr;
    }),
        "PokerDrinksAtSeat");
    k.mediators.map<view::PokerTableView, mediator::PokerTableMediator>();
}

}
