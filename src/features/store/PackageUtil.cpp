#include "store/PackageUtil.h"
#include "base/Numbers.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "server/ExperimentModel.h"

namespace util {

// Of the variants that the player takes part in the last one counts; the first one is everybody's.
int32_t PackageUtil::baseAmount(int32_t packageSpecId) const
{
    constexpr const char *usual = "exp.package_base_amounts.v1",
                         *others[] = {"exp.package_base_amounts.v2", "exp.package_base_amounts.v3"};
    const Value* amounts = _specs->settings().packageBaseAmounts.find(std::to_string(packageSpecId));
    if (!amounts)
        return 0;
    auto amountFor = [&](const char* variant) { return clampToInt32((*amounts)[variant].numberOr(0)); };
    int32_t amount = 0;
    for (const char* variant : others) {
        if (_experiments->has(variant))
            amount = amountFor(variant);
    }
    return amount ? amount : amountFor(usual);
}

PackageUtil::Quote PackageUtil::quote(int32_t packageSpecId) const
{
    const int32_t base = baseAmount(packageSpecId);
    const auto tier = VIPUtil::getVIPSpecByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    const int32_t boosted = tier ? tier->calculateBonus("purchase", base) : base;
    const double sale = _player->getBestPackageBonusMultiplier(packageSpecId);
    return {base, boosted - base, clampToInt32(boosted * (sale - 1)), clampToInt32(boosted * sale)};
}

int32_t PackageUtil::computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const
{
    return useBonusMultipliers ? quote(packageSpecId).total : baseAmount(packageSpecId);
}

}
