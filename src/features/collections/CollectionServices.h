#pragma once
#include "doors/Collections.h"
#include "server/BaseService.h"

namespace model {
class DelayedEventsModel;
class IGameSpecs;
class PlayerModel;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// Requests about collectibles. The server sends new ones as delayed events, which are processed after its answer.
class CollectibleService : public BaseService {
protected:
    CollectibleService() { queuesRequests = repeatsRequests = true; } // no request is dropped for another one, or paid twice
    void settle(uint32_t moment);

    Inject<model::DelayedEventsModel> _events;
    Inject<sounds::ISoundManager> _sounds;
    Inject<IPlayerService> _players;
};

class CollectionsAwardService : public CollectibleService, public ICollectionsAwardService {
public:
    void collectibleOnCollection(int32_t collectionId) override;
};

class CollectionsStoreService : public CollectibleService {
public:
    void buyCollectible(int32_t specId, const std::string& currencyType);
};

// Restarts a complete collection: all pieces have to be found again.
class CollectionResetService : public CollectibleService {
public:
    void restartCollection(int32_t collectionSpecId);

private:
    void restarted(const Value& answer, const dataModel::Response&);
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
};

}
