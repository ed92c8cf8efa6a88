#include "Waves.h"
#include "base/Error.h"
#include <algorithm>
#include <vector>

namespace house {

namespace {

constexpr int mostRows = 5;

struct Weapon {
    int type, imps;
};
constexpr Weapon weapons[] = {{1, 1}, {3, 2}, {5, 3}, {6, 5}};

const Weapon& drawWeapon(const std::array<int, 4>& odds, Random& random)
{
    int64_t dice = random.whole(1, 20);
    size_t weapon = 0;
    while (dice > odds[weapon])
        dice -= odds[weapon++];
    return weapons[weapon];
}

int drawMultiplier(int twice, Random& random)
{
    const int64_t dice = random.whole(1, 20);
    return dice == 1 ? 3 : dice <= 1 + twice ? 2 : 1;
}

}

PickGame drawWaves(const Siege& siege, Random& random, const Value& wished)
{
    if (const std::string_view end = wished.text(); !end.empty()) {
        if (end != "VICTORY" && end != "OVERRUN")
            throw DataError("no siege ends like this", wished);
        for (;;) {
            if (PickGame game = drawWaves(siege, random); game.result["result"] == Value(end))
                return game;
        }
    }
    PickGame game;
    std::vector<int> rows; // the nearest first
    Value rounds = Value::list(), board = Value::list();
    int destroyed = 0, killed = 0;
    bool isOverrun = false;
    for (int round = 0; round < siege.crates; ++round) {
        const Weapon* weapon = &drawWeapon(siege.odds, random);
        const int multiplier = drawMultiplier(siege.twice, random);
        if (size_t(round) < wished.size()) {
            weapon = std::ranges::find(weapons, wished[size_t(round)].toInt32(), &Weapon::type);
            if (weapon == std::end(weapons))
                throw DataError("there is no such weapon", wished);
        }
        const Value pick = Value::map({{"weaponType", weapon->type}, {"multiplier", multiplier}});
        board.add(pick);
        if (round >= siege.rounds || isOverrun)
            continue; // the crate stays closed

        rows.push_back(int(random.whole(3, 5)));
        Value standing = Value::list(), kills = Value::list();
        for (auto row = rows.rbegin(); row != rows.rend(); ++row)
            standing.add(*row);
        for (int imp = 0; imp < weapon->imps && !rows.empty(); ++imp) {
            kills.add(Value::map({{"amount", siege.worth}, {"multiplier", multiplier}}));
            if (--rows.front() == 0) {
                rows.erase(rows.begin());
                ++destroyed;
            }
        }
        const double award = double(kills.size()) * siege.worth * multiplier;
        game.payout += award;
        killed += int(kills.size());
        isOverrun = rows.size() >= mostRows;
        rounds.add(Value::map({{"pickAward", award}, {"enemiesKilled", kills.size()}, {"wave", round + 1}, {"round", round + 1},
            {"enemiesBoard", standing}, {"kills", kills}, {"pick", pick}}));
    }
    game.payout = std::floor(game.payout + (isOverrun ? 0 : siege.victory));
    game.result = Value::map({{"_type", siege.type}, {"bet", siege.bet}, {"rowsDestroyed", destroyed}, {"enemiesKilled", killed},
        {"pickBoard", board}, {"rounds", rounds}, {"totalPayout", game.payout}, {"result", isOverrun ? "OVERRUN" : "VICTORY"}});
    return game;
}

}
