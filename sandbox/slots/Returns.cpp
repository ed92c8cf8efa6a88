#include "Returns.h"
#include "FlowerBed.h"
#include "Jackpot.h"
#include "Judge.h"
#include "Shelf.h"
#include "SlotPlayer.h"
#include "Spin.h"
#include <cstdio>

namespace house {

Returns returnsOf(const SlotBook& book, int64_t spins, Random& random)
{
    const Stake stake{.lines = book.lines.size(), .lineBet = 1 / double(book.lines.size())}; // one in all
    Returns sum;
    for (int64_t spin = 0; spin < spins; ++spin) {
        bool hasWon = false;
        int freeSpins = 0;
        for (const Win& win : judge(book, draw(book, SpinKind::Bet, random), stake, SpinKind::Bet)) {
            hasWon = true;
            (win.line >= 0 ? sum.lines : sum.scatters) += win.payout;
            const bool isMystery = win.prize && win.prize->freeSpins && !book.gifts.empty();
            if (const double gift = isMystery ? drawGift(book, random) : 0)
                sum.more += gift;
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
            for (const Win& win : judge(book, draw(book, SpinKind::Free, random), stake, SpinKind::Free)) {
                sum.freeSpins += win.payout;
                freeSpins += win.prize ? win.prize->freeSpins : 0;
            }
        }
    }
    for (double* part :
        {&sum.lines, &sum.scatters, &sum.freeSpins, &sum.bonus, &sum.more, &sum.wins, &sum.series, &sum.bonusGames})
        *part /= double(spins);
    return sum;
}

std::string returnsShown(const Shelf& shelf, int64_t spins, uint64_t seed)
{
    std::string shown
        = "Machine               together   lines  scatters  free spins   bonus   more   wins  series every  bonus every\n";
    const Value machines = shelf.json("machines.json");
    for (const Value& machine : machines.items()) {
        if (!machine["mapSlot"].truth() && !machine["highLimit"].truth()) // one of those of the map once more
            continue;
        Random random(seed);
        const SlotBook book(machine);
        Returns parts = returnsOf(book, spins, random);
        if (book.hasSocialSpins)
            parts.more += parts.total() / SlotPlayer::giftOdds;
        parts.more += machine["progressiveInitialAmount"].numberOr(0) / Jackpot::chipsForEach(machine)
            + machine["progressiveContributionRatio"].numberOr(0);
        char line[200];
        std::snprintf(line, sizeof line, "%-20s %8.1f %% %5.1f %% %7.1f %% %9.1f %% %5.1f %% %4.1f %% %4.0f %% %13.1f %12.1f\n",
            (machine["theme"].toText() + (machine["highLimit"].truth() ? " (high)" : "")).c_str(), parts.total() * 100,
            parts.lines * 100, parts.scatters * 100, parts.freeSpins * 100, parts.bonus * 100, parts.more * 100, parts.wins * 100,
            1 / parts.series, 1 / parts.bonusGames);
        shown += line;
    }
    return shown;
}

}
