#include "Sales.h"
#include <algorithm>

namespace house {

namespace {

bool runs(const Value& bonus, double now)
{
    return bonus["expiration"].toNumber() > now;
}

}

Value Sales::of(std::string_view source, double now) const
{
    Value found = Value::list();
    for (const Value& bonus : bonuses.items()) {
        if (bonus["source"].text() == source && runs(bonus, now))
            found.add(bonus);
    }
    return found;
}

Value Sales::begin(std::string_view source, std::initializer_list<int> packages, double multiplier, double now, double length)
{
    if (Value running = of(source, now); running.size())
        return running;
    sort(now);
    for (int package : packages)
        bonuses.add(Value::map({{"packageSpecId", package}, {"bonusMultiplier", multiplier}, {"expiration", now + length},
            {"source", std::string(source)}}));
    return of(source, now);
}

double Sales::multiplier(int package, double paidAt) const
{
    constexpr double courtesy = 5 * 60'000; // milliseconds
    double best = 1;
    for (const Value* each : {&bonuses, &over}) {
        for (const Value& bonus : each->items()) {
            if (bonus["packageSpecId"].toInt32() == package && runs(bonus, paidAt - courtesy))
                best = std::max(best, bonus["bonusMultiplier"].toNumber());
        }
    }
    return best;
}

void Sales::sort(double now)
{
    constexpr double latestReceipt = 7 * 86'400'000.; // how long after a sale the receipt of a purchase may arrive
    Value running = Value::list(), ended = Value::list();
    for (const Value* each : {&bonuses, &over}) {
        for (const Value& bonus : each->items()) {
            if (runs(bonus, now))
                running.add(bonus);
            else if (runs(bonus, now - latestReceipt))
                ended.add(bonus);
        }
    }
    bonuses = std::move(running);
    over = std::move(ended);
}

Value Sales::record() const
{
    Value packages = Value::map();
    for (const Value& bonus : bonuses.items()) {
        const std::string package = bonus["packageSpecId"].toText();
        Value sources = packages[package];
        if (sources.isNone())
            sources = Value::map();
        sources.set(bonus["source"].toText(), bonus);
        packages.set(package, std::move(sources));
    }
    return packages;
}

}
