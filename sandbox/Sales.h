#pragma once
#include "Kept.h"
#include <initializer_list>
#include <string_view>

namespace house {

// Packages that give one player more for a while. Times in epoch milliseconds.
class Sales {
public:
    // What the client's events bring. One that is under way goes on as it is.
    Value begin(std::string_view source, std::initializer_list<int> packages, double multiplier, double now, double length);
    double multiplier(int package, double paidAt) const; // the best one, or 1
    void sort(double now); // what is over no longer shows; whoever has paid in time still gets what it promised
    Value record() const; // by package and source, as the client's player model takes it

    Value bonuses = kept("sales", bonuses, Value::list()), over = kept("salesOver", over, Value::list());

private:
    Value of(std::string_view source, double now) const;
};

}
