#include "Hand.h"
#include <algorithm>
#include <numeric>

namespace house::holdem {

namespace {

constexpr int mostLimitBets = 4; // in a betting round of a limit game

}

Hand::Hand(std::vector<Player> players, int button, const Blinds& blinds, std::vector<Card> deck)
    : _players(std::move(players))
    , _actor(_players.size())
    , _blinds(blinds)
    , _deck(std::move(deck))
    , _step(blinds.big)
{
    _button = size_t(std::ranges::find(_players, button, &Player::seat) - _players.begin()) % _players.size();
    size_t card = 0;
    for (Player& player : _players)
        player.cards = {_deck[card], _deck[card + 1]}, card += 2;
    _deck.erase(_deck.begin(), _deck.begin() + long(card));
}

Hand::Move Hand::put(Player& player, double total, Move::Kind kind)
{
    const double added = std::min(total - player.bet, player.stack);
    player.stack -= added;
    player.bet += added;
    player.paid += added;
    return {.kind = kind, .seat = player.seat, .added = added, .total = player.bet};
}

Hand::Move Hand::postBlind(bool isBig)
{
    // With two players, the button posts the small blind.
    const size_t small = _players.size() == 2 ? _button : after(_button), place = isBig ? after(small) : small;
    const double blind = isBig ? _blinds.big : _blinds.small;
    const Move move = put(_players[place], blind, Move::Bet);
    _toMatch = blind; // even if the player has fewer chips
    if (isBig) {
        _raises = _blinds.isLimit;
        turnFrom(place);
    }
    return move;
}

// If all others are all in, the player needs to match no more than they have bet.
double Hand::toMatch(const Player& player) const
{
    double most = 0;
    for (const Player& other : _players) {
        if (other.hasFolded || &other == &player)
            continue;
        if (other.stack > 0)
            return _toMatch;
        most = std::max(most, other.bet);
    }
    return std::min(most, _toMatch);
}

double Hand::toMatch() const
{
    return actor() ? toMatch(*actor()) : _toMatch;
}

bool Hand::mustAct(const Player& player) const
{
    if (player.hasFolded || player.stack == 0)
        return false;
    return player.bet < toMatch(player) || (!player.hasActed && countOf([](const Player& each) { return each.stack > 0; }) > 1);
}

void Hand::turnFrom(size_t place)
{
    _actor = _players.size();
    if (isDecided())
        return;
    for (size_t next = after(place), left = _players.size(); left; next = after(next), --left) {
        if (mustAct(_players[next])) {
            _actor = next;
            return;
        }
    }
}

double Hand::fullRaise() const
{
    if (!_blinds.isLimit)
        return _step;
    return _blinds.small * (_street == Street::Turn || _street == Street::River ? 4 : 2);
}

double Hand::smallestRaise() const
{
    return actor() && canRaise(*actor()) ? fullRaise() : 0;
}

bool Hand::isCapped() const
{
    // Two players on the river may raise without limit.
    const bool isDuel = _street == Street::River && countOf([](const Player&) { return true; }) == 2;
    return _blinds.isLimit && _raises >= mostLimitBets && !isDuel;
}

bool Hand::canRaise(const Player& player) const
{
    const bool isAnswered = countOf([&](const Player& each) { return each.stack > 0 && &each != &player; }) > 0;
    // A player who has acted may only raise again after a full raise, not after an all-in that was smaller.
    const bool isOpen = !player.hasActed || _toMatch - player.bet >= fullRaise();
    return isAnswered && isOpen && !isCapped();
}

Hand::Move Hand::bet(double amount)
{
    const size_t place = _actor;
    Player& player = _players[place];
    const double before = _toMatch;
    double total = toMatch(player);
    if (amount > before && canRaise(player))
        total = _blinds.isLimit ? before + fullRaise() : std::max(std::floor(amount), before + _step);
    Move move = put(player, std::max(total, player.bet), Move::Check);
    player.hasActed = true;
    if (player.bet > before) {
        const bool isFull = player.bet - before >= fullRaise();
        _toMatch = player.bet;
        _lastRaiser = player.seat;
        if (isFull) {
            _step = player.bet - before;
            ++_raises;
        }
        move.isLast = isCapped();
    }
    move.kind = player.stack == 0 && move.added > 0 ? Move::AllIn
        : player.bet > before                       ? (before > 0 ? Move::Raise : Move::Bet)
        : move.added > 0                            ? Move::Call
                                                    : Move::Check;
    turnFrom(place);
    return move;
}

Hand::Move Hand::fold()
{
    const size_t place = _actor;
    Player& player = _players[place];
    player.hasFolded = player.hasActed = true;
    turnFrom(place);
    return {.kind = Move::Fold, .seat = player.seat, .added = 0, .total = player.bet};
}

bool Hand::giveUp(int seat)
{
    const auto player = std::ranges::find(_players, seat, &Player::seat);
    if (player == _players.end() || player->hasFolded || player->stack == 0 || isDecided())
        return false;
    player->hasFolded = true;
    player->stack = 0; // chips that were not bet leave with the player
    if (actor() && !mustAct(*actor())) // it was this player's turn, or nobody is left against whom the other could bet
        turnFrom(size_t(player - _players.begin()));
    return true;
}

std::optional<Hand::Move> Hand::refund()
{
    const auto top = std::ranges::max_element(_players, {}, &Player::bet);
    double second = 0;
    for (const Player& player : _players) {
        if (&player != &*top)
            second = std::max(second, player.bet);
    }
    const double excess = top->bet - second;
    if (excess <= 0)
        return {};
    top->bet -= excess;
    top->paid -= excess;
    top->stack += excess;
    return Move{.kind = Move::Bet, .seat = top->seat, .added = excess, .total = top->bet};
}

std::vector<double> Hand::levels() const
{
    std::vector<double> levels;
    for (const Player& player : _players) {
        if (!player.hasFolded && player.paid > 0)
            levels.push_back(player.paid);
    }
    if (levels.empty()) // everybody who has bet has folded
        levels.push_back(std::ranges::max(_players, {}, &Player::paid).paid);
    std::ranges::sort(levels);
    levels.erase(std::unique(levels.begin(), levels.end()), levels.end());
    return levels;
}

std::vector<Hand::Collected> Hand::collect()
{
    const std::vector<double> levels = this->levels();
    std::vector<double> pots(levels.size());
    for (const Player& player : _players) {
        double below = 0;
        for (size_t pot = 0; pot < levels.size(); ++pot) {
            // Bets of folded players above all levels go into the last pot.
            const double top = pot + 1 == levels.size() ? std::max(levels[pot], player.paid) : levels[pot];
            pots[pot] += std::max(0.0, std::min(player.paid, top) - below);
            below = levels[pot];
        }
    }
    std::vector<Collected> collected;
    for (size_t pot = 0; pot < pots.size(); ++pot) {
        const double before = pot < _pots.size() ? _pots[pot] : 0;
        if (pots[pot] != before)
            collected.push_back({int(pot), pots[pot] - before, pots[pot]});
    }
    _pots = std::move(pots);
    for (Player& player : _players)
        player.bet = 0, player.hasActed = false;
    _toMatch = 0;
    return collected;
}

std::vector<Card> Hand::dealBoard()
{
    _street = Street(int(_street) + 1);
    const size_t count = _street == Street::Flop ? 3 : 1;
    const std::vector<Card> cards(_deck.begin(), _deck.begin() + long(count));
    _deck.erase(_deck.begin(), _deck.begin() + long(count));
    _board.insert(_board.end(), cards.begin(), cards.end());
    _step = _blinds.big;
    _raises = 0;
    _lastRaiser = 0;
    turnFrom(_button);
    return cards;
}

bool Hand::isRunOut() const
{
    return !isDecided() && countOf([](const Player& player) { return player.stack > 0; }) <= 1;
}

const Hand::Player* Hand::at(int seat) const
{
    const auto found = std::ranges::find(_players, seat, &Player::seat);
    return found == _players.end() ? nullptr : &*found;
}

std::vector<Hand::Player> Hand::showdown() const
{
    std::vector<Player> order;
    const size_t raiser = size_t(std::ranges::find(_players, _lastRaiser, &Player::seat) - _players.begin());
    const size_t first = raiser < _players.size() ? raiser : after(_button);
    for (size_t count = 0, place = first; count < _players.size(); ++count, place = after(place)) {
        if (!_players[place].hasFolded)
            order.push_back(_players[place]);
    }
    return order;
}

std::vector<Card> Hand::cardsOf(const Player& player) const
{
    std::vector<Card> cards(player.cards.begin(), player.cards.end());
    cards.insert(cards.end(), _board.begin(), _board.end());
    return cards;
}

double Hand::inPlay() const
{
    double sum = 0;
    for (const Player& player : _players)
        sum += player.paid;
    return sum;
}

double Hand::unpaid() const
{
    double sum = std::accumulate(_pots.begin(), _pots.end(), 0.);
    for (const Player& player : _players)
        sum += player.bet;
    return sum;
}

std::vector<Hand::Payment> Hand::payments() const
{
    const std::vector<double> levels = this->levels();
    std::vector<Payment> payments;
    for (size_t pot = _pots.size(); pot-- > 0;) {
        Worth best = 0, second = 0;
        std::vector<int> winners;
        // From the seat after the button on, whose winner gets the odd chip.
        for (size_t count = 0, place = after(_button); count < _players.size(); ++count, place = after(place)) {
            const Player& player = _players[place];
            if (player.hasFolded || (player.paid < levels[pot] && !isDecided()))
                continue;
            const Worth worth = isDecided() ? 1 : worthOf(cardsOf(player));
            if (worth > best) {
                second = best;
                best = worth;
                winners.clear();
            } else if (worth < best)
                second = std::max(second, worth);
            if (worth == best)
                winners.push_back(player.seat);
        }
        Payment payment{.pot = int(pot),
            .value = _pots[pot],
            .payouts = {},
            .kickers = isDecided() || !second ? Value::list() : kickersBetween(best, second)};
        const double share = std::floor(_pots[pot] / double(winners.size()));
        double odd = _pots[pot] - share * double(winners.size());
        for (const int winner : winners) {
            payment.payouts[winner] = share + (odd > 0);
            odd -= odd > 0;
        }
        payments.push_back(std::move(payment));
    }
    return payments;
}

}
