#pragma once
#include "../TournamentEntry.h"
#include "Table.h"

namespace house::blackjack {

// A blackjack tournament: a guest and four neighbours with the same chips play ten rounds. The next tournament follows
// automatically.
class Regatta : public Table {
public:
    static constexpr double startingChips = 2000;

    Regatta(const Shelf&, const Value& spec, Guest&, const Settings&, TournamentEntry);

    void visit(Guest&, double now) override;
    void ready(Guest&) override;
    void leave(Guest&) override; // returns the price unless the guest has bet
    Purses atStake(const Guest&) const override; // the price, until the prizes are paid
    bool isRunning() const { return _stage == Stage::Racing; }
    bool isPaid() const { return _hasPaid; } // until the prizes are
    void give(double chips) { own().stack += chips; } // to the guest
    std::function<bool()> isLastRound; // for tests: true ends the tournament after this round

private:
    enum class Stage { Soon, Racing, Over };

    double neighbourBets(Seat&) override;
    void endOfRound() override;
    void roundTold() override;
    int roundsLeft() const override { return _rounds; }
    Value playerRecord(const Seat&) const override; // with the player's entry

    void announce(double seconds);
    void begin();
    void rank();
    void playOnWithoutGuest();
    double between(double least, double most) { return least + _dice.uniform() * (most - least); }
    Value payOut(); // pays the prizes; returns everybody's results

    Seat& own() { return *find(_guest); }

    const Shelf& _shelf;
    Guest& _guest;
    TournamentEntry _entry;
    Stage _stage = Stage::Soon;
    double _start = 0;
    int _rounds = 0; // rounds left; -1 after a tournament
    bool _hasPaid = true, _hasBet = false; // the entry is paid; the guest has bet in this tournament
};

}
