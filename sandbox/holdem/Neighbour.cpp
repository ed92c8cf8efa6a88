#include "Neighbour.h"
#include <algorithm>

namespace house::holdem {

namespace {

constexpr Temper tempers[]
    = {{"steady", 0, 0.05}, {"merry", 0.04, 0.05}, {"bold", 0.02, 0.14}, {"careful", -0.03, 0.04}, {"curious", 0.06, 0.02}};

}

const Temper& temperOf(std::string_view name)
{
    const auto found = std::ranges::find(tempers, name, &Temper::name);
    return found == std::end(tempers) ? tempers[0] : *found;
}

Decision decide(const Hand& hand, const Temper& temper, double bigBlind, double usualStack, Random& dice)
{
    const Hand::Player& self = *hand.actor();
    const bool isPreflop = hand.street() == Hand::Street::Preflop;
    const auto happens = [&](double odds) { return dice.uniform() < odds; };
    const auto between = [&](double least, double most) { return least + dice.uniform() * (most - least); };

    const double tide = std::clamp((self.stack + self.bet) / usualStack - 1, -1.0, 1.5);
    const double mood = (dice.uniform() + dice.uniform() - 1) * (0.05 + 0.8 * std::max(tide, 0.0));
    const double strength = chanceToWin(self.cards, hand.board(), 1, isPreflop ? 1000 : 100, dice) + temper.loose + mood;
    const double readiness = strength + 0.2 * tide; // to call

    const double toMatch = hand.toMatch();
    const double price = std::min(toMatch - self.bet, self.stack), pot = hand.inPlay();
    double raise = 0; // the whole bet after a raise
    bool pays = price <= 0;
    if (isPreflop) {
        if (hand.raises() == 0 && strength > 0.66 - temper.bold / 2 && happens(0.85))
            raise = bigBlind * (2.5 + 0.5 * double(dice.whole(0, 2)));
        else if (hand.raises() == 1 && strength > 0.78 - 0.3 * temper.bold && happens(0.6))
            raise = toMatch * 2.5;
        const double needed = price <= bigBlind ? 0.47
            : price <= 2.2 * bigBlind           ? 0.51
            : price <= 3.6 * bigBlind           ? 0.57
            : price <= 9 * bigBlind             ? 0.67
                                                : 0.74;
        pays = pays || readiness > needed;
    } else if (toMatch == 0) {
        if ((strength > 0.80 && happens(0.8)) || happens(temper.bold))
            raise = pot * between(0.4, 0.65);
    } else {
        if (hand.raises() < 3 && strength > (hand.raises() > 1 ? 0.98 : 0.95) && happens(0.7))
            raise = toMatch + pot * between(0.5, 0.75);
        const double needed
            = 0.42 + 0.7 * price / (pot + price) + 0.05 * (hand.raises() - 1) + (price > 15 * bigBlind ? 0.06 : 0);
        pays = pays || readiness > needed;
    }

    Decision decision;
    if (raise > toMatch) {
        const double all = self.bet + self.stack;
        decision.amount = raise - self.bet >= 0.75 * self.stack ? all : std::round(raise);
        decision.seconds = between(1.2, 2.7);
    } else if (pays) {
        decision.amount = toMatch;
        decision.seconds = price > 0 ? between(0.9, 2.1) : between(0.7, 1.3);
    } else {
        decision.folds = true;
        decision.seconds = between(0.6, 1.1);
    }
    if (!decision.folds && std::max(decision.amount - self.bet, price) > 8 * bigBlind)
        decision.seconds += between(1, 2.5);
    return decision;
}

}
