#include "Company.h"
#include "../Mix.h"
#include "../People.h"
#include "../Shelf.h"
#include "Spin.h"
#include <algorithm>
#include <limits>

namespace house {

namespace {

constexpr double second = 1000; // milliseconds
constexpr double longestAbsence = 60 * second; // of the guest: what would have happened later is skipped
constexpr double oldNews = 10 * second;
constexpr size_t keptActions = 60;
constexpr double never = std::numeric_limits<double>::infinity();

// All neighbours: those who play at this machine now, one of the server's figures, those who play nowhere, those who play
// elsewhere, and the other figures.
std::vector<Value> playersNear(const Shelf& shelf, int machine, double now)
{
    std::vector<Value> all = playersOf(shelf, {"others"});
    for (Value& person : all)
        person = strangerAt(person, now);
    std::ranges::move(playersOf(shelf, {"people"}), std::back_inserter(all));
    Random dice{uint64_t(now)};
    mix(all, dice);
    const auto distance = [&](const Value& person) {
        const int place = person["player"]["machine"].toInt32();
        return place == machine ? 0 : place == 0 ? 1 : 2;
    };
    std::ranges::stable_sort(all, {}, distance);
    std::vector<Value> bots = playersOf(shelf, {"bots"});
    mix(bots, dice);
    std::ranges::move(bots, std::back_inserter(all));
    // The place of a figure may show a friend whom the guest can invite.
    std::rotate(std::ranges::find_if(all, distance), all.end() - 1, all.end());
    return all;
}

}

Company::Company(const Shelf& shelf, const SlotBook& book, double now, std::string_view locale, std::string_view friendId)
    : _shelf(shelf)
    , _book(book)
    , _people(playersNear(shelf, book.id, now))
    , _talk(shelf, locale, now)
    , _dice(uint64_t(now))
    , _time(now)
{
    std::ranges::stable_partition(_people, [&](const Value& person) { return person["player"]["userId"].text() == friendId; });
    for (int seat = 0; seat < seats; ++seat) {
        if (seat != guestSeat)
            _neighbours.push_back({.seat = seat});
    }
    const size_t late = size_t(_dice.whole(1, int64_t(_neighbours.size()) - 1)); // one seat is free at first
    for (Neighbour& each : _neighbours) {
        if (&each == &_neighbours[late])
            each.next = now + minutes(0.2, 0.6);
        else
            this->seat(each, now);
    }
}

double Company::minutes(double least, double most)
{
    return (least + _dice.uniform() * (most - least)) * 60 * second;
}

void Company::seat(Neighbour& neighbour, double now)
{
    const auto isHere = [this](const Value& person) {
        return _shelf.isPlayed(person["id"].text()) || std::ranges::any_of(_neighbours, [&](const Neighbour& each) {
            return each.player["player"]["userId"] == person["player"]["userId"]
                || (person.has("picture") && each.player["picture"] == person["picture"]);
        });
    };
    const auto next = std::ranges::find_if_not(_people, isHere);
    neighbour.next = now + minutes(0.05, 0.2);
    if (next == _people.end())
        return;
    neighbour.player = *next;
    std::rotate(next, next + 1, _people.end()); // the last to leave are the last to return
    const Value& player = neighbour.player["player"];
    const int level = player["level"].toInt32();
    const Value bets = _book.lineBets(level);
    neighbour.stake
        = {.lines = _book.paylines.size(), .lineBet = bets[size_t(_dice.whole(0, int64_t(bets.size()) - 1))].toNumber()};
    neighbour.chips = std::max(chipsOf(player), neighbour.stake.total() * 20);
    neighbour.freeSpins = 0;
    neighbour.drinks = {};
    neighbour.leaves = now + minutes(2, 7);
}

Value Company::record(const Neighbour& neighbour) const
{
    Value record = identity(neighbour.player);
    record.set("playerId", neighbour.player["player"]["userId"]);
    record.set("seatNumber", neighbour.seat);
    record.set("chips", neighbour.chips);
    record.set("level", neighbour.player["player"]["level"]);
    record.set("vipPoints", _shelf.spec("VIPSpec", clubTierOf(neighbour.player["player"]))["pointsRequired"]);
    record.set("activeDrinks", neighbour.drinks.active());
    return record;
}

std::vector<Value> Company::spin(Neighbour& neighbour)
{
    std::vector<Value> news;
    neighbour.drinks.takeEmpty();
    const SpinKind kind = neighbour.freeSpins > 0 ? SpinKind::Free : SpinKind::Bet;
    Spin spin{.kind = kind,
        .window = draw(_book, kind, _dice),
        .stake = neighbour.stake,
        .marks = kind == SpinKind::Free ? neighbour.marks : Marks(),
        .shoe = &_shoe};
    spin.judge(_book, _dice);
    neighbour.marks = spin.marks;
    neighbour.chips += spin.payout - (kind == SpinKind::Bet ? neighbour.stake.total() : 0);
    neighbour.freeSpins += spin.freeSpins - (kind == SpinKind::Free);
    if (kind == SpinKind::Bet) {
        for (const Drinks::Sip& sip : neighbour.drinks.sip(_shelf, _dice)) {
            if (sip.grants.isNone())
                continue;
            neighbour.chips += sip.grants["CHIPS"].numberOr(0);
            news.push_back(drinkNews::triggered(sip));
        }
    }
    news.push_back(shown(spin, neighbour.chips));
    return news;
}

Value Company::shown(const Spin& spin, double chips)
{
    Value wins = Value::list();
    for (const Value& outcome : spin.outcomes.items()) {
        if (outcome["outcome"].textOr("") != "loss")
            wins.add(outcome);
    }
    return Value::map({{"type", "SpinAction"}, {"lineBet", spin.stake.lineBet}, {"linesPlayed", spin.stake.lines}, {"wins", wins},
        {"endingChips", chips}});
}

Company::Neighbour* Company::find(const Value& userId)
{
    const auto found
        = std::ranges::find(_neighbours, userId, [](const Neighbour& each) { return each.player["player"]["userId"]; });
    return found == _neighbours.end() ? nullptr : &*found;
}

void Company::free(Neighbour& neighbour, double now, int& revision)
{
    const Value id = neighbour.player["player"]["userId"];
    tell(Value::map({{"type", "SlotsLeaveAction"}}), id, neighbour.seat, now, revision);
    _talk.leave(id);
    neighbour.player = {};
    neighbour.next = now + minutes(0.15, 0.7);
}

void Company::meet(const std::vector<Value>& guests, double now, int& revision)
{
    for (Neighbour& each : _neighbours) {
        const auto isSame = [&](const Value& guest) { return guest["player"]["userId"] == each.player["player"]["userId"]; };
        if (each.isGuest() && std::ranges::none_of(guests, isSame))
            free(each, now, revision);
    }
    for (const Value& guest : guests) {
        const Value& id = guest["player"]["userId"];
        if (find(id))
            continue;
        auto seat = std::ranges::find_if(_neighbours, [](const Neighbour& each) { return each.player.isNone(); });
        if (seat == _neighbours.end())
            seat = std::ranges::find_if_not(_neighbours, &Neighbour::isGuest);
        if (seat == _neighbours.end())
            return;
        if (!seat->player.isNone())
            free(*seat, now, revision);
        *seat
            = {.seat = seat->seat, .player = guest, .chips = guest["player"]["chips"].toNumber(), .next = never, .leaves = never};
        tell(Value::map({{"type", "SlotsSitAction"}, {"player", record(*seat)}}), id, seat->seat, now, revision);
    }
}

void Company::follow(const Value& guestId, Value action, double now, int& revision)
{
    if (Neighbour* guest = find(guestId)) {
        guest->chips = action["endingChips"].numberOr(guest->chips);
        tell(std::move(action), guestId, guest->seat, now, revision);
    }
}

void Company::overhear(const Value& guestId, std::string_view message, double now)
{
    if (const Neighbour* guest = find(guestId))
        _talk.repeat(speaker(*guest), message, now);
}

void Company::notice(const Value& guestId, const Drinks& drinks, double now, int& revision)
{
    Neighbour* guest = find(guestId);
    if (!guest)
        return;
    const auto idOf = [](const Value& glass) { return glass["id"]; };
    const Value before = guest->drinks.active(), active = drinks.active();
    if (std::ranges::equal(before.items(), active.items(), {}, idOf, idOf))
        return;
    guest->drinks.glasses = drinks.glasses;
    for (const Value& glass : before.items()) {
        if (std::ranges::find(active.items(), glass["id"], idOf) == active.items().end())
            tell(drinkNews::ended(glass), guestId, guest->seat, now, revision);
    }
    if (active.size())
        tell(drinkNews::set(drinks), guestId, guest->seat, now, revision);
}

void Company::tell(Value action, const Value& playerId, int seat, double now, int& revision)
{
    action.set("playerId", playerId);
    action.set("seatNumber", seat);
    // Clients play actions in the order of their times, and leave out those with a lower revision than the last one.
    const double last = _actions.empty() ? 0 : _actions.back()["timestamp"].toNumber();
    action.set("timestamp", std::max(now, last));
    action.set("revision", ++revision);
    _actions.push_back(std::move(action));
    if (_actions.size() > keptActions)
        _actions.pop_front();
}

bool Company::treat(std::string_view userId, const Value& drink, const Value& guest, double now, int& revision)
{
    Neighbour* found = find(Value(userId));
    if (!found || found->isGuest())
        return false;
    found->drinks.add(drink, guest);
    found->leaves += minutes(1, 2); // a neighbour with a new drink stays longer
    tell(drinkNews::set(found->drinks), found->player["player"]["userId"], found->seat, now, revision);
    _talk.say(speaker(*found), "thanks", now);
    if (happens(0.5)) {
        _friend = identity(found->player);
        _treatTime = now + minutes(0.5, 1);
    }
    return true;
}

Value Company::takeTreat(double now)
{
    return now < _treatTime ? Value() : std::exchange(_friend, Value());
}

void Company::playOn(double now, int& revision)
{
    if (const double missed = now - _time - longestAbsence; missed > 0) {
        for (Neighbour& each : _neighbours) {
            each.next += missed;
            each.leaves += missed;
        }
    }
    _time = now;
    for (;;) {
        Neighbour& who = *std::ranges::min_element(_neighbours, {}, &Neighbour::next);
        const double time = who.next;
        _talk.playOn(std::min(time, now));
        if (time > now)
            return;
        std::vector<Value> news;
        if (who.player.isNone()) {
            seat(who, time);
            if (who.player.isNone())
                continue;
            news = {Value::map({{"type", "SlotsSitAction"}, {"player", record(who)}})};
            _talk.react(speaker(who), "hello", speakers(), time);
        } else if (who.freeSpins <= 0 && (time >= who.leaves || who.chips < who.stake.total())) {
            free(who, time, revision);
        } else {
            const double before = who.chips;
            news = spin(who);
            const bool isGlad = who.chips - before > 5 * who.stake.total();
            _talk.react(speaker(who), isGlad ? "win" : "idle", speakers(), time);
            constexpr double pauseOdds = 12;
            who.next = time + (_dice.uniform() * pauseOdds < 1 ? minutes(0.3, 0.6) : minutes(0.08, 0.2));
        }
        for (Value& each : news)
            tell(each, who.player["player"]["userId"], who.seat, time, revision);
    }
}

Talk::Speaker Company::speaker(const Neighbour& neighbour) const
{
    return {identity(neighbour.player), neighbour.seat};
}

std::vector<Talk::Speaker> Company::speakers() const
{
    std::vector<Talk::Speaker> all;
    for (const Neighbour& each : _neighbours) {
        if (!each.player.isNone() && !each.isGuest())
            all.push_back(speaker(each));
    }
    return all;
}

Value Company::players() const
{
    Value players = Value::list();
    for (const Neighbour& each : _neighbours) {
        if (!each.player.isNone())
            players.add(record(each));
    }
    return players;
}

Value Company::actionsSince(int revision) const
{
    Value actions = Value::list();
    for (const Value& action : _actions) {
        const bool isOld = action["type"] == Value("SpinAction") && action["timestamp"].toNumber() < _time - oldNews;
        if (action["revision"].toInt32() > revision && !isOld)
            actions.add(action);
    }
    return actions;
}

Value Company::identityOf(size_t place) const
{
    const std::vector<Talk::Speaker> all = speakers();
    return all.empty() ? Value() : all[place % all.size()].who;
}

}
