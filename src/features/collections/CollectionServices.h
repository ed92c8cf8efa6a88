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

// Asks for collectibles. What the server gives comes as an event; its news wait until the answer has settled.
class CollectibleService : public BaseService {
protected:
    CollectibleService() { queuesRequests = repeatsRequests = true; } // none is lost for the next one, or paid twice
    void settle(uint32_t moment);

    Inject<model::DelayedEventsModel> _events;
    InjectOptional<sounds::ISoundManager> _sounds;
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

// Empties a full collection, to be found once more.
class CollectionResetService : public CollectibleService {
public:
    void restartCollection(int32_t collectionSpecId);

private:
    void restarted(const Value& answer, const dataModel::Response&);
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
};

}
