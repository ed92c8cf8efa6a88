#pragma once
#include "poker/table/PokerTablePart.h"

namespace mediator {

// What the player has chosen before his turn, and how good his cards are.
class PokerPreActions : public PokerTablePart {
public:
    explicit PokerPreActions(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

    uint32_t chosen() const { return _chosen; } // one of PokerEnums::ACT_
    void choose(uint32_t);
    void forgetCheck(); // somebody has bet
    bool forgetCall(); // when there is more to pay than he has agreed to; true: it was one
    bool hasActed = false; // in this round of betting
    void updatePreActButtons();
    void enablePreActButtons();

    std::string peekStatus = constants::poker::PokerEnums::NO_PEEK; // one of its PEEKED, or none
    void takePrivateData(); // as the server has told it last
    void updatePlayerHandStrength();
    void clearPlayerHandStrength();
    static std::string inTitleCase(std::string); // "three of a kind" becomes "Three of a Kind"

private:
    void setUp() override;
    void chooseCall();

    uint32_t _chosen = constants::poker::PokerEnums::ACT_NONE;
    double _callAmount = 0; // that he has agreed to
    Ref<const dataModel::poker::PokerPrivateData> _privateData;
    std::string _lastCategory;
    Inject<service::PokerService> _service;
};

}
