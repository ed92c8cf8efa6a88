#include "store/OtherStores.h"
#include "Kernel.h"
#include "device/Window.h"
#include "doors/ResponsibleGaming.h"
#include "doors/SocialNetwork.h"
#include "player/PlayerModel.h"
#include "records/IDelayedEvent.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "records/SharedSpecs.h"
#include "server/DelayedEventsModel.h"
#include "server/LoginModel.h"
#include "store/ProductStoreSpec.h"
#include "texts/LocaleFormats.h"

namespace service {

using dataModel::spec::PackageSpec;

void AskingProductStoreService::becomeReady()
{
    _isReady = true;
    productsReadySignal.dispatch();
}

// Store of the social network

void FacebookProductStoreService::postConstruct()
{
    listen(*_purchaseCanceled,
        [this](const dataModel::event::playerEvents::PurchaseComplete& purchase) { purchaseCanceledSignal.dispatch(purchase); });
    listen(purchaseCompletedSignal, [this] { expectPurchase(); }); // shows what the purchase has brought
    if (_translationsLoaded) // prices are written in the player's language
        listen(*_translationsLoaded, [this] {
            if (productsReady())
                openStore();
        });
}

void FacebookProductStoreService::openStore()
{
    _network->api("me", bind(&FacebookProductStoreService::currencyKnown), Value::map({{"fields", Value::list({"currency"})}}));
}

// Players without a currency at the network pay in dollars.
void FacebookProductStoreService::currencyKnown(const Value& answer)
{
    using dataModel::spec::ProductStoreSpec;
    constexpr char dollars[] = "USD";
    std::string currency = dollars;
    double factor = 1;
    if (const std::string own = answer["currency"]["user_currency"].textOr(""); !own.empty()) {
        currency = own;
        const double inverse = answer["currency"]["usd_exchange_inverse"].numberOr(0);
        factor = inverse > 0 ? inverse : 1;
    }
    const auto store = _specs->getSpec<ProductStoreSpec>(ProductStoreSpec::FACEBOOK_WEB_STORE_SPEC_ID);
    for (int32_t id : store ? store->allProductIds : std::vector<int32_t>()) {
        const auto package = _specs->getSpec<PackageSpec>(id);
        const double* inDollars = package ? store->price(package->priceTier, dollars) : nullptr;
        if (!inDollars)
            continue;
        const double* own = store->price(package->priceTier, currency);
        const double price = own ? *own : *inDollars * factor;
        auto product = make<dataModel::ProductInfo>();
        product->initialize(package->currency, util::i18n::formatPrice(price, currency), price, *inDollars, "", id,
            std::ranges::find(store->displayProductIds, id) != store->displayProductIds.end());
        _products[id] = product;
    }
    becomeReady();
}

IProductStoreService::Products FacebookProductStoreService::getProductsList() const
{
    Products known = _products;
    std::erase_if(known, [this](const auto& each) { return !_specs->getSpec<PackageSpec>(each.first); });
    return known;
}

// Checks the player's own daily limit. Limits below lowestLimit are ignored.
bool FacebookProductStoreService::isBeyondLimit(int32_t productId, int32_t lowestLimit) const
{
    const int32_t limit = _player->settings && _player->settings->rg ? _player->settings->rg->dailyPurchaseLimit : -1;
    const auto product = _products.find(productId);
    if (limit < lowestLimit || product == _products.end() || product->second->rawPrice + _player->totalPurchasedToday <= limit)
        return false;
    if (_showLimit)
        _showLimit->dispatch({util::i18n::Translation(dataModel::ResponsibleGamingDisplayContent::RGPurchaseLimit)});
    return true;
}

void FacebookProductStoreService::makePurchase(int32_t productId)
{
    if (!isBeyondLimit(productId, 0))
        AskingProductStoreService::makePurchase(productId);
}

void FacebookProductStoreService::makeGiftPurchase(int32_t productId, const std::string& friendId)
{
    if (!isBeyondLimit(productId, 1))
        AskingProductStoreService::makeGiftPurchase(productId, friendId);
}

void FacebookProductStoreService::expectPurchase()
{
    _delayed->processDelayedEvents(dataModel::event::FLAG_ONPURCHASE);
}

// Store for development

void SimulatorProductStoreService::openStore()
{
    constexpr struct {
        int32_t id;
        const char* price;
        double rawPrice;
        bool display;
        const char *bonus, *deal;
    } rows[] = {
        {1001, "$0.99", 1, false, "", ""},
        {1002, "$1.99", 2, true, "", ""},
        {1003, "$4.99", 5, true, "25%", ""},
        {1004, "$9.99", 10, true, "40%", "{Products.productStore_1_1}"},
        {1005, "$19.99", 20, true, "75%", ""},
        {1006, "$29.99", 30, true, "100%", "{Products.productStore_1_2}"},
        {1007, "$59.99", 60, true, "125%", "{Products.productStore_1_3}"},
        {1008, "$99.99", 100, true, "150%", "{Products.productStore_1_5}"},
        {1009, "$199.99", 200, true, "200%", "{Products.productStore_1_4}"},
        {1022, "$0.99", 1, false, "", "{Products.productStore_1_6}"},
        {1023, "$2.99", 3, false, "25%", "{Products.productStore_1_6}"},
        {1024, "$4.99", 5, false, "40%", "{Products.productStore_1_6}"},
        {1025, "$9.99", 10, false, "75%", "{Products.productStore_1_6}"},
        {1026, "$14.99", 15, false, "100%", ""},
        {1027, "$29.99", 30, false, "125%", "{Products.productStore_1_6}"},
        {1028, "$49.99", 50, false, "150%", "{Products.productStore_1_6}"},
        {1029, "$99.99", 100, false, "200%", "{Products.productStore_1_6}"},
        {1033, "$1.99", 2, false, "25%", "{Products.productStore_1_6}"},
        {1034, "$2.99", 3, false, "40%", "{Products.productStore_1_6}"},
        {1035, "$5.99s", 6, false, "75%", "{Products.productStore_1_6}"},
        {40001, "$2.99s", 3, false, "75%", "{Products.productStore_1_6}"},
    };
    for (const auto& [id, price, rawPrice, display, bonus, deal] : rows) {
        auto product = make<dataModel::ProductInfo>();
        product->initialize("", price, rawPrice, 0, deal, id, display);
        product->bonusPercentage = bonus;
        _products[id] = product;
    }
    becomeReady();
}

void SimulatorProductStoreService::makePurchase(int32_t productId)
{
    AskingProductStoreService::makePurchase(productId);
    complete(productId);
}

void SimulatorProductStoreService::makeGiftPurchase(int32_t productId, const std::string& friendId)
{
    AskingProductStoreService::makeGiftPurchase(productId, friendId);
    complete(productId);
}

void SimulatorProductStoreService::complete(int32_t productId)
{
    later(1, [this, productId] {
        auto purchase = make<dataModel::event::playerEvents::PurchaseComplete>();
        purchase->productId = productId;
        purchaseCompletedSignal.dispatch(*purchase);
    });
}

}

