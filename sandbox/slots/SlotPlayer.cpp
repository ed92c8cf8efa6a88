#include "SlotPlayer.h"

namespace house {

Value SlotPlayer::record() const
{
    Value all = Value::map(), states = Value::map();
    for (const auto& [machine, series] : freeSpins) {
        all.set(std::to_string(machine),
            Value::map({{"wager", series.stake.lineBet}, {"payLines", series.lines}, {"spins", series.spins},
                {"totalWinnings", series.spins ? series.winnings : 0}}));
        if (series.spins && series.marks.pearls)
            states.set(std::to_string(machine), pearlState(series.marks));
    }
    Value given = Value::map();
    for (const auto& [machine, spins] : socialSpins)
        given.set(std::to_string(machine), spins);
    return Value::map({{"freeSpins", all}, {"socialSpins", given}, {"themeState", states}});
}

}
