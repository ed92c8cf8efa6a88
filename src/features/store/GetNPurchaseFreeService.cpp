#include "store/GetNPurchaseFreeService.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "server/ServiceHub.h"
#include "sounds/ISoundManager.h"

namespace service {

void GetNPurchaseFreeService::freePurchase(int32_t productId, int32_t priceTier)
{
    if (!isProcessing())
        post("common/freePurchase", {{"productId", productId}, {"priceTier", priceTier}}, &GetNPurchaseFreeService::answered);
}

void GetNPurchaseFreeService::answered(const Value& answer, const dataModel::Response& response)
{
    if (response.isOk()) {
        for (const auto& [currency, amount] : answer["currencies"].entries())
            _player->updateCurrency(currency, amount.toNumber());
        const Value counters = Value::map({{"buyNGetMFreeCounterData", answer["buyNGetMFreeCounter"]}});
        _player->subInfo->buyNGetMFreeCounterData.clear();
        hub->serializer.copyFields(counters, *_player->subInfo);
        if (_sounds)
            _sounds->playSoundFromList("UI_Global_Buy");
    }
    _players->forceUpdatePlayerData();
}

}
