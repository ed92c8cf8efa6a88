#include "Box.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace house::blackjack {

double Box::atStake() const
{
    double chips = insurance;
    for (const Played& hand : hands)
        chips += hand.isSettled ? 0 : hand.bet;
    return chips;
}

unsigned Box::choices(size_t hand, double purse, const TableRules& rules) const
{
    const Played& played = hands[hand];
    return played.isDone || played.cards < 2 ? 0u : allowed(played, int(hands.size()), played.bet, purse, rules);
}

void Box::bet(double amount, double& purse)
{
    purse -= amount;
    staked = amount;
    hands = {Played{}};
    hands[0].bet = amount;
}

void Box::take(size_t hand, Card card)
{
    static_cast<Hand&>(hands[hand]).take(card);
    hands[hand].list.push_back(card);
}

void Box::doubleDown(size_t hand, double& purse)
{
    Played& played = hands[hand];
    played.added = std::min(played.bet, purse);
    purse -= played.added;
    staked += played.added;
    played.bet += played.added;
}

size_t Box::split(size_t hand, double& purse)
{
    const double bet = hands[hand].bet;
    const Cards cards = hands[hand].list;
    const size_t other = hands.size();
    purse -= bet;
    staked += bet;
    hands.emplace_back();
    for (const size_t half : {hand, other}) {
        hands[half] = {};
        hands[half].bet = bet;
        hands[half].isSplit = true;
        take(half, cards[half == other]);
    }
    return other;
}

double Box::surrender(size_t hand, double& purse)
{
    Played& played = hands[hand];
    const double back = std::ceil(played.bet / 2);
    purse += back;
    played.bet /= 2;
    played.isDone = played.isSettled = true;
    return back;
}

double Box::insure(double& purse)
{
    const double price = std::floor(hands[0].bet / 2);
    if (price > purse)
        return 0;
    purse -= price;
    return insurance = price;
}

double Box::endInsurance(bool isDealersBlackjack, double& purse)
{
    const double price = std::exchange(insurance, 0);
    if (!isDealersBlackjack)
        return 0;
    purse += 3 * price;
    return 2 * price;
}

double Box::takeEvenMoney(double& purse)
{
    purse += 2 * hands[0].bet;
    hands[0].isDone = hands[0].isSettled = true;
    return hands[0].bet;
}

double Box::settle(size_t hand, const Hand& dealer, const TableRules& rules, double& purse)
{
    Played& played = hands[hand];
    const double won = gain(played, dealer, played.bet, rules);
    purse += played.bet + won;
    played.isLost = won < 0;
    played.isDone = played.isSettled = true;
    return won;
}

}
