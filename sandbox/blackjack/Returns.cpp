#include "Returns.h"
#include "../Shelf.h"
#include <algorithm>
#include <cstdio>

namespace house::blackjack {

double playAlone(Temper temper, const TableRules& rules, Shoe& shoe, Random& dice, double bet, double chips)
{
    struct Staked {
        Hand hand;
        double bet;
        bool isOver = false;
    };
    if (shoe.isDue())
        shoe.shuffle();
    shoe.layAside();
    std::vector<Staked> hands(size_t(rules.splits) + 1);
    int numHands = 1;
    hands[0].bet = bet;
    Hand dealer;
    hands[0].hand.take(shoe.draw());
    dealer.take(shoe.draw());
    hands[0].hand.take(shoe.draw());
    const Card open = shoe.draw();
    dealer.take(open);
    if (dealer.isBlackjack())
        return hands[0].hand.isBlackjack() ? 0 : -bet;
    double won = 0;
    bool isAwaited = false;
    for (int at = 0; at < numHands; ++at) {
        Staked& played = hands[at];
        if (played.hand.cards == 1)
            played.hand.take(shoe.draw());
        for (bool isLast = false; !played.isOver;) {
            if (played.hand.isBlackjack()) {
                won += blackjackPays(played.hand, played.bet, rules);
                played.isOver = true;
                break;
            }
            const unsigned choices = allowed(played.hand, numHands, played.bet, chips, rules);
            const Play play
                = isLast || played.hand.total() >= 21 ? Stand : decide(temper, played.hand, open.value(), choices, rules, dice);
            if (play == Surrender) {
                won -= played.bet / 2;
                played.isOver = true;
            }
            if (play == Stand || play == Surrender)
                break;
            if (play == Split) {
                chips -= played.bet;
                Staked& other = hands[numHands++];
                other.bet = played.bet;
                const int value = played.hand.first;
                for (Staked* half : {&played, &other}) {
                    half->hand = {};
                    half->hand.isSplit = true;
                    half->hand.take({value, 's'});
                }
            }
            if (play == Double) {
                const double more = std::min(played.bet, chips);
                chips -= more;
                played.bet += more;
                isLast = true;
            }
            played.hand.take(shoe.draw());
            if (played.hand.isBust()) {
                won -= played.bet;
                played.isOver = true;
            }
        }
        isAwaited |= !played.isOver;
    }
    while (isAwaited && dealerDraws(dealer, rules))
        dealer.take(shoe.draw());
    for (int at = 0; at < numHands; ++at) {
        if (!hands[at].isOver)
            won += gain(hands[at].hand, dealer, hands[at].bet, rules);
    }
    return won;
}

double returns(Temper temper, const TableRules& rules, int64_t rounds, uint64_t seed)
{
    constexpr double bet = 10, chips = 500;
    Random dice(seed);
    Shoe shoe(rules, dice);
    double won = 0;
    for (int64_t round = 0; round < rounds; ++round)
        won += playAlone(temper, rules, shoe, dice, bet, chips);
    return 100 * (1 + won / (bet * double(rounds)));
}

std::string returnsShown(const Shelf& shelf, int64_t rounds, uint64_t seed)
{
    constexpr std::pair<Temper, const char*> players[] = {{Temper::Wise, "advised"}, {Temper::Lively, "by rules of thumb"},
        {Temper::Careful, "with slips"}, {Temper::Timid, "without risk"}, {Temper::LikeTheDealer, "like the dealer"}};
    std::string shown;
    for (int room : {5101, 5102, 5103}) {
        const Value& spec = shelf.spec("TableSpec", room);
        shown += spec["theme"].toText() + ":";
        for (const auto& [temper, name] : players) {
            char text[64];
            std::snprintf(text, sizeof text, "  %s %.2f %%", name, returns(temper, TableRules::read(spec), rounds, seed));
            shown += text;
        }
        shown += "\n";
    }
    return shown;
}

}
