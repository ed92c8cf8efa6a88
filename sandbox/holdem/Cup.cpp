#include "Cup.h"
#include "../Guest.h"
#include <algorithm>

namespace house::holdem {

namespace {

constexpr size_t alreadyThere = 2; // neighbours at a new table

}

Cup::Cup(int id, const Value& spec, const Shelf& shelf, double now, uint64_t seed, IsBusy isBusy)
    : Table(id, spec, shelf, 0, false, now, seed, std::move(isBusy))
{
    for (size_t count = 0; count < alreadyThere; ++count)
        invite();
    _clock.beside(2, [this] { arrive(); });
}

int Cup::numIn() const
{
    return int(std::ranges::count_if(_chairs, [this](const Chair& chair) { return isIn(chair); }));
}

Blinds Cup::blinds() const
{
    const Value& levels = spec["blindSchedule"]["smallBlinds"];
    const double small = levels[std::min(_level, levels.size() - 1)].toNumber();
    return {.small = small, .big = small * spec["blindRatio"].numberOr(2), .isLimit = spec["limitPoker"].truth()};
}

double Cup::usualStack() const
{
    return startingChips() * double(_chairs.size()) / std::max(1, numIn());
}

// Before the start

void Cup::arrive()
{
    if (_state != State::Starting)
        return;
    for (Chair& chair : _chairs) {
        if (chair.guest && !chair.hasPaid && _clock.time() > chair.waitsUntil) // the others don't wait any longer
            standUp(chair);
    }
    if (hasGuests()) // one seat stays free until a guest sits down
        invite();
    _clock.beside(numFree() ? 1 + 2 * _dice.uniform() : 1, [this] { arrive(); }); // a guest may still leave
    beginOnceFull();
}

void Cup::fill()
{
    while (numFree() && _state == State::Starting)
        invite();
    beginOnceFull();
}

void Cup::wake()
{
    if (_state == State::InProgress)
        Table::wake();
}

const char* Cup::fund(Guest& guest, double)
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    double* purse = guest.purse(spec["currency"].text());
    if (chair == _chairs.end() || !purse)
        return "You don't sit at this table";
    if (chair->hasPaid)
        return nullptr;
    if (*purse < price())
        return "{UI.refused_price}";
    *purse -= price();
    chair->hasPaid = true;
    chair->stack = startingChips();
    tell("Fund", Value::map({{"seatNumber", chair->seat}, {"amount", chair->stack}}));
    beginOnceFull();
    return nullptr;
}

void Cup::beginOnceFull()
{
    const bool isReady = _state == State::Starting && std::ranges::all_of(_chairs, &Chair::hasChips);
    if (!isReady || !_clock.isStill())
        return;
    _clock.then(1, [this] {
        if (!std::ranges::all_of(_chairs, &Chair::hasChips)) // a player has left meanwhile
            return;
        _state = State::InProgress;
        tell("TournamentStarts", Value::map());
        raiseBlinds();
        rest();
    });
}

// While it runs

void Cup::raiseBlinds()
{
    _levelEnds = _clock.time() + spec["blindSchedule"]["levelDuration"].toNumber() * 1000;
    tell("BlindsNow", Value::map({{"small", blinds().small}, {"big", blinds().big}}));
}

void Cup::rest()
{
    if (_state != State::InProgress)
        return;
    std::vector<Chair*> broke;
    const std::map<int, double> before = std::exchange(_before, {});
    for (const Chair& chair : _chairs)
        _before[chair.seat] = chair.stack;
    for (Chair& chair : _chairs) {
        if (isIn(chair) && chair.stack == 0)
            broke.push_back(&chair);
    }
    // Of players who lose in the same hand, the one with more chips is placed higher.
    std::ranges::sort(broke, {}, [&](const Chair* chair) { return before.at(chair->seat); });
    for (Chair* chair : broke)
        putOut(*chair, numIn());
    if (numIn() <= 1) {
        for (Chair& chair : _chairs) {
            if (isIn(chair))
                putOut(chair, 1);
        }
        _state = State::Complete;
        tellEnd();
        return;
    }
    if (_clock.time() >= _levelEnds && _level + 1 < spec["blindSchedule"]["smallBlinds"].size()) {
        ++_level;
        raiseBlinds();
    }
    Table::rest();
}

