#include "Jackpot.h"
#include <cmath>

namespace house {

Jackpot::Jackpot(const Value& machine, std::vector<Value> neighbours, double now, uint64_t seed)
    : _machine(machine["id"])
    , _start(machine["progressiveInitialAmount"].toNumber())
    , _share(machine["progressiveContributionRatio"].toNumber())
    , _leastBet(machine["progressiveMinimumBet"].numberOr(0))
    , _chipsForEach(chipsForEach(machine))
    , _neighbours(std::move(neighbours))
    , _dice(seed)
    , _now(now)
{
    // As if neighbours had already played for 70 to 90 minutes.
    const double before = 70 + 10 * double(machine["id"].toInt32() % 3);
    beginAnew(now);
    _since -= before * minute;
    areMade();
}

void Jackpot::comeBack(const Value& kept)
{
    bringBack(kept);
    if (_since > _now) { // the computer's clock was ahead when the jackpot was stored: nobody would win it for years
        const double put = _put;
        beginAnew(_now);
        _put = put;
    }
    _wonAt = std::min(_wonAt, _now);
}

void Jackpot::beginAnew(double time)
{
    _since = time;
    _put = 0;
    _bets.clear();
    _next = time - std::log(1 - _dice.uniform()) / neighboursBet * minute;
}

double Jackpot::amountAt(double time) const
{
    double amount = _start + _put + std::max(0., time - _since) / minute * neighboursBet * _chipsForEach * _share;
    for (const Bet& bet : _bets)
        amount += bet.time <= time ? bet.part : 0;
    return std::floor(amount);
}

void Jackpot::playOn(double now)
{
    while (_next <= now) {
        _now = _next;
        pay(amount(), _neighbours.empty() ? Value() : _neighbours[size_t(_dice.whole(0, int64_t(_neighbours.size()) - 1))]);
    }
    _now = now;
    for (; !_bets.empty() && _bets.front().time < now - 2 * minute; _bets.pop_front())
        _put += _bets.front().part;
}

void Jackpot::bet(double chips)
{
    _bets.push_back({_now, chips * _share});
}

bool Jackpot::isHitBy(double chips, Random& dice) const
{
    return dice.uniform() * _chipsForEach < chips && chips >= _leastBet;
}

void Jackpot::pay(double amount, const Value& winner)
{
    _won = amount;
    _wonAt = _now;
    _winner = winner;
    beginAnew(_now);
}

Value Jackpot::state() const
{
    // After a win all three amounts are of the new pot, because the client counts up from the oldest.
    Value state = Value::map({{"specId", _machine}, {"lastUpdate", _now}, {"progressiveJackpot", amount()},
        {"pjCachedOneMinute", amountAt(_now - minute)}, {"pjCachedTwoMinute", amountAt(_now - 2 * minute)}});
    if (_wonAt > 0) {
        state.set("lastWinnerWinAmount", _won);
        state.set("lastWinnerWinTime", _wonAt);
        state.set("lastWinnerPlayerIdentity", _winner);
    }
    return state;
}

}
