#pragma once
#include "base/Value.h"
#include <initializer_list>
#include <string_view>

namespace house {

// Packages that give one player more for a while. Times in epoch milliseconds.
class Sales {
public:
    // What the client's events bring. One that is under way goes on as it is.
    Value begin(std::string_view source, std::initializer_list<int> packages, double multiplier, double now, double length);
    void end(std::string_view source);
    double multiplier(int package, double now) const; // the best one, or 1
    void forget(double now); // what is over
    Value record() const; // by package and source, as the client's player model takes it

    Value bonuses = Value::list();

private:
    Value of(std::string_view source, double now) const;
};

}
