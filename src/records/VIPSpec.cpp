#include "records/VIPSpec.h"
#include "base/Numbers.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

int32_t VIPSpec::calculateBonus(std::string_view feature, int32_t startingAmount) const
{
    const double* multiplier = rewards.find(feature);
    return multiplier ? clampToInt32(startingAmount * *multiplier) : startingAmount;
}

void VIPSpec::describe(Describe<VIPSpec>& c)
{
    using T = VIPSpec;
    c.base<BaseSpec>();
    c.fields<&T::pointsRequired, &T::freeChipTimer, &T::clubType, &T::friendlyName, &T::prizeWheelVipMultiplier, &T::index,
        &T::rewards>();
}

void PlayerVipTrialPackageSpec::describe(Describe<PlayerVipTrialPackageSpec>& c)
{
    using T = PlayerVipTrialPackageSpec;
    c.base<BaseSpec>();
    c.fields<&T::expirationDays, &T::packagePrice, &T::rewardSetSpecId>();
}

}
