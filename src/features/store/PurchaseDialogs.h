#pragma once
#include "view/BaseDialog2ViewMediator.h"

namespace model {
class IMasterControlProgram;
}

namespace view {

class IInterstitialManager;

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

// Tells the player that they can't afford something. A button leads to the shop, or to a tournament if tokens are lacking.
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

    Inject<model::IMasterControlProgram> _mcp;
    InjectOptional<view::IInterstitialManager> _interstitials;
    InjectOptional<BaseSignal> _machineTournament{"DisplayTournamentBuyInSlotsCommand"},
        _tableTournament{"DisplayTournamentBuyInBJCommand"};
};

}
