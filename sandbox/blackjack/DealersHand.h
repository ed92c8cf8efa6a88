#pragma once
#include "Journal.h"
#include "Rules.h"

namespace house::blackjack {

// The dealer's own cards, and what the clients are told of them. At most tables the first one is hidden until all have played.
class DealersHand {
public:
    explicit DealersHand(Journal& journal)
        : _journal(journal)
    {
    }

    void clear(bool hidesFirst);
    void take(Card);
    void reveal();
    void tellBlackjack();
    void check(); // whether the hidden card makes a blackjack

    const Hand& hand() const { return _hand; } // including the hidden card
    int open() const { return _cards.back().value(); } // the value of the card that everybody sees during the turns
    bool asksForInsurance() const { return _cards.back().rank == 1; }
    bool mayBeBlackjack() const { return open() == 10 || asksForInsurance(); }
    bool waitsForCard() const { return _cards.size() == 1; } // the second one, where it isn't dealt before the turns
    Value shown() const; // for the client's record
    Value totals() const; // of the cards that everybody sees; empty if there are none

private:
    Journal& _journal;
    Cards _cards;
    Hand _hand;
    bool _isFirstHidden = false;
};

}
