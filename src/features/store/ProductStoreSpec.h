#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// The products of one store, and their prices.
struct ProductStoreSpec : BaseSpec {
    static constexpr int32_t PRODUCT_STORE_SPEC_ID = 6, FACEBOOK_WEB_STORE_SPEC_ID = 7; // the device's store; the network's
    std::string clientPlatform;
    std::vector<int32_t> allProductIds, displayProductIds; // ids of PackageSpecs; the shop lists only displayProductIds
    Dictionary<int32_t, std::string> productDealText;
    Dictionary<int32_t, Dictionary<std::string, double>> priceTiers; // prices by tier, then by currency
    const double* price(int32_t tier, std::string_view currency) const; // null: not for sale
    static void describe(Describe<ProductStoreSpec>&);
};

}
