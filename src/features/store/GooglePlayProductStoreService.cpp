#include "store/GooglePlayProductStoreService.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/IStatsController.h"
#include "device/Billing.h"
#include "display/Display.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/ActivityIndicatorSignal.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Tracking.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SharedSpecs.h"
#include "server/ServiceHub.h"
#include "sounds/ISoundManager.h"
#include "store/ProductStoreSpec.h"
#include "texts/LocaleFormats.h"

namespace service {

using dataModel::spec::PackageSpec;

namespace {

constexpr const char* dollars = "USD";
constexpr double longestPurchase = 120; // seconds, after which a silent store has forgotten the player

}

void GooglePlayProductStoreService::postConstruct()
{
    queuesRequests = true; // one restore may find several purchases
    repeatsRequests = true; // an answer that was lost is given once more, with all its news
    BaseService::postConstruct();
    listen(*hub->reauthSuccess, &GooglePlayProductStoreService::checkPendingPurchases); // a renewed login is not processed anew
    listen(_billing->ready, &GooglePlayProductStoreService::storeReady);
    listen(_billing->unavailable, [](const std::string& text) { log(Level::ERROR, "GPPSS init error " + text); });
    listen(_billing->purchased, &GooglePlayProductStoreService::purchased);
    listen(_billing->alreadyOwned, &GooglePlayProductStoreService::alreadyOwned);
    listen(_billing->purchaseFailed, &GooglePlayProductStoreService::purchaseFailed);
    listen(_billing->restored, &GooglePlayProductStoreService::restored);
    listen(_billing->restoreFailed, &GooglePlayProductStoreService::restoreFailed);
    listen(_billing->consumed, [](const std::string& text) { log(Level::DEBUG, "GPPSS consume success: " + text); });
    listen(_billing->consumeFailed, [](const std::string& text) { log(Level::ERROR, "GPPSS consume error: " + text); });
}

// What there is

void GooglePlayProductStoreService::openStore()
{
    log(Level::DEBUG, "GPPSS start()");
    _isReady = false;
    _billing->start(*_licenseKey);
}

void GooglePlayProductStoreService::storeReady()
{
    using dataModel::spec::ProductStoreSpec;
    log(Level::DEBUG, "GPPSS init success");
    const auto store = _specs->getSpec<ProductStoreSpec>(ProductStoreSpec::PRODUCT_STORE_SPEC_ID);
    for (int32_t id : store ? store->allProductIds : std::vector<int32_t>()) {
        const auto package = _specs->getSpec<PackageSpec>(id);
        const double* price = package ? store->price(package->priceTier, dollars) : nullptr;
        if (!price)
            continue;
        const std::string* deal = store->productDealText.find(id);
        auto product = make<dataModel::ProductInfo>();
        product->specId = id;
        product->itemType = package->currency;
        product->price = util::i18n::formatPrice(*price, dollars);
        product->rawPrice = product->rawPriceUSD = *price;
        product->dealBanner = deal ? *deal : "";
        product->display = std::ranges::find(store->displayProductIds, id) != store->displayProductIds.end();
        _products[id] = product;
        _billing->offers[std::to_string(id)] = "“" + package->name.get() + "” (" + product->price + ")";
    }
    _isReady = true;
    productsReadySignal.dispatch();
    if (std::exchange(_isRestorePending, false))
        _billing->restore();
}

IProductStoreService::Products GooglePlayProductStoreService::getProductsList() const
{
    Products known;
    for (const auto& [id, product] : _products) {
        if (_specs->getSpec<PackageSpec>(id))
            known[id] = product;
    }
    return known;
}

// A purchase

bool GooglePlayProductStoreService::isBeyondLimit(int32_t productId) const
{
    const Products products = getProductsList();
    const auto product = products.find(productId);
    const int32_t limit = _player->settings && _player->settings->rg ? _player->settings->rg->dailyPurchaseLimit : -1;
    return product != products.end() && limit >= 1 && product->second->rawPrice + _player->totalPurchasedToday > limit;
}

// The next one waits until the server knows of the last: else the limit of the day would not.
void GooglePlayProductStoreService::makePurchase(int32_t productId)
{
    if (_purchase.isPending() || !_asked.empty())
        return;
    if (isBeyondLimit(productId)) {
        if (_showLimit)
            _showLimit->dispatch({util::i18n::Translation(dataModel::ResponsibleGamingDisplayContent::RGPurchaseLimit)});
        return;
    }
    log(Level::DEBUG, "GPPSS makePurchase: " + std::to_string(productId));
    count("purchase_info", "start");
    _purchase = later(longestPurchase, &GooglePlayProductStoreService::purchaseEnded);
    showWaiting();
    _billing->purchase(std::to_string(productId));
}

void GooglePlayProductStoreService::purchaseEnded()
{
    _purchase.cancel();
    showWaiting();
}

void GooglePlayProductStoreService::purchased(const std::string& product)
{
    log(Level::DEBUG, "GPPSS purchase success: " + product);
    count("purchase_info", "finish");
    _bought = product;
    timeout(0, [this] { _billing->restore(); });
}

void GooglePlayProductStoreService::alreadyOwned(const std::string& product)
{
    log(Level::DEBUG, "GPPSS purchase already owned: " + product);
    count("purchase_info", "cancelled");
    purchaseEnded();
    if (_billing->details(product))
        confirm(product);
    else
        showError("PurchasePending_1", "PurchasePending_2"); // the store itself is not done with it
}

void GooglePlayProductStoreService::purchaseFailed(const std::string& text)
{
    purchaseEnded();
    if (text.empty()) // the player has changed his mind
        return count("purchase_info", "cancelled");
    reportError("GPPSS purchase error: " + text);
    count("purchase_info", "error");
    showError("PurchaseError_1", "PurchaseError_2");
}

// A product may have left the shop since it was paid, so all packages are looked through.
void GooglePlayProductStoreService::restored()
{
    log(Level::DEBUG, "GPPSS restore success");
    purchaseEnded();
    for (const auto& package : _specs->getSpecs<PackageSpec>())
        confirm(std::to_string(package->id));
    if (const std::string bought = std::exchange(_bought, {}); !bought.empty() && !_billing->details(bought))
        showError("PurchasePending_1", "PurchasePending_2"); // the store itself is not done with it
}

void GooglePlayProductStoreService::restoreFailed(const std::string& text)
{
    reportError("GPPSS restore error: " + text);
    if (!std::exchange(_bought, {}).empty()) // else nobody has bought anything
        showError("PurchasePending_1", "PurchasePending_2");
    purchaseEnded();
}

void GooglePlayProductStoreService::checkPendingPurchases()
{
    _asked.clear(); // what went out before this login was forgotten with it
    purchaseEnded();
    if (_isReady)
        _billing->restore();
    else
        _isRestorePending = true;
}

// At the server

void GooglePlayProductStoreService::confirm(const std::string& product)
{
    const auto purchase = _billing->details(product);
    if (!purchase || halt) // the next login asks for it
        return;
    if (_credited.contains(purchase->json))
        return useUp(*purchase); // the store has missed that
    if (!_asked.insert(purchase->json).second)
        return;
    log(Level::DEBUG, "GPPSS verifyPurchase: " + purchase->id); // the receipt itself is nobody's business
    count("verify", "start");
    showWaiting();
    post("common/confirmGooglePlayPurchase",
        {{"productId", purchase->id}, {"json", purchase->json}, {"signature", purchase->signature}},
        [this, purchase = *purchase](const Value& answer, const Response& response) { confirmed(purchase, answer, response); });
}

void GooglePlayProductStoreService::confirmed(
    const device::PurchaseDetails& purchase, const Value& answer, const Response& response)
{
    log(Level::DEBUG, "GPPSS handleLoadComplete");
    _asked.erase(purchase.json);
    showWaiting();
    if (response.status.empty())
        return;
    if (!response.isOk()) { // it stays the player's, and the next login asks again
        reportError("GPPSS FAIL", response.message);
        count("verify", "error");
        return showError("PurchasePending_1", "PurchasePending_2");
    }
    log(Level::DEBUG, "GPPSS OK");
    _credited.insert(purchase.json);
    useUp(purchase);
    const Value products = answer["productsPurchased"];
    if (products.size() == 0) // it was credited before
        return;
    for (const auto& [id, amount] : products.entries())
        track(toInt32(readNumber(std::string_view(id))));
    _players->forceUpdatePlayerData(); // however fresh the record is: the balance in it is not
    if (_sounds)
        _sounds->playSoundFromList("UI_Global_Buy");
    count("verify", "finish");
}

// Another purchase of the same product may have taken its place.
void GooglePlayProductStoreService::useUp(const device::PurchaseDetails& purchase)
{
    const auto owned = _billing->details(purchase.id);
    if (owned && owned->json == purchase.json)
        _billing->consume(purchase.id);
}

void GooglePlayProductStoreService::track(int32_t productId)
{
    const Products products = getProductsList();
    const auto product = products.find(productId);
    if (product == products.end())
        return;
    _player->totalPurchasedToday += product->second->rawPrice; // until the record comes
    _trackPurchase->dispatch(
        {_player->playerId, std::to_string(productId), product->second->rawPrice * 100, dollars, product->second->rawPriceUSD});
}

// What the player sees of it

void GooglePlayProductStoreService::showWaiting()
{
    const bool isWaiting = _purchase.isPending() || !_asked.empty();
    if (std::exchange(_isWaitingShown, isWaiting) == isWaiting)
        return;
    const Size size = _display->stage().size();
    _activityIndicator->dispatch(isWaiting, {size.width / 2, size.height / 2});
}

void GooglePlayProductStoreService::showError(const char* title, const char* message)
{
    using util::i18n::Translation;
    _showPopup->tell({.title = Translation::get("UI", title), .message = Translation::get("UI", message)});
}

void GooglePlayProductStoreService::reportError(const std::string& name, const std::string& text)
{
    hub->errors->reportClientError({.name = name, .message = text, .forceLog = true});
}

void GooglePlayProductStoreService::count(const char* action, const char* label)
{
    if (_stats)
        _stats->event({"Payment", action, label, "google"});
}

}
