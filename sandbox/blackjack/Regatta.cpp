#include "Regatta.h"
#include "../Guest.h"
#include "../Shelf.h"
#include "Returns.h"
#include <cmath>

namespace house::blackjack {

Regatta::Regatta(const Shelf& shelf, const Value& spec, Guest& guest, int id, double now, Entry entry)
    : Table(shelf, spec, guest, {.id = id, .now = now, .neighbours = {1, 2, 4, 5}})
    , _shelf(shelf)
    , _guest(guest)
    , _entry(entry)
{
    announce(12);
}

void Regatta::announce(double seconds)
{
    for (Place& place : _places) {
        place.chips = startingChips;
        place.rank = 0;
    }
    _stage = Stage::Soon;
    _state = "WAIT_TOURNAMENT_START";
    _start = _now + seconds * second;
    tell("TournamentSoonAction", Value::map({{"startingChips", startingChips}, {"deadline", _start}}));
}

void Regatta::run(double now)
{
    if (const double gap = now - _now; gap > longestAbsence)
        _start += gap; // the deadline is postponed by the player's absence
    const bool isOver = _stage == Stage::Over;
    Table::run(now);
    if (isOver)
        announce(40);
    else if (_stage == Stage::Soon && now >= _start)
        begin();
}

void Regatta::ready()
{
    if (_stage == Stage::Racing) // otherwise the clock decides when it goes on
        Table::ready();
}

void Regatta::leave()
{
    const bool hasBet = _hasBet || !guest().hands.empty();
    finish();
    if (std::exchange(_hasPaid, false) && !hasBet)
        *_guest.purse(_entry.currency) += _entry.price;
}

Purses Regatta::atStake() const
{
    return {{std::string(_entry.currency), _hasPaid ? _entry.price : 0}};
}

void Regatta::begin()
{
    if (_rounds < 0) { // the second tournament in a row: the guest pays again
        if (_guest.chips < price) {
            _stage = Stage::Closed;
            tell("LeaveAction", Value::map({{"playerId", _guest.id}, {"seatNumber", guest().number}}));
            guest().player = {};
            return;
        }
        _guest.chips -= price;
        _entry = {};
        _hasPaid = true;
    }
    _stage = Stage::Racing;
    _rounds = _shelf.spec("GameSettings", 1)["tournaments"]["blackjack"]["rounds"].toInt32();
    tell("TournamentStartedAction", Value::map({{"roundsRemaining", _rounds}, {"startingChips", startingChips}}));
    newRound();
}

double Regatta::neighbourBets(Place& place)
{
    constexpr double step = 10;
    double leader = 0;
    for (const Place& each : _places)
        leader = std::max(leader, each.chips);
    double bet = 2 * rules.minBet;
    if (place.habit == 0 && _rounds <= 2)
        bet = std::max(bet, leader - place.chips + rules.minBet); // enough to overtake the player
    else if (place.habit == 1)
        bet = place.chips * between(0.05, 0.2);
    else if (place.habit == 2)
        bet = _rounds == 1 ? place.chips : rules.minBet;
    return std::max(rules.minBet, std::floor(bet / step) * step);
}

void Regatta::rank()
{
    std::vector<Place*> order;
    for (Place& place : _places)
        order.push_back(&place);
    std::ranges::stable_sort(order, std::greater(), [](const Place* each) { return std::pair(each->chips, each->isGuest); });
    for (size_t at = 0; at < order.size(); ++at)
        order[at]->rank = int(at) + 1;
}

void Regatta::endOfRound()
{
    _hasBet = _hasBet || !guest().hands.empty();
    _rounds = isLastRound && isLastRound() ? 0 : _rounds - 1;
    rank();
}

void Regatta::roundTold()
{
    const bool isOut = guest().chips < rules.minBet;
    if (_rounds > 0 && !isOut)
        return;
    if (isOut)
        playOnWithoutGuest();
    rank();
    Value news = Value::map({{"results", payOut()}});
    if (isOut && _rounds > 0) {
        news.set("playerId", _guest.id);
        news.set("seat", guest().number);
    }
    tell(isOut && _rounds > 0 ? "TournamentBustOutAction" : "TournamentEndedAction", std::move(news));
    _stage = Stage::Over;
    _state = "TOURNAMENT_ENDED";
    _rounds = -1;
    _hasPaid = _hasBet = false;
}

void Regatta::playOnWithoutGuest()
{
    const int left = _rounds;
    Shoe shoe(rules, _guest.cards.luck);
    for (; _rounds > 0; --_rounds) {
        for (Place& place : _places) {
            if (place.isGuest || place.chips < rules.minBet)
                continue;
            const double bet = std::min({neighbourBets(place), rules.maxBet, place.chips});
            place.chips += playAlone(Temper::Careful, rules, shoe, _guest.cards.luck, bet, place.chips - bet);
        }
    }
    _rounds = left;
}

Value Regatta::payOut()
{
    const Value& settings = _shelf.spec("GameSettings", 1)["tournaments"]["blackjack"];
    Value results = Value::list();
    for (const Place& place : _places) {
        const Entry entry = place.isGuest ? _entry : Entry{};
        const Value& payouts = entry.kind == Entry::Premium ? settings["premium"]["entries"][size_t(entry.id)]["payouts"]
            : entry.kind == Entry::Token                    ? settings["token"]["payouts"]
                                                            : settings["standard"]["payouts"];
        auto won = [&](const char* list) { return payouts[list][size_t(place.rank - 1)].numberOr(0); };
        const double chips = std::floor(won("chipReward") + price * won("chipMultiplier")), xp = won("xp");
        const double tokens = won("victoryTokens") + std::floor(entry.tokens * won("tokenToVTMultipliers"));
        if (place.isGuest) {
            _guest.chips += chips;
            _guest.learn(xp, _now);
            if (double* purse = _guest.purse("VICTORY_TOKENS"))
                *purse += tokens;
        }
        Value result = place.player;
        result.set("place", place.rank);
        result.set("balance", place.chips);
        result.set("chipsWon", chips);
        result.set("xpWon", xp);
        result.set("victoryTokensWon", tokens);
        results.add(std::move(result));
    }
    return results;
}

}
