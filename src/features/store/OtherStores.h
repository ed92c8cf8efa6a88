#pragma once
#include "doors/Store.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class Kernel;

namespace model {
class DelayedEventsModel;
class IGameSpecs;
class PlayerModel;
}

namespace signals {

struct PurchaseSignal : Signal<int32_t> { }; // product
struct GiftPurchaseSignal : Signal<int32_t, const std::string&> { }; // product, the friend's id at the network
struct RedeemGiftCardSignal : BaseSignal { };
struct ResponsibleGamingDisplaySignal;

}

namespace service {

class IFacebookService;

// Base of stores whose payments are handled elsewhere: each request is sent as a signal.
class AskingProductStoreService : public Scoped, public IProductStoreService {
public:
    bool productsReady() const override { return _isReady; }
    void makePurchase(int32_t productId) override { _purchase->dispatch(productId); }
    void makeGiftPurchase(int32_t productId, const std::string& friendId) override { _gift->dispatch(productId, friendId); }
    bool redeemsGiftCards() const override { return true; }
    void redeemGiftCard() override { _card->dispatch(); }

protected:
    void becomeReady();
    Products _products;

private:
    bool _isReady = false;
    Inject<signals::PurchaseSignal> _purchase;
    Inject<signals::GiftPurchaseSignal> _gift;
    Inject<signals::RedeemGiftCardSignal> _card;
};

// The store on the social network's web page. The network's dialogs take the money, in the player's currency there.
class FacebookProductStoreService : public AskingProductStoreService {
public:
    void openStore() override;
    Products getProductsList() const override;
    void makePurchase(int32_t productId) override;
    void makeGiftPurchase(int32_t productId, const std::string& friendId) override;
    void expectPurchase() override;

private:
    void postConstruct() override;
    void currencyKnown(const Value& answer);
    bool isBeyondLimit(int32_t productId, int32_t lowestLimit) const;

    Inject<IFacebookService> _network;
    Inject<BaseSignal> _purchaseCanceled{"fb_purchase_canceled"};
    Inject<model::DelayedEventsModel> _delayed;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    InjectOptional<BaseSignal> _translationsLoaded{"TranslationsLoadedSignal"};
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _showLimit;
};

// A store for development: a few products that cost nothing and give nothing. Each purchase succeeds after a second.
class SimulatorProductStoreService : public AskingProductStoreService {
public:
    void openStore() override;
    Products getProductsList() const override { return _products; }
    void makePurchase(int32_t productId) override;
    void makeGiftPurchase(int32_t productId, const std::string& friendId) override;

private:
    void complete(int32_t productId);
};

}

namespace features {

// Installs the store "web" or "simulator" instead of the device's store, or "none". Returns false for any other name.
bool installOtherStore(Kernel&, std::string_view kind);

}
