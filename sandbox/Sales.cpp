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
    end(source);
    for (int package : packages)
        bonuses.add(Value::map({{"packageSpecId", package}, {"bonusMultiplier", multiplier}, {"expiration", now + length},
            {"source", std::string(source)}}));
    return of(source, now);
}

void Sales::end(std::string_view source)
{
    Value others = Value::list();
    for (const Value& bonus : bonuses.items()) {
        if (bonus["source"].text() != source)
            others.add(bonus);
    }
    bonuses = std::move(others);
}

double Sales::multiplier(int package, double now) const
{
    double best = 1;
    for (const Value& bonus : bonuses.items()) {
        if (bonus["packageSpecId"].toInt32() == package && runs(bonus, now))
            best = std::max(best, bonus["bonusMultiplier"].toNumber());
    }
    return best;
}

void Sales::forget(double now)
{
    Value running = Value::list();
    for (const Value& bonus : bonuses.items()) {
        if (runs(bonus, now))
            running.add(bonus);
    }
    bonuses = std::move(running);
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
