#include "bonusGames/WaveStageOutcome.h"
#include "reflect/Describe.h"

namespace dataModel::bonus::waveStage {

std::string PickObject::toText() const
{
    if (weaponType != 1 && weaponType != 3 && weaponType != 5 && weaponType != 6)
        return {};
    return std::to_string(weaponType) + (multiplier > 1 ? std::to_string(multiplier) + "X" : "");
}

int Round::entering() const
{
    return enemiesBoard.empty() ? 0 : std::clamp(enemiesBoard[0], 0, WaveStageOutcome::mostEnemies);
}

void Kill::describe(Describe<Kill>& c)
{
    c.fields<&Kill::amount, &Kill::multiplier>();
}

void PickObject::describe(Describe<PickObject>& c)
{
    c.fields<&PickObject::weaponType, &PickObject::multiplier>();
}

void Round::describe(Describe<Round>& c)
{
    using T = Round;
    c.fields<&T::pickAward, &T::enemiesKilled, &T::wave, &T::round, &T::enemiesBoard, &T::kills, &T::pick>();
}

}

namespace dataModel::bonus {

bool WaveStageOutcome::isPlayable() const
{
    return !rounds.empty()
        && std::ranges::all_of(rounds, [](const auto& round) { return round && round->pick && !round->pick->toText().empty(); });
}

void WaveStageOutcome::describe(Describe<WaveStageOutcome>& c)
{
    using T = WaveStageOutcome;
    c.base<BonusOutcome>();
    c.fields<&T::rowsDestroyed, &T::enemiesKilled, &T::pickBoard, &T::rounds, &T::totalPayout, &T::result>();
}

std::string ZombieEscapeOutcome::pictureOf(const waveStage::PickObject& pick)
{
    static constexpr std::pair<int, const char*> weapons[]
        = {{1, "pistol"}, {3, "shotgun"}, {5, "machineGun"}, {6, "flameThrower"}};
    const auto weapon = std::ranges::find(weapons, pick.weaponType, &std::pair<int, const char*>::first);
    return weapon == std::end(weapons) ? "" : weapon->second + pick.toText().substr(1);
}

void ZombieEscapeOutcome::describe(Describe<ZombieEscapeOutcome>& c)
{
    c.base<WaveStageOutcome>();
}

}
