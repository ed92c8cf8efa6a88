#pragma once
#include "display/Forward.h"
#include "records/ProductInfo.h"
#include "wiring/Signal.h"
#include <functional>
#include <map>

namespace dataModel::event::playerEvents {
struct PurchaseComplete;
}

namespace signals {

struct DisplayInsufficientFundsSignal : Signal<const std::string&> { }; // currency

}

namespace service {

// What can be bought for money. On its own it is a device without a store, which sells nothing.
class IProductStoreService {
public:
    using Products = std::map<int32_t, Ref<dataModel::ProductInfo>>; // by the ids of their packages

    virtual ~IProductStoreService() = default;
    virtual bool productsReady() const { return false; } // it is known what there is
    BaseSignal productsReadySignal{"IProductStoreService_productsReady"};
    virtual Products getProductsList() const { return {}; }

    // Ends in the last signal, or the player learns from a popup what went wrong. While one is under way, others do nothing.
    virtual void makePurchase(int32_t /*productId*/) { }
    virtual void makeGiftPurchase(int32_t /*productId*/, const std::string& /*friendId*/) {
    } // only some stores can; id at the network
    virtual void checkPendingPurchases() { } // offers what is paid and not yet credited to the server once more
    Signal<const dataModel::event::playerEvents::PurchaseComplete&> purchaseCompletedSignal; // the server has credited it
    virtual void expectPurchase() { } // by a shop that opens: what has waited for this moment is shown

    // Only some stores take the codes of gift cards; the others ignore this.
    virtual bool redeemsGiftCards() const { return false; }
    virtual void redeemGiftCard() { }
};

}

namespace util {

// What a package of the store gives to this player now.
class IPackageUtil {
public:
    virtual ~IPackageUtil() = default;
    virtual double computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const = 0;
};

}

namespace view {

using MakeShopView
    = std::function<Ref<display::DisplayObject>(const std::string& tab, const std::string& layout)>; // "GiftShopDialogView"
using MakePurchaseView
    = std::function<Ref<display::DisplayObject>(double amount, const std::string& currency)>; // "PurchaseCompleteView"

}
