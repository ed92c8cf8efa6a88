#pragma once
#include "../Kept.h"
#include <initializer_list>
#include <string_view>

namespace house {

// Discounts: packages with which one player gets more, for a limited time. Times in epoch milliseconds.
class Sales {
public:
    // Starts a sale and returns its bonuses for the client's event. A running sale of the same source continues unchanged.
    Value begin(std::string_view source, std::initializer_list<int> packages, double multiplier, double now, double length);
    // The best one that ran at that time, or 1. Who has seen a price can still pay it some minutes after the sale.
    double multiplier(int package, double paidAt) const;
    void sort(double now); // ends sales; a payment that was made in time still gets its bonus, for up to a week
    Value record() const; // by package and source, as the client's player model reads it

    Value bonuses = kept("sales", bonuses, Value::list()), over = kept("salesOver", over, Value::list());

private:
    Value of(std::string_view source, double now) const;
};

}
