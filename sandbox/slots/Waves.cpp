#include "Waves.h"
#include "base/Error.h"
#include <algorithm>
#include <vector>

namespace house {

namespace {

constexpr int mostRounds = 8, crates = 12, mostRows = 5;
constexpr double impWorth = 15; // line bets

struct Weapon {
    int type, imps, odds; // of 20
};
constexpr Weapon weapons[] = {{1, 1, 8}, {3, 2, 5}, {5, 3, 4}, {6, 5, 3}};

const Weapon& drawWeapon(Random& random)
{
    int64_t dice = random.whole(1, 20);
    const Weapon* weapon = weapons;
    while (dice > weapon->odds)
        dice -= weapon++->odds;
    return *weapon;
}

int drawMultiplier(Random& random)
{
    const int64_t dice = random.whole(1, 20);
    return dice == 1 ? 3 : dice <= 3 ? 2 : 1;
}

}

PickGame drawWaves(double lineBet, Random& random, const Value& wished)
{
    PickGame game;
    std::vector<int> rows; // the nearest first
    Value rounds = Value::list(), board = Value::list();
    int destroyed = 0, killed = 0;
    bool isOverrun = false;
    for (int round = 0; round < crates; ++round) {
        const Weapon* weapon = &drawWeapon(random);
        const int multiplier = drawMultiplier(random);
        if (size_t(round) < wished.size()) {
            weapon = std::ranges::find(weapons, wished[size_t(round)].toInt32(), &Weapon::type);
            if (weapon == std::end(weapons))
                throw DataError("there is no such weapon", wished);
        }
        const Value pick = Value::map({{"weaponType", weapon->type}, {"multiplier", multiplier}});
        board.add(pick);
        if (round >= mostRounds || isOverrun)
            continue; // it stays closed

        rows.push_back(int(random.whole(3, 5)));
        Value standing = Value::list(), kills = Value::list();
        for (auto row = rows.rbegin(); row != rows.rend(); ++row)
            standing.add(*row);
        for (int imp = 0; imp < weapon->imps && !rows.empty(); ++imp) {
            kills.add(Value::map({{"amount", impWorth * lineBet}, {"multiplier", multiplier}}));
            if (--rows.front() == 0) {
                rows.erase(rows.begin());
                ++destroyed;
            }
        }
        const double award = double(kills.size()) * impWorth * lineBet * multiplier;
        game.payout += award;
        killed += int(kills.size());
        isOverrun = rows.size() >= mostRows;
        rounds.add(Value::map({{"pickAward", award}, {"enemiesKilled", kills.size()}, {"wave", round + 1}, {"round", round + 1},
            {"enemiesBoard", standing}, {"kills", kills}, {"pick", pick}}));
    }
    game.result = Value::map({{"_type", "WaveStageOutcome"}, {"bet", lineBet}, {"rowsDestroyed", destroyed},
        {"enemiesKilled", killed}, {"pickBoard", board}, {"rounds", rounds}, {"totalPayout", game.payout},
        {"result", isOverrun ? "OVERRUN" : "VICTORY"}});
    return game;
}

}
