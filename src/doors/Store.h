#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace dataModel::event::playerEvents {
struct PurchaseComplete;
}

namespace signals {

struct DisplayInsufficientFundsSignal : Signal<const std::string&> { }; // currency

}

namespace service {

// What can be bought for money.
class IProductStoreService {
public:
    virtual ~IProductStoreService() = default;
    virtual bool productsReady() const = 0; // it is known what there is
    virtual void checkPendingPurchases() = 0; // offers those that the server has not heard of once more
    Signal<const dataModel::event::playerEvents::PurchaseComplete&> purchaseCompletedSignal; // the server has
};

}

namespace util {

// What a package of the store is worth.
class IPackageUtil {
public:
    virtual ~IPackageUtil() = default;
    virtual int32_t computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const = 0;
};

}

namespace view {

using MakeShopView
    = std::function<Ref<display::DisplayObject>(const std::string& tab, const std::string& layout)>; // "GiftShopDialogView"
using MakePurchaseView
    = std::function<Ref<display::DisplayObject>(int32_t amount, const std::string& currency)>; // "PurchaseCompleteView"

}
