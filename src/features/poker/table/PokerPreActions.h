#pragma once
#include "poker/table/PokerTablePart.h"

namespace mediator {

// The action that the player has chosen before the turn, and the strength of the cards.
class PokerPreActions : public PokerTablePart {
public:
    explicit PokerPreActions(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

    uint32_t chosen() const { return _chosen; } // one of PokerEnums::ACT_
    void choose(uint32_t);
    void forget(); // when the table is drawn anew
    void forgetCheck(); // when another player has bet
    bool forgetCall(); // after a raise; true if a call was chosen. A call that takes all chips stays.
    bool hasActed = false; // in this round of betting
    void updatePreActButtons();
    void enablePreActButtons();

    std::string peekStatus = constants::poker::PokerEnums::NO_PEEK; // PokerEnums::NO_PEEK, PEEKED or REVEALED
    void takePrivateData(); // from the server's last answer
    void updatePlayerHandStrength();
    void clearPlayerHandStrength();
    static std::string inTitleCase(std::string); // "three of a kind" becomes "Three of a Kind"

private:
    void setUp() override;
    void chooseCall();

    uint32_t _chosen = constants::poker::PokerEnums::ACT_NONE;
    double _callAmount = 0; // the price when the player chose to call; the choice is dropped if it rises
    Ref<const dataModel::poker::PokerPrivateData> _privateData;
    std::string _lastCategory;
    Inject<service::PokerService> _service;
};

}
