#include "Room.h"
#include "../Guest.h"
#include "../Mix.h"
#include "../People.h"
#include "../Shelf.h"
#include "../guest/Collections.h"
#include "base/Numbers.h"
#include <algorithm>

namespace house::bingo {

namespace {

constexpr double second = 1000; // milliseconds
constexpr double longWait = 13.5, shortWait = 10, noClaims = 1; // seconds
constexpr double pause = 3; // between two rounds: on a slow line, the last marks and claims come that late
constexpr double longestSilence = 90 * second;
constexpr double untilMercy = 5; // seconds from a full line to the server's claim for a player who has claimed too early
constexpr int quietBalls = 5, haste = 5; // after quietBalls balls, the rest come five times as fast if no guest has a card left
constexpr int lastOrder = 8; // cards can be bought before this ball
// Beans: the client doesn't know the price of an offered card, and may think that the player has more left.
constexpr double credit = 10;
constexpr double fullPrice = 5; // of an offered card with a full line
constexpr size_t keptActions = 400, mostCards = 6;
constexpr double chattyOdds = 0.25;
constexpr const char *waiting = "WAITING_FOR_PLAYERS", *calling = "BALL_CALLING", *calledOut = "END_OF_CALLS",
                     *over = "END_OF_ROUND";

}

Room::Room(const Value& spec, const Shelf& shelf, std::string_view locale, double now, uint64_t seed)
    : spec(spec)
    , _shelf(shelf)
    , _hall(hallOf(spec["id"].toInt32()))
    , _dice(seed * 31 + uint64_t(spec["id"].toNumber()))
    , _talk(shelf, locale, now)
    , _people(playersOf(shelf, {"others", "people"}))
    , _time(now)
{
    mix(_people, _dice);
}

// Time

void Room::playOn(double now)
{
    for (Player& player : _players) {
        if (player.visit && now - player.lastSeen > longestSilence)
            leave(*player.guest);
    }
    while (hasGuests() && next() <= now) {
        auto due = _due.extract(_due.begin());
        _time = due.key();
        due.mapped()();
    }
    _talk.playOn(now);
    _time = std::max(_time, now);
}

// Plays the round to its end for guests who have left.
void Room::finish()
{
    const double now = _time;
    if (std::ranges::none_of(_players, [](const Player& player) { return player.guest && player.isLive(); }))
        _due.clear();
    while (!_due.empty() && _state != over) {
        auto due = _due.extract(_due.begin());
        _time = std::max(_time, due.key());
        due.mapped()();
    }
    _due.clear();
    for (Player& player : _players) {
        if (player.guest)
            player.guest->bingo.isPlaying = false;
    }
    _time = now;
}

// The round

void Room::begin(double time, double seconds, bool isWoken)
{
    constexpr int early = 3; // neighbours with cards when a guest starts the hall's first round
    ++_round;
    _due.clear();
    _order.clear();
    _balls.clear();
    _numCards = _numBingos = 0;
    std::erase_if(_players, [](const Player& player) { return !player.visit; });
    for (Player& player : _players) {
        player.cards.clear();
        player.results.clear();
        player.collectibles.clear();
        player.notches = 0;
        player.hasErred = false;
        player.guest->bingo.isPlaying = false;
    }
    _changes = time + seconds * second;
    change(waiting);
    at(_changes, [this] { start(); });
    const int numComing = numNeighbours(_dice);
    for (int i = 0; i < numComing; ++i) {
        std::rotate(_people.begin(), _people.begin() + 1, _people.end()); // the last to leave are the last to return
        const Value& person = _people.back();
        Player& neighbour = _players.emplace_back();
        neighbour.who = identity(person);
        neighbour.who.set("xp", person["player"]["level"].toNumber() * 300);
        neighbour.who.set("balance", 20 + person["player"]["level"].toNumber() * 3);
        neighbour.seat = i + 1;
        const int count = bingo::numCards(_dice);
        if (isWoken && i < early)
            add(neighbour, count);
        else
            at(time + _dice.uniform() * (seconds - 0.5) * second, [this, &neighbour, count] { add(neighbour, count); });
    }
}

void Room::start()
{
    change("ROUND_STARTS");
    change(calling);
    _order = drawBalls(_dice);
    const auto guest = std::ranges::find_if(_players, [](const Player& player) { return player.visit && !player.cards.empty(); });
    const Value wish = nextBalls ? nextBalls(guest == _players.end() ? nullptr : guest->guest) : Value();
    size_t place = 0;
    const auto bringForward = [&](int ball) {
        const auto found = std::find(_order.begin() + long(place), _order.end(), ball);
        if (found != _order.end())
            std::iter_swap(_order.begin() + long(place++), found);
    };
    for (const Value& ball : wish["balls"].items())
        bringForward(ball.toInt32());
    if (const size_t last = size_t(wish["line"].numberOr(0)); last > 0 && guest != _players.end()) {
        constexpr size_t row[] = {2, 7, 17, 22}; // the row through the free centre, without it
        for (size_t i = 0; i + 1 < std::size(row); ++i)
            bringForward(guest->cards[0].numbers[row[i]]);
        place = std::max(place, std::min(last, _order.size()) - 1);
        bringForward(guest->cards[0].numbers[row[3]]);
    }
    at(_time + firstBall * second, [this] { callBall(); });
}

void Room::callBall()
{
    _balls.push_back(_order[_balls.size()]);
    tell("BallCall", Value::map({{"number", _balls.back()}}));
    for (Player& player : _players) {
        for (Card& card : player.cards)
            settle(player, card);
    }
    const bool isQuiet = int(_balls.size()) >= quietBalls && !isAnybodyLive();
    const double wait = _hall.betweenBalls * second / (isQuiet ? haste : 1);
    at(_time + wait, [this] { _balls.size() < _order.size() ? callBall() : endCalls(); });
}

void Room::endCalls()
{
    _due.clear();
    change(calledOut);
    for (Player& player : _players) {
        for (Card& card : player.cards) {
            if (player.guest && card.isClaimDue && card.isLive())
                win(player, card);
        }
    }
    at(_time + (isAnybodyLive() ? lastClaims : noClaims) * second, [this] { endRound(); });
}

void Room::endRound()
{
    change(over);
    for (Player& player : _players) {
        if (player.guest)
            player.guest->bingo.isPlaying = false;
    }
    at(_time + pause * second, [this] { begin(_time, longWait, false); });
}

void Room::settle(Player& player, Card& card)
{
    if (player.visit && !card.isWatched)
        return;
    if (card.isClaimDue || !card.isLive() || !card.isFull(_balls))
        return;
    card.isClaimDue = true;
    // After the last ball there is no time to lose: the round ends soon.
    const double wait = _state == calledOut ? 0 : player.visit ? untilMercy : patience(_hall, _dice);
    at(_time + wait * second, [this, &player, index = &card - player.cards.data()] {
        if (Card& due = player.cards[size_t(index)]; due.isLive())
            win(player, due);
    });
}

void Room::win(Player& player, Card& card)
{
    card.hasBingo = true;
    const int place = ++_numBingos;
    if (player.guest) {
        player.earn("BINGO_BEANS", prize(_hall, place));
        if (std::ranges::count(player.cards, true, &Card::hasBingo) == 1) // several winning cards are one round
            ++player.guest->counters["roundsWon"];
    }
    if (_state == over)
        return; // the clients have cleared their boards
    // The guest's client claims this card, too. After leaving and coming back, it has other cards: 0 stands for none of them.
    const auto number = player.guest && !player.visit ? 0 : &card - player.cards.data() + 1;
    tell("BingoCall", Value::map({{"playerId", player.who["userId"]}, {"cardNumber", number}}));
    if (!player.guest && _dice.uniform() < chattyOdds)
        _talk.say({player.who, player.seat}, "bingo", _time);
    if (_state == calling && _numBingos >= bingoLimit(_numCards))
        endCalls();
}

// Guests

void Room::enter(Guest& guest, int visit, double now)
{
    playOn(now);
    if (!hasGuests()) {
        finish();
        _players.clear();
        begin(now, shortWait, true);
    }
    Player& player = _players.emplace_back();
    player.who = guest.identity();
    player.who.set("xp", guest.xp);
    player.who.set("balance", guest.bingo.beans);
    player.guest = &guest;
    player.visit = visit;
    player.lastSeen = now;
}

void Room::leave(const Guest& guest)
{
    for (Player& player : _players) {
        if (player.guest != &guest || !player.visit)
            continue;
        player.visit = 0;
        for (Card& card : player.cards)
            settle(player, card);
    }
    if (!hasGuests())
        finish();
}

double Room::atStake(const Guest& guest) const
{
    double beans = 0;
    for (const Player& player : _players) {
        for (const Card& card : player.cards)
            beans += player.guest == &guest && card.isLive() && _state != over ? card.paid : 0;
    }
    return beans;
}

void Room::see(Player& player, double now)
{
    player.lastSeen = now;
    _talk.setLocale(player.guest->locale); // somebody else may have opened the hall
}

Player* Room::find(int visit)
{
    const auto found = std::ranges::find_if(_players, [visit](const Player& player) { return visit && player.visit == visit; });
    return found == _players.end() ? nullptr : &*found;
}

bool Room::hasGuests() const
{
    return std::ranges::any_of(_players, [](const Player& player) { return player.visit != 0; });
}

bool Room::isAnybodyLive() const
{
    return std::ranges::any_of(_players, [](const Player& player) { return player.visit && player.isLive(); });
}

void Room::add(Player& player, int count)
{
    player.cards.reserve(mostCards + 1);
    for (int i = 0; i < count; ++i) {
        Card& card = player.cards.emplace_back();
        card.numbers = dealCard(_dice);
    }
    _numCards += count;
    tell("CardsBought", Value::map({{"playerId", player.who["userId"]}, {"cards", count}}));
}

const char* Room::buy(Player& player, int count)
{
    if (!player.cards.empty())
        return nullptr; // a repeated request: the cards are bought already
    const bool isOpen = _state == waiting || (_state == calling && int(_balls.size()) < lastOrder);
    const double price = count * spec["cardCost"].toNumber();
    if (!isOpen)
        return "{UI.refused_soon}";
    if (count < 1 || count > int(mostCards))
        return "{UI.refused_now}";
    if (player.guest->bingo.beans + credit < price)
        return "{UI.refused_price}";
    const double paid = std::min(player.guest->bingo.beans, price);
    player.guest->bingo.beans -= paid;
    player.guest->bingo.isPlaying = true;
    player.guest->bingo.wonBeans = player.guest->bingo.wonChips = 0;
    add(player, count);
    for (Card& card : player.cards) {
        card.paid = paid / count;
        card.marks = card.called(_balls); // as the client shows them
        for (const char* kind : {"CHIPS", "XP"}) {
            size_t square = 0;
            do
                square = size_t(_dice.whole(0, squares - 1));
            while (square == centre || card.specials.contains(square) || card.called(_balls).test(square));
            card.specials[square] = kind;
        }
    }
    if (count % 2) {
        Card& offered = player.cards.emplace_back();
        offered.numbers = dealCard(_dice);
        offered.isBought = false;
    }
    if (!player.powerup)
        chooseNext(player, _dice);
    return nullptr;
}

double Room::tap(Player& player, size_t index, int number)
{
    if (index >= player.cards.size() || std::ranges::find(_balls, number) == _balls.end())
        return -1;
    Card& card = player.cards[index];
    const auto* found = std::ranges::find(card.numbers, number);
    if (!card.isBought || found == card.numbers.end())
        return -1;
    const size_t square = size_t(found - card.numbers.begin());
    if (card.marks.test(square))
        return 0;
    card.marks.set(square);
    if (card.isOut) // after a bingo, marks still come that the player made before
        return 0;
    player.notches = std::min(fullMeter(), player.notches + spec["powerupNotchesPerDaub"].toInt32());
    const double experience = spec["xpPerDaub"].numberOr(2);
    player.results["XP"] += experience;
    const auto special = card.specials.find(square);
    if (special == card.specials.end())
        return experience;
    const std::string kind = special->second;
    card.specials.erase(special);
    return experience + reward(player, card, kind);
}

double Room::reward(Player& player, Card& card, const std::string& kind)
{
    constexpr double chips = 50, experience = 10, potOfBeans = 3, potOfChips = 250, potOfExperience = 50;
    if (kind == "XP") {
        player.results["XP"] += experience;
        return experience;
    }
    if (kind == "CHIPS")
        player.earn("CHIPS", chips);
    else if (kind == "INSTANTBINGO") {
        if (card.isLive())
            win(player, card);
    } else if (const int piece = kind == "COLLECTION" ? missingPiece(*player.guest) : 0) {
        const double before = player.guest->chips;
        collect(*player.guest, _shelf, piece, spec["collectionSpecId"].toInt32(), _time);
        player.guest->bingo.wonChips += player.guest->chips - before; // the congratulations come after the results
        ++player.results["COLLECTION"];
        ++player.collectibles[piece];
    } else {
        const int64_t pot = _dice.whole(0, 2);
        if (pot == 0)
            player.earn("HONEYPOT_BINGO_BEANS", potOfBeans);
        else if (pot == 1)
            player.earn("HONEYPOT_CHIPS", potOfChips);
        else
            player.results["HONEYPOT_XP"] += potOfExperience;
        return pot == 2 ? potOfExperience : 0;
    }
    return 0;
}

int Room::missingPiece(const Guest& guest) const
{
    const Value& pieces = _shelf.spec("CompleteCollectionSpec", spec["collectionSpecId"].toNumber())["collection"];
    const auto missing = std::ranges::find_if(
        pieces.items(), [&](const Value& piece) { return !guest.count("CollectibleSpec", piece.toInt32()); });
    return missing == pieces.items().end() ? 0 : missing->toInt32();
}

bool Room::claim(Player& player, size_t index)
{
    if (index >= player.cards.size())
        return false;
    Card& card = player.cards[index];
    if (!card.isLive())
        return card.isBought; // already decided
    if (_state != calling && _state != calledOut && _state != over) // the client still shows the cards for a moment
        return false;
    if (card.isFull(_balls))
        win(player, card);
    else if (std::exchange(player.hasErred, true))
        card.isOut = true;
    else
        card.isWatched = true;
    return true;
}

const char* Room::buyOffered(Player& player, size_t index, const std::vector<int>& balls)
{
    if (index + 1 != player.cards.size() || (_state != calling && _state != waiting))
        return "This card is not for sale";
    Card& card = player.cards[index];
    if (card.isBought)
        return nullptr;
    const bool isOurs = balls.size() <= _balls.size() && std::equal(balls.begin(), balls.end(), _balls.begin());
    const double cost = spec["cardCost"].toNumber();
    const Squares marked = card.called(isOurs ? balls : _balls); // when the button was pressed; the player marks later ones
    const double price = std::trunc(cost + share(marked) * (fullPrice - cost));
    if (player.guest->bingo.beans < price)
        return "{UI.refused_price}";
    player.guest->bingo.beans -= price;
    card.isBought = true;
    card.paid = price;
    card.marks = marked;
    return nullptr;
}

double Room::catchUp(Player& player)
{
    double experience = 0;
    bool isAnyMissing = false;
    const std::vector<int> balls = _balls;
    for (size_t index = 0; index < player.cards.size(); ++index) {
        for (const int ball : balls) {
            const Card& card = player.cards[index];
            const auto* found = std::ranges::find(card.numbers, ball);
            if (!card.isLive() || found == card.numbers.end() || card.marks.test(size_t(found - card.numbers.begin())))
                continue;
            isAnyMissing = true;
            experience += std::max(0., tap(player, index, ball));
        }
    }
    return isAnyMissing ? experience : -1;
}

std::optional<Explosion> Room::usePowerup(Player& player, bool& hasLine)
{
    hasLine = false;
    if (player.notches < fullMeter() || !player.isLive())
        return {};
    const auto countFull = [&] {
        return std::ranges::count_if(player.cards, [&](const Card& card) { return card.isLive() && card.isFull(_balls); });
    };
    const auto before = countFull();
    const auto explosion = bingo::usePowerup(player, _balls, missingPiece(*player.guest) != 0, _dice);
    if (player.isFromStock)
        player.guest->add(kindOf(player.powerup), player.powerup, -1);
    player.notches = 0;
    chooseNext(player, _dice);
    hasLine = countFull() > before;
    for (Card& card : player.cards)
        settle(player, card);
    return explosion;
}

void Room::giveLater(Player& player, int powerup)
{
    player.powerup = powerup;
    player.isFromStock = false;
    player.notches = fullMeter();
}

void Room::hurry(double now)
{
    if (_state != waiting)
        return;
    _due.clear(); // neighbours without cards only watch
    _changes = now;
    at(now, [this] { start(); });
    playOn(now);
}

std::vector<Talk::Speaker> Room::speakers() const
{
    std::vector<Talk::Speaker> all;
    for (const Player& player : _players) {
        if (!player.guest)
            all.push_back({player.who, player.seat});
    }
    return all;
}

bool Room::say(const Player& player, std::string_view line, double now)
{
    return _talk.hear({player.who, player.seat}, line, speakers(), now);
}

// Records for the client

void Room::tell(const char* type, Value fields)
{
    Value action = Value::map({{"type", type}, {"timestamp", _time}, {"revision", ++_revision}, {"round", _round}});
    for (const auto& [key, value] : fields.entries())
        action.set(key, value);
    _actions.push_back(std::move(action));
    if (_actions.size() > keptActions)
        _actions.pop_front();
}

void Room::change(const char* state)
{
    tell("BingoStateChange", Value::map({{"from", _state}, {"to", state}}));
    _state = state;
}

Value Room::picture(double now) const
{
    Value players = Value::map(), balls = Value::list();
    for (const Player& player : _players) {
        Value who = player.who;
        who.set("_type", "BingoPlayer");
        who.set("cardsInPlay", player.numCards());
        who.set("seatNumber", player.seat);
        players.set(who["userId"].text(), who);
    }
    for (const int ball : _balls)
        balls.add(ball);
    Value game = Value::map({{"specId", spec["id"]}, {"revision", _revision}, {"round", _round}, {"state", _state},
        {"ballsCalled", balls}, {"totalCardCount", _numCards}, {"players", players}, {"serverTime", now}});
    if (_state == waiting)
        game.set("stateChangeAt", _changes);
    return game;
}

// The end of a round is sent in an answer of its own: the client ignores what follows in the same answer.
Value Room::news(int revision, double lastSaid, double now, const std::set<std::string>& ignored) const
{
    Value actions = Value::list();
    int last = _revision;
    for (const Value& action : _actions) {
        if (action["revision"].toInt32() <= revision)
            continue;
        const bool isEnd = action["to"] == Value(over);
        if (isEnd && actions.size()) {
            last = action["revision"].toInt32() - 1;
            break;
        }
        actions.add(action);
        if (isEnd) {
            last = action["revision"].toInt32();
            break;
        }
    }
    const bool isTalk = _talk.said().last() > lastSaid;
    if (last <= revision && !isTalk)
        return {};
    Value game = picture(now);
    game.set("revision", last);
    game.set("actions", actions);
    if (isTalk) {
        game.set("events", _talk.said().since(lastSaid, ignored));
        game.set("lastSocialEventTime", _talk.said().last());
    }
    if (last < _revision)
        game.remove("stateChangeAt");
    return game;
}

Value Room::stateOf(const Player& player) const
{
    constexpr int side = 5;
    Value cards = Value::list();
    for (size_t index = 0; index < player.cards.size(); ++index) {
        const Card& card = player.cards[index];
        Value numbers = Value::list(), marks = Value::list(), specials = Value::map();
        for (const int number : card.numbers)
            numbers.add(number);
        for (int square = 0; square < squares; ++square) {
            if (card.marks.test(size_t(square)))
                marks.add(Value::list({square / side, square % side}));
        }
        for (const auto& [square, kind] : card.specials)
            specials.set(std::to_string(square), Value::list({kind}));
        cards.add(Value::map({{"cardNumber", index + 1}, {"gameId", player.visit}, {"playerId", player.who["userId"].toInt32()},
            {"round", _round}, {"purchased", card.isBought}, {"bingoed", card.hasBingo}, {"disqualified", card.isOut},
            {"explosionCenter", -1}, {"squares", numbers}, {"daubs", marks}, {"specialSquares", specials}}));
    }
    Value collectibles = Value::map();
    for (const auto& [piece, count] : player.collectibles)
        collectibles.set(std::to_string(piece), count);
    Value state = Value::map({{"gameId", player.visit}, {"playerId", player.who["userId"].toInt32()}, {"roundNumber", _round},
        {"powerupNotches", player.notches}, {"powerupReady", player.notches >= fullMeter()}, {"cards", cards},
        {"roundResults", player.resultsInOrder()}, {"collectiblesAwarded", collectibles}});
    if (player.powerup)
        state.set("currentPowerup", Value::map({{"specClass", kindOf(player.powerup)}, {"specId", player.powerup}}));
    return state;
}

}
