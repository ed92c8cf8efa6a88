#pragma once
#include "../Purses.h"
#include "../Said.h"
#include "Judge.h"
#include <deque>

namespace house {

class Guest;
class Shelf;

// A tournament at a slot machine: the guest and four neighbours start with the same chips, and the one who has most at the end
// wins. Tournaments follow each other all day; a guest who stays plays the next one. Times in epoch milliseconds.
class Contest {
public:
    // How the guest has paid, which also decides the list of payouts.
    struct Entry {
        enum Kind { Classic, Premium, Token } kind = Classic;
        int id = 0; // of premium entries
        double tokens = 0; // entry tokens that he held when he paid
        std::string currency;
        double price = 0;
    };
    static constexpr double price = 1000, startingChips = 10'000;
    static double nextStart(const Shelf&, double now); // for a guest who pays now
    static int machineAt(const Shelf&, double time); // the machine of the tournaments at that time; it changes every hour

    Contest(const Shelf&, const SlotBook&, Guest&, Entry, double now); // takes the price

    void playOn(double now); // does everything that is due
    const SlotBook& book() const { return _book; }
    bool isUnfinished() const { return _isPaid && _stage != Stage::Closed; }
    Purses atStake() const; // the price, until the prizes are paid
    bool isRunning() const { return _stage == Stage::Running; }
    double end() const { return _end; }

    // The guest
    bool isHere() const { return !_isAway; }
    void leave(); // he gets his price back if he hasn't played, otherwise he can come back until the end
    void comeBack() { _isAway = false; }
    void tellTimes(); // repeats the end time for a guest who has come back
    void payAgain(); // pays for the next tournament before it starts, once
    double chips() const { return _seats[0].chips; }
    void spun(double payout, double bet);
    void give(double chips);
    void say(std::string_view message);
    bool hasRival(const Value& userId) const;

    Value bank(int sinceRevision, double sinceTime) const; // the client's "game"
    int revision() const { return _revision; }
    const Said& said() const { return _said; }

private:
    enum class Stage { Soon, Running, Closed };
    struct Seat {
        int number = 0;
        Value person = {}; // none: this is the guest's seat
        double chips = startingChips;
        int place = 0;
        double daring = 0, next = 0; // how high he bets, and when he spins next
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
    double betOf(const Seat&) const; // for each line; 0: he has too few chips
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
