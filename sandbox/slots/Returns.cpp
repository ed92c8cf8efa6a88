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

void playCards(const SlotBook& book, int64_t spins, const Stake& stake, Random& random, Returns& sum)
{
    Shoe shoe;
    const auto play = [&](SpinKind kind, double& won) {
        const Deal deal = house::deal(book, shoe, random);
        const double before = won;
        for (const PlayedHand& hand : playHands(book, deal, stake, kind))
            won += hand.payout;
        sum.wins += kind == SpinKind::Bet && won > before;
        int freeSpins = 0;
        for (const Win& win : judge(book, deal.window, {}, kind))
            freeSpins += win.prize->freeSpins;
        return freeSpins;
    };
    for (int64_t spin = 0; spin < spins; ++spin) {
        int freeSpins = play(SpinKind::Bet, sum.lines);
        sum.series += freeSpins > 0;
        for (; freeSpins > 0; --freeSpins)
            freeSpins += play(SpinKind::Free, sum.freeSpins);
    }
}

}

Returns returnsOf(const SlotBook& book, int64_t spins, Random& random)
{
    const Stake stake{.lines = book.lines.size(), .lineBet = 100};
    Returns sum;
    if (book.cards)
        playCards(book, spins, stake, random, sum);
    for (int64_t spin = 0; spin < spins && !book.cards; ++spin) {
        bool hasWon = false;
        int freeSpins = 0;
        Marks marks;
        const Board board = lay(book, draw(book, SpinKind::Bet, random), SpinKind::Bet, marks);
        for (const Win& win : judge(book, board, stake, SpinKind::Bet)) {
            hasWon = true;
            (win.line >= 0 ? sum.lines : sum.scatters) += win.payout * board.times;
            const bool isMystery = win.prize && win.prize->freeSpins && !book.gifts.empty();
            if (const double gift = isMystery ? drawGift(book, random) : 0)
                sum.more += gift * stake.total();
            else
                freeSpins += win.prize ? win.prize->freeSpins : 0;
            if (win.prize && !win.prize->bonus.isNone()) {
                const PickGame game = drawBonus(book, win.prize->bonus, stake, random);
                sum.bonus += game.result.has("params") ? carefulAward(game.result) : game.payout;
                ++sum.bonusGames;
            }
        }
        sum.wins += hasWon;
        sum.series += freeSpins > 0;
        for (; freeSpins > 0; --freeSpins) {
            const Board free = lay(book, draw(book, SpinKind::Free, random), SpinKind::Free, marks);
            freeSpins += free.freeSpins;
            for (const Win& win : judge(book, free, stake, SpinKind::Free)) {
                sum.freeSpins += win.payout * free.times;
                freeSpins += win.prize ? win.prize->freeSpins : 0;
            }
        }
    }
    for (double* money : {&sum.lines, &sum.scatters, &sum.freeSpins, &sum.bonus, &sum.more})
        *money /= double(spins) * stake.total();
    for (double* count : {&sum.wins, &sum.series, &sum.bonusGames})
        *count /= double(spins);
    return sum;
}

std::string returnsShown(const Shelf& shelf, int64_t spins, uint64_t seed)
{
    std::string shown = "Machine                     together   lines  scatters  free spins   bonus   more   wins"
                        "  series every  worth  bonus every  worth\n";
    const Value machines = shelf.json("machines.json");
    for (const Value& machine : machines.items()) {
        // The others are machines of the map once more.
        if (machine.has("mainClass") && !machine["mapSlot"].truth() && !machine["highLimit"].truth())
            continue;
        if (!machine["paylines"].size()) // nobody bets there
            continue;
        Random random(seed);
        const SlotBook book(machine);
        Returns parts = returnsOf(book, spins, random);
        if (book.hasSocialSpins)
            parts.more += parts.total() / SlotPlayer::giftOdds;
        parts.more += machine["progressiveInitialAmount"].numberOr(0) / Jackpot::chipsForEach(machine)
            + machine["progressiveContributionRatio"].numberOr(0);
        const std::string name
            = machine["themeName"].textOr(machine["theme"].text()) + (machine["highLimit"].truth() ? " (high)" : "");
        char line[200];
        std::snprintf(line, sizeof line,
            "%-27s %6.1f %% %5.1f %% %7.1f %% %9.1f %% %5.1f %% %4.1f %% %4.0f %% %13.1f %6.1f %12.1f %6.1f\n", name.c_str(),
            parts.total() * 100, parts.lines * 100, parts.scatters * 100, parts.freeSpins * 100, parts.bonus * 100,
            parts.more * 100, parts.wins * 100, 1 / parts.series, parts.freeSpins / parts.series,
            parts.bonusGames > 0 ? 1 / parts.bonusGames : 0, parts.bonusGames > 0 ? parts.bonus / parts.bonusGames : 0);
        shown += line;
    }
    return shown;
}

}
