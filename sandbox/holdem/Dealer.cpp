#include "Dealer.h"
#include "../Guest.h"
#include "../Mix.h"
#include "base/Error.h"
#include <algorithm>
#include <cmath>
#include <numeric>
#include <sstream>

namespace house::holdem {

namespace {

constexpr double grace = 2; // seconds after the deadline that the client shows
constexpr double revealTime = 6, hold = 4.9, showTime = 0.9, potTime = 2.7, betTime = 1.1;
constexpr const char* moveNames[] = {"Check", "Call", "Bet", "Raise", "AllIn", "Fold"};

std::vector<std::string> parts(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    std::istringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, separator);) {
        part.erase(0, part.find_first_not_of(' '));
        parts.push_back(std::move(part));
    }
    return parts;
}

std::vector<Card> shuffled(Random& dice)
{
    std::vector<Card> deck(cardsInDeck);
    std::iota(deck.begin(), deck.end(), Card(0));
    mix(deck, dice);
    return deck;
}

// Puts wished cards at their places by swapping, so that the deck stays complete.
void place(std::vector<Card>& deck, size_t at, const std::vector<Card>& cards)
{
    for (const Card card : cards)
        std::iter_swap(deck.begin() + long(at++), std::ranges::find(deck, card));
}

}

HandWish HandWish::read(const Value& wish)
{
    Value whole = wish;
    if (wish.kind() == Value::Kind::Text) {
        const std::vector<std::string> said = parts(wish.text(), '|');
        whole = Value::map();
        for (size_t at = 0; at < std::min<size_t>(said.size(), 3); ++at)
            whole.set(std::array{"mine", "board", "theirs"}[at], said[at]);
    }
    HandWish read{.mine = readCards(whole["mine"].text()),
        .board = readCards(whole["board"].text()),
        .theirs = {},
        .stacks = {},
        .acts = parts(whole["acts"].text(), ',')};
    for (const std::string& cards : parts(whole["theirs"].text(), ','))
        read.theirs.push_back(readCards(cards));
    for (const Value& stack : whole["stacks"].items())
        read.stacks.push_back(stack.toNumber());
    std::vector<Card> all = read.mine;
    all.insert(all.end(), read.board.begin(), read.board.end());
    bool fits = read.mine.size() <= 2 && read.board.size() <= 5;
    for (const std::vector<Card>& cards : read.theirs) {
        all.insert(all.end(), cards.begin(), cards.end());
        fits = fits && cards.size() <= 2;
    }
    std::ranges::sort(all);
    if (!fits || std::ranges::adjacent_find(all) != all.end())
        throw DataError("nobody can be dealt this hand", wish);
    return read;
}

Dealer::Dealer(std::vector<Chair>& chairs, Clock& clock, Record& record, Random& dice)
    : _chairs(chairs)
    , _clock(clock)
    , _record(record)
    , _dice(dice)
{
}

void Dealer::change(const char* state, int seat)
{
    tell("StateChange", Value::map({{"from", _state}, {"to", state}, {"activeSeat", seat}}));
    _state = state;
}

void Dealer::tellOf(int seat, const char* type, Value fields)
{
    if (_left.contains(seat))
        return;
    fields.set("seatNumber", seat);
    tell(type, std::move(fields));
}

const Hand::Player* Dealer::playerOf(const Guest& guest) const
{
    const auto chair = std::ranges::find(_chairs, &guest, &Chair::guest);
    return _hand && chair != _chairs.end() && !_left.contains(chair->seat) ? _hand->at(chair->seat) : nullptr;
}

// Whether a guest can still win this hand.
bool Dealer::hasPerson() const
{
    return std::ranges::any_of(_hand->players(),
        [&](const Hand::Player& player) { return !player.hasFolded && _chairs[size_t(player.seat - 1)].guest; });
}

double Dealer::atStake(const Guest& guest) const
{
    if (!_hand || !_hand->inPlay())
        return 0;
    double chips = 0;
    for (const Hand::Player& player : _hand->players()) {
        const auto left = _left.find(player.seat);
        const Guest* owner = left == _left.end() ? _chairs[size_t(player.seat - 1)].guest : left->second;
        if (owner == &guest && !player.hasFolded)
            chips += std::floor(player.paid * _hand->unpaid() / _hand->inPlay());
    }
    return chips;
}

