#include "Table.h"
#include "../Bar.h"
#include "../Guest.h"
#include "../Mix.h"
#include "../People.h"
#include "../Shelf.h"
#include <algorithm>

namespace house::holdem {

namespace {

// Milliseconds until a silent guest counts as away, and until a seat without chips is freed. A client whose poll got lost is
// silent for half a minute.
constexpr double silence = 40'000, patience = 30'000;
constexpr double betweenHands = 2.2, firstHand = 6; // seconds
constexpr double quiet = 8'000, longQuiet = 90'000; // milliseconds between two remarks of neighbours: at least, and at most
// Stacks of neighbours in big blinds: richer ones leave, poorer ones buy chips up to `usual`.
constexpr double richest = 125, poorest = 20, usual = 50;

double cheapestSeat(const Shelf& shelf)
{
    double price = INFINITY;
    for (const Value& table : shelf.specs("PokerTableSpec"))
        price = std::min(price, table["minFund"].toNumber());
    return price;
}

}

Table::Table(
    int id, const Value& spec, const Shelf& shelf, size_t numNeighbours, bool isNew, double now, uint64_t seed, IsBusy isBusy)
    : id(id)
    , spec(spec)
    , _chairs(size_t(spec["numSeats"].toInt32()))
    , _clock(now)
    , _dice(seed + uint64_t(id))
    , _shelf(shelf)
    , _people(playersOf(shelf, {"people", "others", "cardPlayers"}))
    , _isBusy(std::move(isBusy))
    , _talk(shelf, {}, now + id, false)
    , _dealer(_chairs, _clock, _record, _dice)
    , _paidIn(_chairs.size())
{
    mix(_people, _dice);
    for (size_t at = 0; at < _chairs.size(); ++at)
        _chairs[at].seat = int(at) + 1;
    for (size_t count = 0; count < numNeighbours; ++count) {
        if (isNew)
            _clock.beside(2 + 3 * double(count), [this] { invite(); });
        else
            invite();
    }
}

// Players at the table

const Chair* Table::chairOf(const Guest& guest) const
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    return chair == _chairs.end() ? nullptr : &*chair;
}

bool Table::hasPlayer(const Value& userId) const
{
    return std::ranges::any_of(_chairs, [&](const Chair& chair) { return !chair.isFree() && chair.who["userId"] == userId; });
}

bool Table::hasGuests() const
{
    return std::ranges::any_of(_chairs, [](const Chair& chair) { return chair.guest; });
}

int Table::numPlayers() const
{
    return int(std::ranges::count_if(_chairs, [](const Chair& chair) { return !chair.isFree(); }));
}

bool Table::isWatched(double time)
{
    bool isWatched = false;
    for (const auto& [guest, seen] : _visitors) {
        const bool isHere = time - seen <= silence;
        isWatched = isWatched || isHere;
        if (const auto chair = std::ranges::find(_chairs, guest, &Chair::guest); chair != _chairs.end())
            chair->isAway = !isHere;
    }
    return isWatched;
}

bool Table::hasSpectator() const
{
    return std::ranges::any_of(
        _visitors, [this](const auto& visitor) { return _clock.time() - visitor.second <= silence && !chairOf(*visitor.first); });
}

void Table::visit(Guest& guest, double now)
{
    _clock.run(now, [this](double time) { return isWatched(time); });
    const auto known = std::ranges::find(_visitors, &guest, &std::pair<Guest*, double>::first);
    if (known == _visitors.end())
        _visitors.emplace_back(&guest, now);
    else
        known->second = now;
    isWatched(now);
    if (const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest); chair != _chairs.end())
        deliver(*chair);
    _talk.setLocale(guest.locale);
    _talk.playOn(now);
    if (_clock.isStill())
        _clock.moveTo(now);
}

void Table::wake()
{
    if (_clock.isStill())
        _clock.then(firstHand, [this] { rest(); });
}

// Coming and going

Chair* Table::freeChair(int seat)
{
    // The seat of a player who has left stays reserved while their cards can still win this hand.
    const auto isFree = [this](const Chair& chair) {
        const Hand::Player* dealt = _dealer.hand() ? _dealer.hand()->at(chair.seat) : nullptr;
        return chair.isFree() && (!dealt || dealt->hasFolded);
    };
    if (seat > 0 && size_t(seat) <= _chairs.size() && isFree(_chairs[size_t(seat - 1)]))
        return &_chairs[size_t(seat - 1)];
    const auto next = std::ranges::find_if(_chairs, isFree);
    return next == _chairs.end() ? nullptr : &*next;
}

