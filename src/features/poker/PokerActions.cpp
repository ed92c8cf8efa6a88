#include "poker/PokerActions.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::action::poker {

using util::ProseHelper;

namespace {

template <class List> std::string joined(const List& list, const char* separator)
{
    std::string text;
    for (const auto& each : list)
        text += (text.empty() ? "" : separator) + std::string(each);
    return text;
}

std::string dollars(double amount)
{
    return " $" + numberText(amount);
}

std::string nameAt(const ProseHelper& helper, int32_t seat)
{
    return helper.getPlayerNameFromSeat(seat);
}

}

// For logs

std::string SeatAction::action() const
{
    return std::string(exactClass().simpleName());
}

std::string Bet::params() const
{
    return SeatAction::params() + dollars(amount) + dollars(total) + "t";
}

std::string Call::params() const
{
    return SeatAction::params() + dollars(added) + dollars(total) + "t";
}

std::string Check::params() const
{
    return SeatAction::params() + dollars(added) + dollars(total) + "t";
}

std::string Fund::params() const
{
    return SeatAction::params() + dollars(amount);
}

std::string PlayerTurnAction::params() const
{
    return SeatAction::params() + " mb:" + numberText(minBet) + " mr:" + numberText(minRaise);
}

std::string Reveal::params() const
{
    return joined(holeCards, " ");
}

std::string TriggerPokerDrinkAction::params() const
{
    std::string text;
    for (const auto& [currency, amount] : grants)
        text += currency + "+" + numberText(amount) + " ";
    return text;
}

std::string BlindsNow::params() const
{
    return "big: " + numberText(big) + " small: " + numberText(small);
}

std::string DealToBoard::params() const
{
    return joined(cards, " ") + " : '" + bettingRound + "'";
}

std::string PokerSit::params() const
{
    return std::to_string(seatNumber) + " " + (player ? player->userId : "");
}

std::string PotResult::params() const
{
    std::string text = (split ? "split " : "") + numberText(potValue);
    for (const auto& [seat, amount] : payouts)
        text += " (" + std::to_string(seat) + ": " + numberText(amount) + ")";
    return text;
}

std::string RoundStarts::params() const
{
    std::string seats;
    for (const int32_t seat : seatsIn)
        seats += (seats.empty() ? "" : ",") + std::to_string(seat);
    return "[" + seats + "]";
}

std::string TournamentComplete::params() const
{
    std::string players;
    for (const auto& winner : winners)
        players += (players.empty() ? "" : ",") + (winner ? winner->toString() : "");
    return players;
}

std::string TournamentStanding::params() const
{
    return player ? player->firstName() : "No player?:" + std::to_string(place);
}

// Hand history

std::string Bet::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": bets " + numberText(amount);
}

std::string AllIn::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": is all in for " + numberText(total);
}

std::string BigBlind::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": posts big blind " + numberText(added);
}

std::string SmallBlind::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": posts small blind " + numberText(added);
}

std::string Call::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": calls " + numberText(total);
}

std::string Check::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": checks";
}

std::string Raise::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": raises " + numberText(total - amount) + " to " + numberText(total);
}

std::string ChipPeek::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + " peeked at " + nameAt(helper, opponentSeatNumber) + " chips";
}

std::string DealerButtonAt::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + " is the button";
}

std::string DealtOut::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": dealt out ";
}

std::string Fold::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": folds";
}

std::string Peek::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": peeked at their cards";
}

std::string RefundBet::toProse(const ProseHelper& helper) const
{
    return "Uncalled bet (" + numberText(amount) + ") returned to " + nameAt(helper, seatNumber);
}

std::string Reveal::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": shows " + helper.formatCards(holeCards);
}

std::string StandUp::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": stood up";
}

std::string BlindsNow::toProse(const ProseHelper&) const
{
    return "Blinds now " + numberText(small) + ", " + numberText(big);
}

std::string PokerSit::toProse(const ProseHelper& helper) const
{
    return nameAt(helper, seatNumber) + ": takes seat " + std::to_string(seatNumber);
}

