#pragma once
#include "doors/Store.h"
#include "server/BaseService.h"
#include <optional>
#include <set>

namespace dataModel {
struct PurchaseResponse;
}
namespace device {
class Billing;
struct PurchaseDetails;
}
namespace display {
class Display;
}
namespace model {
class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct ActivityIndicatorSignal;
struct DisplayMessagePopupSignal;
struct ResponsibleGamingDisplaySignal;
struct TrackPurchaseSignal;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;
class IStatsController;

// Sells through the device's store. A paid product stays in the store until the game server has credited it; only then it is
// consumed. So a purchase that was interrupted is found again at the next login.
class GooglePlayProductStoreService : public BaseService, public IProductStoreService {
public:
    void openStore() override;
    bool productsReady() const override { return _isReady; }
    Products getProductsList() const override;
    void makePurchase(int32_t productId) override;
    void checkPendingPurchases() override;

protected:
    void postConstruct() override;

private:
    void storeReady();
    void purchased(const std::string& product);
    void alreadyOwned(const std::string& product);
    void purchaseFailed(const std::string& text);
    void restored();
    void restoreFailed(const std::string& text);
    void waitForReceipt();
    void restoreLater();
    void stopWaiting();
    void purchaseEnded();

    void confirm(const std::string& product);
    void onRefusal(const std::string&, const dataModel::Response&) override { } // confirmed() tells it
    void confirmed(const device::PurchaseDetails&, const dataModel::PurchaseResponse&);
    void useUp(const device::PurchaseDetails&);
    void track(int32_t productId);

    bool isBeyondLimit(int32_t productId) const;
    void showWaiting();
    void showError(const char* title, const char* message);
    void reportError(const std::string& name, const std::string& text = {});
    void count(const char* action, const char* label);

    Products _products;
    bool _isReady = false, _isRestorePending = false;
    Call _purchase; // pending while the store handles a purchase
    std::string _bought; // the product that was bought just now
    std::string _lastCredited; // the last product that has arrived since then
    std::set<std::string> _asked, _credited; // purchases as JSON from the store: being confirmed by the server, and credited
    bool _isWaitingShown = false;

    Inject<device::Billing> _billing;
    Inject<display::Display> _display;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<IPlayerService> _players;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::TrackPurchaseSignal> _trackPurchase;
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _showLimit;
    InjectOptional<BaseSignal> _translationsLoaded{"TranslationsLoadedSignal"};
    InjectOptional<std::string> _licenseKey{"googlePlayLicenseKey"};
    Inject<sounds::ISoundManager> _sounds;
    Inject<IStatsController> _stats;
};

}