double Table::firstStack()
{
    return std::clamp(
        std::round(usualStack() * (0.7 + 0.6 * _dice.uniform())), spec["minFund"].toNumber(), spec["maxFund"].toNumber());
}

void Table::invite()
{
    const auto isStranger = [this](const Value& person) {
        return !_shelf.isPlayed(person["id"].text()) && std::ranges::none_of(_chairs, [&](const Chair& chair) {
            return !chair.isFree()
                && (chair.who["userId"] == person["player"]["userId"] || chair.who["imageUrl"] == person["picture"]);
        });
    };
    auto person = std::ranges::find_if(
        _people, [&](const Value& each) { return isStranger(each) && !_isBusy(each["player"]["userId"]); });
    if (person == _people.end())
        person = std::ranges::find_if(_people, isStranger);
    std::vector<int> free;
    for (const Chair& chair : _chairs) {
        if (chair.isFree() && freeChair(chair.seat) == &chair)
            free.push_back(chair.seat);
    }
    const bool isForGuest = free.size() == 1 && !isCup() && hasSpectator();
    if (person == _people.end() || free.empty() || isForGuest)
        return;
    Chair& chair = _chairs[size_t(free[size_t(_dice.whole(0, int64_t(free.size()) - 1))] - 1)];
    chair = {.seat = chair.seat, .who = identity(*person), .temper = &temperOf((*person)["temper"].text())};
    chair.stack = firstStack();
    std::rotate(person, person + 1, _people.end()); // the last to leave are the last to return
    tell("PokerSit",
        Value::map({{"seatNumber", chair.seat}, {"player", playerOf(chair)}, {"seated", Value::map({{chair.id(), chair.seat}})},
            {"activeDrinks", Value::list()}}));
}

bool Table::sit(Guest& guest, int seat)
{
    if (chairOf(guest))
        return true;
    Chair* chair = isOpen() ? freeChair(seat) : nullptr;
    if (!chair)
        return false;
    *chair = {.seat = chair->seat, .who = guest.identity(), .guest = &guest};
    chair->waitsUntil = _clock.time() + patience;
    guest.nextRound = 0;
    Value seated = Value::map();
    for (const Chair& each : _chairs) {
        if (!each.isFree())
            seated.set(each.id(), each.seat);
    }
    tell("PokerSit",
        Value::map({{"seatNumber", chair->seat}, {"player", playerOf(*chair)}, {"seated", seated},
            {"activeDrinks", guest.drinks.active()}}));
    if (Chair* next = neighbour(chair))
        _clock.beside(
            1.5, [this, next, seat = chair->seat] { remark(*next, _dice.uniform() < 0.5 ? "evening" : nullptr, "Smile", seat); });
    return true;
}

void Table::standUp(Chair& chair)
{
    _talk.leave(chair.who["userId"]);
    _paidIn[size_t(chair.seat - 1)] = 0; // whoever sits down here now wasn't dealt in
    tell("StandUp", Value::map({{"seatNumber", chair.seat}}));
    if (chair.guest) {
        if (!chair.guest->nextRound) // otherwise the guest may be at another game already
            chair.guest->nextRound = cheapestSeat(_shelf);
        if (double* purse = chair.guest->purse(spec["currency"].text()); purse && !isCup())
            *purse += chair.stack + chair.coming;
    } else if (!isCup())
        _clock.beside(3, [this] { invite(); });
    chair = {.seat = chair.seat};
}

void Table::leave(Guest& guest)
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    if (chair != _chairs.end()) {
        _dealer.leave(*chair);
        standUp(*chair);
        // Without a visit the table's clock stands still, and the guest would never get what they can still win.
        _clock.playOut([this] { return _dealer.isAwaited(); });
    }
}

Purses Table::atStake(const Guest& guest) const
{
    const Chair* chair = chairOf(guest);
    return {{spec["currency"].toText(), (chair ? chair->stack + chair->coming : 0) + _dealer.atStake(guest)}};
}

