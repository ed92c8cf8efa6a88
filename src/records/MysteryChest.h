#pragma once
#include "records/GrantableGeneric.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// A chest that opens when four friends have each given a key.
struct MysteryChest : Record {
    Date expireTime;
    std::string suit;
    std::vector<std::optional<Ref<const PlayerIdentity>>> keyGivers; // one entry per key; none: the key is missing
    std::vector<Ref<const GrantableGeneric>> claimedRewards, giftBackRewards; // empty before the chest is opened
    static void describe(Describe<MysteryChest>&);
};

}
