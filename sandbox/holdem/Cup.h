#pragma once
#include "Table.h"

namespace house::holdem {

// A tournament at one table: all players start with the same chips, the blinds rise, and a player without chips is out.
class Cup final : public Table {
public:
    Cup(int id, const Value& spec, const Shelf&, double now, uint64_t seed, IsBusy);

    void wake() override;
    const char* fund(Guest&, double amount) override; // pays the entry
    void leave(Guest&) override; // before the start the entry is paid back; later the guest is placed last
    Purses atStake(const Guest&) const override; // the entry, until the guest is placed
    void fill(); // seats neighbours on all free chairs
    void repeatResult(const Guest&); // for a guest who has come back after they were placed
    Value picture(int revision, double lastSaid, double now) const override;

private:
    void rest() override;
    void settle(Chair&) override { }
    Blinds blinds() const override;
    double usualStack() const override;
    bool isCup() const override { return true; }
    bool isOpen() const override { return _state == State::Starting; }
    double firstStack() override { return startingChips(); }
    Value playerOf(const Chair&) const override;

    double startingChips() const { return spec["startingChips"].numberOr(1000); }
    double price() const { return spec["fundOptions"][spec["currency"].text()].toNumber(); }
    bool isIn(const Chair& chair) const { return !chair.isFree() && !chair.place; }
    int numIn() const;
    void arrive(); // seats one neighbour after the other
    void beginOnceFull();
    void raiseBlinds();
    void putOut(Chair&, int place);
    void tellPlace(const Chair&);
    void tellEnd();

    enum class State { Starting, InProgress, Complete } _state = State::Starting;
    size_t _level = 0;
    double _levelEnds = 0;
    std::map<int, double> _before; // stacks before this hand, by seat
    Value _standings = Value::list();
};

}