void Table::setAway(Guest& guest, bool isAway)
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    if (chair == _chairs.end())
        return;
    const int before = std::exchange(chair->idle, isAway ? 11 : 0);
    if (chair->idle != before)
        _dealer.restartTurn(guest); // the client's clock begins again, too
}

// Chips

const char* Table::fund(Guest& guest, double amount)
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    double* purse = guest.purse(spec["currency"].text());
    const double stack = chair == _chairs.end() ? 0 : chair->stack + chair->coming;
    if (chair == _chairs.end() || !purse)
        return "You don't sit at this table";
    if (!(amount >= (stack > 0 ? 1 : spec["minFund"].numberOr(1))) || amount != std::floor(amount)
        || stack + amount > spec["maxFund"].toNumber())
        return "The table doesn't take this sum";
    if (amount > *purse)
        return "{UI.refused_price}";
    *purse -= amount;
    if (stack == 0)
        chair->buyIn = amount;
    chair->coming += amount;
    deliver(*chair);
    if (!_dealer.isPlaying())
        _clock.then(1, [this] { rest(); });
    return nullptr;
}

// As soon as the player has no cards.
void Table::deliver(Chair& chair)
{
    const Hand::Player* player = _dealer.playerOf(*chair.guest);
    if (chair.coming > 0 && (!player || player->hasFolded))
        payIn(chair, std::exchange(chair.coming, 0));
}

void Table::payIn(Chair& chair, double amount)
{
    chair.stack += amount;
    if (double& paidIn = _paidIn[size_t(chair.seat - 1)]; paidIn > 0)
        paidIn += amount;
    chair.waitsUntil = 0;
    if (chair.guest)
        chair.guest->nextRound = 0;
    tell("Fund", Value::map({{"seatNumber", chair.seat}, {"amount", chair.stack}}));
}

void Table::settle(Chair& chair)
{
    const double big = blinds().big;
    if (!chair.guest) {
        if (chair.stack < poorest * big)
            payIn(chair, usual * big - chair.stack);
        else if (chair.stack > richest * big || (!numFree() && hasSpectator())) {
            remark(chair, "goodnight");
            standUp(chair);
        }
        return;
    }
    if (chair.isAway) {
        standUp(chair);
        return;
    }
    if (chair.coming > 0)
        payIn(chair, std::exchange(chair.coming, 0));
    if (chair.stack > 0)
        return;
    double* purse = chair.guest->purse(spec["currency"].text());
    const auto& wishes = chair.guest->holdem;
    const bool buysInAgain = wishes.reBuysIn && !wishes.topsUp; // players who top up send for new chips themselves
    if (buysInAgain && purse && chair.buyIn > 0 && *purse >= chair.buyIn) {
        *purse -= chair.buyIn;
        payIn(chair, chair.buyIn);
    } else if (!chair.waitsUntil) {
        chair.waitsUntil = _clock.time() + patience;
        chair.guest->nextRound = cheapestSeat(_shelf);
    } else if (_clock.time() > chair.waitsUntil)
        standUp(chair);
}

// Hands

Blinds Table::blinds() const
{
    const double small = spec["blindSchedule"]["smallBlinds"][0].toNumber();
    return {.small = small, .big = small * spec["blindRatio"].numberOr(2), .isLimit = spec["limitPoker"].truth()};
}

void Table::rest()
{
    for (Chair& chair : _chairs) {
        if (!chair.isFree())
            settle(chair);
    }
    if (!isWatched(_clock.time()))
        return; // the table stands still until a guest asks for it
    _clock.then(betweenHands, [this] { deal(); });
}

