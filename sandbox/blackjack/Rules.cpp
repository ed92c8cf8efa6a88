#include "Rules.h"
#include "../Mix.h"
#include "base/Error.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <tuple>

namespace house::blackjack {

namespace {

constexpr std::string_view ranks = "A23456789TJQK", suits = "scdh";
constexpr std::pair<Play, const char*> names[]
    = {{Stand, "STAND"}, {Hit, "HIT"}, {Double, "DOUBLE_DOWN"}, {Split, "SPLIT"}, {Surrender, "SURRENDER"}};

constexpr int mostSplits = 3; // the table has room for four hands of a player
constexpr int values = 10; // card values from ace (1) to ten
double chanceOf(int value)
{
    return (value == 10 ? 4 : 1) / 13.;
}

int count(int low, bool hasAce)
{
    return low + (hasAce && low <= 11 ? 10 : 0);
}

bool dealerDraws(int low, bool hasAce, const TableRules& rules)
{
    const int total = count(low, hasAce);
    return total < rules.dealerDrawsBelow || (total == rules.dealerDrawsBelow && total != low && rules.dealerHitsSoft);
}

// The expected value of each play against one open card of the dealer, who has looked before and has no blackjack.
class Worth {
public:
    Worth(int dealersCard, const TableRules& rules)
    {
        double known = 1; // the chance of all possible hidden cards
        const int ruled = dealersCard == 1 ? 10 : dealersCard == 10 ? 1 : 0;
        if (ruled)
            known -= chanceOf(ruled);
        for (int hidden = 1; hidden <= values; ++hidden) {
            if (hidden != ruled)
                dealerPlays(dealersCard + hidden, dealersCard == 1 || hidden == 1, chanceOf(hidden) / known, rules);
        }
    }

    double stand(int total) const
    {
        double worth = 0;
        for (int dealers = 0; dealers < int(_dealer.size()); ++dealers)
            worth += _dealer[size_t(dealers)] * (total > dealers ? 1 : total < dealers ? -1 : 0);
        return worth;
    }

    double hit(int low, bool hasAce)
    {
        double& worth = _hit[size_t(low)][hasAce];
        if (worth > unknown)
            return worth;
        double sum = 0;
        for (int card = 1; card <= values; ++card)
            sum += chanceOf(card) * (low + card > 21 ? -1 : play(low + card, hasAce || card == 1));
        return worth = sum;
    }

    double play(int low, bool hasAce) // at least three cards, so neither doubling nor splitting
    {
        const double standing = stand(count(low, hasAce));
        return count(low, hasAce) == 21 ? standing : std::max(standing, hit(low, hasAce));
    }

    double doubled(int low, bool hasAce) const
    {
        double worth = 0;
        for (int card = 1; card <= values; ++card)
            worth += 2 * chanceOf(card) * (low + card > 21 ? -1 : stand(count(low + card, hasAce || card == 1)));
        return worth;
    }

    double split(int value, int furtherSplits, const TableRules& rules)
    {
        double worth = 0;
        for (int card = 1; card <= values; ++card) {
            const int low = value + card;
            const bool hasAce = value == 1 || card == 1;
            double hand = stand(count(low, hasAce));
            if (count(low, hasAce) == 21)
                hand = rules.splitBlackjackPays;
            else if (value > 1 || rules.hitsSplitAces) {
                hand = std::max(hand, hit(low, hasAce));
                if (rules.doublesAfterSplit && count(low, hasAce) >= rules.doublesFrom)
                    hand = std::max(hand, doubled(low, hasAce));
            }
            if (card == value && furtherSplits > 0 && (value > 1 || rules.splitsAcesAgain))
                hand = std::max(hand, split(value, furtherSplits - 1, rules));
            worth += 2 * chanceOf(card) * hand;
        }
        return worth;
    }

private:
    void dealerPlays(int low, bool hasAce, double chance, const TableRules& rules)
    {
        if (!dealerDraws(low, hasAce, rules)) {
            _dealer[low > 21 ? 0 : size_t(count(low, hasAce))] += chance;
            return;
        }
        for (int card = 1; card <= values; ++card)
            dealerPlays(low + card, hasAce || card == 1, chance * chanceOf(card), rules);
    }

