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

double PlayerPaymentInfo::buyCount(std::string_view currency, int32_t priceTier) const
{
    const auto* tiers = buyNGetMFreeCounterData.find(currency);
    const double* count = tiers ? tiers->find(std::to_string(priceTier)) : nullptr;
    return count && isSet(*count) ? *count : 0;
}

void PlayerPaymentInfo::describe(Describe<PlayerPaymentInfo>& c)
{
    using T = PlayerPaymentInfo;
    c.fields<&T::activeSubscriptions, &T::numberOfActiveSubscriptions, &T::buyNGetMFreeCounterData>();
}

}
