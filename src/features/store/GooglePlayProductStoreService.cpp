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
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "sounds/ISoundManager.h"
#include "store/ProductStoreSpec.h"
#include "store/PurchaseResponse.h"
#include "texts/LocaleFormats.h"

namespace service {

using dataModel::spec::PackageSpec;

namespace {

constexpr const char *CONFIRM = "common/confirmGooglePlayPurchase", *dollars = "USD";
constexpr double longestPurchase = 120; // seconds; then a purchase without an answer counts as ended
constexpr int tries = 4; // to get a paid purchase credited before the next login
constexpr double untilNextTry = 60; // seconds

}

void GooglePlayProductStoreService::postConstruct()
{
    queuesRequests = true; // a restore may find several purchases
    repeatsRequests = true; // if an answer gets lost, the server repeats it with all its events
    BaseService::postConstruct();
    // ProcessLoginCommand doesn't run after a renewed login.
    listen(*hub->reauthSuccess, &GooglePlayProductStoreService::checkPendingPurchases);
    listen(_login->onLogout, &GooglePlayProductStoreService::stopWaiting);
    listen(_billing->ready, &GooglePlayProductStoreService::storeReady);
    if (_translationsLoaded) // names and prices are written in the player's language
        listen(*_translationsLoaded, [this] {
            if (_isReady)
                storeReady();
        });
    listen(_billing->unavailable, [](const std::string& text) { log(Level::ERROR, "GPPSS init error " + text); });
    listen(_billing->purchased, &GooglePlayProductStoreService::purchased);
    listen(_billing->alreadyOwned, &GooglePlayProductStoreService::alreadyOwned);
    listen(_billing->purchaseFailed, &GooglePlayProductStoreService::purchaseFailed);
    listen(_billing->restored, &GooglePlayProductStoreService::restored);
    listen(_billing->restoreFailed, &GooglePlayProductStoreService::restoreFailed);
    listen(_billing->consumed, [](const std::string& text) { log(Level::DEBUG, "GPPSS consume success: " + text); });
    listen(_billing->consumeFailed, [](const std::string& text) { log(Level::ERROR, "GPPSS consume error: " + text); });
}

// Products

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
        product->initialize(package->currency, util::i18n::formatPrice(*price, dollars), *price, *price, deal ? *deal : "", id,
            std::ranges::find(store->displayProductIds, id) != store->displayProductIds.end());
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

// Purchases

bool GooglePlayProductStoreService::isBeyondLimit(int32_t productId) const
{
    const Products products = getProductsList();
    const auto product = products.find(productId);
    const int32_t limit = _player->settings && _player->settings->rg ? _player->settings->rg->dailyPurchaseLimit : -1;
    return product != products.end() && limit >= 1 && product->second->rawPrice + _player->totalPurchasedToday > limit;
}

// Waits until the last purchase was confirmed, because it counts for the daily limit.
void GooglePlayProductStoreService::makePurchase(int32_t productId)
{
    if (_purchase.isPending() || !_asked.empty())
        return;
    if (isBeyondLimit(productId)) {
        if (_showLimit)
            _showLimit->dispatch({util::i18n::Translation(dataModel::ResponsibleGamingDisplayContent::RGPurchaseLimit)});
        _players->forceUpdatePlayerData(); // a new day may have begun since the last record: then another try can succeed
        return;
    }
    log(Level::DEBUG, "GPPSS makePurchase: " + std::to_string(productId));
    count("purchase_info", "start");
    _lastCredited.clear();
    _purchase = later(longestPurchase, [this] {
        purchaseEnded();
        if (!std::exchange(_bought, {}).empty())
            waitForReceipt();
    });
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
    if (product != _lastCredited) // otherwise the store tells of it again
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
        showError("PurchasePending_1", "PurchasePending_2"); // the store hasn't completed the purchase yet
}

void GooglePlayProductStoreService::purchaseFailed(const std::string& text)
{
    purchaseEnded();
    if (text.empty()) // the player has cancelled
        return count("purchase_info", "cancelled");
    reportError("GPPSS purchase error: " + text);
    count("purchase_info", "error");
    showError("PurchaseError_1", "PurchaseError_2");
}

// Checks all packages, because a paid one may have been removed from the shop.
void GooglePlayProductStoreService::restored()
{
    log(Level::DEBUG, "GPPSS restore success");
    purchaseEnded();
    for (const auto& package : _specs->getSpecs<PackageSpec>())
        confirm(std::to_string(package->id));
    if (const std::string bought = std::exchange(_bought, {}); !bought.empty() && !_billing->details(bought))
        waitForReceipt(); // the store hasn't completed the purchase yet
}

void GooglePlayProductStoreService::restoreFailed(const std::string& text)
{
    reportError("GPPSS restore error: " + text);
    if (!std::exchange(_bought, {}).empty()) // no message if the player hasn't bought anything
        waitForReceipt();
    purchaseEnded();
}

// The message promises that the purchase arrives by itself.
void GooglePlayProductStoreService::waitForReceipt()
{
    showError("PurchasePending_1", "PurchasePending_2");
    restoreLater();
}

// The store may be late with a receipt, or out of reach.
void GooglePlayProductStoreService::restoreLater()
{
    for (int i = 1; i <= tries; ++i)
        later(i * untilNextTry, [this] {
            // The end of a purchase asks for all receipts. A refused one is tried again anyway.
            if (_isReady && !_purchase.isPending() && !refusals(CONFIRM))
                _billing->restore();
        });
}

// A login or logout ends all requests. What the server hasn't credited yet stays in the store.
void GooglePlayProductStoreService::stopWaiting()
{
    _asked.clear();
    purchaseEnded();
}

void GooglePlayProductStoreService::checkPendingPurchases()
{
    stopWaiting();
    if (_isReady)
        _billing->restore();
    else
        _isRestorePending = true;
    restoreLater();
}

// Confirmation by the server

void GooglePlayProductStoreService::confirm(const std::string& product)
{
    const auto purchase = _billing->details(product);
    if (!purchase || halt || hub->userId().empty()) // the next login confirms it
        return;
    if (_credited.contains(purchase->json))
        return useUp(*purchase); // consuming it has failed before
    if (!_asked.insert(purchase->json).second)
        return;
    log(Level::DEBUG, "GPPSS verifyPurchase: " + purchase->id); // never log the receipt itself
    count("verify", "start");
    showWaiting();
    post(CONFIRM, {{"productId", purchase->id}, {"json", purchase->json}, {"signature", purchase->signature}},
        [this, purchase = *purchase](const dataModel::PurchaseResponse& answer) { confirmed(purchase, answer); });
}

void GooglePlayProductStoreService::confirmed(const device::PurchaseDetails& purchase, const dataModel::PurchaseResponse& answer)
{
    log(Level::DEBUG, "GPPSS handleLoadComplete");
    _asked.erase(purchase.json);
    showWaiting();
    if (answer.status.empty())
        return;
    if (!answer.isOk()) { // it stays in the store: it is tried again soon, and after the next login
        reportError("GPPSS FAIL", answer.message);
        count("verify", "error");
        const int refused = refusals(CONFIRM);
        if (refused < tries)
            later(untilNextTry, [this, id = purchase.id] { confirm(id); });
        if (refused <= 1)
            showError("PurchasePending_1", "PurchasePending_2");
        return;
    }
    log(Level::DEBUG, "GPPSS OK");
    _credited.insert(purchase.json);
    _lastCredited = purchase.id;
    useUp(purchase);
    if (answer.productsPurchased.isEmpty()) // it was credited earlier
        return;
    for (const auto& [id, amount] : answer.productsPurchased)
        track(id);
    _players->forceUpdatePlayerData(); // needed even if the record is new, because its balance is outdated
    _sounds->playSoundFromList("UI_Global_Buy");
    count("verify", "finish");
}

// Consumes the purchase, unless the store already has a newer one of the same product.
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
    _player->totalPurchasedToday += product->second->rawPrice; // until the next player record arrives
    _trackPurchase->dispatch(
        {_player->playerId, std::to_string(productId), product->second->rawPrice * 100, dollars, product->second->rawPriceUSD});
}

// Messages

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
    _stats->event({"Payment", action, label, "google"});
}

}
