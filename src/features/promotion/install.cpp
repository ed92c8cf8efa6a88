#include "Kernel.h"
#include "promotion/AdButtons.h"
#include "promotion/CrossPromoService.h"
#include "promotion/LobbyAdContainerView.h"
#include "promotion/OfferwallView.h"
#include "promotion/SiblingAccounts.h"
#include "records/CrossPromoSpecs.h"

namespace features {

void installCampaignDialogs(Kernel&);

void installPromotion(Kernel& k)
{
    using namespace service;
    k.classes.add<dataModel::spec::CrossPromoSpec, dataModel::spec::CrossPromoVariantSpec, dataModel::AltSummary>();
    k.injector.singleton<CrossPromoService>();
    k.injector.bind<ICrossPromoService, CrossPromoService>();
    k.injector.singleton<AltSummaryService>();
    k.injector.singleton<GetIncentiveService>();
    k.injector.singleton<StartIncentiveService>();

    using namespace ui::controls;
    using namespace ui::controls::lobbyAdButtons;
    k.classes.add<LobbyAdContainerView, LobbyAdButton, BasicLobbyAdButton, BiggestWinsAdButton, BustOutSaleAdButton,
        HotDealAdButton, LeaderBoardAdButton, PlayersClubAdButton>();
    k.classes.add<BuyChipsAdButton, BuyDrinksAdButton, CrossPromoAdButton, DailyChallengeAdButton, FreeChipsCollectAdButton,
        FreeChipsCountdownAdButton, InviteFriendsAdButton, MOTDAdButton, MysteryBoxAdButton, OneProductSaleAdButton,
        SendGiftsAdButton, TournamentAdButton>();
    k.injector.singleton<signals::LobbyAdButtonRemove>("LobbyAdButtonRemove");
    for (const char* signal : {"LobbyAdButtonShowCollectChips", "LobbyAdButtonShowBustOutSale"})
        k.injector.singleton<BaseSignal>(signal);

    k.mediators.map<view::OfferwallView, mediator::OfferwallViewMediator>();
    k.injector.value(view::MakeOfferwallView([](const std::string& currency) { return make<view::OfferwallView>(currency); }),
        view::OfferwallView::NAME);
    installCampaignDialogs(k);
}

}
