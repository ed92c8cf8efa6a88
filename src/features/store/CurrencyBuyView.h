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
class PackageUtil;
}

namespace view {

class PopupManager;

// The packages of one currency, each with what it gives to this player and a button with its price. A sale that ends closes the
// shop around it.
class CurrencyBuyView : public BaseView {
public:
    CurrencyBuyView()
        : BaseView("currencyBuyViewLayout.json")
    {
    }
    std::string viewName() const override { return "CurrencyBuyView"; }
    void setProductType(const std::string& currency); // "CHIPS", "ZOL_TS" or "BINGO_BEANS"
    void setRecipient(const dataModel::PlayerIdentity&); // to whom all that is bought goes; none: to the player himself
    static void describe(Describe<CurrencyBuyView>&);

protected:
    explicit CurrencyBuyView(std::string layout)
        : BaseView(std::move(layout))
    {
    }
    void layoutComplete() override;
    virtual void showProduct(int row, const dataModel::ProductInfo&, bool isSale);
    virtual bool isFree(const dataModel::ProductInfo&) const; // this time
    bool showsSaleAtOnce = true; // else after the first change of the currency

    Inject<util::PackageUtil> _packages;

private:
    void removeFromStage() override { showWaiting(false); }

    void populateProducts();
    void showRow(int row, bool isShown);
    void buy(int row);
    void give(int row, const dataModel::ProductInfo&);
    void showSubscription();
    void showOffers();
    int pictureOf(int row) const; // from 1, the largest heap, to 6
    void playSound(const char* name) const;
    void showWaiting(bool);

    void setUpBustOutSale();
    void updateBustOutSale();

    std::string _productType = "CHIPS";
    std::vector<Ref<dataModel::ProductInfo>> _products; // that are shown, row by row
    std::set<int32_t> _free; // those whose button says so
    Ref<const dataModel::ProductInfo> _subscription; // to the players club
    Ref<const dataModel::PlayerIdentity> _recipient;
    Date _discountExpiration;
    bool _inBustOutSale = false, _isWaiting = false;
    Call _saleClock;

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
    Inject<BaseSignal> _closeShop{"CloseGiftShopDialog"};
    InjectOptional<std::function<Ref<display::DisplayObject>(const std::string& currency)>> _makeOfferwall{"OfferwallView"};
    InjectOptional<sounds::ISoundManager> _allSounds;
    InjectOptional<service::IStatsController> _measures;
};

// The same for chips and zolts only, and no more than what each package brings.
class CurrencyBuyViewV2 : public CurrencyBuyView {
public:
    CurrencyBuyViewV2()
        : CurrencyBuyView("currencyBuyViewV2Layout.json")
    {
        showsSaleAtOnce = false;
    }
    std::string viewName() const override { return "CurrencyBuyViewV2"; }
    static void describe(Describe<CurrencyBuyViewV2>&);

private:
    void showProduct(int row, const dataModel::ProductInfo&, bool isSale) override;
    bool isFree(const dataModel::ProductInfo&) const override { return false; }
};

}
