#include "Kernel.h"
#include "blackjack/Scenarios.h"
#include "blackjack/TableActions.h"
#include "records/TableSpec.h"

namespace features {

void installBlackjack(Kernel& k)
{
    using namespace dataModel;
    using namespace dataModel::action;
    k.classes.add<spec::TableSpec, spec::Scenario, spec::HandScenario>();
    k.classes.add<TableData, SeatData, HandData>();
    k.classes.add<SitAction, LeaveAction, ChipsAddedAction, TipDealerAction, WaitingForBets, BetAction, FinishedBettingAction,
        SitOutAction, ShuffleAction, DealAction, HitAction, RevealCardAction, DealerCheckCardAction, DealerBlackjackAction,
        DealerDoneAction, OfferInsuranceAction, InsuranceAction, ResolveInsuranceAction, ReadyToPlayAction, ItsYourTurnAction,
        StandAction, DoubleDownAction, SplitAction, SurrenderAction, BustAction, EndOfHandAction, WinAction, BlackjackAction,
        PushAction, LoseAction, EndOfRoundAction, HandAction>();
}

}
