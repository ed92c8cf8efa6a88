#include "records/VIPSpec.h"
#include "reflect/Describe.h"
#include <cmath>

namespace dataModel::spec {

double VIPSpec::calculateBonus(std::string_view feature, double startingAmount) const
{
    const double* multiplier = rewards.find(feature);
    return multiplier ? std::trunc(startingAmount * *multiplier) : startingAmount;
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
