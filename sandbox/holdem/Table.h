#pragma once
#include "../Purses.h"
#include "Dealer.h"
#include <optional>

namespace house {
class Shelf;
}

namespace house::holdem {

// A table of the Otter's Rest: who sits there, comes and goes, and what they say. Times are epoch milliseconds.
class Table {
public:
    // "isNew": its neighbours come in one by one.
    Table(int id, const Value& spec, const Shelf&, size_t numNeighbours, bool isNew, double now, uint64_t seed);
    virtual ~Table() = default;

    const int id;
    const Value spec;

    std::function<HandWish(Guest&)> nextHand; // as somebody wishes it, whenever a guest is dealt in

    // Before anything is asked: the guest is there, and the table has played on.
    void visit(Guest&, double now);
    virtual void wake(); // somebody waits for the next hand

    bool sit(Guest&, int seat); // or at the next free chair; false: all are taken
    virtual const char* fund(Guest&, double amount); // why he can't
    virtual void leave(Guest&); // with his chips
    virtual Purses atStake(const Guest&) const; // of his: before him, and in the pots
    void setAway(Guest&, bool isAway); // others needn't wait for him
    Dealer& dealer() { return _dealer; }

    void tell(const char* type, const Guest&, Value fields = Value::map()); // about his chair
    void showDrinks(const Guest&); // others have come
    std::function<void(Guest&, const Value& drink)> drinkWon;
    void sendEmoji(Guest&, int toSeat, const Value& texture);
    bool say(Guest&, std::string_view line); // false: too much at once
    void answer(std::string_view line); // a neighbour says it

    bool hasGuests() const;
    const Chair* chairOf(const Guest&) const;
    int numPlayers() const;
    int numFree() const { return int(_chairs.size()) - numPlayers(); }

    virtual Value picture(int revision, double lastSaid, double now) const; // as the client's table
    Value secretsOf(const Guest&); // his cards; none when he plays no hand
    Value summary() const; // for the lobby

protected:
    virtual void rest(); // between two hands
    virtual void settle(Chair&); // who brings chips then, or goes
    virtual Blinds blinds() const;
    virtual double usualStack() const { return 50 * blinds().big; }
    virtual bool isCup() const { return false; }
    virtual Value playerOf(const Chair&) const;
    virtual double firstStack(); // of a neighbour
    void deal();
    void invite(); // somebody to a free chair
    void standUp(Chair&);
    int tell(const char* type, Value fields) { return _dealer.tell(type, std::move(fields)); }

    std::vector<Chair> _chairs;
    Clock _clock;
    Random _dice;

private:
    Chair* freeChair(int seat);
    void payIn(Chair&, double amount);
    bool isWatched(double time);
    void remark(const Chair&, const char* occasion, const char* emoji = nullptr, int toSeat = 0);
    Chair* neighbour(const Chair* besides = nullptr);
    void comment(const std::vector<double>& before); // on what the hand has brought
    void sipDrinks(const std::vector<double>& before); // after a hand, those who had chips for it

    const Shelf& _shelf;
    std::vector<Value> _people; // whom one may meet here, the next one first
    const Value _talk;
    Record _record;
    Dealer _dealer;
    size_t _numNeighbours;
    std::vector<std::pair<Guest*, double>> _visitors; // and when they last asked
    std::map<const Guest*, std::vector<double>> _lines; // when he has said them
    double _lastRemark = 0;
    std::string _language = "en";

    struct {
        int round = 0;
        size_t numCards = 0;
        int numOpponents = 0;
        double chance = 0;
    } _meter; // what the guest's chance was last
};

}
