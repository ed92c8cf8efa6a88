#include "tournaments/TournamentActions.h"
#include "reflect/Describe.h"

namespace dataModel {

void TournamentResult::describe(Describe<TournamentResult>& c)
{
    using T = TournamentResult;
    c.base<PlayerSummary>();
    c.fields<&T::place, &T::balance, &T::xpWon, &T::victoryTokensWon, &T::chipsWon, &T::signedData>();
}

namespace action {

void TournamentSoonAction::describe(Describe<TournamentSoonAction>& c)
{
    c.base<ActionData>();
    c.fields<&TournamentSoonAction::startingChips, &TournamentSoonAction::deadline>();
}

void SlotsTournamentSoonAction::describe(Describe<SlotsTournamentSoonAction>& c)
{
    c.base<TournamentSoonAction>();
}

void TournamentStartedAction::describe(Describe<TournamentStartedAction>& c)
{
    c.base<ActionData>();
    c.fields<&TournamentStartedAction::roundsRemaining, &TournamentStartedAction::startingChips>();
}

void SlotsTournamentStartedAction::describe(Describe<SlotsTournamentStartedAction>& c)
{
    c.base<ActionData>();
    c.fields<&SlotsTournamentStartedAction::startingChips, &SlotsTournamentStartedAction::tournamentEndTime>();
}

void TournamentBustOutAction::describe(Describe<TournamentBustOutAction>& c)
{
    using T = TournamentBustOutAction;
    c.base<ActionData>();
    c.fields<&T::playerId, &T::seat, &T::results>();
}

void TournamentEndedAction::describe(Describe<TournamentEndedAction>& c)
{
    c.base<ActionData>();
    c.field<&TournamentEndedAction::results>();
}

void SlotsTournamentEndedAction::describe(Describe<SlotsTournamentEndedAction>& c)
{
    c.base<TournamentEndedAction>();
}

}

}
