#pragma once
#include "blackjack/TableData.h"
#include "records/SeatSummary.h"
#include <optional>

// The events at a blackjack table, as the server sends them. Each action has the name of its class.
namespace dataModel::action {

// The getters tell TableActionSteps what an action contains.
struct TableAction : ActionData {
    using Buttons = std::vector<std::string>; // "BET", "HIT" ...
    std::string action() const override;
    virtual const Buttons* getEnabledButtons() const { return nullptr; } // none: the action doesn't change them
    virtual Date getDeadline() const { return {}; } // until when the player has to act
    static void describe(Describe<TableAction>&);
};

// Actions of one hand
struct HandAction : TableAction {
    int32_t seat = 0, hand = 0;
    Buttons enabledButtons;
    virtual bool isInTurn() const { return true; } // whether this becomes the active hand
    const Buttons* getEnabledButtons() const override { return &enabledButtons; }
    std::string params() const override { return std::to_string(seat) + "." + std::to_string(hand); }
    static void describe(Describe<HandAction>&);
};

// Actions that change a seat's chips
struct ChipsAction : HandAction {
    double chips = unset; // the new balance
    std::string params() const override;
    static void describe(Describe<ChipsAction>&);
};

// Seats

struct SitAction : TableAction {
    Date betDeadline;
    int32_t toSeat = 0;
    Ref<TablePlayer> player; // the player who takes the seat
    double chips = unset, xp = unset;
    Buttons enabledButtons; // for the seat's first hand
    std::string houseSuit;
    int32_t vipSpecId = 0;
    std::vector<Ref<const Drink>> activeDrinks;
    Date getDeadline() const override { return betDeadline; }
    std::string params() const override { return std::to_string(toSeat) + ".0"; }
    static void describe(Describe<SitAction>&);
};

struct LeaveAction : TableAction {
    std::string playerId;
    int32_t seatNumber = 0;
    std::string params() const override { return playerId + "(" + std::to_string(seatNumber) + ".0)"; }
    static void describe(Describe<LeaveAction>&);
};

struct ChipsAddedAction : TableAction {
    std::string userId;
    double amount = unset, total = unset;
    std::string source, description;
    std::string params() const override { return numberText(amount) + " " + description; }
    static void describe(Describe<ChipsAddedAction>&);
};

struct TipDealerAction : TableAction {
    double tipAmount = unset;
    std::string userId;
    std::string params() const override { return " $" + numberText(tipAmount); }
    static void describe(Describe<TipDealerAction>&);
};

// Bets

struct WaitingForBets : TableAction {
    Date deadline;
    Buttons enabledButtons;
    const Buttons* getEnabledButtons() const override { return &enabledButtons; }
    Date getDeadline() const override { return deadline; }
    static void describe(Describe<WaitingForBets>&);
};

struct BetAction : ChipsAction {
    double betAmount = 0;
    std::string params() const override { return ChipsAction::params() + " $" + numberText(betAmount); }
    bool isInTurn() const override { return false; }
    static void describe(Describe<BetAction>&);
};

struct FinishedBettingAction : TableAction {
    static void describe(Describe<FinishedBettingAction>&);
};

struct SitOutAction : HandAction {
    bool isInTurn() const override { return false; }
    static void describe(Describe<SitOutAction>&);
};

// Cards

struct ShuffleAction : TableAction {
    static void describe(Describe<ShuffleAction>&);
};

struct CardAction : HandAction { // the new card, and what the player may do next
    Date deadline;
    int32_t cardNumber = 0;
    std::string card, strategyRecommends;
    std::vector<int32_t> handValues;
    Date getDeadline() const override { return deadline; }
    std::string params() const override { return HandAction::params() + " " + card; }
    static void describe(Describe<CardAction>&);
};

struct DealAction : CardAction {
    static void describe(Describe<DealAction>&);
};

struct HitAction : CardAction { // the card itself follows in a DealAction
    bool onStrategy = false;
    static void describe(Describe<HitAction>&);
};

struct RevealCardAction : TableAction {
    int32_t seat = 0, hand = 0, cardNumber = 0;
    std::string card;
    std::vector<int32_t> handValues;
    std::string params() const override { return std::to_string(seat) + "." + std::to_string(hand) + " " + card; }
    static void describe(Describe<RevealCardAction>&);
};

struct DealerCheckCardAction : TableAction {
    static void describe(Describe<DealerCheckCardAction>&);
};

struct DealerBlackjackAction : TableAction {
    static void describe(Describe<DealerBlackjackAction>&);
};

struct DealerDoneAction : TableAction {
    std::string reason;
    std::string params() const override { return reason; }
    static void describe(Describe<DealerDoneAction>&);
};

// Insurance

struct OfferInsuranceAction : TableAction {
    Date deadline;
    std::vector<int32_t> seats;
    Buttons enabledButtons;
    const Buttons* getEnabledButtons() const override { return &enabledButtons; }
    Date getDeadline() const override { return deadline; }
    static void describe(Describe<OfferInsuranceAction>&);
};

struct InsuranceAction : ChipsAction {
    double insuranceAmount = unset; // the stake; with evenMoney the payout
    bool evenMoney = false, onStrategy = false;
    std::string ogRewardSignedData; // signed data to share the win
    std::string params() const override { return ChipsAction::params() + " $" + numberText(insuranceAmount); }
    bool isInTurn() const override { return false; }
    static void describe(Describe<InsuranceAction>&);
};

struct ResolveInsuranceAction : HandAction {
    double amount = unset; // 0 or less: the stake is lost
    std::string params() const override { return HandAction::params() + " $" + numberText(amount); }
    bool isInTurn() const override { return false; }
    static void describe(Describe<ResolveInsuranceAction>&);
};

// Turns

struct ReadyToPlayAction : HandAction { // the player may choose an action before their turn
    std::string strategyRecommends;
    bool isInTurn() const override { return false; }
    static void describe(Describe<ReadyToPlayAction>&);
};

struct ItsYourTurnAction : HandAction {
    std::string strategyRecommends;
    Date deadline;
    Date getDeadline() const override { return deadline; }
    static void describe(Describe<ItsYourTurnAction>&);
};

struct StandAction : HandAction {
    bool forced = false, onStrategy = false;
    std::string action() const override { return forced ? "Forced StandAction" : "StandAction"; }
    static void describe(Describe<StandAction>&);
};

struct DoubleDownAction : ChipsAction {
    double newBet = 0;
    bool onStrategy = false;
    std::string params() const override { return ChipsAction::params() + " $" + numberText(newBet); }
    static void describe(Describe<DoubleDownAction>&);
};

struct SplitAction : ChipsAction {
    int32_t newHandNumber = 0;
    std::string card, newCard, strategyRecommends;
    std::vector<int32_t> handValues, newHandValues;
    bool onStrategy = false;
    std::string params() const override { return ChipsAction::params() + " " + card; }
    static void describe(Describe<SplitAction>&);
};

struct SurrenderAction : ChipsAction {
    double amount = 0;
    bool onStrategy = false;
    std::string params() const override { return ChipsAction::params() + " $" + numberText(amount); }
    static void describe(Describe<SurrenderAction>&);
};

struct BustAction : HandAction {
    static void describe(Describe<BustAction>&);
};

struct EndOfHandAction : ChipsAction {
    static void describe(Describe<EndOfHandAction>&);
};

// Outcomes

struct WinAction : ChipsAction {
    double winAmount = unset;
    std::string ogRewardSignedData;
    std::string params() const override { return ChipsAction::params() + " $" + numberText(winAmount); }
    static void describe(Describe<WinAction>&);
};

struct BlackjackAction : WinAction {
    static void describe(Describe<BlackjackAction>&);
};

struct PushAction : ChipsAction {
    static void describe(Describe<PushAction>&);
};

struct LoseAction : HandAction {
    static void describe(Describe<LoseAction>&);
};

struct EndOfRoundAction : TableAction {
    int32_t shoeCardsRemaining = 0, tournamentRoundsRemaining = 0;
    std::vector<Ref<const SeatSummary>> seatSummaries;
    static void describe(Describe<EndOfRoundAction>&);
};

}