namespace command {

namespace {

// The network's dialogs appear on the web page around the game, so the game has to leave the full-screen mode.
class PaymentCommand : public Command {
protected:
    bool isKnown(int32_t productId) const { return bool(_specs->getSpec<dataModel::spec::PackageSpec>(productId)); }
    bool isOnDevice() const { return _login->platform == model::LoginModel::PLATFORM_MOBILE; }
    void showPage()
    {
        if (!isOnDevice() && _window->isFullScreen())
            _window->setFullScreen(false);
    }

    Inject<service::IFacebookService> _network;

private:
    Inject<device::Window> _window;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
};

class PurchaseFacebookCommand : public PaymentCommand {
public:
    void execute(int32_t productId)
    {
        if (!isKnown(productId) || isOnDevice())
            return;
        showPage();
        _network->purchase(productId);
    }
};

class GiftFacebookCommand : public PaymentCommand {
public:
    void execute(int32_t productId, const std::string& friendId)
    {
        if (!isKnown(productId))
            return;
        showPage();
        _network->gift(productId, friendId);
    }
};

class RedeemGiftCardFacebookCommand : public PaymentCommand {
public:
    void execute()
    {
        showPage();
        _network->redeemGiftCard();
    }
};

template <class S> void sellThrough(Kernel& k)
{
    k.injector.bind<service::IProductStoreService, S>();
    k.injector.singleton<signals::PurchaseSignal>();
    k.injector.singleton<signals::GiftPurchaseSignal>();
    k.injector.singleton<signals::RedeemGiftCardSignal>();
    using StartProductStoreCommand = CallCommand<&service::IProductStoreService::openStore>;
    k.commands.map<BaseSignal, StartProductStoreCommand>("GameSpecsLoadedSignal");
}

}

}

namespace features {

bool installOtherStore(Kernel& k, std::string_view kind)
{
    using namespace command;
    if (kind == "simulator")
        sellThrough<service::SimulatorProductStoreService>(k);
    else if (kind == "web") {
        sellThrough<service::FacebookProductStoreService>(k);
        k.commands.map<signals::PurchaseSignal, PurchaseFacebookCommand>();
        k.commands.map<signals::GiftPurchaseSignal, GiftFacebookCommand>();
        k.commands.map<signals::RedeemGiftCardSignal, RedeemGiftCardFacebookCommand>();
    } else if (kind == "none")
        k.injector.bind<service::IProductStoreService, service::NullProductStoreService>();
    else
        return false;
    return true;
}

}
