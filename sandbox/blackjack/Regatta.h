#pragma once
#include "Table.h"

namespace house::blackjack {

// A tournament around a table: five players, ten rounds, the same chips for each. The next one follows by itself.
class Regatta : public Table {
public:
    static constexpr double price = 1000, startingChips = 2000;

    // What the guest has paid: his place in the lists of payouts.
    struct Entry {
        enum Kind { Classic, Premium, Token } kind = Classic;
        int id = 0; // of premium entries
        double tokens = 0; // that he held
        std::string_view currency = "CHIPS";
        double price = Regatta::price;
    };
    Regatta(const Shelf&, const Value& spec, Guest&, int id, double now, Entry);

    void run(double now) override;
    void ready() override;
    void leave() override; // before his first bet he gets his price back
    Purses atStake() const override; // the price, until the prizes are paid
    bool isClosed() const override { return _stage == Stage::Closed; }
    std::function<bool()> isLastRound; // somebody wishes to see the end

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
    Value payOut(); // and what everybody has won

    const Shelf& _shelf;
    Guest& _guest;
    Entry _entry;
    Stage _stage = Stage::Soon;
    double _start = 0;
    int _rounds = 0; // that are left
    bool _hasPaid = true, _hasBet = false; // for this tournament; in it
};

}
