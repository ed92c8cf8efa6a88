#include "Spending.h"
#include <cmath>

namespace house {

namespace {

double dayOf(double time)
{
    return std::floor(time / 86'400'000);
}

}

void Spending::add(double price, double now)
{
    thatDay = today(now) + price;
    day = dayOf(now);
    total += price;
    largest = std::max(largest, price);
}

double Spending::today(double now) const
{
    return dayOf(now) == day ? thatDay : 0;
}

Value Spending::counters() const
{
    Value currencies = Value::map();
    for (const auto& [currency, tiers] : towardsFree) {
        Value counts = Value::map();
        for (const auto& [tier, count] : tiers)
            counts.set(std::to_string(tier), count);
        currencies.set(currency, std::move(counts));
    }
    return currencies;
}

}
