#pragma once
#include "../Purses.h"
#include "../Talk.h"
#include "Dealer.h"
#include "Neighbours.h"

namespace house::blackjack {

// A table with guests, neighbours and a dealer: who sits where, what the clients are told, and the chat. Times are epoch
// milliseconds.
class Table : protected Dealer::Host {
public:
    struct Settings {
        int id;
        double now;
        uint64_t seed = 1;
        std::string_view friendId = {}; // a neighbour whom the guest wants to join
        std::vector<int> neighbours = {2, 4}; // their seats: one before the first guest and one after
    };
    Table(const Shelf&, const Value& spec, const Settings&);
    virtual ~Table() = default;
    Table(const Table&) = delete;

    const int id;
    const TableRules rules;
    const int themeId;

    // Coming and going.
    bool sit(Guest&); // false: no seat is free
    bool changeSeat(Guest&, int number); // false: not possible now, or the seat is taken
    virtual void leave(Guest&); // the hands stand, and are paid at once
    void sendHome(Guest&); // the same, but the guest keeps the seat
    bool has(const Guest&) const; // false after minutes of silence while others played on
    bool hasPlayer(const Value& userId) const; // a guest or a neighbour
    bool isOnScreen(const Guest&) const; // the guest's client shows the table

    // Call this first in each request of a guest who sits here: it does what is due.
    virtual void visit(Guest&, double now);
    // The client has shown the end of the round. The next one begins when nobody is waited for; during a round the open question
    // is repeated.
    virtual void ready(Guest&);

    // What guests do. An action that isn't allowed now only repeats the question that is open for that guest.
    void bet(Guest& guest, double amount) { _dealer.bet(*find(guest), amount); }
    void insure(Guest& guest, bool accepts) { _dealer.insure(*find(guest), accepts); }
    void play(Guest& guest, Play play, int hand) { _dealer.play(*find(guest), play, hand); }
    void tip(Guest&);
    bool hear(Guest&, std::string_view message); // false if the guest writes too fast
    void countChips(); // tells the clients if a guest's chips have changed outside of the table
    void showDrinks(Guest&); // tells the clients about new drinks

    virtual Purses atStake(const Guest&) const; // bets that aren't settled
    double chipsOf(const Guest& guest) const { return find(guest)->chips(); } // or tournament chips
    double chipsOf(const Value& userId) const; // of a player who sits here
    int round() const { return _journal.round(); }
    bool isBetween() const { return _dealer.isWaiting(); } // no round is under way

    // The table as this guest's client reads it, with all that is newer than these.
    Value record(const Guest&, int sinceRevision, double sinceTime) const;
    bool hasNews(const Guest&, int sinceRevision, double sinceTime) const;

    std::function<CardWish(int round)> wish; // wished cards for the next round
    std::function<void(Guest&)> played; // called after each round in which the guest has bet
    std::function<void(Guest&, const Value& drink)> drinkWon;

protected:
    static constexpr double second = 1000; // milliseconds
    static constexpr double longestAbsence = 30 * second; // if all clients are silent for longer, deadlines are postponed

    Seat* find(const Guest&);
    const Seat* find(const Guest& guest) const { return const_cast<Table*>(this)->find(guest); }
    void standUp(Seat&);
    void newRound();
    void finish() { _dealer.finish(); }

    // Overridden by tournaments.
    double neighbourBets(Seat& seat) override { return _neighbours.usualBet(seat, rules); }
    int roundsLeft() const override { return 0; }
    virtual void endOfRound() { } // before the clients are told that the round is over
    virtual void roundTold() { } // afterwards
    virtual Value playerRecord(const Seat&) const;

    std::vector<Seat> _seats; // by number, from 1
    Journal _journal;
    std::string _state = "BET"; // told to the clients between two rounds
    bool _isFirst = true; // no round has been played
    Random _dice;

private:
    CardWish wishedCards() override { return wish ? wish(round()) : CardWish(); }
    void handOver(Seat&, double won, bool isBlackjack) override;
    void roundOver() override;

    bool hasCompany(const Seat&) const; // another guest's client isn't silent
    bool takeOut(Seat&); // of the round; false if that has ended the round
    double learn(Seat&); // the experience that the player gets for this round
    Seat* freeSeat(); // the middle one, or near a guest; null if all are taken
    void tellSeat(Seat&, const Guest* besides = nullptr);
    void changeNeighbours();
    void beginOnceReady();
    std::vector<Talk::Speaker> speakers() const; // all neighbours
    void sipDrinks(Seat&);
    Value handRecord(const Seat&, size_t hand, bool isOwn) const;

    const Shelf& _shelf;
    Dealer _dealer;
    Neighbours _neighbours;
    std::vector<int> _company; // seats of the neighbours who come with the first guest
    int _numNeighbours = 0; // that are wanted
    const double _begun;
    double _waitsUntil = 0; // for guests who aren't ready for the next round
    Talk _talk;
};

}
