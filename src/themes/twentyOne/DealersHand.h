#pragma once
#include "base/Geometry.h"
#include "twentyOne/BJSlotsReel.h"

class Timeline;

namespace view {

class BJSlotsView;

// The dealer's cards beside the reels. Two come while these turn, one of them face down; his turn begins when they stand.
class DealersHand : public Scoped {
public:
    explicit DealersHand(BJSlotsView&);

    void setDealerCards(std::vector<std::string> cards, std::vector<int32_t> handValues); // deals the first two
    void continueDealerCards(); // turns the second one, and draws the others; once a hand
    void finishAtOnce(); // the player is in a hurry
    void discardDealerCards();
    void showOutcome(int handValue); // in words, from 21 on
    void clearOutcome();

    bool isDone() const { return _turn == Done; } // the signal "BJSlotsDealerDone" has told it
    bool mayHaveBlackjack() const { return hasAceUp() && _turn < Revealed; }

private:
    using Card = Ref<util::CardSymbol>;
    bool hasAceUp() const { return !_names.empty() && _names.front().starts_with('A'); }
    double cardScale() const;
    Point placeOf(size_t card, size_t count) const;
    int valueWith(size_t card) const;
    Card addCard(const std::string& name, size_t number, double scale);
    void addDealerCard(Timeline&, double at, const std::string& name, int reportedValue);
    void makeRoomFor(size_t card);
    void cardDealComplete(size_t number, int reportedValue);
    void revealed();
    void testDone(size_t number);
    void dealerDone();
    void play(Ref<Timeline>);

    BJSlotsView& _view;
    std::vector<std::string> _names;
    std::vector<int32_t> _values;
    std::vector<Card> _cards; // on the table
    enum { Dealt, Turning, Revealed, Done } _turn = Done;
    Ref<Animation> _outcome;

    Inject<BaseSignal> _dealerDone{"BJSlotsDealerDone"};
};

}
