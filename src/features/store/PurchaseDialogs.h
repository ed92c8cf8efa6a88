#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace view {

class IInterstitialManager;

// What a purchase has brought.
class PurchaseCompleteView : public BaseDialog2View {
public:
    PurchaseCompleteView(int32_t payoutAmount, std::string payoutType)
        : BaseDialog2View("purchaseCompleteViewLayout.json")
        , payoutAmount(payoutAmount)
        , payoutType(std::move(payoutType))
    {
    }
    std::string viewName() const override { return "PurchaseCompleteView"; }
    const int32_t payoutAmount;
    const std::string payoutType; // "CHIPS", "ZOL TS"
};

// Something costs more than the player has. One button leads to more.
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

    InjectOptional<view::IInterstitialManager> _interstitials;
};

}
