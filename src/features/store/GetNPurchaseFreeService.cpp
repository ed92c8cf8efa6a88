#include "store/GetNPurchaseFreeService.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/ProductInfo.h"
#include "records/SharedSpecs.h"
#include "sounds/ISoundManager.h"
#include "store/PurchaseResponse.h"

namespace service {

bool GetNPurchaseFreeService::isFree(const dataModel::ProductInfo& product) const
{
    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(product.specId);
    return package && _player->subInfo->isFreeBuy(product.itemType, package->priceTier);
}

void GetNPurchaseFreeService::freePurchase(int32_t productId)
{
    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(productId);
    if (package && !isProcessing())
        post("common/freePurchase", {{"productId", productId}, {"priceTier", package->priceTier}},
            &GetNPurchaseFreeService::answered);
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
