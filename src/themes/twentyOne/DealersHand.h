#pragma once
#include "base/Geometry.h"
#include "twentyOne/BJSlotsReel.h"

class Timeline;

namespace view {

class BJSlotsView;

// The dealer's cards beside the reels. Two are dealt while the reels turn, the second face down; the others when the reels have
// stopped.
class DealersHand : public Scoped {
public:
    explicit DealersHand(BJSlotsView&);

    void setDealerCards(std::vector<std::string> cards, std::vector<int32_t> handValues); // deals the first two
    void continueDealerCards(); // turns the second card over and deals the others; only once for each hand
    void finishAtOnce(); // skips the animations
    void discardDealerCards();
    void showOutcome(int handValue); // announces 21, a blackjack or a bust
    void clearOutcome();

    bool isDone() const { return _turn == Done; } // "BJSlotsDealerDone" was sent, or there was no hand yet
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
    void revealDealerCard(Timeline&, double half); // half: seconds until the card is seen from its edge
    void revealed();
    void testDone(size_t number);
    void dealerDone();
    void play(Ref<Timeline>);

    BJSlotsView& _view;
    std::vector<std::string> _names;
    std::vector<int32_t> _values;
    std::vector<Card> _cards; // on the table, or flying there
    enum { Dealt, Turning, Revealed, Done } _turn = Done;
    Ref<Animation> _outcome;

    Inject<BaseSignal> _dealerDone{"BJSlotsDealerDone"};
};

}
