#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace dataModel {
struct PlayerIdentity;
}
namespace model {
class LoginModel;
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

// The shop. Its layout has two buttons for each tab, "chipsActiveTab" and "chipsInactiveTab". The tabs of the currencies share
// one panel, every other tab has its own content ("drinksTabContent").
class GiftShopDialogView : public BaseDialog2View {
public:
    static constexpr const char *CHIPS_TAB = "chips", *BINGO_BEANS_TAB = "bingoBeans", *ZOL_TS_TAB = "zolts",
                                *DRINKS_TAB = "drinks", *CHARMS_TAB = "charms";
    explicit GiftShopDialogView(std::string tab = CHIPS_TAB, std::string layout = "giftShopDialogViewLayout.json");
    std::string viewName() const override { return "GiftShopDialogView"; }

    int32_t drinkId = -1; // the drink that is selected first, see IDrinkShelf
    std::string drinkCurrency = "ALL";
    Ref<const dataModel::PlayerIdentity> playerIdentity; // the receiver of the gifts; null: the player
    void showTab(const std::string& tab);
    void deactivateTabs();
    CurrencyBuyView* currencyView() const;

private:
    void layoutComplete() override { showTab(_tab); }
    std::string contentOf(const std::string& tab) const;
    void finishTab();

    std::string _tab; // the open tab

    Inject<model::LoginModel> _login;
    Inject<service::IStatsController> _measures;
};

}

namespace mediator {

// Closes the shop after a purchase, or if the player can't afford something.
class GiftShopDialogViewMediator : public DialogMediatorOf<view::GiftShopDialogView> {
    void registerListeners() override;

    void explainTokens();

    Inject<model::PlayerModel> _player;
    Inject<service::IProductStoreService> _store;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<BaseSignal> _close{"CloseGiftShopDialog"};
};

}
