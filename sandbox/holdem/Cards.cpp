#include "Cards.h"
#include "base/Error.h"
#include <algorithm>
#include <bit>

namespace house::holdem {

namespace {

constexpr std::string_view rankLetters = "23456789TJQKA", suitLetters = "scdh";
constexpr const char* rankNames[]
    = {"TWO", "THREE", "FOUR", "FIVE", "SIX", "SEVEN", "EIGHT", "NINE", "TEN", "JACK", "QUEEN", "KING", "ACE"};
constexpr int ace = 12;

enum Category : uint32_t { HighCard, OnePair, TwoPair, Trips, Straight, Flush, FullHouse, Quads, StraightFlush, RoyalFlush };
constexpr const char* categoryNames[]
    = {"HIGH_CARD", "ONE_PAIR", "TWO_PAIR", "TRIPS", "STRAIGHT", "FLUSH", "FULL_HOUSE", "QUADS", "STRAIGHT_FLUSH", "ROYAL_FLUSH"};
constexpr int ranksOfHand[] = {1, 1, 2, 1, 1, 1, 2, 1, 1, 1}; // the ranks that form the hand; the others are kickers

// A hand's value: the category, then five ranks of four bits each, the most important first.
Worth worth(Category category, std::initializer_list<int> ranks, unsigned others = 0, int numOthers = 0)
{
    Worth worth = category;
    int places = 5;
    for (const int rank : ranks) {
        worth = worth << 4 | unsigned(rank);
        others &= ~(1u << rank);
        --places;
    }
    for (int rank = ace; rank >= 0 && numOthers; --rank) {
        if (others >> rank & 1) {
            worth = worth << 4 | unsigned(rank);
            --numOthers, --places;
        }
    }
    return worth << 4 * places;
}

Category categoryOf(Worth worth)
{
    return Category(worth >> 20);
}
int rankAt(Worth worth, int place)
{
    return int(worth >> (16 - 4 * place) & 15);
}

// The highest card of a straight, or -1. The ace can also be below the two.
int straightIn(unsigned ranks)
{
    const unsigned row = ranks << 1 | (ranks >> ace & 1);
    for (int high = ace; high >= 3; --high) {
        if ((row >> (high - 3) & 31) == 31)
            return high;
    }
    return -1;
}

}

Card readCard(std::string_view code)
{
    const size_t rank = code.size() == 2 ? rankLetters.find(code[0]) : code.npos,
                 suit = code.size() == 2 ? suitLetters.find(code[1]) : code.npos;
    if (rank == code.npos || suit == code.npos)
        throw DataError("this is no card", Value(code));
    return Card(rank * 4 + suit);
}

std::vector<Card> readCards(std::string_view codes)
{
    std::vector<Card> cards;
    for (size_t at = codes.find_first_not_of(' '); at < codes.size(); at = codes.find_first_not_of(' ', at)) {
        const size_t end = std::min(codes.find(' ', at), codes.size());
        cards.push_back(readCard(codes.substr(at, end - at)));
        at = end;
    }
    return cards;
}

Value codesOf(std::span<const Card> cards)
{
    Value codes = Value::list();
    for (const Card card : cards)
        codes.add(std::string{rankLetters[card / 4], suitLetters[card % 4]});
    return codes;
}

Worth worthOf(std::span<const Card> cards)
{
    std::array<int, 13> counts{};
    std::array<unsigned, 4> suits{};
    for (const Card card : cards) {
        ++counts[card / 4];
        suits[card % 4] |= 1u << card / 4;
    }
    const unsigned ranks = suits[0] | suits[1] | suits[2] | suits[3];
    for (const unsigned suit : suits) {
        if (std::popcount(suit) < 5)
            continue;
        const int high = straightIn(suit);
        return high == ace ? worth(RoyalFlush, {high}) : high >= 0 ? worth(StraightFlush, {high}) : worth(Flush, {}, suit, 5);
    }
    int quad = -1, trips = -1, pair = -1, lowerPair = -1;
    for (int rank = ace; rank >= 0; --rank) {
        if (counts[size_t(rank)] == 4 && quad < 0)
            quad = rank;
        else if (counts[size_t(rank)] == 3 && trips < 0)
            trips = rank;
        else if (counts[size_t(rank)] >= 2)
            (pair < 0 ? pair : lowerPair) = std::max(rank, pair < 0 ? rank : lowerPair);
    }
    if (quad >= 0)
        return worth(Quads, {quad}, ranks, 1);
    if (trips >= 0 && pair >= 0)
        return worth(FullHouse, {trips, pair});
    if (const int high = straightIn(ranks); high >= 0)
        return worth(Straight, {high});
    if (trips >= 0)
        return worth(Trips, {trips}, ranks, 2);
    if (lowerPair >= 0)
        return worth(TwoPair, {pair, lowerPair}, ranks, 1);
    return pair >= 0 ? worth(OnePair, {pair}, ranks, 3) : worth(HighCard, {}, ranks, 5);
}

std::vector<Card> bestFive(std::span<const Card> cards)
{
    std::vector<Card> best(cards.begin(), cards.end());
    const Worth worth = worthOf(cards);
    while (best.size() > 5) {
        for (size_t at = 0; at < best.size(); ++at) {
            std::vector<Card> fewer = best;
            fewer.erase(fewer.begin() + long(at));
            if (worthOf(fewer) == worth) {
                best = std::move(fewer);
                break;
            }
        }
    }
    return best;
}

Value describe(Worth worth, size_t numCards)
{
    const Category category = categoryOf(worth);
    const Value first = rankNames[rankAt(worth, 0)], second = rankNames[rankAt(worth, 1)];
    Value description = Value::map({{"category", categoryNames[category]}});
    switch (category) {
    case TwoPair:
        description.set("topPair", first);
        description.set("bottomPair", second);
        break;
    case FullHouse:
        description.set("rank", first);
        description.set("bottomPair", second);
        break;
    case Straight:
    case Flush:
    case StraightFlush:
    case RoyalFlush:
        description.set("high", first);
        return description;
    default:
        description.set("rank", first);
    }
    Value kickers = Value::list();
    constexpr int numKickers[] = {4, 3, 1, 2, 0, 0, 0, 1};
    const int numMissing = 5 - int(std::min<size_t>(numCards, 5));
    for (int place = 0; place < numKickers[category] - numMissing; ++place)
        kickers.add(rankNames[rankAt(worth, ranksOfHand[category] + place)]);
    description.set("kickers", std::move(kickers));
    return description;
}

Value kickersBetween(Worth winner, Worth loser)
{
    const Category category = categoryOf(winner);
    if (category != categoryOf(loser))
        return Value::list();
    for (int place = 0; place < 5; ++place) {
        if (rankAt(winner, place) != rankAt(loser, place))
            return place < ranksOfHand[category] ? Value::list() : Value::list({rankNames[rankAt(winner, place)]});
    }
    return Value::list();
}

double chanceToWin(std::span<const Card> hole, std::span<const Card> board, int numOpponents, int numTries, Random& dice)
{
    std::array<bool, cardsInDeck> isKnown{};
    for (const Card card : hole)
        isKnown[card] = true;
    for (const Card card : board)
        isKnown[card] = true;
    std::vector<Card> deck;
    for (Card card = 0; card < cardsInDeck; ++card) {
        if (!isKnown[card])
            deck.push_back(card);
    }
    double won = 0;
    for (int attempt = 0; attempt < numTries; ++attempt) {
        size_t numDealt = 0;
        const auto deal = [&] {
            std::swap(deck[numDealt], deck[size_t(dice.whole(int64_t(numDealt), int64_t(deck.size()) - 1))]);
            return deck[numDealt++];
        };
        std::array<Card, 7> cards;
        std::ranges::copy(board, cards.begin());
        for (size_t at = board.size(); at < 5; ++at)
            cards[at] = deal();
        std::ranges::copy(hole, cards.begin() + 5);
        const Worth own = worthOf(cards);
        int sharers = 1;
        for (int opponent = 0; opponent < numOpponents && sharers; ++opponent) {
            cards[5] = deal(), cards[6] = deal();
            const Worth other = worthOf(cards);
            sharers = other > own ? 0 : sharers + (other == own);
        }
        won += sharers ? 1.0 / sharers : 0;
    }
    return won / numTries;
}

}
