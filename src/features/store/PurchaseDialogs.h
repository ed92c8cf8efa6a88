#pragma once
#include "view/BaseDialog2ViewMediator.h"

class Injector;

namespace model {
class IMasterControlProgram;
}

namespace view {

class IInterstitialManager;
class PopupManager;

// Shows what the player has bought.
class PurchaseCompleteView : public BaseDialog2View {
public:
    PurchaseCompleteView(double payoutAmount, std::string payoutType)
        : BaseDialog2View("purchaseCompleteViewLayout.json")
        , payoutAmount(payoutAmount)
        , payoutType(std::move(payoutType))
    {
    }
    std::string viewName() const override { return "PurchaseCompleteView"; }
    const double payoutAmount;
    const std::string payoutType; // "CHIPS", "ZOL TS"
};

// Tells the player that he can't afford something. A button leads to the shop.
class InsufficientFundsView : public BaseDialog2View {
public:
    explicit InsufficientFundsView(std::string currency)
        : BaseDialog2View("needFundsDialogViewLayout.json")
        , currency(std::move(currency))
    {
    }
    std::string viewName() const override { return "InsufficientFundsView"; }
    const std::string currency;

private:
    void addedToStage() override { setContextValue("currency", currency); }
};

}

namespace mediator {

class PurchaseCompleteViewMediator : public DialogMediatorOf<view::PurchaseCompleteView> {
    void registerListeners() override;
};

class InsufficientFundsViewMediator : public DialogMediatorOf<view::InsufficientFundsView> {
    void registerListeners() override;
    void getMore();
    bool isOfTournaments() const; // the player lacks tournament tokens, and can win some in a tournament

    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<view::PopupManager> _popups;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

}