bool Dealer::isAwaited() const
{
    const auto mayWin = [this](const auto& left) {
        const Hand::Player& player = *_hand->at(left.first);
        return !player.hasFolded || player.bet > 0; // a bet that nobody has matched comes back
    };
    return _hand && !hasPerson() && std::ranges::any_of(_left, mayWin);
}

void Dealer::begin(const Game& game, const HandWish& wish, std::function<void()> done)
{
    _game = game;
    _wish = wish;
    _wishedAct = 0;
    _done = std::move(done);
    _areCardsUp = false;
    _left.clear();
    change("SHUFFLING");
    tell("Shuffle");
    _clock.then(0.8, [this] { start(); });
}

void Dealer::start()
{
    std::vector<Hand::Player> players;
    for (const Chair& chair : _chairs) {
        if (chair.hasChips())
            players.push_back({.seat = chair.seat, .stack = chair.stack});
    }
    if (players.size() < 2) { // a player has left during the shuffle
        end();
        return;
    }
    const auto guest = std::ranges::find_if(players, [this](const Hand::Player& player) { return at(player.seat).guest; });
    const size_t person = guest == players.end() ? 0 : size_t(guest - players.begin()); // whose wish it is
    std::vector<Card> deck = shuffled(_dice);
    place(deck, person * 2, _wish.mine);
    place(deck, players.size() * 2, _wish.board);
    for (size_t left = 0; left + 1 < players.size(); ++left) {
        const size_t neighbour = (person + 1 + left) % players.size();
        if (left < _wish.theirs.size())
            place(deck, neighbour * 2, _wish.theirs[left]);
        if (left < _wish.stacks.size() && _wish.stacks[left] > 0) {
            at(players[neighbour].seat).stack = players[neighbour].stack = _wish.stacks[left];
            tell("Fund", Value::map({{"seatNumber", players[neighbour].seat}, {"amount", _wish.stacks[left]}}));
        }
    }
    ++_round;
    const auto next = std::ranges::find_if(players, [&](const Hand::Player& player) { return player.seat > _button; });
    _button = next == players.end() ? players.front().seat : next->seat;

    Value seats = Value::list();
    for (const Hand::Player& player : players)
        seats.add(player.seat);
    _hand = std::make_unique<Hand>(std::move(players), _button, _game.blinds, std::move(deck));
    change("START_ROUND");
    tell("RoundStarts", Value::map({{"seatsIn", seats}}));
    change("MOVE_DEALER_BUTTON");
    tell("DealerButtonAt", Value::map({{"seatNumber", _button}}));
    _clock.then(0.6, [this] { postBlind(false); });
}

void Dealer::postBlind(bool isBig)
{
    const Hand::Move blind = _hand->postBlind(isBig);
    at(blind.seat).stack = _hand->at(blind.seat)->stack;
    change(isBig ? "BIG_BLIND" : "SMALL_BLIND", blind.seat);
    tellOf(blind.seat, isBig ? "BigBlind" : "SmallBlind",
        Value::map({{"amount", blind.total}, {"added", blind.added}, {"total", blind.total}}));
    if (!isBig) {
        _clock.then(0.3, [this] { postBlind(true); }); // each is heard by itself
        return;
    }
    change("POST_BLINDS");
    _clock.then(0.4, [this] { deal(); });
}

void Dealer::deal()
{
    Value seats = Value::list({-1});
    for (const Hand::Player& player : _hand->players())
        seats.add(player.seat);
    change("DEAL_PLAYER_CARDS");
    tell("DealToPlayers", Value::map({{"seatsDealt", seats}, {"cardsDealt", Value::list()}}));
    change("NORMAL_BETTING_ROUND");
    const double time = 0.5 * double(_hand->players().size()) + 0.3;
    for (const Hand::Player& player : _hand->players()) {
        if (!at(player.seat).guest && _dice.uniform() < 0.5)
            _clock.beside(time + _dice.uniform() * 2, [this, seat = player.seat] {
                tell("Peek", Value::map({{"seatNumber", seat}}));
            });
    }
    _clock.then(time, [this] { nextTurn(); });
}

