#pragma once
#include "../Purses.h"
#include "../Talk.h"
#include "Dealer.h"
#include <optional>

namespace house {
class Shelf;
}

namespace house::holdem {

// A hold'em table: its players, their chips and the chat. Times are epoch milliseconds.
class Table {
public:
    using IsBusy = std::function<bool(const Value& userId)>; // a neighbour sits at another table
    // isNew: the neighbours arrive one by one.
    Table(int id, const Value& spec, const Shelf&, size_t numNeighbours, bool isNew, double now, uint64_t seed, IsBusy);
    virtual ~Table() = default;

    const int id;
    const Value spec;

    // Called when guests are dealt in, with the first of them; returns the wished hand. isAlone: all others are neighbours.
    std::function<HandWish(Guest&, bool isAlone)> nextHand;

    // Call this first in each request: does what is due, and notes that the guest is present.
    void visit(Guest&, double now);
    virtual void wake(); // starts the next hand if the table is idle

    bool sit(Guest&, int seat); // on this seat or the next free one; false: all are taken
    virtual const char* fund(Guest&, double amount); // brings chips to the table; returns the reason for a refusal, or null
    virtual void leave(Guest&); // pays out the chips
    virtual Purses atStake(const Guest&) const; // the stack and what the guest may still win in this hand
    void setAway(Guest&, bool isAway); // the turns of a guest who is away are kept short
    Dealer& dealer() { return _dealer; }

    void tell(const char* type, const Guest&, Value fields = Value::map()); // adds an action with the guest's seat number
    void showDrinks(const Guest&); // tells clients about new drinks
    std::function<void(Guest&, const Value& drink)> drinkWon;
    void sendEmoji(Guest&, int toSeat, const Value& texture);
    bool say(Guest&, std::string_view line); // false if the guest writes too fast
    void answer(std::string_view line); // a neighbour says this

    virtual bool isOpen() const { return true; } // guests can sit down
    bool hasGuests() const;
    bool hasPlayer(const Value& userId) const; // sits here
    const Chair* chairOf(const Guest&) const;
    int numPlayers() const;
    int numFree() const { return int(_chairs.size()) - numPlayers(); }

    virtual Value picture(int revision, double lastSaid, double now) const; // as the client's table, without the chat
    const Said& said() const { return _talk.said(); }
    Value secretsOf(const Guest&); // the guest's cards; undefined when there are none
    Value summary() const; // for the lobby

protected:
    virtual void rest(); // prepares the next hand
    virtual void settle(Chair&); // before each hand: brings new chips to the player, or ends the visit
    virtual Blinds blinds() const;
    virtual double usualStack() const { return 50 * blinds().big; }
    virtual bool isCup() const { return false; }
    virtual Value playerOf(const Chair&) const;
    virtual double firstStack(); // a neighbour's chips on arrival
    void deal();
    void invite(); // seats a neighbour on a free chair
    void standUp(Chair&);
    int tell(const char* type, Value fields) { return _dealer.tell(type, std::move(fields)); }

    std::vector<Chair> _chairs;
    Clock _clock;
    Random _dice;

private:
    Chair* freeChair(int seat);
    void payIn(Chair&, double amount);
    void deliver(Chair&); // the chips that a guest has bought during a hand
    bool isWatched(double time);
    bool hasSpectator() const; // a guest without a seat, who may want to join a friend
    std::vector<Talk::Speaker> speakers() const; // all neighbours
    void remark(const Chair&, const char* occasion, const char* emoji = nullptr, int toSeat = 0);
    Chair* neighbour(const Chair* besides = nullptr);
    void comment(const std::vector<double>& before); // neighbours comment on the result of the hand
    void sipDrinks(const std::vector<double>& before); // for guests who had chips before this hand

    const Shelf& _shelf;
    std::vector<Value> _people; // neighbours who may come, the next one first
    const IsBusy _isBusy;
    Talk _talk;
    Record _record;
    Dealer _dealer;
    std::vector<std::pair<Guest*, double>> _visitors; // everybody who has asked for this table, and when they last did
    double _lastRemark = 0;
    // By seat: the chips with which this hand began, and those that were bought since; 0: not dealt in.
    std::vector<double> _paidIn;

    struct Meter {
        int round = 0;
        size_t numCards = 0;
        int numOpponents = 0;
        double chance = 0;
    };
    std::map<int, Meter> _meters; // by seat: a guest's chance to win, calculated once for each change of cards or players
};

}