void Table::deal()
{
    if (std::ranges::count_if(_chairs, &Chair::hasChips) < 2) {
        rest();
        return;
    }
    const auto isPerson = [](const Chair& chair) { return chair.guest && chair.hasChips(); };
    const auto person = std::ranges::find_if(_chairs, isPerson);
    std::ranges::transform(_chairs, _paidIn.begin(), &Chair::stack);
    const HandWish wish = person != _chairs.end() && nextHand
        ? nextHand(*person->guest, std::ranges::count_if(_chairs, isPerson) == 1)
        : HandWish();
    const auto seconds = [this](const char* key, double usual) { return std::floor(spec[key].numberOr(usual) / 1000); };
    _dealer.begin({.blinds = blinds(),
                      .usualStack = usualStack(),
                      .currency = isCup() ? "" : spec["currency"].toText(),
                      .turnTimes
                      = {seconds("turnTimeout", 15'000), seconds("idleTurnTimeout", 8'000), seconds("absentTurnTimeout", 3'000)}},
        wish, [this] {
            if (!isCup())
                sipDrinks(_paidIn);
            comment(_paidIn);
            rest();
        });
}

// Drinks

void Table::sipDrinks(const std::vector<double>& before)
{
    const auto tell
        = [this](const std::string& act, Value fields) { this->tell((act + "PokerDrinkAction").c_str(), std::move(fields)); };
    for (Chair& chair : _chairs) {
        if (!chair.guest || !before[size_t(chair.seat - 1)]) // was not dealt in
            continue;
        if (bar::sipAtTable(*chair.guest, _shelf, chair.seat, tell, drinkWon) && !chair.guest->drinks.glasses.empty())
            showDrinks(*chair.guest);
    }
}

void Table::showDrinks(const Guest& guest)
{
    tell("SetActivePokerDrinksAction", guest, Value::map({{"playerId", guest.id}, {"activeDrinks", guest.drinks.active()}}));
}

// Chat

Chair* Table::neighbour(const Chair* besides)
{
    std::vector<Chair*> all;
    for (Chair& chair : _chairs) {
        if (!chair.isFree() && !chair.guest && &chair != besides)
            all.push_back(&chair);
    }
    return all.empty() ? nullptr : all[size_t(_dice.whole(0, int64_t(all.size()) - 1))];
}

void Table::remark(const Chair& chair, const char* occasion, const char* emoji, int toSeat)
{
    if (chair.isFree() || chair.guest || _clock.time() - _lastRemark < quiet)
        return;
    _lastRemark = _clock.time();
    if (occasion)
        _talk.say({chair.who, chair.seat}, occasion, _clock.time());
    else
        tell("SendEmoji",
            Value::map({{"seatNumber", chair.seat}, {"opponentSeatNumber", toSeat ? toSeat : chair.seat}, {"texture", emoji}}));
}

std::vector<Talk::Speaker> Table::speakers() const
{
    std::vector<Talk::Speaker> all;
    for (const Chair& chair : _chairs) {
        if (!chair.isFree() && !chair.guest)
            all.push_back({chair.who, chair.seat});
    }
    return all;
}

void Table::comment(const std::vector<double>& before)
{
    const double big = blinds().big;
    for (size_t at = 0; at < _chairs.size(); ++at) {
        if (!before[at]) // was not dealt in
            continue;
        const Chair& chair = _chairs[at];
        const double won = (chair.stack - before[at]) / big;
        if (chair.guest) {
            chair.guest->counters.countRound(won > 0);
            ++chair.guest->counters["holdemHands"];
            chair.guest->counters["holdemWins"] += won > 0;
        }
        if (chair.guest && won >= 15) {
            if (const Chair* loser = neighbour())
                _clock.beside(1, [this, loser, seat = chair.seat] {
                    remark(*loser, _dice.uniform() < 0.5 ? "praise" : nullptr, "Thumb", seat);
                });
        } else if (!chair.isFree() && !chair.guest && won <= -25)
            _clock.beside(1, [this, &chair] { remark(chair, nullptr, "Cry"); });
    }
    if (_clock.time() - _lastRemark > longQuiet) {
        if (const Chair* anyone = neighbour())
            remark(*anyone, "weather");
    }
}

void Table::tell(const char* type, const Guest& guest, Value fields)
{
    if (const Chair* chair = chairOf(guest)) {
        fields.set("seatNumber", chair->seat);
        tell(type, std::move(fields));
    }
}

void Table::sendEmoji(Guest& guest, int toSeat, const Value& texture)
{
    tell("SendEmoji", guest, Value::map({{"opponentSeatNumber", toSeat}, {"texture", texture}}));
    const Chair* receiver = toSeat > 0 && size_t(toSeat) <= _chairs.size() ? &_chairs[size_t(toSeat - 1)] : nullptr;
    if (const Chair* own = chairOf(guest); receiver && own && receiver != own && _dice.uniform() * 3 < 2)
        _clock.beside(2 + 2 * _dice.uniform(), [this, receiver, seat = own->seat] { remark(*receiver, nullptr, "Wink", seat); });
}

bool Table::say(Guest& guest, std::string_view line)
{
    const Chair* chair = chairOf(guest);
    return _talk.hear({guest.identity(), chair ? chair->seat : 0}, line, speakers(), _clock.time());
}

void Table::answer(std::string_view line)
{
    if (const Chair* speaker = neighbour())
        _talk.repeat({speaker->who, speaker->seat}, line, _clock.time());
}

// Records for the client

Value Table::playerOf(const Chair& chair) const
{
    Value player = chair.who;
    const Hand::Player* dealt = _dealer.hand() ? _dealer.hand()->at(chair.seat) : nullptr;
    player.set("seatNumber", chair.seat);
    player.set("chips", chair.stack);
    player.set("balance", chair.stack);
    player.set("bet", dealt ? dealt->bet : 0);
    player.set("idleCount", chair.idle);
    player.set("numberOfOpponentsSeated", numPlayers() - 1);
    if (chair.guest) {
        player.set("xp", chair.guest->xp);
        player.set("activeDrinks", chair.guest->drinks.active());
    }
    return player;
}

Value Table::picture(int revision, double lastSaid, double now) const
{
    const Hand* hand = _dealer.hand();
    Value players = Value::map(), seats = Value::list(), pots = Value::list();
    for (const Chair& chair : _chairs) {
        if (!chair.isFree())
            players.set(chair.id(), playerOf(chair));
    }
    if (hand) {
        for (const Hand::Player& player : hand->players()) {
            const Chair& chair = _chairs[size_t(player.seat - 1)];
            if (!player.hasFolded && !chair.isFree())
                seats.add(Value::map({{"seatNumber", player.seat}, {"playerId", chair.id()}, {"bet", player.bet}}));
        }
        for (const double pot : hand->pots())
            pots.add(Value::map({{"value", pot}}));
    }
    const Blinds blinds = this->blinds();
    return Value::map(
        {{"id", id}, {"specId", spec["id"]}, {"revision", _record.revision()}, {"round", _dealer.round()}, {"serverTime", now},
            {"tournament", isCup()}, {"newTable", false}, {"dealerButton", _dealer.button()}, {"smallBlind", blinds.small},
            {"bigBlind", blinds.big}, {"bet", hand ? hand->toMatch() : 0}, {"raisesThisRound", hand ? hand->bets() : 0},
            {"board", Value::map({{"cards", hand ? codesOf(hand->board()) : Value::list()}})}, {"pots", pots},
            {"players", players}, {"seats", seats}, {"actions", _record.actionsSince(revision)},
            {"lastSocialEventTime", std::max(said().last(), lastSaid)}});
}

Value Table::secretsOf(const Guest& guest)
{
    const Hand::Player* player = _dealer.playerOf(guest);
    if (!player)
        return {};
    const Hand& hand = *_dealer.hand();
    const std::vector<Card> cards = hand.cardsOf(*player);
    const int numOpponents = int(hand.showdown().size()) - 1;
    Meter& meter = _meters[player->seat];
    if (meter.round != _dealer.round() || meter.numCards != cards.size() || meter.numOpponents != numOpponents) {
        constexpr int numTries = 500;
        meter = {
            _dealer.round(), cards.size(), numOpponents, chanceToWin(player->cards, hand.board(), numOpponents, numTries, _dice)};
    }
    return Value::map({{"holeCards", Value::map({{"cards", codesOf(player->cards)}})},
        {"winPercentage", player->hasFolded ? 0 : meter.chance}, {"handDescription", describe(worthOf(cards), cards.size())}});
}

Value Table::summary() const
{
    Value players = Value::list();
    for (const Chair& chair : _chairs) {
        if (chair.isFree())
            continue;
        Value player = chair.who;
        player.set("seatNum", chair.seat);
        player.set("tableBalance", chair.stack);
        players.add(std::move(player));
    }
    Value summary = Value::map({{"_type", "PokerGameSummary"}, {"gameId", id}, {"gameSpecId", spec["id"]},
        {"seats", spec["numSeats"]}, {"players", numPlayers()}, {"locked", false}, {"playerIds", players}});
    for (const char* key : {"maxPlayers", "minFund", "maxFund", "currency", "limitPoker", "theme", "blindSchedule", "turnTimeout",
             "idleTurnTimeout"})
        summary.set(key, spec[key]);
    return summary;
}

}