// Turns

void Dealer::nextTurn()
{
    const Hand::Player* actor = _hand->actor();
    if (!actor) {
        endRound();
        return;
    }
    Chair& chair = at(actor->seat);
    change("PLAYER_TURN", chair.seat);
    _turn = tell("PlayerTurnAction",
        Value::map({{"seatNumber", chair.seat}, {"minBet", _hand->toMatch()}, {"minRaise", _hand->smallestRaise()}}));
    if (!chair.guest) {
        const Decision decision = this->decision();
        _clock.then(decision.seconds * (hasPerson() ? 1 : 0.5),
            [this, decision] { act(decision.folds ? _hand->fold() : _hand->bet(decision.amount)); });
    } else if (chair.isAway)
        _clock.then(0.3, [this, &chair] { actFor(chair); });
    else
        await(chair);
}

void Dealer::await(Chair& chair)
{
    _clock.wait(_game.turnTimes[chair.idle > 10 ? 2 : chair.idle > 0 ? 1 : 0] + grace, [this, &chair] { actFor(chair); });
}

void Dealer::restartTurn(const Guest& guest)
{
    if (!_clock.awaitsPerson() || !isTurnOf(guest, _turn))
        return;
    Chair& chair = at(_hand->actor()->seat);
    const bool isBack = chair.idle == 0;
    if (isBack)
        _lengthenedTurn = _turn;
    else if (_lengthenedTurn == _turn) {
        actFor(chair);
        return;
    }
    await(chair);
}

void Dealer::repeatTurn(const Guest& guest)
{
    constexpr double untilDrawn = 0.3; // seconds: the client needs the table's state first
    if (!isTurnOf(guest, _turn) || _repeatedTurn == _turn)
        return;
    _clock.beside(untilDrawn, [this, &guest, turn = _turn] {
        if (turn != _turn || !isTurnOf(guest, turn))
            return; // the guest has acted meanwhile
        nextTurn();
        _repeatedTurn = _turn;
    });
}

Decision Dealer::decision()
{
    if (_wishedAct >= _wish.acts.size())
        return decide(*_hand, *at(_hand->actor()->seat).temper, _game.blinds.big, _game.usualStack, _dice);
    const std::string act = _wish.acts[_wishedAct++];
    const size_t amount = act.find(' ');
    return {.amount = amount == act.npos ? _hand->toMatch() : Value(act.substr(amount + 1)).toNumber(), .folds = act == "fold"};
}

void Dealer::act(const Hand::Move& move, bool isAuto)
{
    at(move.seat).stack = _hand->at(move.seat)->stack;
    Value fields = Value::map({{"seatNumber", move.seat}});
    if (move.kind != Hand::Move::Fold) {
        fields.set("amount", move.total);
        fields.set("added", move.added);
        fields.set("total", move.total);
    }
    if (isAuto)
        fields.set("auto", true);
    if (move.isLast)
        fields.set("cap", true);
    tell(moveNames[move.kind], std::move(fields));
    if (Guest* guest = at(move.seat).guest) // for the statistics
        ++guest->counters[std::string("holdem") + moveNames[move.kind]];
    const bool isLastBet = !_hand->actor() && move.added > 0; // it can be read before it is collected
    _clock.then(isLastBet ? 0.7 : 0.15, [this] { nextTurn(); });
}

void Dealer::actFor(Chair& chair)
{
    ++chair.idle;
    act(_hand->actor()->bet < _hand->toMatch() ? _hand->fold() : _hand->bet(0), true);
}

bool Dealer::isTurnOf(const Guest& guest, int revision) const
{
    const Hand::Player* player = playerOf(guest);
    return player && player == _hand->actor() && _state == "PLAYER_TURN" && revision >= _turn;
}

void Dealer::bet(Guest& guest, double amount, int revision)
{
    if (!isTurnOf(guest, revision))
        return;
    at(_hand->actor()->seat).idle = 0;
    act(_hand->bet(amount));
}

