#pragma once
#include "player/PlayerModel.h"
#include <algorithm>

// The sale of a single package: for players who have never bought anything, or else for good customers.
namespace model::OneProductSale {

// Null if the player has none, or the shop doesn't sell its package. `sold`: by package id.
template <class Products> Ref<const dataModel::PackageBonus> find(const PlayerModel& player, const Products& sold)
{
    auto bonuses = player.getPackageBonusesBySource(dataModel::PackageBonus::SOURCE_NON_BUYER);
    if (bonuses.empty())
        bonuses = player.getPackageBonusesBySource(dataModel::PackageBonus::SOURCE_BUYER_UPSELL);
    const auto found = std::ranges::find_if(bonuses, [&](const auto& each) { return sold.contains(each->packageSpecId); });
    return found == bonuses.end() ? nullptr : *found;
}

inline void end(PlayerModel& player)
{
    player.removePackageBonusesBySource(dataModel::PackageBonus::SOURCE_NON_BUYER);
    player.removePackageBonusesBySource(dataModel::PackageBonus::SOURCE_BUYER_UPSELL);
}

}
