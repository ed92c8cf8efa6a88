#include "records/VIPSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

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