// Lists each seat once, with all its cards, in the order of the first cards.
std::string DealToPlayers::toProse(const ProseHelper& helper) const
{
    std::vector<std::pair<int32_t, Cards>> hands;
    for (const auto& dealt : cardsDealt) {
        if (!dealt)
            continue;
        auto hand = std::ranges::find(hands, dealt->seatNumber, &std::pair<int32_t, Cards>::first);
        if (hand == hands.end())
            hand = hands.insert(hands.end(), {dealt->seatNumber, {}});
        hand->second.push_back(dealt->card);
    }
    std::string text = "*** HOLE CARDS ***";
    for (const auto& [seat, cards] : hands)
        text += "\n" + (seat == -1 ? std::string("Burn ") : "Dealt to " + nameAt(helper, seat) + " ") + helper.formatCards(cards);
    return text;
}

std::string DealToBoard::toProse(const ProseHelper& helper) const
{
    std::string text = "*** " + bettingRound + " *** ";
    if (!cardsDealt.empty() && cardsDealt.front() && cardsDealt.front()->seatNumber == -1)
        text += "burn " + helper.formatCards({cardsDealt.front()->card}) + " ";
    const Cards board = helper.getBoardCards(revision);
    return text + (board.empty() ? "" : helper.formatCards(board) + " ") + helper.formatCards(cards);
}

std::string PotResult::toProse(const ProseHelper& helper) const
{
    std::string text;
    for (const auto& [seat, amount] : payouts) {
        text += (text.empty() ? "" : "\n") + nameAt(helper, seat) + ": collected " + numberText(amount);
        if (split)
            text += potNumber == 0 ? " from main pot" : " from side pot-" + std::to_string(potNumber);
    }
    return text;
}

// Fields in the server's data

void PokerAction::describe(Describe<PokerAction>& c)
{
    c.base<ActionData>();
}

void SeatAction::describe(Describe<SeatAction>& c)
{
    c.base<PokerAction>();
    c.fields<&SeatAction::seatNumber>();
}

void Bet::describe(Describe<Bet>& c)
{
    c.base<SeatAction>();
    c.fields<&Bet::amount, &Bet::added, &Bet::total>();
}

void AllIn::describe(Describe<AllIn>& c)
{
    c.base<Bet>();
    c.fields<&AllIn::allInType>();
}

void BigBlind::describe(Describe<BigBlind>& c)
{
    c.base<Bet>();
}

void SmallBlind::describe(Describe<SmallBlind>& c)
{
    c.base<Bet>();
}

void Call::describe(Describe<Call>& c)
{
    c.base<Bet>();
}

void Check::describe(Describe<Check>& c)
{
    c.base<Bet>();
    c.property(
        "auto", [](const Check& action) { return action.autoAct; }, [](Check& action, bool isAuto) { action.autoAct = isAuto; });
}

void Raise::describe(Describe<Raise>& c)
{
    c.base<Bet>();
    c.fields<&Raise::cap>();
}

void ChipPeek::describe(Describe<ChipPeek>& c)
{
    c.base<SeatAction>();
    c.fields<&ChipPeek::opponentSeatNumber>();
}

void DealerButtonAt::describe(Describe<DealerButtonAt>& c)
{
    c.base<SeatAction>();
}

void DealtOut::describe(Describe<DealtOut>& c)
{
    c.base<SeatAction>();
}

void Fold::describe(Describe<Fold>& c)
{
    c.base<SeatAction>();
    c.property(
        "auto", [](const Fold& action) { return action.autoAct; }, [](Fold& action, bool isAuto) { action.autoAct = isAuto; });
}

void Fund::describe(Describe<Fund>& c)
{
    c.base<SeatAction>();
    c.fields<&Fund::amount>();
}

void Peek::describe(Describe<Peek>& c)
{
    c.base<SeatAction>();
}

void PlayerTurnAction::describe(Describe<PlayerTurnAction>& c)
{
    c.base<SeatAction>();
    c.fields<&PlayerTurnAction::minBet, &PlayerTurnAction::minRaise, &PlayerTurnAction::potOdds>();
}

void RefundBet::describe(Describe<RefundBet>& c)
{
    c.base<SeatAction>();
    c.fields<&RefundBet::amount>();
}

void Reveal::describe(Describe<Reveal>& c)
{
    c.base<SeatAction>();
    c.fields<&Reveal::cardToReveal, &Reveal::holeCards>();
}

void SendEmoji::describe(Describe<SendEmoji>& c)
{
    c.base<SeatAction>();
    c.fields<&SendEmoji::opponentSeatNumber, &SendEmoji::texture>();
}

void StandUp::describe(Describe<StandUp>& c)
{
    c.base<SeatAction>();
}

