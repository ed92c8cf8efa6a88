#pragma once
#include "../Purses.h"
#include "../Said.h"
#include "../TournamentEntry.h"
#include "Judge.h"
#include <deque>

namespace house {

class Guest;
class Shelf;
struct Spin;

// A tournament at a slot machine: five players start with the same chips, and the one who has most at the end wins. Guests who
// enter the same one meet there, and neighbours take the other seats. Tournaments follow each other all day; guests who stay play
// the next one. It goes on with any guest's request, so nobody waits for one who is silent. Times in epoch milliseconds.
class Contest {
public:
    static constexpr double startingChips = 10'000;
    static double nextTime(const Shelf&, double now); // the next regular start
    static double nextStart(const Shelf&, double now); // for a guest who pays now: in the last seconds before one, a little later
    static int machineAt(const Shelf&, double time); // the machine of the tournaments at that time; it changes every hour

    Contest(const Shelf&, const SlotBook&, double now);

    void playOn(double now); // does everything that is due
    const SlotBook& book() const { return _book; }
    bool isRunning() const { return _stage == Stage::Running; }
    bool isJustOver() const; // spins may still be on their way
    double start() const { return _start; }
    double end() const { return _end; }

    // Guests
    bool isAnnounced() const { return _stage == Stage::Soon && hasSeat(); } // it hasn't begun, and has a seat
    bool isOpen() const; // those who follow a friend can also enter later, as long as most of it is still to come
    void enter(Guest&, TournamentEntry); // takes the price, and the seat of a neighbour
    bool isHere(const Guest&) const;
    bool isUnfinished(const Guest&) const; // the guest has paid, and it isn't over
    Purses atStake(const Guest&) const; // the price, and later the prize until the guest has read the results
    void payPrize(Guest&); // with the results; if nobody reads them, the prize goes to the inbox
    void leave(Guest&); // who hasn't played gets the price back, others can come back until the end
    void comeBack(const Guest&);
    void tellTimes(const Guest&); // for one who sits down when it has begun
    void payAgain(Guest&); // pays for the next tournament before it starts, once
    double chips(const Guest&) const;
    void spun(const Guest&, const Spin&);
    void give(const Guest&, double chips);
    void say(const Guest&, std::string_view message);
    bool hasPlayer(const Value& userId) const;

    Value bank(const Guest&, int sinceRevision, double sinceTime) const; // the client's "game"
    int revision() const { return _revision; }

private:
    enum class Stage { Soon, Running, Closed };
    struct Seat {
        int number = 0;
        double chips = startingChips;
        int place = 0;
        Value person = {}; // a neighbour
        double daring = 0, next = 0; // how high they bet, and when they spin next
        Guest* guest = nullptr; // instead of a neighbour
        TournamentEntry entry = {};
        bool isPaid = false, isAway = false;
        int spins = 0;
        Value prize = {}; // for the inbox, until it is paid
    };
    struct Told {
        Value action;
        const Guest* to; // null: everybody
    };
    Seat* find(const Guest&);
    const Seat* find(const Guest& guest) const { return const_cast<Contest*>(this)->find(guest); }
    bool hasGuests() const;
    bool hasSeat() const;
    bool isLate(double time) const { return _end - time < (_end - _start) / 3; }
    bool beginsNow() const; // too soon for the countdown that clients wait for
    void take(Seat&, Seat player); // replaces the player of a seat
    void callNeighbour(Seat&);
    void sendAway(Seat&);

    void pay(Seat&, TournamentEntry);
    void giveBack(Seat&);
    void announce(double now, double start);
    void begin();
    void finish();
    void rank(bool isOver = false);
    Value payOut();
    void reward(Seat&, const Value& result);
    void sendPrize(Seat&);
    void spin(Seat&);
    double betOf(const Seat&) const; // for each line; 0: too few chips
    Value identityOf(const Seat&) const;
    Value playerOf(const Seat&) const;
    void tell(const char* type, double time, Value action, const Guest* to = nullptr);
    void tellScore(const Seat&, double time, Value spin = Value::map({{"wins", Value::list()}}));

    const Shelf& _shelf;
    const SlotBook& _book;
    std::vector<Seat> _seats;
    Stage _stage = Stage::Soon;
    double _now, _start = 0, _end = 0;
    int _revision = 0;
    std::deque<Told> _told;
    std::map<const Guest*, Value> _farewells; // the last answer for guests who haven't paid again, until they leave
    Said _said;
    Random _dice;
};

}
