#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace dataModel {
struct PlayerIdentity;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace service {
class IProductStoreService;
class IStatsController;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
}

namespace view {

class CurrencyBuyView;
class PopupManager;

// The shop. Its layout has a button for each tab, once as it looks when it is open ("chipsActiveTab") and once when it is not
// ("chipsInactiveTab"). The currencies share one panel; any other tab has a content of its own ("drinksTabContent").
class GiftShopDialogView : public BaseDialog2View {
public:
    static constexpr const char *CHIPS_TAB = "chips", *BINGO_BEANS_TAB = "bingoBeans", *ZOL_TS_TAB = "zolts",
                                *DRINKS_TAB = "drinks", *CHARMS_TAB = "charms";
    explicit GiftShopDialogView(std::string tab = CHIPS_TAB, std::string layout = "giftShopDialogViewLayout.json");
    std::string viewName() const override { return "GiftShopDialogView"; }

    int32_t drinkId = -1; // with which the drinks begin, see IDrinkShelf
    std::string drinkCurrency = "ALL";
    Ref<const dataModel::PlayerIdentity> playerIdentity; // for whom the gifts are; none: the player shops for himself
    void showTab(const std::string& tab);
    void deactivateTabs();
    CurrencyBuyView* currencyView() const;

private:
    void layoutComplete() override { showTab(_tab); }
    std::string contentOf(const std::string& tab) const;
    void finishTab();

    std::string _tab; // that is open

    InjectOptional<service::IStatsController> _measures;
};

}

namespace mediator {

// Closes the shop as soon as it has done its work.
class GiftShopDialogViewMediator : public DialogMediatorOf<view::GiftShopDialogView> {
    void registerListeners() override;

    void explainTokens();
    void showClub();

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<service::IProductStoreService> _store;
    Inject<view::PopupManager> _popups;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<BaseSignal> _close{"CloseGiftShopDialog"};
};

}
