#include "Contest.h"
#include "../Guest.h"
#include "../Limits.h"
#include "../People.h"
#include "../Shelf.h"
#include "Company.h"
#include "Spin.h"
#include <algorithm>
#include <cmath>

namespace house {

namespace {

struct Pace {
    static constexpr double second = 1000, hour = 3600 * second; // milliseconds
    static constexpr double leastWait = 12 * second; // from the entry to the start, so that the guest sees the countdown
    static constexpr double leastRest = 12 * second; // more after a tournament, for its results
    static constexpr double longestSilence = 20 * second; // of a guest who is still counted as present
    static constexpr double longestLook = 60 * second; // elsewhere, from which guests come back to their results
    static constexpr double oldNews = 10 * second;
    static constexpr size_t actions = 80; // that are kept
};

}

double Contest::nextTime(const Shelf& shelf, double now)
{
    const double pause = tournamentSettings(shelf, "slots")["startDelay"].numberOr(30) * Pace::second;
    return std::ceil(now / pause) * pause;
}

double Contest::nextStart(const Shelf& shelf, double now)
{
    return std::max(nextTime(shelf, now), now + Pace::leastWait);
}

int Contest::machineAt(const Shelf& shelf, double time)
{
    std::vector<int> held;
    const Value machines = shelf.json("machines.json");
    for (const Value& machine : machines.items()) {
        if (machine["tournament"].truth())
            held.push_back(machine["id"].toInt32());
    }
    return held.empty() ? 0 : held[size_t(time / Pace::hour) % held.size()];
}

Contest::Contest(const Shelf& shelf, const SlotBook& book, double now)
    : _shelf(shelf)
    , _book(book)
    , _now(now)
    , _dice(uint64_t(now))
{
    for (int number = 0; number < Company::seats; ++number)
        _seats.push_back({.number = number});
    for (Seat& seat : _seats)
        callNeighbour(seat);
    announce(now, nextStart(shelf, now));
}

// Seats

Contest::Seat* Contest::find(const Guest& guest)
{
    const auto seat = std::ranges::find(_seats, &guest, &Seat::guest);
    return seat == _seats.end() ? nullptr : &*seat;
}

bool Contest::hasGuests() const
{
    return std::ranges::any_of(_seats, [](const Seat& seat) { return seat.guest; });
}

bool Contest::hasSeat() const
{
    return std::ranges::any_of(_seats, [](const Seat& seat) { return !seat.guest; });
}

bool Contest::beginsNow() const
{
    return _stage == Stage::Soon && _start - _now < Pace::leastWait;
}

bool Contest::isJustOver() const
{
    return !isRunning() && _now - _end < Pace::longestSilence;
}

bool Contest::isOpen() const
{
    return isAnnounced() || (isRunning() && hasSeat() && !isLate(_now));
}

void Contest::take(Seat& seat, Seat player)
{
    if (seat.guest || !seat.person.isNone())
        tell("SlotsLeaveAction", _now, Value::map({{"playerId", identityOf(seat)["userId"]}, {"seatNumber", seat.number}}));
    player.number = seat.number;
    seat = std::move(player);
    tell("SlotsSitAction", _now, Value::map({{"seatNumber", seat.number}, {"player", playerOf(seat)}}));
}

void Contest::callNeighbour(Seat& seat)
{
    std::vector<Value> free = playersOf(_shelf, {"people", "others"});
    std::erase_if(free, [this](const Value& person) { // two players may have the same picture: they never meet
        return !person.has("picture")
            || std::ranges::any_of(_seats, [&](const Seat& each) { return identityOf(each)["imageUrl"] == person["picture"]; });
    });
    if (!free.empty())
        take(seat,
            {.person = free[size_t(_dice.whole(0, int64_t(free.size()) - 1))],
                .daring = _dice.uniform(),
                .next = _now + (2 + 5 * _dice.uniform()) * Pace::second});
}

void Contest::enter(Guest& guest, TournamentEntry entry)
{
    _farewells.erase(&guest);
    Seat& seat = *std::ranges::min_element(_seats, {}, [&](const Seat& each) {
        const bool isDouble = each.person["id"] == Value(guest.networkId) || each.person["picture"] == Value(guest.picture);
        return each.guest ? INFINITY : isDouble ? -1 : each.chips;
    });
    take(seat, {.next = INFINITY, .guest = &guest, .entry = entry});
    pay(seat, std::move(entry));
    tellScore(seat, _now);
}

bool Contest::isHere(const Guest& guest) const
{
    const Seat* seat = find(guest);
    return seat ? !seat->isAway : _farewells.contains(&guest);
}

bool Contest::isUnfinished(const Guest& guest) const
{
    const Seat* seat = find(guest);
    return seat && seat->isPaid;
}

void Contest::comeBack(const Guest& guest)
{
    if (Seat* seat = find(guest))
        seat->isAway = false;
}

void Contest::leave(Guest& guest)
{
    _farewells.erase(&guest);
    Seat* seat = find(guest);
    if (!seat)
        return;
    seat->isAway = true;
    sendPrize(*seat);
    if (isRunning() && seat->spins > 0)
        return;
    giveBack(*seat);
    callNeighbour(*seat);
}

// For a guest who has too few chips for the next tournament. The client goes when it reads this.
void Contest::sendAway(Seat& seat)
{
    const Guest& guest = *seat.guest;
    sendPrize(seat);
    tell("SlotsLeaveAction", _start, Value::map({{"playerId", guest.id}, {"seatNumber", seat.number}}), &guest);
    _farewells[&guest] = bank(guest, -1, _said.last());
    callNeighbour(seat);
}

bool Contest::hasPlayer(const Value& userId) const
{
    return std::ranges::any_of(_seats, [&](const Seat& seat) { return identityOf(seat)["userId"] == userId; });
}

// Money

void Contest::pay(Seat& seat, TournamentEntry entry)
{
    seat.entry = std::move(entry);
    if (double* purse = seat.guest->purse(seat.entry.currency))
        *purse -= seat.entry.price;
    seat.isPaid = true;
}

void Contest::giveBack(Seat& seat)
{
    if (!std::exchange(seat.isPaid, false))
        return;
    if (double* purse = seat.guest->purse(seat.entry.currency))
        *purse += seat.entry.price;
}

Purses Contest::atStake(const Guest& guest) const
{
    Purses all;
    if (const Seat* seat = find(guest)) {
        all["CHIPS"] = seat->prize["chips"].numberOr(0);
        all[seat->entry.currency] += seat->isPaid ? seat->entry.price : 0;
    }
    return all;
}

void Contest::payAgain(Guest& guest)
{
    Seat* seat = find(guest);
    if (seat && !seat->isPaid && _stage == Stage::Soon && guest.chips >= TournamentEntry::usualPrice && !isTimeUp(guest, _now))
        pay(*seat, {});
}

// The clock

void Contest::announce(double now, double start)
{
    for (Seat& seat : _seats) {
        seat.chips = startingChips;
        seat.place = seat.spins = 0;
    }
    _stage = Stage::Soon;
    _start = start;
    tell("SlotsTournamentSoonAction", now, Value::map({{"startingChips", startingChips}, {"deadline", _start}}));
}

void Contest::playOn(double now)
{
    _now = std::max(_now, now);
    for (;;) {
        if (_stage == Stage::Soon && _now >= _start) {
            begin();
            continue;
        }
        if (_stage != Stage::Running)
            return;
        Seat& next = *std::ranges::min_element(_seats, {}, &Seat::next);
        if (std::min(next.next, _end) > _now)
            return;
        if (next.next < _end)
            spin(next);
        else
            finish();
    }
}

void Contest::begin()
{
    for (Seat& seat : _seats) {
        if (!seat.guest || seat.isPaid)
            continue;
        if (std::abs(seat.guest->slots.lastHeard - _start) <= Pace::longestSilence)
            payAgain(*seat.guest);
        if (!seat.isPaid)
            sendAway(seat);
    }
    if (!hasGuests()) {
        _stage = Stage::Closed;
        return;
    }
    _stage = Stage::Running;
    _end = _start + tournamentSettings(_shelf, "slots")["timeLength"].numberOr(180) * Pace::second;
    for (Seat& seat : _seats) {
        if (!seat.guest)
            seat.next = _start + (2 + 5 * _dice.uniform()) * Pace::second;
    }
    tell("SlotsTournamentStartedAction", _start, Value::map({{"startingChips", startingChips}, {"tournamentEndTime", _end}}));
}

void Contest::tellTimes(const Guest& guest)
{
    const Value chips = this->chips(guest);
    if (isRunning())
        tell("SlotsTournamentStartedAction", std::max(_start, _now),
            Value::map({{"startingChips", chips}, {"tournamentEndTime", _end}}), &guest);
    else if (beginsNow())
        tell("SlotsTournamentSoonAction", _now, Value::map({{"startingChips", chips}, {"deadline", _start}}), &guest);
}

void Contest::finish()
{
    for (Seat& seat : _seats)
        seat.isAway = seat.isAway || (seat.guest && seat.guest->slots.lastHeard < _end - Pace::longestLook);
    tell("SlotsTournamentEndedAction", _end, Value::map({{"results", payOut()}}));
    for (Seat& seat : _seats) {
        if (seat.isAway)
            callNeighbour(seat);
    }
    if (hasGuests())
        announce(_end, nextStart(_shelf, _end + Pace::leastRest));
    else
        _stage = Stage::Closed;
}

// Neighbours

double Contest::betOf(const Seat& seat) const
{
    const Value bets = _book.lineBets(0);
    const bool isHurried = seat.place > 1 && isLate(seat.next);
    for (size_t at = std::min(size_t(seat.daring * double(bets.size() - 1)) + isHurried, bets.size() - 1);; --at) {
        if (bets[at].toNumber() * double(_book.lines.size()) <= seat.chips)
            return bets[at].toNumber();
        if (at == 0)
            return 0;
    }
}

void Contest::spin(Seat& seat)
{
    const double time = seat.next;
    const Stake stake{.lines = _book.lines.size(), .lineBet = betOf(seat)};
    seat.next = stake.lineBet > 0 ? time + (4 + 5 * _dice.uniform()) * Pace::second : INFINITY;
    if (stake.lineBet <= 0)
        return;
    Spin spin{.kind = SpinKind::Bet, .window = draw(_book, SpinKind::Bet, _dice), .stake = stake};
    spin.judge(_book, _dice);
    seat.chips += spin.payout - stake.total();
    tellScore(seat, time, Company::shown(spin, seat.chips));
}

// Guests at the reels

double Contest::chips(const Guest& guest) const
{
    const Seat* seat = find(guest);
    return seat ? seat->chips : 0;
}

void Contest::spun(const Guest& guest, const Spin& spin)
{
    Seat& seat = *find(guest);
    seat.chips += spin.payout - spin.stake.total();
    ++seat.spins;
    tellScore(seat, _now, Company::shown(spin, seat.chips));
}

void Contest::give(const Guest& guest, double chips)
{
    Seat& seat = *find(guest);
    seat.chips += chips;
    tellScore(seat, _now);
}

void Contest::say(const Guest& guest, std::string_view message)
{
    const Seat* seat = find(guest);
    _said.add(Value::map({{"type", "Chat"}, {"sender", guest.identity()}, {"seatNumber", seat ? seat->number : 0},
                  {"message", message}}),
        _now);
}

// Places and prizes

// With equal chips guests are first, in the order of their seats. In the end, guests who haven't played have no place.
void Contest::rank(bool isOver)
{
    std::vector<Seat*> order;
    for (Seat& seat : _seats)
        order.push_back(&seat);
    std::ranges::stable_partition(order, [](const Seat* seat) { return seat->guest; });
    std::ranges::stable_sort(order, std::greater(), &Seat::chips);
    int place = 0;
    for (Seat* seat : order)
        seat->place = isOver && seat->guest && !seat->spins ? 0 : ++place;
}

void Contest::reward(Seat& seat, const Value& result)
{
    Guest& guest = *seat.guest;
    guest.learn(result["xpWon"].toNumber(), _now);
    guest.victoryTokens += result["victoryTokensWon"].toNumber();
    if (const double chips = result["chipsWon"].toNumber(); chips > 0)
        seat.prize
            = Value::map({{"_type", "TournamentPendingReward"}, {"place", seat.place}, {"chips", chips}, {"gameType", "SLOTS"}});
    if (seat.isAway)
        sendPrize(seat);
}

void Contest::sendPrize(Seat& seat)
{
    if (Value prize = std::exchange(seat.prize, {}); !prize.isNone())
        seat.guest->give(std::move(prize), _now);
}

void Contest::payPrize(Guest& guest)
{
    if (Seat* seat = find(guest))
        guest.chips += std::exchange(seat->prize, {})["chips"].numberOr(0);
}

// A guest who hasn't played gets the entry back.
Value Contest::payOut()
{
    rank(true);
    const Value& settings = tournamentSettings(_shelf, "slots");
    std::vector<Value> results;
    for (Seat& seat : _seats) {
        results.push_back(seat.entry.result(settings, identityOf(seat), seat.place, seat.chips));
        if (seat.place == 0)
            giveBack(seat);
        else if (std::exchange(seat.isPaid, false))
            reward(seat, results.back());
    }
    std::ranges::stable_sort(results, {}, [](const Value& result) {
        const int place = result["place"].toInt32();
        return place > 0 ? place : Company::seats + 1;
    });
    Value list = Value::list();
    for (Value& result : results)
        list.add(std::move(result));
    return list;
}

// Records for the client

void Contest::tell(const char* type, double time, Value action, const Guest* to)
{
    action.set("type", type);
    action.set("timestamp", time);
    action.set("revision", ++_revision);
    _told.push_back({std::move(action), to});
    if (_told.size() > Pace::actions)
        _told.pop_front();
}

void Contest::tellScore(const Seat& seat, double time, Value spin)
{
    rank();
    Value summaries = Value::list();
    for (const Seat& each : _seats)
        summaries.add(Value::map(
            {{"seatNumber", each.number}, {"player", identityOf(each)}, {"chips", each.chips}, {"place", each.place}}));
    spin.set("playerId", identityOf(seat)["userId"]);
    spin.set("seatNumber", seat.number);
    spin.set("endingChips", seat.chips);
    spin.set("seatSummaries", std::move(summaries));
    tell("SpinAction", time, std::move(spin));
}

Value Contest::identityOf(const Seat& seat) const
{
    return seat.guest ? seat.guest->identity() : identity(seat.person);
}

Value Contest::playerOf(const Seat& seat) const
{
    Value player = identityOf(seat);
    player.set("playerId", player["userId"].toText());
    player.set("seatNumber", seat.number);
    player.set("chips", seat.chips);
    player.set("level", seat.guest ? Value(seat.guest->level()) : seat.person["player"]["level"]);
    const int tier = seat.guest ? seat.guest->club.tier : clubTierOf(seat.person["player"]);
    player.set("vipPoints", _shelf.spec("VIPSpec", tier)["pointsRequired"]);
    player.set("tournamentClass", seat.guest ? seat.entry.name() : "BOT");
    player.set("tournamentEntryId", seat.entry.id);
    return player;
}

Value Contest::bank(const Guest& guest, int sinceRevision, double sinceTime) const
{
    if (const auto farewell = _farewells.find(&guest); farewell != _farewells.end())
        return farewell->second;
    Value players = Value::map(), actions = Value::list();
    for (const Seat& seat : _seats) {
        const Value player = playerOf(seat);
        players.set(player["playerId"].toText(), player);
    }
    for (const auto& [action, to] : _told) {
        const bool isOld = action["type"] == Value("SpinAction") && action["timestamp"].toNumber() < _now - Pace::oldNews;
        if (action["revision"].toInt32() > sinceRevision && !isOld && (!to || to == &guest))
            actions.add(action);
    }
    return Value::map({{"id", _book.id}, {"specId", _book.id}, {"revision", _revision}, {"serverTime", _now},
        {"state", isRunning() || beginsNow() ? "TOURNAMENT_IN_PROGRESS" : "WAIT_TOURNAMENT_START"}, {"players", players},
        {"actions", actions}, {"events", _said.since(sinceTime, guest.profile.ignored)},
        {"lastSocialEventTime", std::max(_said.last(), sinceTime)}});
}

}
