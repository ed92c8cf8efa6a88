#include "Returns.h"
#include "FlowerBed.h"
#include "Hands.h"
#include "Jackpot.h"
#include "Judge.h"
#include "Shelf.h"
#include "SlotPlayer.h"
#include "Spin.h"
#include <cstdio>

namespace house {

namespace {

// A player who bets on all lines. All amounts are counted in chips.
class Tryout {
public:
    Tryout(const SlotBook& book, Random& random)
        : _book(book)
        , _random(random)
    {
    }
    // One paid spin with its free spins and bonus games; returns the total win in bets.
    double spin()
    {
        const double before = sum.total();
        int freeSpins = _book.cards ? playCards(SpinKind::Bet, sum.lines) : playReels();
        sum.series += freeSpins > 0;
        for (; freeSpins > 0; --freeSpins)
            freeSpins += _book.cards ? playCards(SpinKind::Free, sum.freeSpins) : playFreely();
        return (sum.total() - before) / _stake.total();
    }
    Returns inBets(int64_t spins) const
    {
        Returns all = sum;
        for (double* money : {&all.lines, &all.scatters, &all.freeSpins, &all.bonus, &all.more})
            *money /= double(spins) * _stake.total();
        for (double* count : {&all.wins, &all.series, &all.bonusGames})
            *count /= double(spins);
        return all;
    }
    Returns sum;

private:
    // These return the number of free spins won.
    int playReels()
    {
        int freeSpins = 0;
        _marks = {};
        const Board board = lay(_book, draw(_book, SpinKind::Bet, _random), SpinKind::Bet, _marks);
        const std::vector<Win> wins = judge(_book, board, _stake, SpinKind::Bet);
        for (const Win& win : wins) {
            (win.line >= 0 ? sum.lines : sum.scatters) += win.payout * board.times;
            const bool isMystery = win.prize && win.prize->freeSpins && !_book.gifts.empty();
            if (const double gift = isMystery ? drawGift(_book, _random) : 0)
                sum.more += gift * _stake.total();
            else
                freeSpins += win.prize ? win.prize->freeSpins : 0;
            if (win.prize && !win.prize->bonus.isNone()) {
                const PickGame game = drawBonus(_book, win.prize->bonus, _stake, _random);
                sum.bonus += game.result.has("params") ? carefulAward(game.result) : game.payout;
                ++sum.bonusGames;
            }
        }
        sum.wins += !wins.empty();
        return freeSpins;
    }
    int playFreely()
    {
        const Board board = lay(_book, draw(_book, SpinKind::Free, _random), SpinKind::Free, _marks);
        int freeSpins = board.freeSpins;
        for (const Win& win : judge(_book, board, _stake, SpinKind::Free)) {
            sum.freeSpins += win.payout * board.times;
            freeSpins += win.prize ? win.prize->freeSpins : 0;
        }
        return freeSpins;
    }
    int playCards(SpinKind kind, double& won)
    {
        const Deal deal = house::deal(_book, _shoe, _random);
        const double before = won;
        for (const PlayedHand& hand : playHands(_book, deal, _stake, kind))
            won += hand.payout;
        sum.wins += kind == SpinKind::Bet && won > before;
        int freeSpins = 0;
        for (const Win& win : judge(_book, deal.window, {}, kind))
            freeSpins += win.prize->freeSpins;
        return freeSpins;
    }

    const SlotBook& _book;
    Random& _random;
    const Stake _stake{.lines = _book.lines.size(), .lineBet = 100};
    Marks _marks;
    Shoe _shoe;
};

}

Returns returnsOf(const SlotBook& book, int64_t spins, Random& random)
{
    Tryout player(book, random);
    double squares = 0;
    for (int64_t spin = 0; spin < spins; ++spin) {
        const double won = player.spin();
        squares += won * won;
    }
    Returns all = player.inBets(spins);
    all.spread = std::sqrt(squares / double(spins) - all.total() * all.total());
    return all;
}

Endurance enduranceOf(const SlotBook& book, int64_t spins, Random& random)
{
    constexpr double purse = 200;
    Tryout player(book, random);
    std::vector<int64_t> lasted;
    for (int64_t left = spins; left > 0; left -= lasted.back()) {
        int64_t spin = 0;
        for (double bets = purse; bets >= 1 && spin < spins; ++spin)
            bets += player.spin() - 1;
        lasted.push_back(spin);
    }
    std::ranges::sort(lasted);
    return {double(lasted[lasted.size() / 2]), double(lasted[lasted.size() / 4])};
}

std::string returnsShown(const Shelf& shelf, int64_t spins, uint64_t seed)
{
    std::string shown = "Machine                     together   lines  scatters  free spins   bonus   more   wins"
                        "  series every  worth  bonus every  worth  spread  200 bets last: half, 3 of 4\n";
    const Value machines = shelf.json("machines.json");
    for (const Value& machine : machines.items()) {
        // Other machines with a class of their own are copies of the map's machines.
        if (machine.has("mainClass") && !machine["mapSlot"].truth() && !machine["highLimit"].truth())
            continue;
        if (!machine["paylines"].size()) // a theme without reels to play
            continue;
        Random random(seed);
        const SlotBook book(machine);
        Returns parts = returnsOf(book, spins, random);
        if (book.hasSocialSpins)
            parts.more += parts.total() / SlotPlayer::giftOdds;
        parts.more += machine["progressiveInitialAmount"].numberOr(0) / Jackpot::chipsForEach(machine)
            + machine["progressiveContributionRatio"].numberOr(0);
        const std::string name = machine["themeName"].textOr(machine["theme"].text())
            + (machine["highLimit"].truth()         ? " (high)"
                    : machine["tournament"].truth() ? " (race)"
                                                    : "");
        const Endurance lasting = enduranceOf(book, spins / 2, random);
        char line[250];
        std::snprintf(line, sizeof line,
            "%-27s %6.1f %% %5.1f %% %7.1f %% %9.1f %% %5.1f %% %4.1f %% %4.0f %% %13.1f %6.1f %12.1f %6.1f %7.1f %20.0f %7.0f\n",
            name.c_str(), parts.total() * 100, parts.lines * 100, parts.scatters * 100, parts.freeSpins * 100, parts.bonus * 100,
            parts.more * 100, parts.wins * 100, parts.series > 0 ? 1 / parts.series : 0,
            parts.series > 0 ? parts.freeSpins / parts.series : 0, parts.bonusGames > 0 ? 1 / parts.bonusGames : 0,
            parts.bonusGames > 0 ? parts.bonus / parts.bonusGames : 0, parts.spread, lasting.half, lasting.most);
        shown += line;
    }
    return shown;
}

}