void UnlockEmojiPackage::describe(Describe<UnlockEmojiPackage>& c)
{
    c.base<SeatAction>();
    c.fields<&UnlockEmojiPackage::unlockedEmojiPacks>();
}

void Muck::describe(Describe<Muck>& c)
{
    c.base<SeatAction>();
}

void PlayerRevealAction::describe(Describe<PlayerRevealAction>& c)
{
    c.base<SeatAction>();
}

void RemoveFromHand::describe(Describe<RemoveFromHand>& c)
{
    c.base<SeatAction>();
}

void PokerDrinkAction::describe(Describe<PokerDrinkAction>& c)
{
    c.base<SeatAction>();
    c.fields<&PokerDrinkAction::playerId, &PokerDrinkAction::drinkSpecRef, &PokerDrinkAction::drinkInstanceId>();
}

void TriggerPokerDrinkAction::describe(Describe<TriggerPokerDrinkAction>& c)
{
    c.base<PokerDrinkAction>();
    c.fields<&TriggerPokerDrinkAction::grants, &TriggerPokerDrinkAction::totalWinnings>();
}

void DeactivatePokerDrinkAction::describe(Describe<DeactivatePokerDrinkAction>& c)
{
    c.base<PokerDrinkAction>();
}

void SetActivePokerDrinksAction::describe(Describe<SetActivePokerDrinksAction>& c)
{
    c.base<PokerDrinkAction>();
    c.fields<&SetActivePokerDrinksAction::activeDrinks>();
}

void BlindsNow::describe(Describe<BlindsNow>& c)
{
    c.base<PokerAction>();
    c.fields<&BlindsNow::small, &BlindsNow::big>();
}

void CollectBets::describe(Describe<CollectBets>& c)
{
    c.base<PokerAction>();
    c.fields<&CollectBets::pot, &CollectBets::added, &CollectBets::total>();
}

void SeatCard::describe(Describe<SeatCard>& c)
{
    c.fields<&SeatCard::seatNumber, &SeatCard::card>();
}

void DealToPlayers::describe(Describe<DealToPlayers>& c)
{
    c.base<PokerAction>();
    c.fields<&DealToPlayers::seatsDealt, &DealToPlayers::cardsDealt>();
}

void DealToBoard::describe(Describe<DealToBoard>& c)
{
    c.base<DealToPlayers>();
    c.fields<&DealToBoard::cards, &DealToBoard::bettingRound>();
}

void EndOfRound::describe(Describe<EndOfRound>& c)
{
    c.base<PokerAction>();
    c.fields<&EndOfRound::seatSummaries>();
}

void PokerSit::describe(Describe<PokerSit>& c)
{
    c.base<PokerAction>();
    c.fields<&PokerSit::player, &PokerSit::seatNumber, &PokerSit::seated, &PokerSit::activeDrinks>();
}

void PostBlinds::describe(Describe<PostBlinds>& c)
{
    c.base<PokerAction>();
    c.fields<&PostBlinds::seatsBlinded, &PostBlinds::amount>();
}

void PotResult::describe(Describe<PotResult>& c)
{
    c.base<PokerAction>();
    c.fields<&PotResult::potNumber, &PotResult::winningHands, &PotResult::payouts, &PotResult::split, &PotResult::potValue,
        &PotResult::kickersUsed>();
}

void RoundStarts::describe(Describe<RoundStarts>& c)
{
    c.base<PokerAction>();
    c.fields<&RoundStarts::seatsIn>();
}

void StateChange::describe(Describe<StateChange>& c)
{
    c.base<PokerAction>();
    c.fields<&StateChange::from, &StateChange::to, &StateChange::activeSeat>();
}

void TournamentComplete::describe(Describe<TournamentComplete>& c)
{
    c.base<PokerAction>();
    c.fields<&TournamentComplete::winners>();
}

void TournamentStanding::describe(Describe<TournamentStanding>& c)
{
    c.base<PokerAction>();
    c.fields<&TournamentStanding::player, &TournamentStanding::place, &TournamentStanding::currentStandings>();
}

void DeclareWinnersAction::describe(Describe<DeclareWinnersAction>& c)
{
    c.base<PokerAction>();
}

void ProceedToNextRound::describe(Describe<ProceedToNextRound>& c)
{
    c.base<PokerAction>();
}

void Shuffle::describe(Describe<Shuffle>& c)
{
    c.base<PokerAction>();
}

void TournamentStarts::describe(Describe<TournamentStarts>& c)
{
    c.base<PokerAction>();
}

}
