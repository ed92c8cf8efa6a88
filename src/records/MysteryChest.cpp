#include "records/MysteryChest.h"
#include "reflect/Describe.h"

namespace dataModel {

void MysteryChest::describe(Describe<MysteryChest>& c)
{
    using T = MysteryChest;
    c.fields<&T::expireTime, &T::suit, &T::keyGivers, &T::claimedRewards, &T::giftBackRewards>();
}

}
