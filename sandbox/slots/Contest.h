#pragma once
#include "../Purses.h"
#include "../Said.h"
#include "Judge.h"
#include <deque>

namespace house {

class Guest;
class Shelf;

// A tournament at a slot machine: the guest and four rivals, the same chips for each, and whoever has most of them at the end has
// won. One begins after the other all day long; whoever stays at the machine plays again. Times in epoch milliseconds.
class Contest {
public:
    // What the guest has paid: his place in the lists of payouts.
    struct Entry {
        enum Kind { Classic, Premium, Token } kind = Classic;
        int id = 0; // of premium entries
        double tokens = 0; // that he held
        std::string currency;
        double price = 0;
    };
    static constexpr double price = 1000, startingChips = 10'000;
    static double nextStart(const Shelf&, double now); // for whoever pays now
    static int machineAt(const Shelf&, double time); // they change by the hour

    Contest(const Shelf&, const SlotBook&, Guest&, Entry, double now); // takes the money

    void playOn(double now); // what the clock and the rivals have done since the last time
    const SlotBook& book() const { return _book; }
    bool isUnfinished() const { return _isPaid && _stage != Stage::Closed; }
    Purses atStake() const; // the entry, until the prizes are paid
    bool isRunning() const { return _stage == Stage::Running; }
    double end() const { return _end; }

    // The guest
    bool isHere() const { return !_isAway; }
    void leave(); // who has not played gets back what he paid, others may come back until the end
    void comeBack() { _isAway = false; }
    void tellTimes(); // the clock, to a guest who has come back
    void payAgain(); // for the next one, before it begins; once
    double chips() const { return _seats[0].chips; }
    void spun(double payout, double bet);
    void give(double chips);
    void say(std::string_view message);

    Value bank(int sinceRevision, double sinceTime) const; // as the client takes it
    int revision() const { return _revision; }
    const Said& said() const { return _said; }

private:
    enum class Stage { Soon, Running, Closed };
    struct Seat {
        int number = 0;
        Value person = {}; // none: the guest
        double chips = startingChips;
        int place = 0;
        double daring = 0, next = 0; // how high he plays, and when
    };
    void pay(Entry);
    void giveBack();
    void announce(double soonest);
    void begin(double now);
    void finish();
    void rank();
    Value payOut();
    void reward(double chips, double xp, double tokens);
    void spin(Seat&);
    double betOf(const Seat&) const; // on a line; 0: he can't pay any more
    Value identityOf(const Seat&) const;
    void tell(const char* type, double time, Value action);

    const Shelf& _shelf;
    const SlotBook& _book;
    Guest& _guest;
    Entry _entry;
    std::vector<Seat> _seats; // the guest's first
    Stage _stage = Stage::Soon;
    double _now, _start = 0, _end = 0;
    bool _isPaid = false, _isAway = false;
    int _spins = 0; // of the guest
    int _revision = 0;
    std::deque<Value> _actions;
    Said _said;
    Random _dice;
};

}
