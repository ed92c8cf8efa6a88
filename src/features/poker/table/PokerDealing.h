#pragma once
#include "poker/table/PokerTablePart.h"

namespace dataModel::spec {
struct LevelSpec;
}
namespace model {
class IGameSpecs;
}

namespace mediator {

int stringToEnum(std::string_view revealType); // any other text: both cards
const char* enumToString(int showCardsType); // any other code: "REVEAL_NONE"

// Plays the actions that deal and show cards, pay the pots and end the hand.
class PokerDealing : public PokerTablePart {
public:
    static constexpr double REVEAL_PROCESSING_TIMEOUT_SEC = 10;
    explicit PokerDealing(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    void updatePlayerXP(); // updates the level and XP in the context of the table's layout
    static std::vector<int32_t> dealOrder(std::vector<int32_t> seats, int32_t dealer); // the seat after the dealer comes first

private:
    void setUp() override;
    void processRoundStarts(const dataModel::action::poker::RoundStarts&);
    void shuffle(const dataModel::action::poker::Shuffle&);
    void dealToPlayers(const dataModel::action::poker::DealToPlayers&);
    void processDealToPlayer(int32_t seat, const dataModel::action::poker::Cards&);
    void processDealToBoard(const dataModel::action::poker::DealToBoard&);
    void peek(const dataModel::action::poker::Peek&);
    void askToReveal(const dataModel::action::poker::PlayerRevealAction&);
    void processReveal(const dataModel::action::poker::Reveal&);
    void processMuck(const dataModel::action::poker::Muck&);
    void awaitReveal();
    void revealEnded();
    void processPotResultAction(const dataModel::action::poker::PotResult&);
    void processEndOfRoundAction(const dataModel::action::poker::EndOfRound&);
    void earnedXp(double);
    bool attemptTopOff(); // true if new chips are on their way
    void processStateChangeAction(const dataModel::action::poker::StateChange&);
    void dealtOut(const dataModel::action::poker::DealtOut&) { }
    void declareWinners(const dataModel::action::poker::DeclareWinnersAction&) { }
    void proceed(const dataModel::action::poker::ProceedToNextRound&);

    int _showMuckCount = 0; // in this hand
    Callback<> _revealed;
    Call _revealTimeout;
    Ref<const dataModel::spec::LevelSpec> _levelSpec;
    Inject<model::IGameSpecs> _specs;
    Inject<service::PokerService> _service;
    Inject<BaseSignal> _bam{"BAMSignal"};
    Inject<BaseSignal> _blindTimer{"BlindTimerStartSignal"};
};

}
