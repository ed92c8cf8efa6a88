#include "VideoPoker.h"
#include "Mix.h"
#include <algorithm>
#include <map>

namespace house::videopoker {

namespace {

constexpr std::string_view ranks = "23456789TJQKA", suits = "hdsc";
constexpr int ace = 14;

int rankOf(char rank)
{
    return int(ranks.find(rank)) + 2;
}

// A hand without its wild cards. Those are counted, and used for whatever completes the best hand.
struct Sorted {
    int wilds = 0;
    std::vector<int> ranks; // ascending
    std::vector<int> counts; // numbers of equal cards, the highest first
    bool isOneSuit = true;

    Sorted(const Value& spec, const Cards& hand)
    {
        std::map<int, int> count;
        char suit = 0;
        for (const std::string& card : hand) {
            if (card[0] == 'Z' || (card[0] == '2' && spec["deucesWild"].truth())) {
                ++wilds;
                continue;
            }
            isOneSuit &= !suit || suit == card[1];
            suit = card[1];
            ranks.push_back(rankOf(card[0]));
            ++count[ranks.back()];
        }
        std::ranges::sort(ranks);
        for (const auto& [rank, number] : count)
            counts.push_back(number);
        std::ranges::sort(counts, std::greater());
    }
    bool isAlike(int number) const { return (counts.empty() ? 0 : counts[0]) + wilds >= number; }
    bool isDifferent() const { return counts.empty() || counts[0] == 1; }
    bool isRoyal() const { return isOneSuit && isDifferent() && (ranks.empty() || ranks[0] >= rankOf('T')); }

    // An ace counts as the highest or the lowest card.
    bool isStraight() const
    {
        if (!isDifferent())
            return false;
        std::vector<int> low = ranks;
        std::ranges::replace(low, ace, 1);
        std::ranges::sort(low);
        const auto isShort = [](const std::vector<int>& row) { return row.empty() || row.back() - row.front() < int(handSize); };
        return isShort(ranks) || isShort(low);
    }
    bool isHighPair(int from) const
    {
        if (wilds)
            return !ranks.empty() && ranks.back() >= from;
        for (size_t i = 1; i < ranks.size(); ++i) {
            if (ranks[i] == ranks[i - 1] && ranks[i] >= from)
                return true;
        }
        return false;
    }
};

bool fits(const Value& rule, const Sorted& hand)
{
    const std::string_view kind = rule["kind"].text();
    return kind == "naturalRoyal" ? !hand.wilds && hand.isRoyal()
        : kind == "fourWilds"     ? hand.wilds == 4
        : kind == "royal"         ? hand.isRoyal()
        : kind == "fiveAlike"     ? hand.isAlike(5)
        : kind == "straightFlush" ? hand.isOneSuit && hand.isStraight()
        : kind == "fourAlike"     ? hand.isAlike(4)
        : kind == "fullHouse"     ? hand.counts.size() == 2 && hand.counts[0] <= 3
        : kind == "flush"         ? hand.isOneSuit
        : kind == "straight"      ? hand.isStraight()
        : kind == "threeAlike"    ? hand.isAlike(3)
        : kind == "twoPairs"      ? hand.counts.size() == 3 && hand.counts[1] == 2
        : kind == "highPair"      ? hand.isHighPair(rankOf(rule["from"].text()[0]))
                                  : false;
}

}

Cards shuffle(const Value& spec, const Value& wished, Random& dice)
{
    Cards deck(size_t(spec["jokerCount"].numberOr(0)), "Zj");
    for (const char rank : ranks) {
        for (const char suit : suits)
            deck.push_back({rank, suit});
    }
    mix(deck, dice);
    size_t top = 0;
    for (const Value& card : wished.items()) {
        const auto found = std::find(deck.begin() + long(top), deck.end(), card.text());
        if (found != deck.end())
            std::iter_swap(deck.begin() + long(top++), found);
    }
    return deck;
}

int judge(const Value& spec, const Cards& hand)
{
    const Sorted sorted(spec, hand);
    int row = 0;
    for (const Value& entry : spec["paytable"].items()) {
        ++row;
        if (fits(entry["hand"], sorted))
            return row;
    }
    return 0;
}

int anticipateAt(const Value& spec, const Cards& hand, const std::vector<int>& replaced)
{
    if (replaced.empty())
        return 0;
    int flush = 0;
    for (const Value& entry : spec["paytable"].items()) {
        ++flush;
        if (entry["hand"]["kind"].text() == "flush")
            break;
    }
    Cards tried = hand;
    std::string& last = tried[size_t(replaced.back())];
    for (const char rank : ranks) {
        for (const char suit : suits) {
            last = {rank, suit};
            const int row = std::ranges::count(tried, last) == 1 ? judge(spec, tried) : 0;
            if (row && row <= flush)
                return replaced.back() + 1;
        }
    }
    return 0;
}

}
