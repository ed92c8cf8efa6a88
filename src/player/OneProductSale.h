#pragma once
#include "player/PlayerModel.h"

// The sale of a single package: for players who have never bought anything, or else for good customers.
namespace model::OneProductSale {

// Those that the player has, if the shop sells their packages. `sold`: by package id.
template <class Products> auto all(const PlayerModel& player, const Products& sold)
{
    auto bonuses = player.getPackageBonusesBySource(dataModel::PackageBonus::SOURCE_NON_BUYER);
    if (bonuses.empty())
        bonuses = player.getPackageBonusesBySource(dataModel::PackageBonus::SOURCE_BUYER_UPSELL);
    std::erase_if(bonuses, [&](const auto& each) { return !sold.contains(each->packageSpecId); });
    return bonuses;
}

inline void end(PlayerModel& player)
{
    player.removePackageBonusesBySource(dataModel::PackageBonus::SOURCE_NON_BUYER);
    player.removePackageBonusesBySource(dataModel::PackageBonus::SOURCE_BUYER_UPSELL);
}

}