void Cup::putOut(Chair& chair, int place)
{
    const size_t at = size_t(place - 1);
    chair.place = place;
    if (chair.guest) {
        const std::string prizeCurrency = spec["currency"].text() == "SNG_ENTRY" ? "CHIPS" : spec["currency"].toText();
        Guest& guest = *chair.guest;
        const double prize = spec["prizeAmounts"][prizeCurrency][at].numberOr(0);
        if (chair.isAway && prize > 0 && prizeCurrency == "CHIPS") // the guest doesn't see the results
            guest.give(
                Value::map({{"_type", "TournamentPendingReward"}, {"place", place}, {"chips", prize}, {"gameType", "POKER"}}),
                _clock.time());
        else if (double* purse = guest.purse(prizeCurrency))
            *purse += prize;
        guest.learn(spec["xpAmounts"][at].numberOr(0), _clock.time());
        guest.counters["holdemCups"] += place == 1;
        guest.holdem.points[spec["id"].toInt32()] += spec["vtAmounts"][at].numberOr(0);
        if (place <= spec["numPlayersAllowedToWin"].toInt32())
            ++guest.holdem.wins[spec["id"].toInt32()];
    }
    Value standings = Value::list({playerOf(chair)});
    for (const Value& earlier : _standings.items())
        standings.add(earlier);
    _standings = std::move(standings);
    tellPlace(chair);
    if (!chair.guest && place > 1)
        standUp(chair);
}

void Cup::tellPlace(const Chair& chair)
{
    tell("TournamentStanding",
        Value::map({{"player", playerOf(chair)}, {"place", chair.place}, {"currentStandings", _standings}}));
}

void Cup::tellEnd()
{
    _clock.beside(3, [this] { tell("TournamentComplete", Value::map({{"winners", _standings}})); });
}

void Cup::repeatResult(const Guest& guest)
{
    const Chair* chair = chairOf(guest);
    if (!chair || !chair->place)
        return;
    tellPlace(*chair);
    if (_state == State::Complete)
        tellEnd();
}

void Cup::leave(Guest& guest)
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    if (chair == _chairs.end())
        return;
    if (_state == State::Starting && chair->hasPaid)
        *guest.purse(spec["currency"].text()) += price();
    // The last hand may still bring a better place, or the victory.
    if (dealer().playerOf(guest) && dealer().areBetsOver())
        _clock.playOut([this] { return dealer().isPlaying(); });
    if (_state == State::InProgress && !chair->place) {
        dealer().leave(*chair);
        putOut(*chair, numIn());
    }
    standUp(*chair);
}

Purses Cup::atStake(const Guest& guest) const
{
    const Chair* chair = chairOf(guest);
    return {{spec["currency"].toText(), chair && chair->hasPaid && !chair->place ? price() : 0}};
}

Value Cup::playerOf(const Chair& chair) const
{
    Value player = Table::playerOf(chair);
    const std::string prizeCurrency = spec["currency"].text() == "SNG_ENTRY" ? "CHIPS" : spec["currency"].toText();
    if (chair.place)
        player.set("tournamentPrizeEarning", spec["prizeAmounts"][prizeCurrency][size_t(chair.place - 1)].numberOr(0));
    if (chair.guest) {
        const auto wins = chair.guest->holdem.wins.find(spec["id"].toInt32());
        player.set("numberOfTourneyWins", wins == chair.guest->holdem.wins.end() ? 0 : wins->second);
    }
    return player;
}

Value Cup::picture(int revision, double lastSaid, double now) const
{
    constexpr const char* states[] = {"STARTING", "IN_PROGRESS", "COMPLETE"};
    Value picture = Table::picture(revision, lastSaid, now);
    picture.set("tournamentState", states[size_t(_state)]);
    picture.set("newTable", _state == State::Starting);
    return picture;
}

}
