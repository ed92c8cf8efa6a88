#include "Kernel.h"
#include "blackjackLobby/BlackjackLobbyModel.h"

namespace features {

void installBlackjackGrid(Kernel&);
void installTableDialogs(Kernel&);
void installTickets(Kernel&);

void installBlackjackLobby(Kernel& k)
{
    k.classes.add<dataModel::TableSummaryData>();
    k.injector.singleton<model::BlackjackLobbyModel>();
    installBlackjackGrid(k);
    installTableDialogs(k);
    installTickets(k);
}

}
