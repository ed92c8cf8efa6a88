#include "Regatta.h"
#include "../Limits.h"
#include "../Shelf.h"
#include "Returns.h"
#include <cmath>

namespace house::blackjack {

Regatta::Regatta(const Shelf& shelf, const Value& spec, Guest& guest, const Settings& settings, TournamentEntry entry)
    : Table(shelf, spec, {.id = settings.id, .now = settings.now, .seed = settings.seed, .neighbours = {1, 2, 4, 5}})
    , _shelf(shelf)
    , _guest(guest)
    , _entry(std::move(entry))
{
    sit(guest);
    announce(12);
}

void Regatta::announce(double seconds)
{
    for (Seat& seat : _seats) {
        seat.stack = startingChips;
        seat.rank = 0;
    }
    _stage = Stage::Soon;
    _state = "WAIT_TOURNAMENT_START";
    _start = _journal.now() + seconds * second;
    _journal.tell("TournamentSoonAction", Value::map({{"startingChips", startingChips}, {"deadline", _start}}));
}

void Regatta::visit(Guest& guest, double now)
{
    if (const double gap = now - _journal.now(); gap > longestAbsence)
        _start += gap; // the deadline is postponed by the player's absence
    const bool isOver = _stage == Stage::Over;
    Table::visit(guest, now);
    if (isOver)
        announce(40);
    else if (_stage == Stage::Soon && now >= _start)
        begin();
}

void Regatta::ready(Guest& guest)
{
    if (_stage == Stage::Racing) // otherwise the clock decides when it goes on
        Table::ready(guest);
}

void Regatta::leave(Guest&)
{
    const bool hasBet = _hasBet || !own().box.isEmpty();
    own().isAway = true;
    finish();
    if (std::exchange(_hasPaid, false) && !hasBet)
        *_guest.purse(_entry.currency) += _entry.price;
}

Purses Regatta::atStake(const Guest&) const
{
    return {{_entry.currency, _hasPaid ? _entry.price : 0}};
}

void Regatta::begin()
{
    if (_rounds < 0) { // the second tournament in a row: the guest pays again
        _entry = {};
        if (_guest.chips < _entry.price || isTimeUp(_guest, _journal.now())) {
            standUp(own());
            return;
        }
        _guest.chips -= _entry.price;
        _hasPaid = true;
    }
    _stage = Stage::Racing;
    _rounds = tournamentSettings(_shelf, "blackjack")["rounds"].toInt32();
    _journal.tell("TournamentStartedAction", Value::map({{"roundsRemaining", _rounds}, {"startingChips", startingChips}}));
    newRound();
}

double Regatta::neighbourBets(Seat& seat)
{
    constexpr double step = 10;
    double leader = 0;
    for (const Seat& each : _seats)
        leader = std::max(leader, each.stack);
    double bet = 2 * rules.minBet;
    if (seat.habit == Seat::Careful && _rounds <= 2)
        bet = std::max(bet, leader - seat.stack + rules.minBet); // enough to overtake the player
    else if (seat.habit == Seat::Lively)
        bet = seat.stack * between(0.05, 0.2);
    else if (seat.habit == Seat::AbsentMinded)
        bet = _rounds == 1 ? seat.stack : rules.minBet;
    return std::max(rules.minBet, std::floor(bet / step) * step);
}

void Regatta::rank()
{
    std::vector<Seat*> order;
    for (Seat& seat : _seats)
        order.push_back(&seat);
    std::ranges::stable_sort(
        order, std::greater(), [](const Seat* each) { return std::pair(each->stack, each->guest != nullptr); });
    for (size_t at = 0; at < order.size(); ++at)
        order[at]->rank = int(at) + 1;
}

void Regatta::endOfRound()
{
    _hasBet = _hasBet || !own().box.isEmpty();
    _rounds = isLastRound && isLastRound() ? 0 : _rounds - 1;
    rank();
}

void Regatta::roundTold()
{
    const bool isOut = own().stack < rules.minBet;
    if (_rounds > 0 && !isOut)
        return;
    if (isOut)
        playOnWithoutGuest();
    rank();
    Value news = Value::map({{"results", payOut()}});
    if (isOut && _rounds > 0) {
        news.set("playerId", _guest.id);
        news.set("seat", own().number);
    }
    _journal.tell(isOut && _rounds > 0 ? "TournamentBustOutAction" : "TournamentEndedAction", std::move(news));
    _stage = Stage::Over;
    _state = "TOURNAMENT_ENDED";
    _rounds = -1;
    _hasPaid = _hasBet = false;
}

void Regatta::playOnWithoutGuest()
{
    const int left = _rounds;
    Shoe shoe(rules, _dice);
    for (; _rounds > 0; --_rounds) {
        for (Seat& seat : _seats) {
            if (seat.guest || seat.stack < rules.minBet)
                continue;
            const double bet = std::min({neighbourBets(seat), rules.maxBet, seat.stack});
            seat.stack += playAlone(Temper::Careful, rules, shoe, _dice, bet, seat.stack - bet);
        }
    }
    _rounds = left;
}

Value Regatta::payOut()
{
    const Value& settings = tournamentSettings(_shelf, "blackjack");
    Value results = Value::list();
    for (const Seat& seat : _seats) {
        const Value result = (seat.guest ? _entry : TournamentEntry()).result(settings, seat.who, seat.rank, seat.stack);
        if (seat.guest) {
            if (const double chips = result["chipsWon"].toNumber(); !seat.isAway)
                _guest.chips += chips;
            else if (chips > 0) // the guest doesn't see the results
                _guest.give(Value::map({{"_type", "TournamentPendingReward"}, {"place", seat.rank}, {"chips", chips},
                                {"gameType", "BLACKJACK"}}),
                    _journal.now());
            _guest.learn(result["xpWon"].toNumber(), _journal.now());
            _guest.victoryTokens += result["victoryTokensWon"].toNumber();
        }
        results.add(result);
    }
    return results;
}

Value Regatta::playerRecord(const Seat& seat) const
{
    Value player = Table::playerRecord(seat);
    if (seat.guest) {
        player.set("tournamentClass", _entry.name());
        player.set("tournamentEntryId", _entry.id);
    }
    return player;
}

}
