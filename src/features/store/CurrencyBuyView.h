#pragma once
#include "view/BaseView.h"
#include <set>

namespace dataModel {
struct PlayerIdentity;
struct ProductInfo;
}
namespace model {
class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class GetNPurchaseFreeService;
class IPlayerService;
class IProductStoreService;
}
namespace util {
class IPackageUtil;
}

namespace view {

class PopupManager;

// The packages of one currency. Each has the amount for this player and a button with the price. When the sale for players
// without chips ends, the shop is closed.
class CurrencyBuyView : public BaseView {
public:
    CurrencyBuyView()
        : BaseView("currencyBuyViewLayout.json")
    {
    }
    std::string viewName() const override { return "CurrencyBuyView"; }
    virtual void setProductType(const std::string& currency); // "CHIPS", "ZOL_TS" or "BINGO_BEANS"
    void setRecipient(const dataModel::PlayerIdentity&); // all purchases become gifts for this player
    bool inBustOutSale() const { return _inBustOutSale; }
    static void describe(Describe<CurrencyBuyView>&);

protected:
    explicit CurrencyBuyView(std::string layout)
        : BaseView(std::move(layout))
    {
    }
    void layoutComplete() override;
    virtual void showProduct(int row, const dataModel::ProductInfo&, bool isSale);
    virtual bool isFree(const dataModel::ProductInfo&) const; // the next purchase at this price is free
    bool showsSaleAtOnce = true; // false: only after the currency was changed

    Inject<util::IPackageUtil> _packages;

private:
    void removeFromStage() override { showWaiting(false); }

    void populateProducts();
    void waitForEndOfSale(int numShown);
    void showRow(int row, bool isShown);
    void buy(int row);
    void give(int row, const dataModel::ProductInfo&);
    void showSubscription();
    void showOffers();
    void showClub();
    int pictureOf(int row) const; // from 1, the largest heap, to 6
    void playSound(const char* name) const;
    void showWaiting(bool);

    void setUpBustOutSale();
    void updateBustOutSale();

    std::string _productType = "CHIPS";
    std::vector<Ref<dataModel::ProductInfo>> _products; // the shown products, by row
    std::set<int32_t> _free; // ids of the packages whose button says "free"
    Ref<const dataModel::ProductInfo> _subscription; // subscription to the players club
    Ref<const dataModel::PlayerIdentity> _recipient;
    Date _discountExpiration;
    bool _inBustOutSale = false, _isWaiting = false;
    Call _saleClock, _saleEnd;

    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ExperimentModel> _tags;
    Inject<processes::ProcessManager> _time;
    Inject<service::IPlayerService> _players;
    Inject<service::IProductStoreService> _store;
    Inject<service::GetNPurchaseFreeService> _freePurchases;
    Inject<PopupManager> _popups;
    Inject<signals::ActivityIndicatorSignal> _waiting;
    Inject<BaseSignal> _closeShop{"CloseGiftShopDialog"}, _playerLoaded{"PlayerDataLoadedSignal"};
    InjectOptional<std::function<Ref<display::DisplayObject>(const std::string& currency)>> _makeOfferwall{"OfferwallView"};
    Inject<sounds::ISoundManager> _allSounds;
    Inject<service::IStatsController> _measures;
};

// A simpler list for chips and zolts, without bonuses and free purchases.
class CurrencyBuyViewV2 : public CurrencyBuyView {
public:
    CurrencyBuyViewV2()
        : CurrencyBuyView("currencyBuyViewV2Layout.json")
    {
        showsSaleAtOnce = false;
    }
    std::string viewName() const override { return "CurrencyBuyViewV2"; }
    void setProductType(const std::string& currency) override; // shows zolts for all currencies but chips
    static void describe(Describe<CurrencyBuyViewV2>&);

private:
    void showProduct(int row, const dataModel::ProductInfo&, bool isSale) override;
    bool isFree(const dataModel::ProductInfo&) const override { return false; }
};

}
