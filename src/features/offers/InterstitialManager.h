#pragma once
#include "doors/Drinks.h"
#include "doors/Offers.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

class Injector;

namespace dataModel {
struct ProductInfo;
struct RequestSentInfo;
}
namespace model {
class ConsoleModel;
class ExperimentModel;
class IGameSpecs;
class IMasterControlProgram;
class IMFSModel;
class IPlayingTime;
class LoginModel;
class MOTDModel;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
}
namespace service {
class ICrossPromoService;
class IFacebookService;
class IProductStoreService;
class IViralService;
class OpenGraphUtil;
}
namespace signals {
struct ViralServiceRequestSentSignal;
}

namespace view {

class PopupManager;

// Limits how often offers appear without being asked for. The first ones are always shown, later ones less and less often. Counts
// from the start of the program, also across logins.
class OfferPace {
public:
    bool allows(bool isForced);
    void shown() { ++_shown; }
    bool hasSkipped() const { return _hasSkipped; } // true if the last offer was skipped
    std::string toString() const;

private:
    int _attempts = 0, _skipped = 0, _shown = 0;
    bool _hasSkipped = false;
};

class InterstitialManager : public Scoped, public IInterstitialManager {
public:
    void showInterstitial() override;
    bool showSpecificInterstitial(std::string_view name, bool force = false) override;
    void displaySpecificDrink(int32_t specId = -1) override { _buyDrinks->dispatch(specId); }
    bool holidaySaleAvailable() const override;
    bool isBreak() const override;
    std::vector<Ref<dataModel::ProductInfo>> getHolidayDiscountPackages() const; // null: the store doesn't sell it at the moment
    const std::string& lastInterstitialShown() const { return _last; }

protected:
    void postConstruct() override;

private:
    // Each of these functions returns the name of the offer that it has shown, or null.
    using Name = const char*;
    struct Offer;
    static const Offer offers[];
    Name inbox(bool force);
    Name buyChips(bool force);
    Name buyZolts(bool force);
    Name buyDrinks(bool force);
    Name sendGifts(bool force);
    Name inviteFriends(bool force);
    Name holidaySale(bool force);
    Name motd(bool force);
    Name xpromo(bool force);
    Name crossPromo(bool force);
    Name dailyChallenge(bool force);

    bool isWelcome() const;
    void requestSent(const dataModel::RequestSentInfo&);
    void askForNetwork();
    void loadInvitableFriends(bool isAllowed, bool force);

    OfferPace _pace;
    std::string _last = "none";
    uint32_t _inboxCount = 0; // at the last call of showInterstitial()
    bool _hasOfferedSale = false, _hasPurchased = false, _hasSentGifts = false, _hasSentInvites = false;

    Inject<Injector> _injector;
    Inject<PopupManager> _popups;
    Inject<model::ConsoleModel> _console;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::MOTDModel> _messages;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<service::IFacebookService> _network;
    Inject<service::OpenGraphUtil> _openGraph;
    InjectOptional<model::IMFSModel> _friends;
    InjectOptional<model::IPlayingTime> _playingTime;
    InjectOptional<service::ICrossPromoService> _campaigns;
    InjectOptional<service::IProductStoreService> _store;
    InjectOptional<service::IViralService> _viral;
    Inject<signals::DisplayBuyDrinksDialogViewSignal> _buyDrinks;
    Inject<signals::ViralServiceRequestSentSignal> _requestSent{"viral_request_result"};
    Inject<BaseSignal> _inbox{"DisplayInboxViewSignal"}, _buyChips{"DisplayGiftShopDialogViewSignal"},
        _buyZolts{"DisplayBuyZoltsDialogViewSignal"}, _popupClosed{"PopupClosedSignal"};
};

}