void Dealer::fold(Guest& guest, int revision)
{
    if (!isTurnOf(guest, revision))
        return;
    at(_hand->actor()->seat).idle = 0;
    act(_hand->fold());
}

bool Dealer::areBetsOver() const
{
    return _hand && !_hand->actor() && (_hand->isRunOut() || _hand->isOver());
}

void Dealer::leave(Chair& chair)
{
    const Hand::Player* player = playerOf(*chair.guest);
    if (!player)
        return;
    if (_revealer == chair.seat)
        reveal(*chair.guest, "REVEAL_NONE");
    const Hand::Player* actor = _hand->actor();
    if (!areBetsOver() && _hand->giveUp(chair.seat)) {
        tell("Fold", Value::map({{"seatNumber", chair.seat}, {"auto", true}}));
        if (_state == "PLAYER_TURN" && _hand->actor() != actor)
            _clock.then(0.15, [this] { nextTurn(); });
    }
    _left[chair.seat] = chair.guest;
}

void Dealer::give(int seat, double amount)
{
    const auto left = _left.find(seat);
    if (left == _left.end())
        at(seat).stack += amount;
    else if (double* purse = left->second->purse(_game.currency))
        *purse += amount;
}

// After a betting round

void Dealer::endRound()
{
    change("END_BETTING_ROUND");
    if (const auto refund = _hand->refund()) {
        give(refund->seat, refund->added);
        tellOf(refund->seat, "RefundBet", Value::map({{"amount", refund->added}}));
    }
    collect(_hand->collect(), 0);
}

void Dealer::collect(std::vector<Hand::Collected> pots, size_t next)
{
    if (next < pots.size())
        tell("CollectBets", Value::map({{"pot", pots[next].pot}, {"added", pots[next].added}, {"total", pots[next].total}}));
    _clock.then(betTime, [this, pots = std::move(pots), next] {
        if (next + 1 < pots.size())
            collect(pots, next + 1);
        else
            afterRound();
    });
}

void Dealer::afterRound()
{
    constexpr const char* names[] = {"", "FLOP", "TURN", "RIVER"};
    if (_hand->isOver()) {
        showdown();
        return;
    }
    // When nobody can bet any more, players show their cards before the rest of the board is dealt.
    if (_hand->isRunOut() && hasPerson() && !_areCardsUp) {
        _areCardsUp = true;
        double time = 0;
        const std::vector<Hand::Player> players = _hand->showdown();
        for (const Hand::Player& player : players) {
            _clock.beside(time, [this, seat = player.seat] { turnUp(seat); });
            time += showTime;
        }
        _clock.then(time - showTime + hold, [this] { afterRound(); });
        return;
    }
    if (!_areCardsUp)
        change("NORMAL_BETTING_ROUND");
    const std::vector<Card> cards = _hand->dealBoard();
    const auto street = size_t(_hand->street());
    tell("DealToBoard", Value::map({{"cards", codesOf(cards)}, {"bettingRound", names[street]}}));
    _clock.then(street == 1 ? 1.6 : 1.2, [this] {
        if (_areCardsUp)
            afterRound();
        else
            nextTurn();
    });
}

// Showdown

void Dealer::turnUp(int seat, std::string_view what)
{
    if (what == "REVEAL_NONE")
        tellOf(seat, "Muck");
    else
        tellOf(seat, "Reveal", Value::map({{"cardToReveal", what}, {"holeCards", codesOf(_hand->at(seat)->cards)}}));
}

void Dealer::showdown()
{
    change("DECLARE_WINNERS");
    tell("DeclareWinnersAction");
    if (_hand->isDecided() || _areCardsUp) {
        pay(_hand->payments(), 0);
        return;
    }
    std::vector<int> sure, asked; // guests who lose may hide their cards, and decide last
    const bool isWatched = hasPerson();
    const std::vector<Hand::Payment> payments = _hand->payments();
    const std::vector<Hand::Player> players = _hand->showdown();
    for (const Hand::Player& player : players) {
        const bool wins
            = std::ranges::any_of(payments, [&](const auto& payment) { return payment.payouts.contains(player.seat); });
        if (wins || (isWatched && !at(player.seat).guest))
            sure.push_back(player.seat);
        else if (at(player.seat).guest)
            asked.push_back(player.seat);
    }
    const size_t numSure = sure.size();
    sure.insert(sure.end(), asked.begin(), asked.end());
    show(std::move(sure), numSure, 0);
}

