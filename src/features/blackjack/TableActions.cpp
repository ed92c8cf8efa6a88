#include "blackjack/TableActions.h"
#include "reflect/Describe.h"

namespace dataModel::action {

std::string TableAction::action() const
{
    return std::string(exactClass().simpleName());
}

std::string ChipsAction::params() const
{
    return HandAction::params() + " $" + numberText(chips);
}

// Fields in the server's data

void TableAction::describe(Describe<TableAction>& c)
{
    c.base<ActionData>();
}

void HandAction::describe(Describe<HandAction>& c)
{
    using T = HandAction;
    c.base<TableAction>();
    c.fields<&T::seat, &T::hand, &T::enabledButtons>();
}

void ChipsAction::describe(Describe<ChipsAction>& c)
{
    using T = ChipsAction;
    c.base<HandAction>();
    c.fields<&T::chips>();
}

void SitAction::describe(Describe<SitAction>& c)
{
    using T = SitAction;
    c.base<TableAction>();
    c.fields<&T::betDeadline, &T::toSeat, &T::player, &T::chips, &T::xp, &T::enabledButtons, &T::houseSuit, &T::vipSpecId,
        &T::activeDrinks>();
}

void LeaveAction::describe(Describe<LeaveAction>& c)
{
    using T = LeaveAction;
    c.base<TableAction>();
    c.fields<&T::playerId, &T::seatNumber>();
}

void ChipsAddedAction::describe(Describe<ChipsAddedAction>& c)
{
    using T = ChipsAddedAction;
    c.base<TableAction>();
    c.fields<&T::userId, &T::amount, &T::total, &T::source, &T::description>();
}

void TipDealerAction::describe(Describe<TipDealerAction>& c)
{
    using T = TipDealerAction;
    c.base<TableAction>();
    c.fields<&T::tipAmount, &T::userId>();
}

void WaitingForBets::describe(Describe<WaitingForBets>& c)
{
    using T = WaitingForBets;
    c.base<TableAction>();
    c.fields<&T::deadline, &T::enabledButtons>();
}

void BetAction::describe(Describe<BetAction>& c)
{
    using T = BetAction;
    c.base<ChipsAction>();
    c.fields<&T::betAmount>();
}

void FinishedBettingAction::describe(Describe<FinishedBettingAction>& c)
{
    c.base<TableAction>();
}

void SitOutAction::describe(Describe<SitOutAction>& c)
{
    c.base<HandAction>();
}

void ShuffleAction::describe(Describe<ShuffleAction>& c)
{
    c.base<TableAction>();
}

void CardAction::describe(Describe<CardAction>& c)
{
    using T = CardAction;
    c.base<HandAction>();
    c.fields<&T::deadline, &T::cardNumber, &T::card, &T::strategyRecommends, &T::handValues>();
}

void DealAction::describe(Describe<DealAction>& c)
{
    c.base<CardAction>();
}

void HitAction::describe(Describe<HitAction>& c)
{
    using T = HitAction;
    c.base<CardAction>();
    c.fields<&T::onStrategy>();
}

void RevealCardAction::describe(Describe<RevealCardAction>& c)
{
    using T = RevealCardAction;
    c.base<TableAction>();
    c.fields<&T::seat, &T::hand, &T::cardNumber, &T::card, &T::handValues>();
}

void DealerCheckCardAction::describe(Describe<DealerCheckCardAction>& c)
{
    c.base<TableAction>();
}

void DealerBlackjackAction::describe(Describe<DealerBlackjackAction>& c)
{
    c.base<TableAction>();
}

void DealerDoneAction::describe(Describe<DealerDoneAction>& c)
{
    using T = DealerDoneAction;
    c.base<TableAction>();
    c.fields<&T::reason>();
}

void OfferInsuranceAction::describe(Describe<OfferInsuranceAction>& c)
{
    using T = OfferInsuranceAction;
    c.base<TableAction>();
    c.fields<&T::deadline, &T::seats, &T::enabledButtons>();
}

void InsuranceAction::describe(Describe<InsuranceAction>& c)
{
    using T = InsuranceAction;
    c.base<ChipsAction>();
    c.fields<&T::insuranceAmount, &T::evenMoney, &T::onStrategy, &T::ogRewardSignedData>();
}

void ResolveInsuranceAction::describe(Describe<ResolveInsuranceAction>& c)
{
    using T = ResolveInsuranceAction;
    c.base<HandAction>();
    c.fields<&T::amount>();
}

void ReadyToPlayAction::describe(Describe<ReadyToPlayAction>& c)
{
    using T = ReadyToPlayAction;
    c.base<HandAction>();
    c.fields<&T::strategyRecommends>();
}

void ItsYourTurnAction::describe(Describe<ItsYourTurnAction>& c)
{
    using T = ItsYourTurnAction;
    c.base<HandAction>();
    c.fields<&T::strategyRecommends, &T::deadline>();
}

void StandAction::describe(Describe<StandAction>& c)
{
    using T = StandAction;
    c.base<HandAction>();
    c.fields<&T::forced, &T::onStrategy>();
}

void DoubleDownAction::describe(Describe<DoubleDownAction>& c)
{
    using T = DoubleDownAction;
    c.base<ChipsAction>();
    c.fields<&T::newBet, &T::onStrategy>();
}

void SplitAction::describe(Describe<SplitAction>& c)
{
    using T = SplitAction;
    c.base<ChipsAction>();
    c.fields<&T::newHandNumber, &T::card, &T::newCard, &T::strategyRecommends, &T::handValues, &T::newHandValues,
        &T::onStrategy>();
}

void SurrenderAction::describe(Describe<SurrenderAction>& c)
{
    using T = SurrenderAction;
    c.base<ChipsAction>();
    c.fields<&T::amount, &T::onStrategy>();
}

void BustAction::describe(Describe<BustAction>& c)
{
    c.base<HandAction>();
}

void EndOfHandAction::describe(Describe<EndOfHandAction>& c)
{
    c.base<ChipsAction>();
}

void WinAction::describe(Describe<WinAction>& c)
{
    using T = WinAction;
    c.base<ChipsAction>();
    c.fields<&T::winAmount, &T::ogRewardSignedData>();
}

void BlackjackAction::describe(Describe<BlackjackAction>& c)
{
    c.base<WinAction>();
}

void PushAction::describe(Describe<PushAction>& c)
{
    c.base<ChipsAction>();
}

void LoseAction::describe(Describe<LoseAction>& c)
{
    c.base<HandAction>();
}

void EndOfRoundAction::describe(Describe<EndOfRoundAction>& c)
{
    using T = EndOfRoundAction;
    c.base<TableAction>();
    c.fields<&T::shoeCardsRemaining, &T::tournamentRoundsRemaining, &T::seatSummaries>();
}

}
