#include "Hands.h"
#include "../Mix.h"
#include "Wish.h"
#include <algorithm>

namespace house {

namespace {

constexpr std::string_view rankNames = "ZA23456789TJQK"; // the moon first
constexpr std::string_view faceDown = "Xx";
constexpr const char* kinds[] = {"BET", "FREE", "SOCIAL"};

void openShoe(const CardRules& rules, Shoe& shoe, Random& random)
{
    shoe.cards.clear();
    for (size_t deck = 0; deck < rules.numDecks; ++deck)
        shoe.cards.insert(shoe.cards.end(), rules.deck.begin(), rules.deck.end());
    mix(shoe.cards, random);
}

bool goesOn(const Hand& hand, bool hitsSoft)
{
    return hand.value < CardRules::hitBelow || (hand.value == CardRules::hitBelow && hand.isSoft && hitsSoft);
}

CardRules::End endOf(const Hand& hand, const Hand& dealer)
{
    if (hand.value > CardRules::best)
        return CardRules::Bust;
    if (hand.isBlackjack() != dealer.isBlackjack())
        return hand.isBlackjack() ? CardRules::Blackjack : CardRules::Loss;
    if (dealer.value > CardRules::best || hand.value > dealer.value)
        return CardRules::Win;
    return hand.value == dealer.value ? CardRules::Push : CardRules::Loss;
}

}

CardRules::CardRules(const Value& machine, const std::vector<Value>& symbols)
    : numDecks(size_t(machine["numberOfDecks"].numberOr(6)))
    , leastCards(numDecks * 52 * size_t(100 - machine["reshufflePercent"].numberOr(66)) / 100)
    , dealerHitsSoft(machine["dealerHitsSoft"].flagOr(true))
    , playerHitsSoft(machine["playerHitsSoft"].truth())
{
    for (size_t symbol = 0; symbol < symbols.size(); ++symbol) {
        const std::string_view name = symbols[symbol].text();
        const size_t rank = rankNames.find(name.substr(0, 1));
        ranks.push_back(uint8_t(rank == rankNames.npos ? 0 : std::min<size_t>(rank, 10)));
        if (name == faceDown)
            continue;
        if (name.size() != 2 || rank == rankNames.npos)
            throw DataError("there is no such card", symbols[symbol]);
        deck.push_back(uint8_t(symbol));
    }
    if (deck.size() != 52)
        throw DataError("a deck has 52 cards", machine["id"]);
    for (const Value& entry : machine["paytable"].items()) {
        if (entry["when"]["_type"].text() != "BlackjackMatch")
            continue;
        for (size_t kind = 0; kind < pays.size(); ++kind) {
            const Value& types = entry["when"]["spinTypes"];
            for (size_t end = 0; end <= Bust && (!types.size() || std::ranges::count(types.items(), Value(kinds[kind]))); ++end)
                pays[kind][end] = entry["pay"][end].numberOr(0);
        }
    }
}

void Shoe::check(const CardRules& rules)
{
    if (!std::ranges::all_of(cards, [&](uint8_t card) { return std::ranges::find(rules.deck, card) != rules.deck.end(); }))
        cards.clear();
}

uint8_t Shoe::take()
{
    if (!wished.empty()) {
        const uint8_t card = wished.front();
        wished.erase(wished.begin());
        return card;
    }
    const uint8_t card = cards.back();
    cards.pop_back();
    return card;
}

void Hand::take(const CardRules& rules, uint8_t card)
{
    const uint8_t rank = rules.ranks[card];
    _low += std::max<int>(rank, CardRules::Ace);
    _aces += rank == CardRules::Ace;
    _moons += rank == CardRules::Moon;
    value = _low;
    // At most one ace counts 11; a moon adds up to ten, as many as the hand needs.
    if (_moons && _low <= CardRules::best)
        value = std::min(CardRules::best, _low + 10 * (_moons + _aces));
    else if (_aces && _low + 10 <= CardRules::best)
        value = _low + 10;
    isSoft = value > _low;
    cards[count] = card;
    values[count++] = uint8_t(value);
}

Deal deal(const SlotBook& book, Shoe& shoe, Random& random)
{
    const CardRules& rules = *book.cards;
    if (shoe.cards.size() <= rules.leastCards)
        openShoe(rules, shoe, random);
    Deal deal{.window = {.isDrawn = false}, .dealer = {}, .cardsBefore = shoe.cards.size()};
    for (int reel = 0; reel < book.reels; ++reel) {
        for (int row = 0; row < book.rows; ++row)
            deal.window.cells[size_t(row * book.reels + reel)] = shoe.take();
    }
    while (deal.dealer.count < 2 || goesOn(deal.dealer, rules.dealerHitsSoft))
        deal.dealer.take(rules, shoe.take());
    deal.cardsAfter = shoe.cards.size();
    return deal;
}

void arrange(const SlotBook& book, Shoe& shoe, const Value& wish, const Stake& stake, SpinKind kind, Random& random)
{
    shoe.wished.clear();
    for (const Value& name : wish["cards"].items()) {
        const int card = book.symbol(name.text());
        if (card < 0 || name.text() == faceDown)
            throw DataError("no deck has this card", name);
        shoe.wished.push_back(uint8_t(card));
    }
    if (wish.has("cards"))
        return;
    if (shoe.cards.size() <= book.cards->leastCards)
        openShoe(*book.cards, shoe, random);
    for (int attempt = 0; attempt < 100'000; ++attempt) {
        Shoe tried = shoe;
        const Deal deal = house::deal(book, tried, random);
        double payout = 0;
        for (const PlayedHand& hand : playHands(book, deal, stake, kind))
            payout += hand.payout;
        const auto others = judge(book, deal.window, {.lines = 0, .lineBet = stake.lineBet}, kind);
        const double wished = wish["win"].numberOr(wish.has("lose") ? 0 : -1);
        const bool isPaid = wish["win"] == Value(true) ? payout > 0 : payout == wished;
        if (wish.has("freeSpins") ? !others.empty() : others.empty() && isPaid)
            return;
        mix(shoe.cards, random);
    }
    throw Unplayable("the cards never fall like this", wish);
}

std::vector<PlayedHand> playHands(const SlotBook& book, const Deal& deal, const Stake& stake, SpinKind kind)
{
    std::vector<PlayedHand> played(stake.lines);
    for (size_t line = 0; line < stake.lines; ++line) {
        PlayedHand& each = played[line];
        for (size_t reel = 0; reel < Hand::mostCards && (!reel || goesOn(each.hand, book.cards->playerHitsSoft)); ++reel)
            each.hand.take(*book.cards, deal.window.cells[book.lines[line][reel]]);
        each.end = endOf(each.hand, deal.dealer);
        each.payout = book.cards->pays[size_t(kind)][each.end] * stake.lineBet;
    }
    return played;
}

}
