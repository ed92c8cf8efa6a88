#pragma once
#include "doors/Store.h"
#include <optional>
#include <vector>

namespace store {

using Product = dataModel::ProductInfo;

// How a shop lists its products for one player.
struct Taste {
    bool isBuyer = false; // sees the highest price first, everybody else the lowest
    // Set: he sees only six, from about what he has paid at most. Unset number: he has not bought yet.
    std::optional<double> largestPurchase = {};
    std::function<int32_t(const Product&)> amountOf = {}; // with all bonuses
};

// Those that give this currency, one for each price: the one that gives most. The dearest is marked as the best offer, and one in
// the middle as the most popular.
std::vector<Ref<Product>> listProducts(const service::IProductStoreService::Products&, std::string_view currency, const Taste&);

// The three that are nearest to what the player has paid at most, the cheapest first: two that he knows, and one above. Whoever
// has paid less than for the third one, or nothing yet, sees the cheapest.
std::vector<Ref<Product>> chooseBustOutOffers(std::vector<Ref<Product>>, double largestPurchase);

}
