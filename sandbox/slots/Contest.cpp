#include "Contest.h"
#include "../Guest.h"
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
    static constexpr double longestAbsence = 20 * second; // for a guest who wants to play again
    static constexpr double oldNews = 10 * second;
    static constexpr size_t actions = 80; // that are kept
};

const Value& contestSettings(const Shelf& shelf)
{
    return shelf.spec("GameSettings", 1)["tournaments"]["slots"];
}

}

double Contest::nextStart(const Shelf& shelf, double now)
{
    const double pause = contestSettings(shelf)["startDelay"].numberOr(30) * Pace::second;
    return std::ceil((now + Pace::leastWait) / pause) * pause;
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

Contest::Contest(const Shelf& shelf, const SlotBook& book, Guest& guest, Entry entry, double now)
    : _shelf(shelf)
    , _book(book)
    , _guest(guest)
    , _now(now)
    , _dice(uint64_t(now))
{
    std::vector<Value> rivals;
    const Value known = shelf.json("people.json");
    for (const char* circle : {"people", "others"}) {
        for (const Value& person : known[circle].items()) {
            Value rival = person;
            if (!person.has("player"))
                rival.set("player", person);
            if (rival["player"].has("userId") && !shelf.isPlayed(person["id"].text()) && person.has("picture"))
                rivals.push_back(std::move(rival));
        }
    }
    _seats.push_back({});
    for (int number = 1; number < Company::seats && !rivals.empty(); ++number) {
        const auto rival = rivals.begin() + _dice.whole(0, int64_t(rivals.size()) - 1);
        _seats.push_back({.number = number, .person = *rival, .daring = _dice.uniform()});
        const Value face = (*rival)["picture"]; // two neighbours may have the same picture: they never meet
        std::erase_if(rivals, [&](const Value& other) { return other["picture"] == face; });
    }
    pay(std::move(entry));
    announce(now);
}

// Money

void Contest::pay(Entry entry)
{
    _entry = std::move(entry);
    if (double* purse = _guest.purse(_entry.currency))
        *purse -= _entry.price;
    _isPaid = true;
}

void Contest::giveBack()
{
    if (!std::exchange(_isPaid, false))
        return;
    if (double* purse = _guest.purse(_entry.currency))
        *purse += _entry.price;
}

Purses Contest::atStake() const
{
    return _isPaid ? Purses{{_entry.currency, _entry.price}} : Purses();
}

void Contest::payAgain()
{
    if (!_isPaid && _stage == Stage::Soon && _guest.chips >= price)
        pay({.currency = "CHIPS", .price = price});
}

// The clock

void Contest::announce(double soonest)
{
    for (Seat& seat : _seats) {
        seat.chips = startingChips;
        seat.place = 0;
    }
    _stage = Stage::Soon;
    _start = nextStart(_shelf, soonest);
    tell("SlotsTournamentSoonAction", soonest, Value::map({{"startingChips", startingChips}, {"deadline", _start}}));
}

void Contest::playOn(double now)
{
    _now = std::max(_now, now);
    for (;;) {
        if (_stage == Stage::Soon && now >= _start) {
            begin(now);
            continue;
        }
        if (_stage != Stage::Running)
            return;
        Seat& next = *std::ranges::min_element(_seats.begin() + 1, _seats.end(), {}, &Seat::next);
        if (std::min(next.next, _end) > now)
            return;
        if (next.next < _end)
            spin(next);
        else
            finish();
    }
}

void Contest::begin(double now)
{
    if (!_isPaid && now - _start <= Pace::longestAbsence)
        payAgain();
    if (!_isPaid) { // the guest has left, or has too few chips
        _stage = Stage::Closed;
        tell("SlotsLeaveAction", _start, Value::map({{"playerId", _guest.id}, {"seatNumber", 0}}));
        return;
    }
    _stage = Stage::Running;
    _end = _start + contestSettings(_shelf)["timeLength"].numberOr(180) * Pace::second;
    _spins = 0;
    for (Seat& seat : _seats)
        seat.next = _start + (2 + 5 * _dice.uniform()) * Pace::second;
    tellTimes();
}

void Contest::tellTimes()
{
    if (_stage == Stage::Running)
        tell("SlotsTournamentStartedAction", std::max(_start, _now),
            Value::map({{"startingChips", chips()}, {"tournamentEndTime", _end}}));
}

void Contest::finish()
{
    rank();
    const Value results = payOut();
    if (_isAway) {
        _stage = Stage::Closed;
        return;
    }
    tell("SlotsTournamentEndedAction", _end, Value::map({{"results", results}}));
    announce(_end);
}

// Rivals

double Contest::betOf(const Seat& seat) const
{
    const Value bets = _book.lineBets(0);
    const bool isHurried = seat.place > 1 && _end - seat.next < (_end - _start) / 3;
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
    rank();
    Value wins = Value::list(), summaries = Value::list();
    for (const Value& outcome : spin.outcomes.items()) {
        if (outcome["outcome"].textOr("") != "loss")
            wins.add(outcome);
    }
    for (const Seat& each : _seats)
        summaries.add(Value::map(
            {{"seatNumber", each.number}, {"player", identityOf(each)}, {"chips", each.chips}, {"place", each.place}}));
    tell("SpinAction", time,
        Value::map({{"playerId", seat.person["player"]["userId"]}, {"seatNumber", seat.number}, {"lineBet", stake.lineBet},
            {"linesPlayed", stake.lines}, {"wins", wins}, {"endingChips", seat.chips}, {"seatSummaries", summaries}}));
}

// The guest

void Contest::spun(double payout, double bet)
{
    _seats[0].chips += payout - bet;
    ++_spins;
    rank();
}

void Contest::give(double chips)
{
    _seats[0].chips += chips;
    rank();
}

void Contest::leave()
{
    _isAway = true;
    if (_stage == Stage::Running && _spins > 0)
        return;
    giveBack();
    _stage = Stage::Closed;
}

void Contest::say(std::string_view message)
{
    _said.add(Value::map({{"type", "Chat"}, {"sender", _guest.identity()}, {"seatNumber", 0}, {"message", message}}), _now);
}

bool Contest::hasRival(const Value& userId) const
{
    return std::ranges::any_of(_seats, [&](const Seat& seat) { return seat.person["player"]["userId"] == userId; });
}

// Places and prizes

void Contest::rank()
{
    std::vector<Seat*> order;
    for (Seat& seat : _seats)
        order.push_back(&seat);
    std::ranges::stable_sort(order, std::greater(), &Seat::chips); // with equal chips the guest is first
    for (size_t at = 0; at < order.size(); ++at)
        order[at]->place = int(at) + 1;
}

void Contest::reward(double chips, double xp, double tokens)
{
    _guest.learn(xp, _now);
    _guest.victoryTokens += tokens;
    if (_isAway && chips > 0)
        _guest.give(Value::map({{"_type", "TournamentPendingReward"}, {"place", _seats[0].place}, {"chips", chips},
                        {"gameType", "SLOTS"}}),
            _now);
    else
        _guest.chips += chips;
}

// A guest who hasn't played isn't ranked, and gets his entry back.
Value Contest::payOut()
{
    const Value& settings = contestSettings(_shelf);
    const bool hasPlayed = _spins > 0;
    std::vector<Value> results;
    for (Seat& seat : _seats) {
        const bool isGuest = seat.person.isNone();
        if (isGuest && !hasPlayed)
            seat.place = 0;
        else if (!hasPlayed && seat.place > 1 && _seats[0].chips >= seat.chips)
            --seat.place;
        const Entry entry = isGuest ? _entry : Entry{};
        const Value& payouts = entry.kind == Entry::Premium ? settings["premium"]["entries"][size_t(entry.id)]["payouts"]
            : entry.kind == Entry::Token                    ? settings["token"]["payouts"]
                                                            : settings["standard"]["payouts"];
        auto won = [&](const char* list) { return seat.place > 0 ? payouts[list][size_t(seat.place - 1)].numberOr(0) : 0; };
        const double chips = std::floor(won("chipReward") + price * won("chipMultiplier")), xp = won("xp");
        const double tokens = won("victoryTokens") + std::floor(entry.tokens * won("tokenToVTMultipliers"));
        Value result = identityOf(seat);
        for (const auto& [key, value] : {std::pair{"balance", seat.chips}, {"chipsWon", chips}, {"xpWon", xp},
                 {"victoryTokensWon", tokens}, {"place", double(seat.place)}})
            result.set(key, value);
        results.push_back(std::move(result));
        if (isGuest && hasPlayed)
            reward(chips, xp, tokens);
    }
    if (hasPlayed)
        _isPaid = false;
    else
        giveBack();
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

void Contest::tell(const char* type, double time, Value action)
{
    action.set("type", type);
    action.set("timestamp", time);
    action.set("revision", ++_revision);
    _actions.push_back(std::move(action));
    if (_actions.size() > Pace::actions)
        _actions.pop_front();
}

Value Contest::identityOf(const Seat& seat) const
{
    return seat.person.isNone() ? _guest.identity() : identity(seat.person);
}

Value Contest::bank(int sinceRevision, double sinceTime) const
{
    Value players = Value::map();
    for (const Seat& seat : _seats) {
        const bool isGuest = seat.person.isNone();
        Value player = identityOf(seat);
        const std::string id = player["userId"].toText();
        const char* const kinds[] = {"FREE", "PREMIUM", "TOKEN"};
        player.set("playerId", id);
        player.set("seatNumber", seat.number);
        player.set("chips", seat.chips);
        player.set("level", isGuest ? Value(_guest.level()) : seat.person["player"]["level"]);
        player.set("tournamentClass", isGuest ? kinds[_entry.kind] : "BOT");
        player.set("tournamentEntryId", isGuest ? _entry.id : 0);
        players.set(id, std::move(player));
    }
    Value actions = Value::list();
    for (const Value& action : _actions) {
        const bool isOld = action["type"] == Value("SpinAction") && action["timestamp"].toNumber() < _now - Pace::oldNews;
        if (action["revision"].toInt32() > sinceRevision && !isOld)
            actions.add(action);
    }
    return Value::map({{"id", _book.id}, {"specId", _book.id}, {"revision", _revision}, {"serverTime", _now},
        {"state", _stage == Stage::Running ? "TOURNAMENT_IN_PROGRESS" : "WAIT_TOURNAMENT_START"}, {"players", players},
        {"actions", actions}, {"events", _said.since(sinceTime)}, {"lastSocialEventTime", std::max(_said.last(), sinceTime)}});
}

}
