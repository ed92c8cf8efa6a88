#include "Kernel.h"
#include "doors/Drinks.h"
#include "doors/Gifts.h"
#include "doors/Tracking.h"
#include "records/SharedSpecs.h"
#include "store/CurrencyBuyView.h"
#include "store/GetNPurchaseFreeService.h"
#include "store/GiftShopDialogView.h"
#include "store/GooglePlayProductStoreService.h"
#include "store/OtherStores.h"
#include "store/PackageUtil.h"
#include "store/ProductStoreSpec.h"
#include "store/PurchaseDialogs.h"
#include "store/PurchaseResponse.h"
#include "view/PopupManager.h"

namespace command {

namespace {

template <bool isForZolts, bool isQueued> class OpenShopCommand : public Command {
public:
    void execute()
    {
        using view::GiftShopDialogView;
        const char* tab = isForZolts ? GiftShopDialogView::ZOL_TS_TAB : GiftShopDialogView::CHIPS_TAB;
        auto* shown = dynamic_cast<GiftShopDialogView*>(_popups->find("GiftShopDialogView"));
        if (shown && !shown->playerIdentity)
            shown->showTab(tab);
        // A queued shop isn't visible yet, so a tap opens another one.
        else if (shown || !isQueued || !_popups->isOpen("GiftShopDialogView"))
            _popups->open<view::MakeShopView>("GiftShopDialogView", {.queueable = isQueued}, tab, "");
    }

private:
    Inject<view::PopupManager> _popups;
};
using DisplayGiftShopDialogViewCommand = OpenShopCommand<false, false>;
using DisplayGiftShopFreeChipsDialogViewCommand = OpenShopCommand<false, true>;
using DisplayBuyZoltsDialogViewCommand = OpenShopCommand<true, false>;

class DisplayInsufficientFundsCommand : public Command {
public:
    void execute(const std::string& currency)
    {
        const auto* shown = _popups->getPopupByClass<view::InsufficientFundsView>();
        if (!shown || shown->currency != currency)
            _popups->addPopup(make<view::InsufficientFundsView>(currency), {.modal = false, .queueable = false});
    }

private:
    Inject<view::PopupManager> _popups;
};

}

}

namespace features {

void installBustOutSale(Kernel&);
void installSales(Kernel&);

void installStore(Kernel& k)
{
    using namespace command;
    using namespace view;
    k.classes.add<dataModel::spec::ProductStoreSpec, dataModel::spec::PackageSpec, CurrencyBuyView, CurrencyBuyViewV2>();
    k.classes.add<dataModel::ProductInfo, dataModel::PurchaseResponse, dataModel::PurchaseFreeResponse>();
    k.injector.bind<util::IPackageUtil, util::PackageUtil>();
    const auto* kind = k.injector.find<std::string>("productStore");
    if (!kind || !installOtherStore(k, *kind)) {
        k.injector.bind<service::IProductStoreService, service::GooglePlayProductStoreService>();
        using StartProductStoreCommand = CallCommand<&service::IProductStoreService::openStore>;
        k.commands.map<BaseSignal, StartProductStoreCommand>("GameSpecsLoadedSignal");
    }
    k.injector.singleton<service::GetNPurchaseFreeService>();
    k.injector.singleton<signals::TrackPurchaseSignal>();
    k.injector.singleton<BaseSignal>("CloseGiftShopDialog");

    k.commands.map<BaseSignal, DisplayGiftShopDialogViewCommand>("DisplayGiftShopDialogViewSignal");
    k.commands.map<BaseSignal, DisplayGiftShopFreeChipsDialogViewCommand>("DisplayGiftShopFreeChipsDialogViewSignal");
    k.commands.map<BaseSignal, DisplayBuyZoltsDialogViewCommand>("DisplayBuyZoltsDialogViewSignal");
    k.commands.map<signals::DisplayInsufficientFundsSignal, DisplayInsufficientFundsCommand>();

    k.injector.value(MakeShopView([](const std::string& tab, const std::string& layout) {
        return make<GiftShopDialogView>(tab, layout.empty() ? "giftShopDialogViewLayout.json" : layout);
    }),
        "GiftShopDialogView");
    k.injector.value(MakeGiftShopView([](const dataModel::PlayerIdentity& recipient) {
        auto shop = make<GiftShopDialogView>(GiftShopDialogView::DRINKS_TAB, "giftingShopDialogViewLayout.json");
        shop->playerIdentity = &recipient;
        return shop;
    }),
        "GiftShopDialogView");
    k.injector.value(MakeDrinkShopView([](int32_t drinkId, const std::string& currency) {
        auto shop = make<GiftShopDialogView>(GiftShopDialogView::DRINKS_TAB);
        shop->drinkId = drinkId;
        shop->drinkCurrency = currency;
        return shop;
    }),
        "GiftShopDialogView");
    k.mediators.map<GiftShopDialogView, mediator::GiftShopDialogViewMediator>();
    k.injector.value(
        MakePurchaseView([](double amount, const std::string& currency) { return make<PurchaseCompleteView>(amount, currency); }),
        "PurchaseCompleteView");
    k.mediators.map<PurchaseCompleteView, mediator::PurchaseCompleteViewMediator>();
    k.mediators.map<InsufficientFundsView, mediator::InsufficientFundsViewMediator>();
    installBustOutSale(k);
    installSales(k);
}

}
