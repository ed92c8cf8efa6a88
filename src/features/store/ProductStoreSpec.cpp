#include "store/ProductStoreSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

const double* ProductStoreSpec::price(int32_t tier, std::string_view currency) const
{
    const auto* prices = priceTiers.find(tier);
    return prices ? prices->find(currency) : nullptr;
}

void ProductStoreSpec::describe(Describe<ProductStoreSpec>& c)
{
    using T = ProductStoreSpec;
    c.base<BaseSpec>();
    c.fields<&T::clientPlatform, &T::allProductIds, &T::displayProductIds, &T::productDealText, &T::priceTiers>();
}

}
