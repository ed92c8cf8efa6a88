#pragma once
#include "server/BaseService.h"

namespace dataModel {
struct ProductInfo;
struct PurchaseFreeResponse;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// After enough purchases at one price, the next package is free. This service claims it.
class GetNPurchaseFreeService : public BaseService {
public:
    GetNPurchaseFreeService() { repeatsRequests = true; } // if an answer gets lost, the server repeats it with all its events
    bool isFree(const dataModel::ProductInfo&) const; // the next purchase at this price is free
    void freePurchase(int32_t productId);

private:
    void answered(const dataModel::PurchaseFreeResponse&);

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<IPlayerService> _players;
    Inject<sounds::ISoundManager> _sounds;
};

}
