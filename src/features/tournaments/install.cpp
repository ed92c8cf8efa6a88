#include "Kernel.h"
#include "doors/Blackjack.h"
#include "doors/Store.h"
#include "records/PublishFeedData.h"
#include "sounds/AnnouncerModel.h"
#include "tournaments/TournamentManager.h"
#include "tournaments/TournamentPlay.h"
#include "wiring/Signal.h"

namespace features {

void installTournamentActions(Kernel&);
void installTournamentSeats(Kernel&);
void installTournamentResults(Kernel&);
void installSoonToaster(Kernel&);
void installCountdownDialog(Kernel&);
void installBuyIn(Kernel&);

void installTournaments(Kernel& k)
{
    for (const char* signal : {"TournamentStartingCountdownSignal", "TournamentStartedSignal", "TournamentRoundsRemainingSignal",
             "TournamentCountdownSignal", "TournamentEndedSignal", "TournamentFirstPlaceSignal",
             "SlotsTournamentTimeRemainingSignal", "SlotsTournamentEndingCountdownSignal", "ShowTournamentSoonToasterSignal",
             "KesCountDownSignal", "GetTournamentThemeSignal", "UpdatedTournamentThemeSignal", "DelayedCollectibleEvent",
             "LeaveTableRequestedSignal", "LeaveTableCommandSignal", "DisplayBuyVictoryTokenDrinksCommand",
             "HideLoadingViewSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<signals::DisplayInsufficientFundsSignal>();
    k.injector.singleton<signals::PublishFeedSignal>();
    k.injector.singleton<signals::command::SitAtTournamentTableCommandSignal>();
    k.injector.singleton<signals::command::SitAtPremiumTournamentTableCommandSignal>();
    k.injector.singleton<model::TournamentManager>();
    k.injector.singleton<model::AnnouncerModel>();
    mediator::addMachinePart<mediator::TournamentPlay>(k.injector);

    installTournamentActions(k);
    installTournamentSeats(k);
    installTournamentResults(k);
    installSoonToaster(k);
    installCountdownDialog(k);
    installBuyIn(k);
}

}
