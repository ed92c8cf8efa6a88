#pragma once
#include "../Talk.h"
#include "Drinks.h"
#include "Hands.h"
#include <deque>
#include <vector>

namespace house {

class Shelf;

// The neighbours at a guest's machine. They come, play and go by the house's clock, each at a pace of his own, and on dice that
// are not the guest's.
class Company {
public:
    static constexpr int guestSeat = 0, seats = 5;

    // Who is there already when a guest sits down; with a friend that he has followed. They speak his language, if they can.
    // Times in epoch milliseconds.
    Company(const Shelf&, const SlotBook&, double now, std::string_view locale, std::string_view friendId = {});

    void playOn(double now, int& revision); // which counts what has happened
    Value players() const; // in a list, as the client takes them
    Value actionsSince(int revision) const; // without spins that are old news

    void tell(Value action, const Value& playerId, int seat, double now, int& revision); // to all at the machine

    // The guest pays for a drink of that neighbour's, who is pleased; false when he has gone. And somebody may pay for one of the
    // guest's: who, or none.
    bool treat(std::string_view userId, const Value& drink, const Value& guest, double now, int& revision);
    Value takeTreat(double now);

    bool hear(const Value& guest, std::string_view message, double now) // false: too fast
    {
        return _talk.hear({guest, guestSeat}, message, speakers(), now);
    }
    void admire(double now) { _talk.admire(speakers(), now); } // what the guest has won
    const Talk& talk() const { return _talk; }
    Value identityOf(size_t) const; // of whoever is there, counted from any; none when the guest is alone

private:
    struct Neighbour {
        int seat;
        Value player = {}; // none: the seat is free
        Stake stake = {};
        double chips = 0;
        int freeSpins = 0;
        Marks marks = {}; // of them
        Drinks drinks = {};
        double next = 0, leaves = 0; // when he plays, or comes; and when he has had enough
    };
    void seat(Neighbour&, double now);
    Value record(const Neighbour&) const;
    std::vector<Value> spin(Neighbour&); // what the others see of it
    Talk::Speaker speaker(const Neighbour&) const;
    std::vector<Talk::Speaker> speakers() const;
    bool happens(double odds) { return _dice.uniform() < odds; }
    double minutes(double least, double most);

    const Shelf& _shelf;
    const SlotBook& _book;
    std::vector<Value> _people; // whom one may meet here, those who like this machine first
    std::vector<Neighbour> _neighbours;
    std::deque<Value> _actions; // the last ones
    Talk _talk;
    Shoe _shoe; // where cards are dealt
    Random _dice;
    double _time, _treatTime = 0;
    Value _friend; // who will pay for the guest's next drink
};

}
