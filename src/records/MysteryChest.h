#pragma once
#include "records/GrantableGeneric.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// Opens when four friends have each given a key.
struct MysteryChest : Record {
    Date expireTime;
    std::string suit;
    std::vector<Ref<const PlayerIdentity>> keyGivers; // none where a key is missing
    std::vector<Ref<const GrantableGeneric>> claimedRewards, giftBackRewards; // none before it is opened
    static void describe(Describe<MysteryChest>&);
};

}
