#include "collections/CollectionServices.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "records/CollectionSpecs.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "server/DelayedEventsModel.h"
#include "sounds/ISoundManager.h"

namespace service {

using dataModel::Response;

void CollectibleService::settle(uint32_t moment)
{
    afterFrames(2, [this, moment] {
        if (_events->getDelayedEvent<dataModel::event::playerEvents::ObtainedCollectible>())
            _sounds->playSoundFromList("UI_Global_Buy");
        const bool isBought = moment == dataModel::event::FLAG_ONPURCHASE; // then it may have brought a torch
        if (isBought || _events->getDelayedEvent<dataModel::event::playerEvents::ObtainedCollection>())
            _players->updatePlayerDataWhenReady(); // with the chips of a complete collection
        _events->processDelayedEvents(moment);
    });
}

void CollectionsAwardService::collectibleOnCollection(int32_t collectionId)
{
    post("common/awardcollectible", {{"collectionId", collectionId}},
        [this](const Value&) { settle(dataModel::event::FLAG_ONAWARD); }, {.isQuiet = true});
}

// The caller has already added the piece. If the server refuses it, the player record is loaded again.
void CollectionsStoreService::buyCollectible(int32_t specId, const std::string& currencyType)
{
    post("common/buycollectibles", {{"collectibleId", specId}, {"currencyType", currencyType}},
        [this](const Value&, const Response& response) {
            if (!response.isOk())
                _players->forceUpdatePlayerData();
            settle(dataModel::event::FLAG_ONPURCHASE);
        });
}

void CollectionResetService::restartCollection(int32_t collectionSpecId)
{
    post("common/collectibles", {{"collectionSpecId", collectionSpecId}}, &CollectionResetService::restarted);
}

void CollectionResetService::restarted(const Value& answer, const Response& response)
{
    if (!response.isOk()) {
        _players->forceUpdatePlayerData();
        return;
    }
    if (const auto set = _specs->getSpec<dataModel::spec::CompleteCollectionSpec>(answer["collectionSpecId"].toInt32())) {
        for (int32_t id : set->collection)
            _player->inventory.removeAll("CollectibleSpec", id);
    }
    _sounds->playSoundFromList("UI_Global_Buy");
}

}
