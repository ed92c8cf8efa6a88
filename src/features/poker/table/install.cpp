#include "Kernel.h"
#include "poker/table/PokerTableMediator.h"

namespace features {

void installPokerTable(Kernel& k)
{
    for (const char* signal :
        {"BlindTimerStartSignal", "BlindTimerStopSignal", "BAMSignal", "ShowLoadingViewSignal", "DisplayLobbySignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<view::PokerTableView, mediator::PokerTableMediator>();
}

}
