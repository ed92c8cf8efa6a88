#include "store/ProductLists.h"
#include <algorithm>

namespace store {

namespace {

using List = std::vector<Ref<Product>>;
constexpr size_t mostForExperiment = 6;

void addOnePerPrice(List& list, const Ref<Product>& product, const Taste& taste)
{
    const auto rival = std::ranges::find(list, product->rawPrice, [](const auto& each) { return each->rawPrice; });
    if (rival == list.end())
        list.push_back(product);
    else if (taste.amountOf(*product) > taste.amountOf(**rival))
        *rival = product;
}

// Keeps six products, starting with the most expensive one that the player could have bought before.
void pruneTo6(List& rising, double largestPurchase)
{
    if (rising.size() <= mostForExperiment)
        return;
    const auto dearer = std::ranges::find_if(rising, [&](const auto& each) { return !(each->rawPrice <= largestPurchase); });
    const size_t known = size_t(dearer - rising.begin()),
                 first = std::min(known ? known - 1 : 0, rising.size() - mostForExperiment);
    rising = List(rising.begin() + long(first), rising.begin() + long(first + mostForExperiment));
}

void mark(const List& list, bool isBuyer)
{
    const size_t popular = isBuyer ? 2 : 3;
    for (size_t i = 0; i < list.size(); ++i) {
        list[i]->bestOfferDeal = i == (isBuyer ? 0 : list.size() - 1);
        list[i]->mostPopularDeal = i == popular;
    }
}

}

List listProducts(const service::IProductStoreService::Products& products, std::string_view currency, const Taste& taste)
{
    List list;
    for (const auto& [id, product] : products) {
        if (product->display && product->itemType == currency)
            addOnePerPrice(list, product, taste);
    }
    std::ranges::stable_sort(list, {}, [](const auto& each) { return each->rawPrice; });
    if (taste.largestPurchase)
        pruneTo6(list, *taste.largestPurchase);
    if (taste.isBuyer)
        std::ranges::reverse(list);
    mark(list, taste.isBuyer);
    return list;
}

List chooseBustOutOffers(List offers, double largestPurchase)
{
    constexpr size_t most = 3;
    std::ranges::stable_sort(offers, {}, [](const auto& each) { return each->rawPrice; });
    if (offers.size() <= most)
        return offers;
    size_t last = most - 1;
    if (largestPurchase >= offers[last]->rawPrice) {
        do
            ++last;
        while (last + 1 < offers.size() && offers[last]->rawPrice <= largestPurchase);
    }
    return List(offers.begin() + ptrdiff_t(last + 1 - most), offers.begin() + ptrdiff_t(last + 1));
}

}
