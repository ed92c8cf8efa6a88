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

// Purchases for money.
class IProductStoreService {
public:
    using Products = std::map<int32_t, Ref<dataModel::ProductInfo>>; // by package id

    virtual ~IProductStoreService() = default;
    virtual bool available() const { return true; } // false: nothing can be bought on this device
    virtual void openStore() { } // loads the products; called each time the game specs are loaded
    virtual bool productsReady() const { return false; } // the products have been loaded
    BaseSignal productsReadySignal{"IProductStoreService_productsReady"};
    virtual Products getProductsList() const { return {}; }

    // Starts a purchase; does nothing while another one is running. purchaseCompletedSignal follows, or a popup that tells the
    // player what went wrong, unless they cancel.
    virtual void makePurchase(int32_t /*productId*/) { }
    // friendId is an id at the social network; only some stores support it.
    virtual void makeGiftPurchase(int32_t /*productId*/, const std::string& /*friendId*/) { }
    virtual void checkPendingPurchases() { } // sends paid purchases to the server again that it has not credited yet
    Signal<const dataModel::event::playerEvents::PurchaseComplete&> purchaseCompletedSignal; // the server has credited a purchase
    // The player has closed the network's payment dialog. The device's own store doesn't dispatch it.
    Signal<const dataModel::event::playerEvents::PurchaseComplete&> purchaseCanceledSignal;
    virtual void expectPurchase() { } // called when a shop opens, so that delayed messages about purchases are shown now

    // Gift card codes. Only some stores accept them; the others ignore the call.
    virtual bool redeemsGiftCards() const { return false; }
    virtual void redeemGiftCard() { }
};

// For a build without a store.
class NullProductStoreService : public IProductStoreService {
public:
    bool available() const override { return false; }
};

}

namespace util {

// Calculates what a package gives this player now. The total is rounded separately, so it may differ by one from the sum of the
// other amounts.
class IPackageUtil {
public:
    virtual ~IPackageUtil() = default;
    virtual double getBaseAmount(int32_t packageSpecId) const = 0; // without bonuses
    virtual double getVIPBonusAmount(int32_t packageSpecId) const = 0; // from the players club
    virtual double getSaleBonusAmount(int32_t packageSpecId) const = 0; // from the best sale
    virtual double computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const = 0;
};

}

namespace view {

using MakeShopView
    = std::function<Ref<display::DisplayObject>(const std::string& tab, const std::string& layout)>; // "GiftShopDialogView"
using MakePurchaseView
    = std::function<Ref<display::DisplayObject>(double amount, const std::string& currency)>; // "PurchaseCompleteView"

}
