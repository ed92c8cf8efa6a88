#pragma once
#include "wiring/Signal.h"

namespace dataModel::event::playerEvents {
struct PurchaseComplete;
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
