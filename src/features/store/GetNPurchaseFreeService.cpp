#include "store/GetNPurchaseFreeService.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "sounds/ISoundManager.h"
#include "store/PurchaseResponse.h"

namespace service {

void GetNPurchaseFreeService::freePurchase(int32_t productId, int32_t priceTier)
{
    if (!isProcessing())
        post("common/freePurchase", {{"productId", productId}, {"priceTier", priceTier}}, &GetNPurchaseFreeService::answered);
}

void GetNPurchaseFreeService::answered(const dataModel::PurchaseFreeResponse& answer)
{
    if (answer.isOk()) {
        for (const auto& [currency, amount] : answer.currencies)
            _player->updateCurrency(currency, amount);
        _player->subInfo->buyNGetMFreeCounterData = answer.buyNGetMFreeCounter;
        _sounds->playSoundFromList("UI_Global_Buy");
    }
    _players->forceUpdatePlayerData();
}

}
