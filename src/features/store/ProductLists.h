#pragma once
#include "doors/Store.h"
#include <optional>
#include <vector>

namespace store {

using Product = dataModel::ProductInfo;

// How the shop lists its products for a player.
struct Taste {
    bool isBuyer = false; // true: the highest price first; false: the lowest first
    // If set, only six products are listed, starting near the player's largest purchase. NaN: no purchase yet.
    std::optional<double> largestPurchase = {};
    std::function<int32_t(const Product&)> amountOf = {}; // including all bonuses
};

// The products that give this currency. Of several with the same price, only the one with the highest amount is listed. The most
// expensive one is marked as the best offer, one in the middle as the most popular.
std::vector<Ref<Product>> listProducts(const service::IProductStoreService::Products&, std::string_view currency, const Taste&);

// Chooses three products near the player's largest purchase, the cheapest first: two up to that price and one above. Players who
// have paid less than the third product costs, or nothing yet, see the three cheapest.
std::vector<Ref<Product>> chooseBustOutOffers(std::vector<Ref<Product>>, double largestPurchase);

}
