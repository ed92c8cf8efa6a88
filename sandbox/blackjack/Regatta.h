#pragma once
#include "Table.h"

namespace house::blackjack {

// A blackjack tournament: five players with the same chips play ten rounds. The next tournament follows automatically.
class Regatta : public Table {
public:
    static constexpr double price = 1000, startingChips = 2000;

    // How the guest has paid, which also decides the list of payouts.
    struct Entry {
        enum Kind { Classic, Premium, Token } kind = Classic;
        int id = 0; // of premium entries
        double tokens = 0; // entry tokens that he held when he paid
        std::string_view currency = "CHIPS";
        double price = Regatta::price;
    };
    Regatta(const Shelf&, const Value& spec, Guest&, int id, double now, Entry);

    void run(double now) override;
    void ready() override;
    void leave() override; // returns the price if he hasn't bet yet
    Purses atStake() const override; // the price, until the prizes are paid
    bool isClosed() const override { return _stage == Stage::Closed; }
    std::function<bool()> isLastRound; // for tests: true ends the tournament after this round

private:
    enum class Stage { Soon, Racing, Over, Closed };

    double neighbourBets(Place&) override;
    void endOfRound() override;
    void roundTold() override;
    int roundsLeft() const override { return _rounds; }

    void announce(double seconds);
    void begin();
    void rank();
    void playOnWithoutGuest();
    Value payOut(); // pays the prizes; returns everybody's results

    const Shelf& _shelf;
    Guest& _guest;
    Entry _entry;
    Stage _stage = Stage::Soon;
    double _start = 0;
    int _rounds = 0; // rounds left; -1 after a tournament
    bool _hasPaid = true, _hasBet = false; // the entry is paid; the guest has bet in this tournament
};

}
