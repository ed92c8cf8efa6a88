#include "Kernel.h"
#include "doors/Drinks.h"
#include "doors/MakeView.h"
#include "doors/Rewards.h"
#include "offers/AppEntryPopupsViewMediator.h"
#include "offers/AppLinkDialogViewMediator.h"
#include "offers/InterstitialManager.h"
#include "offers/MOTDDialogViewMediator.h"
#include "offers/MOTDModel.h"
#include "view/offerDialog.h"

namespace features {

void installOffers(Kernel& k)
{
    using namespace view;
    k.classes.add<dataModel::spec::MOTD, dataModel::spec::MOTDQueue>();
    for (const char* signal : {"DisplayInboxViewSignal", "DisplayGiftShopDialogViewSignal", "DisplayBuyZoltsDialogViewSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<signals::DisplayBuyDrinksDialogViewSignal>();
    k.injector.singleton<model::MOTDModel>();
    k.injector.bind<IInterstitialManager, InterstitialManager>();

    k.injector.value(MakeView([] { return make<AppEntryPopupsView>(); }), AppEntryPopupsView::NAME);
    k.mediators.map<AppEntryPopupsView, mediator::AppEntryPopupsViewMediator>();
    offerDialog<mediator::MOTDDialogViewMediator>(k, "MOTDDialogView", "motdDialogViewLayout.json");
    k.mediators.map<AppLinkDialogView, mediator::AppLinkDialogViewMediator>();
    k.injector.value(MakeRewardView([](const dataModel::PendingReward& reward) {
        return make<AppLinkDialogView>(dynamic_cast<const dataModel::AppLinkPendingReward*>(&reward));
    }),
        "AppLinkPendingReward");
}

}