void Dealer::ask(int seat)
{
    change("PLAYER_REVEAL", seat);
    tell("PlayerRevealAction", Value::map({{"seatNumber", seat}}));
}

void Dealer::show(std::vector<int> seats, size_t numSure, size_t next)
{
    const bool isEverybody = seats.size() == _hand->showdown().size();
    const int seat = seats[next];
    const auto goOn = [this, seats, numSure, next, isEverybody] {
        const bool isLast = next + 1 == seats.size();
        _clock.then(isLast && isEverybody ? hold : showTime, [this, seats, numSure, next, isLast] {
            if (isLast)
                pay(_hand->payments(), 0);
            else
                show(seats, numSure, next + 1);
        });
    };
    // The client only lets a losing guest choose if all earlier players were asked too.
    if (numSure < seats.size())
        ask(seat);
    if (next < numSure || _left.contains(seat)) {
        turnUp(seat, next < numSure ? "REVEAL_BOTH" : "REVEAL_NONE");
        goOn();
        return;
    }
    _revealer = seat;
    _afterReveal = goOn;
    _clock.wait(at(seat).isAway ? 0 : revealTime, [this, seat] { reveal(*at(seat).guest, "REVEAL_NONE"); });
}

void Dealer::reveal(Guest& guest, std::string_view what)
{
    const Hand::Player* player = playerOf(guest);
    if (!player || player->seat != _revealer)
        return;
    _revealer = 0;
    turnUp(player->seat, what == "REVEAL_BOTH" || what == "REVEAL_LEFT" || what == "REVEAL_RIGHT" ? what : "REVEAL_NONE");
    std::exchange(_afterReveal, {})();
}

void Dealer::pay(std::vector<Hand::Payment> payments, size_t next)
{
    if (next == payments.size()) {
        end();
        return;
    }
    const Hand::Payment& payment = payments[next];
    Value payouts = Value::map(), hands = Value::map();
    for (const auto& [seat, amount] : payment.payouts) {
        give(seat, amount);
        payouts.set(std::to_string(seat), amount);
        if (_hand->isDecided())
            continue;
        const std::vector<Card> cards = _hand->cardsOf(*_hand->at(seat));
        hands.set(
            std::to_string(seat), Value::map({{"cards", codesOf(bestFive(cards))}, {"description", describe(worthOf(cards))}}));
    }
    Value result = Value::map({{"potNumber", payment.pot}, {"potValue", payment.value}, {"split", payment.payouts.size() > 1},
        {"payouts", payouts}, {"kickersUsed", payment.kickers}});
    if (hands.size())
        result.set("winningHands", hands);
    tell("PotResult", std::move(result));
    _hand->empty(payment.pot);
    _clock.then(potTime, [this, payments = std::move(payments), next] { pay(payments, next + 1); });
}

void Dealer::end()
{
    Value summaries = Value::list();
    for (const Chair& chair : _chairs) {
        const Hand::Player* player = _hand ? _hand->at(chair.seat) : nullptr;
        if (!player || chair.isFree() || _left.contains(chair.seat))
            continue;
        const double earned = chair.guest && !_game.currency.empty() ? std::ceil(player->paid / 10) : 0;
        if (earned > 0)
            chair.guest->learn(earned, _clock.time());
        summaries.add(Value::map({{"seatNumber", chair.seat}, {"player", chair.who}, {"chips", chair.stack + chair.coming},
            {"xp", chair.guest ? chair.guest->xp : 0}, {"earnedXp", earned}, {"place", 0}}));
    }
    change("END_ROUND");
    tell("EndOfRound", Value::map({{"seatSummaries", summaries}}));
    change("WAITING");
    _hand.reset();
    std::exchange(_done, {})();
}

}
