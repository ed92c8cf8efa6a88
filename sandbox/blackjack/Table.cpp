#include "Table.h"
#include "../Bar.h"
#include "../People.h"
#include "../Shelf.h"
#include <cmath>

namespace house::blackjack {

namespace {

constexpr double cleared = 3.3; // seconds that a client needs to clear the table
constexpr double silence = 20'000, patience = 120'000; // milliseconds until a silent guest is away, and until the seat is lost

}

Table::Table(const Shelf& shelf, const Value& spec, const Settings& settings)
    : id(settings.id)
    , rules(TableRules::read(spec))
    , themeId(spec["themeId"].toInt32())
    , _journal(settings.now)
    , _dice(settings.seed + 2)
    , _shelf(shelf)
    , _dealer(*this, rules, _seats, _journal, settings.seed)
    , _neighbours(shelf, settings.friendId, settings.seed + 1)
    , _company(settings.neighbours)
    , _begun(settings.now)
    , _talk(shelf, {}, settings.now + settings.id, false)
{
    for (int number = 1; number <= std::max(1, rules.seats); ++number)
        _seats.push_back({.number = number, .isInTournament = rules.isTournament});
}

// Coming and going

Seat* Table::find(const Guest& guest)
{
    const auto seat = std::ranges::find(_seats, &guest, &Seat::guest);
    return seat == _seats.end() ? nullptr : &*seat;
}

bool Table::has(const Guest& guest) const
{
    return find(guest);
}

bool Table::hasPlayer(const Value& userId) const
{
    return std::ranges::any_of(_seats, [&](const Seat& seat) { return seat.who["userId"] == userId; });
}

double Table::chipsOf(const Value& userId) const
{
    const auto seat = std::ranges::find(_seats, userId, [](const Seat& each) { return each.who["userId"]; });
    return seat == _seats.end() ? 0 : seat->chips();
}

bool Table::isOnScreen(const Guest& guest) const
{
    const Seat* seat = find(guest);
    return seat && guest.lastHeard - seat->seen <= silence;
}

bool Table::hasCompany(const Seat& seat) const
{
    return std::ranges::any_of(_seats, [&](const Seat& each) { return each.guest && &each != &seat && !each.isAway; });
}

Seat* Table::freeSeat()
{
    const auto guest = std::ranges::find_if(_seats, [](const Seat& seat) { return seat.guest != nullptr; });
    const int wanted = guest == _seats.end() ? int(_seats.size() + 1) / 2 : guest->number;
    Seat* best = nullptr;
    for (Seat& seat : _seats) {
        if (seat.isFree() && (!best || std::abs(seat.number - wanted) < std::abs(best->number - wanted)))
            best = &seat;
    }
    return best;
}

bool Table::sit(Guest& guest)
{
    if (has(guest))
        return true;
    const bool isFirst = std::ranges::none_of(_seats, [](const Seat& seat) { return seat.guest != nullptr; });
    Seat* seat = freeSeat();
    if (!seat)
        return false;
    *seat = {.number = seat->number,
        .who = guest.identity(),
        .guest = &guest,
        .isInTournament = rules.isTournament,
        .seen = _journal.now(),
        .missed = !isFirst, // the others don't wait until the client shows the table
        .isComing = !isFirst,
        .told = guest.chips};
    for (const int number : std::exchange(_company, {})) {
        if (size_t(number) > _seats.size() || !_seats[size_t(number) - 1].isFree())
            continue;
        _neighbours.seat(_seats[size_t(number) - 1], _seats, rules);
        _numNeighbours += _seats[size_t(number) - 1].isNeighbour();
    }
    tellSeat(*seat, &guest);
    return true;
}

void Table::tellSeat(Seat& seat, const Guest* besides)
{
    Value sits = withChips(
        Value::map({{"toSeat", seat.number}, {"player", playerRecord(seat)}, {"xp", seat.guest ? seat.guest->xp : seat.xp}}),
        seat);
    if (seat.guest) {
        sits.set("activeDrinks", seat.guest->drinks.active());
        sits.set("enabledButtons", _dealer.buttons(seat, 0));
        if (_dealer.phase() == Dealer::Phase::Bets)
            sits.set("betDeadline", _dealer.deadline());
    }
    besides ? _journal.tellOthers(*besides, "SitAction", std::move(sits)) : _journal.tell("SitAction", std::move(sits));
}

void Table::standUp(Seat& seat)
{
    _talk.leave(seat.who["userId"]);
    _journal.tell("LeaveAction", Value::map({{"playerId", seat.who["userId"]}, {"seatNumber", seat.number}}));
    seat = {.number = seat.number, .isInTournament = rules.isTournament};
}

bool Table::takeOut(Seat& seat)
{
    const bool isOpen = _dealer.phase() == Dealer::Phase::Bets;
    if (!isOpen && !hasCompany(seat)) {
        seat.isAway = true;
        _dealer.finish();
        return false;
    }
    const bool hasPlayed = !isOpen && !seat.box.isEmpty();
    if (hasPlayed)
        learn(seat);
    _dealer.excuse(seat);
    if (hasPlayed && played)
        played(*seat.guest);
    return true;
}

void Table::leave(Guest& guest)
{
    if (Seat* seat = find(guest)) {
        takeOut(*seat);
        standUp(*seat);
    }
}

void Table::sendHome(Guest& guest)
{
    countChips();
    Seat* seat = find(guest);
    if (seat && !seat->box.isEmpty() && takeOut(*seat))
        tellSeat(*seat); // without cards
}

bool Table::changeSeat(Guest& guest, int number)
{
    Seat& from = *find(guest);
    if (number < 1 || size_t(number) > _seats.size() || rules.isTournament || !from.box.isEmpty()
        || !_seats[size_t(number) - 1].isFree())
        return false;
    Seat& to = _seats[size_t(number) - 1];
    _journal.tell("LeaveAction", Value::map({{"playerId", guest.id}, {"seatNumber", from.number}}));
    std::swap(from, to);
    std::swap(from.number, to.number);
    tellSeat(to);
    return true;
}

// Time

void Table::visit(Guest& guest, double now)
{
    find(guest)->seen = now;
    if (const double gap = now - _journal.now(); gap > longestAbsence)
        _dealer.postpone(gap);
    _journal.moveTo(now);
    for (Seat& seat : _seats)
        seat.isAway = seat.guest && now - seat.seen > silence;
    countChips();
    _talk.setLocale(guest.locale);
    _talk.playOn(now);
    _dealer.goOn();
    beginOnceReady();
}

void Table::ready(Guest& guest)
{
    constexpr double longestWin = 5 * second; // that a guest may look at while others wait
    Seat& seat = *find(guest);
    if (std::exchange(seat.isComing, false))
        seat.missed = 0;
    if (!isBetween())
        return _dealer.askAgain(seat);
    if (std::ranges::none_of(_seats, &Seat::isReady))
        _waitsUntil = _journal.shown() + longestWin;
    seat.isReady = true;
    beginOnceReady();
}

void Table::beginOnceReady()
{
    const auto isAwaited = [](const Seat& seat) { return seat.guest && !seat.isReady && !seat.isAway && !seat.missed; };
    if (isBetween() && std::ranges::any_of(_seats, &Seat::isReady)
        && (_journal.now() >= _waitsUntil || std::ranges::none_of(_seats, isAwaited)))
        newRound();
}

void Table::newRound()
{
    if (!std::exchange(_isFirst, false))
        _journal.beginRound();
    for (Seat& seat : _seats) {
        seat.isReady = false;
        if (seat.guest && _journal.now() - seat.seen > patience && hasCompany(seat))
            standUp(seat);
        else if (std::exchange(seat.hasOtherDrinks, false) && hasCompany(seat))
            tellSeat(seat, seat.guest); // clients draw another player's drinks when that player sits down
    }
    if (!rules.isTournament)
        changeNeighbours();
    _dealer.begin();
}

// Neighbours

void Table::changeNeighbours()
{
    const int numGuests = int(std::ranges::count_if(_seats, [](const Seat&seat) { return seat.guest != nullptr; })),
              numHere = int(std::ranges::count_if(_seats, &Seat::isNeighbour)),
              wanted = std::min(_numNeighbours, int(_seats.size()) - numGuests - 1); // the next friend finds a free seat
    bool isCrowded = numHere > wanted, hasLeft = false;
    for (Seat& seat : _seats) {
        if (!seat.isNeighbour())
            continue;
        const bool playsAsGuest = _shelf.isPlayed(seat.who["networkUserId"].text()),
                   isMistakable = _neighbours.isMistakable(seat.who["userId"], seat.who["imageUrl"], _seats);
        if (std::exchange(isCrowded, false) || playsAsGuest || isMistakable || --seat.roundsLeft <= 0
            || seat.stack < rules.minBet) {
            standUp(seat);
            hasLeft = true;
        } else if (_neighbours.isGenerous()) {
            const double amount = std::max(1., std::floor(rules.minBet / 5));
            seat.stack -= amount;
            _journal.tell("TipDealerAction", Value::map({{"userId", seat.who["userId"]}, {"tipAmount", amount}}));
            _journal.tell(
                "ChipsAddedAction", Value::map({{"userId", seat.who["userId"]}, {"amount", -amount}, {"total", seat.stack}}));
        }
    }
    Seat* free = !hasLeft && numHere < wanted ? freeSeat() : nullptr;
    if (!free)
        return;
    _neighbours.seat(*free, _seats, rules);
    if (!free->isFree())
        tellSeat(*free);
}

std::vector<Talk::Speaker> Table::speakers() const
{
    std::vector<Talk::Speaker> all;
    for (const Seat& seat : _seats) {
        if (seat.isNeighbour())
            all.push_back({seat.who, seat.number});
    }
    return all;
}

bool Table::hear(Guest& guest, std::string_view message)
{
    return _talk.hear({guest.identity(), find(guest)->number}, message, speakers(), _journal.now());
}

// Chips

void Table::countChips()
{
    for (Seat& seat : _seats) {
        const double more = seat.guest ? seat.guest->chips - seat.told : 0;
        if (more == 0 || rules.isTournament)
            continue;
        seat.told = seat.guest->chips;
        _journal.tell("ChipsAddedAction", Value::map({{"userId", seat.guest->id}, {"amount", more}, {"total", seat.told}}));
    }
}

void Table::tip(Guest& guest)
{
    constexpr double share = 0.2;
    double amount = std::floor(rules.minBet * share);
    if (const double digit = std::pow(10, std::floor(std::log10(std::max(1., amount)))); amount >= 1000)
        amount = std::floor(amount / digit) * digit;
    if (rules.isTournament || amount < 1 || guest.chips < amount)
        return;
    guest.chips -= amount;
    _journal.tell("TipDealerAction", Value::map({{"userId", guest.id}, {"tipAmount", amount}}));
    countChips();
}

Purses Table::atStake(const Guest& guest) const
{
    const Seat* seat = find(guest);
    return {{"CHIPS", seat ? seat->box.atStake() : 0}};
}

// Counts the result of a hand.
void Table::handOver(Seat& seat, double won, bool isBlackjack)
{
    seat.hasJustWon = won > 0;
    if (!seat.guest)
        return;
    seat.wins = won > 0 ? seat.wins + 1 : won < 0 ? 0 : seat.wins;
    constexpr int admired = 4; // wins in a row
    if (isBlackjack || seat.wins == admired)
        _talk.admire(speakers(), _journal.shown());
    Counters& counters = seat.guest->counters;
    counters.countRound(won > 0);
    ++counters["hands"];
    counters["handsWon"] += won > 0;
    counters["handsLost"] += won < 0;
    counters["blackjacks"] += isBlackjack;
    if (rules.isTournament) // its chips are worth nothing elsewhere
        return;
    counters.beginHour(_journal.now());
    counters["handsGain"] += std::max(0., won);
    counters["largestHand"] = std::max(counters["largestHand"], won);
}

double Table::learn(Seat& seat)
{
    constexpr double forRound = 10, chipsForPoint = 10, most = 200;
    if (seat.box.isEmpty() || rules.isTournament)
        return 0;
    const double earned = std::min(most, forRound + std::floor(seat.box.staked / chipsForPoint));
    if (seat.guest)
        seat.guest->learn(earned, _journal.now());
    else
        seat.xp += earned;
    return earned;
}

void Table::roundOver()
{
    endOfRound();
    Value summaries = Value::list();
    for (Seat& seat : _seats) {
        if (seat.isFree())
            continue;
        if (seat.guest && !seat.box.isEmpty() && !rules.isTournament)
            sipDrinks(seat);
        const double earned = learn(seat);
        summaries.add(withChips(Value::map({{"seatNumber", seat.number}, {"player", playerRecord(seat)},
                                    {"xp", seat.guest ? seat.guest->xp : seat.xp}, {"earnedXp", earned}, {"place", seat.rank}}),
            seat));
    }
    _journal.tell("EndOfRoundAction",
        Value::map({{"shoeCardsRemaining", _dealer.cardsLeft()}, {"seatSummaries", summaries},
            {"tournamentRoundsRemaining", roundsLeft()}}),
        cleared);
    _state = "DONE";
    for (Seat& seat : _seats) {
        const bool hasPlayed = !std::exchange(seat.box, {}).isEmpty();
        if (hasPlayed && seat.guest && played)
            played(*seat.guest);
    }
    roundTold();
}

// Drinks

void Table::sipDrinks(Seat& seat)
{
    const auto tell
        = [this](const std::string& act, Value fields) { _journal.tell((act + "DrinkAction").c_str(), std::move(fields)); };
    if (!bar::sipAtTable(*seat.guest, _shelf, seat.number, tell, drinkWon))
        return;
    seat.hasOtherDrinks = true;
    if (!seat.guest->drinks.glasses.empty())
        showDrinks(*seat.guest);
}

void Table::showDrinks(Guest& guest)
{
    Seat* seat = find(guest);
    if (!seat)
        return;
    countChips(); // the drinks may have been paid with chips
    _journal.tell("SetActiveDrinksAction",
        Value::map({{"playerId", guest.id}, {"seatNumber", seat->number}, {"activeDrinks", guest.drinks.active()}}));
    seat->hasOtherDrinks = true;
}

// Records for the clients

Value Table::playerRecord(const Seat& seat) const
{
    Value player = seat.who;
    player.set("activeDrinks", seat.guest ? seat.guest->drinks.active() : Value::list());
    player.set("tournamentClass", seat.guest ? "FREE" : "BOT");
    return player;
}

Value Table::handRecord(const Seat& seat, size_t hand, bool isOwn) const
{
    Value record = Value::map(), cards = Value::list(), totals = Value::list();
    if (hand < seat.box.hands.size()) {
        const Box::Played& played = seat.box.hands[hand];
        for (const Card& card : played.list)
            cards.add(card.id());
        if (cards.size())
            totals = played.totals();
        record = Value::map({{"hasSplit", played.isSplit}});
        if (isOwn || !played.isLost) // with a bet, the client draws its chips again; the guest's own hand stays in the round
            record.set("bet", played.bet);
        if (played.added > 0) {
            record.set("doubledDown", 1);
            record.set("doubleBet", played.added);
        }
    }
    record.set("cards", cards);
    record.set("handValues", totals);
    record.set("enabledButtons", isOwn ? _dealer.buttons(seat, hand) : Value::list());
    return record;
}

Value Table::record(const Guest& reader, int sinceRevision, double sinceTime) const
{
    Value seats = Value::list();
    for (const Seat& seat : _seats) {
        if (seat.isFree())
            continue;
        Value hands = Value::list();
        for (size_t hand = 0; hand < std::max<size_t>(1, seat.box.hands.size()); ++hand)
            hands.add(handRecord(seat, hand, seat.guest == &reader));
        seats.add(Value::map({{"seatNumber", seat.number}, {"player", playerRecord(seat)}, {"chips", seat.chips()},
            {"xp", seat.guest ? seat.guest->xp : seat.xp}, {"place", seat.rank}, {"hands", hands}}));
    }
    const char* states[] = {_state.c_str(), "BET", "INSURANCE", "PLAY"};
    return Value::map({{"id", id}, {"specId", rules.id}, {"revision", _journal.revision(reader)}, {"round", round()},
        {"state", states[size_t(_dealer.phase())]}, {"serverTime", _journal.now()},
        {"lastSocialEventTime", std::max(_talk.said().last(), _begun)}, {"shoeCardsRemaining", _dealer.cardsLeft()},
        {"activeSeatNumber", _dealer.activeSeat()}, {"activeHandNumber", _dealer.activeHand()},
        {"tournamentRoundsRemaining", roundsLeft()}, {"dealerCards", _dealer.cards()}, {"dealerHandValues", _dealer.totals()},
        {"seats", seats}, {"actions", _journal.since(sinceRevision, reader)},
        {"events", _talk.said().since(sinceTime, reader.profile.ignored)}});
}

bool Table::hasNews(const Guest& reader, int sinceRevision, double sinceTime) const
{
    return _journal.revision(reader) != sinceRevision || _talk.said().last() > sinceTime;
}

}