    static constexpr double unknown = -10;
    std::array<double, 22> _dealer{}; // the chances of each hand that the dealer can end with; 0: a bust
    std::array<std::array<double, 2>, 22> _hit = [] {
        std::array<std::array<double, 2>, 22> all;
        for (auto& each : all)
            each.fill(unknown);
        return all;
    }();
};

Worth& against(int dealersCard, const TableRules& rules)
{
    thread_local std::map<std::tuple<int, int, bool>, Worth> all;
    return all.try_emplace({dealersCard, rules.dealerDrawsBelow, rules.dealerHitsSoft}, dealersCard, rules).first->second;
}

// Simple rules: split aces and eights, double ten and eleven, stand on 12 if the dealer's card is weak.
Play byThumb(const Hand& hand, int dealersCard, unsigned allowed)
{
    const int total = hand.total();
    const bool isWeak = dealersCard >= 2 && dealersCard <= 6, isSoft = total != hand.low;
    if (allowed & Split && (hand.first == 1 || hand.first == 8))
        return Split;
    if (allowed & Double && !isSoft && (total == 10 || total == 11))
        return Double;
    return isSoft ? (total >= 18 ? Stand : Hit) : total >= (isWeak ? 12 : 17) ? Stand : Hit;
}

}

std::string Card::id() const
{
    return {ranks[size_t(rank - 1)], suit};
}

Cards readCards(std::string_view ids)
{
    Cards cards;
    for (size_t at = 0; at < ids.size(); at += 3) {
        const std::string_view id = ids.substr(at, 2);
        const size_t rank = id.size() == 2 ? ranks.find(id[0]) : ranks.npos;
        if (rank == ranks.npos || suits.find(id[1]) == suits.npos || (at + 2 < ids.size() && ids[at + 2] != ' '))
            throw DataError("cards are written as \"8s Td\"", Value(ids));
        cards.push_back({int(rank) + 1, id[1]});
    }
    return cards;
}

TableRules TableRules::read(const Value& spec)
{
    TableRules rules;
    rules.id = spec["id"].toInt32();
    rules.seats = int(spec["numSeats"].numberOr(rules.seats));
    rules.decks = std::max(1, int(spec["numberOfDecks"].numberOr(rules.decks)));
    rules.minBet = spec["minBet"].numberOr(rules.minBet);
    rules.maxBet = spec["maxBet"].numberOr(rules.maxBet);
    rules.dealt = spec["reshufflePercent"].numberOr(100 * rules.dealt) / 100;
    if (rules.dealt >= 1)
        rules.dealt = 0;
    const std::string speed = spec["speed"].textOr("NORMAL");
    rules.timeToAct = speed == "SLOW" ? 20'000 : speed == "FAST" ? 10'000 : rules.timeToAct;
    rules.blackjackPays = std::max(0., spec["blackjackPayout"].numberOr(rules.blackjackPays));
    rules.splitBlackjackPays = std::max(0., spec["splitBlackjackPayout"].numberOr(rules.splitBlackjackPays));
    rules.dealerDrawsBelow = std::clamp(int(spec["dealerHitBelow"].numberOr(rules.dealerDrawsBelow)), 1, 21);
    rules.dealerHitsSoft = spec["dealerHitsSoft"].flagOr(true);
    rules.dealsHoleCard = spec["dealerDeltHoleCard"].flagOr(true);
    const std::string doubles = spec["playerDoubleDown"].textOr("ANY_TWO_CARDS");
    rules.doublesFrom = doubles == "AT_LEAST_9" ? 9 : doubles == "AT_LEAST_10" ? 10 : 0;
    rules.doublesAfterSplit = spec["doubleAfterSplit"].flagOr(true);
    rules.splits = std::clamp(int(spec["maxSplits"].numberOr(rules.splits)), 0, mostSplits);
    rules.splitsAcesAgain = spec["allowSplitAces"].flagOr(true);
    rules.hitsSplitAces = spec["allowHitSplitAces"].flagOr(true);
    rules.surrenders = spec["surrender"].textOr("NONE") != "NONE";
    rules.isTournament = spec["tournament"].flagOr(false);
    if (rules.isTournament)
        rules.timeToAct = 10'000;
    return rules;
}

void Hand::take(Card card)
{
    isPair = cards == 1 && card.value() == first;
    if (!cards++)
        first = card.value();
    low += card.value();
    hasAce |= card.rank == 1;
}

Value Hand::totals() const
{
    return total() == low ? Value::list({low}) : Value::list({low, total()});
}

Value namesOf(unsigned plays)
{
    Value list = Value::list();
    for (const auto& [play, name] : names) {
        if (plays & play)
            list.add(name);
    }
    return list;
}

std::string nameOf(Play play)
{
    const auto* found = std::ranges::find(names, play, &std::pair<Play, const char*>::first);
    return found == std::end(names) ? "" : found->second;
}

unsigned allowed(const Hand& hand, int hands, double bet, double chips, const TableRules& rules)
{
    const bool isFirst = hand.cards == 2, isSplitAce = hand.isSplit && hand.first == 1;
    unsigned plays = Stand;
    if (isFirst && hand.isPair && hands <= rules.splits && chips >= bet && (!isSplitAce || rules.splitsAcesAgain))
        plays |= Split;
    if (isSplitAce && !rules.hitsSplitAces)
        return plays;
    plays |= Hit;
    if (isFirst && chips > 0 && hand.total() >= rules.doublesFrom && (!hand.isSplit || rules.doublesAfterSplit))
        plays |= Double;
    if (isFirst && !hand.isSplit && rules.surrenders)
        plays |= Surrender;
    return plays;
}

Play advise(const Hand& hand, int dealersCard, unsigned allowed, const TableRules& rules)
{
    Worth& worth = against(dealersCard, rules);
    Play best = Stand;
    double most = worth.stand(hand.total());
    auto consider = [&](Play play, auto value) {
        if (!(allowed & play))
            return;
        if (const double each = value(); each > most)
            most = each, best = play;
    };
    consider(Hit, [&] { return worth.hit(hand.low, hand.hasAce); });
    consider(Double, [&] { return worth.doubled(hand.low, hand.hasAce); });
    consider(Split, [&] { return worth.split(hand.first, hand.isSplit || rules.splits < 2 ? 0 : 1, rules); });
    consider(Surrender, [] { return -0.5; });
    return best;
}

Play decide(Temper temper, const Hand& hand, int dealersCard, unsigned allowed, const TableRules& rules, Random& dice)
{
    const int total = hand.total();
    const bool isSoft = total != hand.low;
    Play play = None;
    switch (temper) {
    case Temper::Wise:
        return advise(hand, dealersCard, allowed, rules);
    case Temper::Careful: {
        constexpr double slip = 8; // one decision in so many is wrong
        const Play afraid = total >= 12 ? Stand : Hit;
        play = dice.uniform() * slip < 1 ? afraid : advise(hand, dealersCard, allowed, rules);
        break;
    }
    case Temper::Lively:
        play = byThumb(hand, dealersCard, allowed);
        break;
    case Temper::Timid:
        play = !isSoft && total >= 12 ? Stand : advise(hand, dealersCard, allowed & ~unsigned(Split), rules);
        break;
    case Temper::LikeTheDealer:
        play = dealerDraws(hand, rules) ? Hit : Stand;
        break;
    }
    return allowed & play ? play : Stand;
}

bool dealerDraws(const Hand& hand, const TableRules& rules)
{
    return dealerDraws(hand.low, hand.hasAce, rules);
}

double blackjackPays(const Hand& hand, double bet, const TableRules& rules)
{
    constexpr double unsharp = 1e-6; // 1.2 has no exact binary value
    return std::ceil((hand.isSplit ? rules.splitBlackjackPays : rules.blackjackPays) * bet - unsharp);
}

double gain(const Hand& hand, const Hand& dealer, double bet, const TableRules& rules)
{
    if (hand.isBust())
        return -bet;
    if (dealer.isBlackjack()) // only another blackjack draws, but not one of a split hand
        return hand.isBlackjack() && !hand.isSplit ? 0 : -bet;
    if (hand.isBlackjack())
        return blackjackPays(hand, bet, rules);
    if (dealer.isBust() || hand.total() > dealer.total())
        return bet;
    return hand.total() < dealer.total() ? -bet : 0;
}

// The shoe

Shoe::Shoe(const TableRules& rules, Random& dice)
    : _rules(rules)
    , _dice(dice)
{
    for (int deck = 0; deck < rules.decks; ++deck) {
        for (int rank = 1; rank <= int(ranks.size()); ++rank) {
            for (char suit : suits)
                _cards.push_back({rank, suit});
        }
    }
    shuffle();
}

void Shoe::shuffle()
{
    _next = _round = 0;
    mix(_cards, _dice);
}

bool Shoe::isDue() const
{
    return _next && double(_next) >= _rules.dealt * double(_cards.size());
}

void Shoe::layAside()
{
    _round = _next;
}

Card Shoe::draw()
{
    if (_next == _cards.size()) {
        // The cards of this round stay in front; all others are shuffled behind them.
        std::rotate(_cards.begin(), _cards.begin() + ptrdiff_t(_round), _cards.end());
        _next = _round ? _next - _round : 0;
        _round = 0;
        for (size_t i = _cards.size() - 1; i > _next; --i)
            std::swap(_cards[i], _cards[size_t(_dice.whole(int64_t(_next), int64_t(i)))]);
    }
    return _cards[_next++];
}

}
