#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// What one store sells, and for how much.
struct ProductStoreSpec : BaseSpec {
    static constexpr int32_t PRODUCT_STORE_SPEC_ID = 6; // of the device's store
    std::string clientPlatform;
    std::vector<int32_t> allProductIds, displayProductIds; // PackageSpecs; the shop lists the second ones
    Dictionary<int32_t, std::string> productDealText;
    Dictionary<int32_t, Dictionary<std::string, double>> priceTiers; // by currency
    const double* price(int32_t tier, std::string_view currency) const; // none: it is not for sale
    static void describe(Describe<ProductStoreSpec>&);
};

}
