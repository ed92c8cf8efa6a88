#include "records/PackageBonus.h"
#include "base/Numbers.h"
#include "reflect/Describe.h"

namespace dataModel {

Ref<PackageBonus> PackageBonus::create(int32_t packageSpecId, double multiplier, Date expiration, std::string source)
{
    auto bonus = make<PackageBonus>();
    bonus->packageSpecId = packageSpecId;
    bonus->bonusMultiplier = multiplier;
    bonus->expiration = expiration;
    bonus->source = std::move(source);
    return bonus;
}

void PackageBonus::describe(Describe<PackageBonus>& c)
{
    using T = PackageBonus;
    c.fields<&T::packageSpecId, &T::bonusMultiplier, &T::expiration, &T::source>();
}

void PlayerPaymentInfo::describe(Describe<PlayerPaymentInfo>& c)
{
    using T = PlayerPaymentInfo;
    c.fields<&T::activeSubscriptions, &T::numberOfActiveSubscriptions, &T::buyNGetMFreeCounterData>();
}

}
