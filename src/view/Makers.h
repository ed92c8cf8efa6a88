#pragma once
#include "display/DisplayObject.h"
#include <functional>

namespace dataModel {
struct PendingReward;
struct PlayerIdentity;
}
namespace dataModel::social {
class SendGiftData;
}

namespace view {

// Views that somebody shows without knowing their feature; that one registers them as named values.
using MakeView = std::function<Ref<display::DisplayObject>()>; // "LobbyView"
using MakeSpecView = std::function<Ref<display::DisplayObject>(int32_t specId)>; // "CollectionMainDialogView"; -1: none
using MakeAmountView = std::function<Ref<display::DisplayObject>(double)>; // "CollectFreeChipsCompleteView"
using MakeShopView = std::function<Ref<display::DisplayObject>(const std::string& tab, const std::string& layout)>; // "GiftShopDialogView"
using MakeGiftView = std::function<Ref<display::DisplayObject>(
    const dataModel::social::SendGiftData&, const dataModel::PlayerIdentity& recipient)>; // "CustomBuyDialogView"
using MakeRewardView = std::function<Ref<display::DisplayObject>(const dataModel::PendingReward&)>; // by the reward's class

}
