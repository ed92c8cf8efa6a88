#pragma once
#include "poker/table/PokerTablePart.h"

namespace mediator {

// Plays the actions of players who sit down, stand up, bet and fold.
class PokerBetting : public PokerTablePart {
public:
    explicit PokerBetting(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    void clearBets();

private:
    using Bet = dataModel::action::poker::Bet;
    void setUp() override;

    void processSitAction(const dataModel::action::poker::PokerSit&);
    void processStandUpAction(const dataModel::action::poker::StandUp&);
    void processFundAction(const dataModel::action::poker::Fund&);
    void processRemoveFromHand(const dataModel::action::poker::RemoveFromHand&);

    void processBetAction(const Bet&, double added);
    void processBetAction(const Bet& action) { processBetAction(action, action.added); }
    void bet(const Bet&);
    void call(const dataModel::action::poker::Call&);
    void processCheckAction(const dataModel::action::poker::Check&);
    void raise(const dataModel::action::poker::Raise&);
    void allIn(const dataModel::action::poker::AllIn&);
    void postBlind(const Bet&, const char* name, double blind, uint32_t seatAction);
    void processSmallBlindAction(const dataModel::action::poker::SmallBlind&);
    void processBigBlindAction(const dataModel::action::poker::BigBlind&);
    void processPostBlindsAction(const dataModel::action::poker::PostBlinds&);
    void processBlindsNowAction(const dataModel::action::poker::BlindsNow&);
    void processDealerButtonAt(const dataModel::action::poker::DealerButtonAt&);
    void processCollectBets(const dataModel::action::poker::CollectBets&);
    void processRefundBet(const dataModel::action::poker::RefundBet&);
    void processFoldAction(const dataModel::action::poker::Fold&);
    void processPlayerTurnAction(const dataModel::action::poker::PlayerTurnAction&);
    void takeOwnTurn(const Player&);
    void show(const Bet&, uint32_t seatAction, double chips = 0) const;

    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
};

}
