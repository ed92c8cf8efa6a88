#include "store/PackageUtil.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "server/ExperimentModel.h"
#include <cmath>

namespace util {

// The amount depends on experiments. If the player takes part in several, the last one counts; v1 is the default.
double PackageUtil::getBaseAmount(int32_t packageSpecId) const
{
    using enums::ActiveExperiments;
    constexpr const char *usual = ActiveExperiments::PACKAGE_BASE_AMOUNTS_V1,
                         *others[] = {ActiveExperiments::PACKAGE_BASE_AMOUNTS_V2, ActiveExperiments::PACKAGE_BASE_AMOUNTS_V3};
    const Value* amounts = _specs->settings().packageBaseAmounts.find(std::to_string(packageSpecId));
    if (!amounts)
        return 0;
    auto amountFor = [&](const char* variant) { return std::trunc((*amounts)[variant].numberOr(0)); };
    double amount = 0;
    for (const char* variant : others) {
        if (_experiments->has(variant))
            amount = amountFor(variant);
    }
    return amount ? amount : amountFor(usual);
}

double PackageUtil::boostedAmount(int32_t packageSpecId) const
{
    const double base = getBaseAmount(packageSpecId);
    const auto tier = VIPUtil::getVIPSpecByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    return tier ? tier->calculateBonus("purchase", base) : base;
}

double PackageUtil::getVIPBonusAmount(int32_t packageSpecId) const
{
    return boostedAmount(packageSpecId) - getBaseAmount(packageSpecId);
}

double PackageUtil::getSaleBonusAmount(int32_t packageSpecId) const
{
    return std::trunc(boostedAmount(packageSpecId) * (_player->getBestPackageBonusMultiplier(packageSpecId) - 1));
}

double PackageUtil::computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const
{
    return useBonusMultipliers ? std::trunc(boostedAmount(packageSpecId) * _player->getBestPackageBonusMultiplier(packageSpecId))
                               : getBaseAmount(packageSpecId);
}

}
