#include "records/GiftSpecs.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

Ref<const SocialGiftSpec> SocialGiftSpec::find(model::IGameSpecs& specs, uint32_t id)
{
    if (const auto beg = specs.getSpec<BegSpec>(int32_t(id)))
        return beg;
    return specs.getSpec<GiftingOfferSpec>(int32_t(id));
}

void SocialGiftSpec::describe(Describe<SocialGiftSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&SocialGiftSpec::sendDescriptionKey, &SocialGiftSpec::receiveDescriptionKey>();
}

void BegSpec::describe(Describe<BegSpec>& c)
{
    c.base<SocialGiftSpec>();
}

void GiftingOfferSpec::describe(Describe<GiftingOfferSpec>& c)
{
    using T = GiftingOfferSpec;
    c.base<SocialGiftSpec>();
    c.fields<&T::numRecipients, &T::priority, &T::paidOffer, &T::coolDown, &T::purchaseDiscount>();
}

void GiftListSpec::describe(Describe<GiftListSpec>& c)
{
    c.base<BaseSpec>();
    c.field<&GiftListSpec::productIds>();
}

void CurrencyExchangePackageSpec::describe(Describe<CurrencyExchangePackageSpec>& c)
{
    using T = CurrencyExchangePackageSpec;
    c.base<CurrencyPurchasableSpec>();
    c.fields<&T::resultingCurrency, &T::resultingAmount>();
}

}
