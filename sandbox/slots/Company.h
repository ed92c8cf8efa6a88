#pragma once
#include "../Talk.h"
#include "Drinks.h"
#include "Hands.h"
#include <deque>
#include <vector>

namespace house {

class Shelf;
struct Spin;

// The neighbours at a guest's slot machine. They come, play and go by the server's clock. They have their own random generator,
// so that they don't change the guest's spins.
class Company {
public:
    static constexpr int guestSeat = 0, seats = 5;

    // Fills the machine with neighbours, among them the friend whom the guest has followed. They speak German if the guest does,
    // otherwise English. Times in epoch milliseconds.
    Company(const Shelf&, const SlotBook&, double now, std::string_view locale, std::string_view friendId = {});

    // The other guests who play here, each with a "player" record: they get the seats of neighbours, and leave when they are no
    // longer named. They act and speak only through follow() and overhear().
    void meet(const std::vector<Value>& guests, double now, int& revision);
    void follow(const Value& guestId, Value action, double now, int& revision);
    void overhear(const Value& guestId, std::string_view message, double now);
    void notice(const Value& guestId, const Drinks&, double now, int& revision); // what the guest drinks now
    static Value shown(const Spin&, double chips); // a spin, as the others at the machine see it

    void playOn(double now, int& revision); // does what is due; `revision` counts the actions
    Value players() const; // a list, as the client reads them
    Value actionsSince(int revision) const; // leaves out spins older than 10 seconds

    void tell(Value action, const Value& playerId, int seat, double now, int& revision); // adds an action

    // The guest buys a drink for a neighbour; false if that neighbour has gone. The neighbour may return the favour later:
    // takeTreat() then returns that neighbour's identity, once.
    bool treat(std::string_view userId, const Value& drink, const Value& guest, double now, int& revision);
    Value takeTreat(double now);

    bool hear(const Value& guest, std::string_view message, double now) // false if the guest writes too fast
    {
        return _talk.hear({guest, guestSeat}, message, speakers(), now);
    }
    void admire(double now) { _talk.admire(speakers(), now); } // comments on a big win of the guest
    const Talk& talk() const { return _talk; }
    void recall(Said before) { _talk.recall(std::move(before)); }
    Value identityOf(size_t) const; // of any neighbour who is there; undefined if there are none

private:
    struct Neighbour {
        int seat;
        Value player = {}; // none: the seat is free
        Stake stake = {};
        double chips = 0;
        int freeSpins = 0;
        Marks marks = {}; // of the free spins
        Drinks drinks = {};
        double next = 0, leaves = 0; // when they spin or arrive, and when they leave
        bool isGuest() const { return player["player"]["isGuest"].truth(); }
    };
    void seat(Neighbour&, double now);
    void free(Neighbour&, double now, int& revision);
    Neighbour* find(const Value& userId);
    Value record(const Neighbour&) const;
    std::vector<Value> spin(Neighbour&); // returns actions for the client
    Talk::Speaker speaker(const Neighbour&) const;
    std::vector<Talk::Speaker> speakers() const; // without guests: they speak for themselves
    bool happens(double odds) { return _dice.uniform() < odds; }
    double minutes(double least, double most);

    const Shelf& _shelf;
    const SlotBook& _book;
    std::vector<Value> _people; // neighbours who may come, those who like this machine first
    std::vector<Neighbour> _neighbours;
    std::deque<Value> _actions; // the last 60
    Talk _talk;
    Shoe _shoe; // at machines that deal cards
    Random _dice;
    double _time, _treatTime = 0;
    Value _friend; // who will buy the guest a drink at _treatTime
};

}
