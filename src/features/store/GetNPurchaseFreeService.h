#pragma once
#include "server/BaseService.h"

namespace model {
class PlayerModel;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// Whoever has bought often enough at one price gets the next package free.
class GetNPurchaseFreeService : public BaseService {
public:
    GetNPurchaseFreeService() { repeatsRequests = true; } // an answer that was lost is given once more, with all its news
    void freePurchase(int32_t productId, int32_t priceTier);

private:
    void answered(const Value& answer, const dataModel::Response&);

    Inject<model::PlayerModel> _player;
    Inject<IPlayerService> _players;
    InjectOptional<sounds::ISoundManager> _sounds;
};

}
