#pragma once
#include "display/DisplayObject.h"
#include <functional>

namespace dataModel {
class GenericFloaterData;
struct MFSRequestData;
struct PendingReward;
struct PlayerIdentity;
struct PlayerSummary;
}
namespace dataModel::spec {
struct DrinkSpec;
}
namespace dataModel::social {
class SendGiftData;
}

namespace view {

// Views that somebody shows without knowing their feature; that one registers them as named values.
using MakeView = std::function<Ref<display::DisplayObject>()>; // "LobbyView"
using MakeSpecView = std::function<Ref<display::DisplayObject>(int32_t specId)>; // "CollectionMainDialogView"; -1: none
using MakeAmountView = std::function<Ref<display::DisplayObject>(double)>; // "CollectFreeChipsCompleteView"
using MakeShopView
    = std::function<Ref<display::DisplayObject>(const std::string& tab, const std::string& layout)>; // "GiftShopDialogView"
using MakeGiftView = std::function<Ref<display::DisplayObject>(
    const dataModel::social::SendGiftData&, const dataModel::PlayerIdentity& recipient)>; // "CustomBuyDialogView"
using MakeRewardView = std::function<Ref<display::DisplayObject>(const dataModel::PendingReward&)>; // by the reward's class
using MakeSubscriptionView = std::function<Ref<display::DisplayObject>(int32_t packageSpecId, int32_t rewardSpecId,
    bool isNew)>; // "DailySubscriptionRewardView"; a new one has all its days before it
using MakeChestView = std::function<Ref<display::DisplayObject>(const std::string& suit)>; // "MysteryChestDialogView"
using MakeCollectionView
    = std::function<Ref<display::DisplayObject>(int32_t specId, const std::string& signedData)>; // "CollectionCompleteDialogView"
using MakePurchaseView
    = std::function<Ref<display::DisplayObject>(int32_t amount, const std::string& currency)>; // "PurchaseCompleteView"
using MakeDrinkKingView
    = std::function<Ref<display::DisplayObject>(double winnings, const dataModel::spec::DrinkSpec&)>; // "DrinkKingShareView"
using MakeFriendsView = std::function<Ref<display::DisplayObject>(const dataModel::MFSRequestData&,
    const std::vector<Ref<dataModel::PlayerSummary>>& friends)>; // "MFSDialogView", "SendAndReceiveContainerView"
using MakeFloaterDialog
    = std::function<Ref<display::DisplayObject>(Ref<dataModel::GenericFloaterData>)>; // "FloaterPopupDialogView"

// Dialogs that others have to know when they are open.
class ICollectionDialog {
public:
    virtual ~ICollectionDialog() = default;
    virtual int32_t specId() const = 0; // of the collection
};

}
