#include "Kernel.h"
#include "club/ClubTabs.h"
#include "club/VipStatusMeterView.h"
#include "display/Touch.h"
#include "doors/Celebrations.h"
#include "doors/Friends.h"
#include "doors/Offers.h"
#include "player/CTRLimiterModel.h"
#include "player/PlayerModel.h"
#include "records/FriendRequests.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/PublishFeedData.h"
#include "records/VIPUtil.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/LoginModel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"
#include "viewLayout/LayoutGroup.h"

namespace {

using dataModel::spec::VIPSpec;
using ui::controls::ClubTab;
using ui::controls::PCEarnTab;
using util::VIPUtil;
using util::i18n::Translation;

// Shows the player's tier in the club, how to earn points, and what each tier brings.
class PlayersClubDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        for (const Tab& tab : tabs) {
            addButtonListeners(tab.closed, [this, &tab] { show(tab); });
        }
        show(tabs[0]);
        auto tiers = _specs->getSpecs<VIPSpec>();
        VIPUtil::sortOnRequiredPoints(tiers);
        const auto own = VIPUtil::getVIPSpecByPoints(tiers, _player->vipPoints);
        if (!own)
            return;
        for (const Tab& tab : tabs) {
            if (auto* page = getControl<ClubTab>(tab.page))
                page->init(tiers, *own);
        }
        listenToWays();
    }

    struct Tab {
        const char *closed, *open; // buttons
        const char *content, *page; // the page stands in the content
    };
    static constexpr Tab tabs[] = {
        {"statusTabButtonInactive", "statusTabButtonActive", "pcStatusView", "pcStatusTabView"},
        {"earnTabButtonInactive", "earnTabButtonActive", "pcEarnView", "pcEarnTabView"},
        {"tiersTabButtonInactive", "tiersTabButtonActive", "pcTiersView", "pcTiersTabView"},
        {"rewardsTabButtonInactive", "rewardsTabButtonActive", "pcRewardsView", "pcRewardsTabView"},
    };
    void show(const Tab& chosen)
    {
        for (const Tab& tab : tabs) {
            const bool isChosen = &tab == &chosen;
            for (const auto& [id, isVisible] :
                {std::pair(tab.closed, !isChosen), std::pair(tab.open, isChosen), std::pair(tab.content, isChosen)}) {
                setShown(id, isVisible);
            }
        }
        if (auto* contents = getLayoutGroup("contentView", true))
            contents->invalidate();
    }

    // Ways to earn points
    void listenToWays()
    {
        const auto* tab = getControl<PCEarnTab>("pcEarnTabView");
        const std::function<void()> ways[]
            = {{}, [this] { sendChips(); }, [this] { _shop->dispatch(); }, [this] { offer("inviteFriends"); }};
        for (int i = 0; tab && i < int(std::size(ways)); ++i) {
            listen(tab->getRectButton(i), display::EventType::Triggered, [this, way = ways[i]] {
                onCloseClick();
                if (way)
                    way();
            });
        }
    }
    void sendChips()
    {
        const auto kind = _specs->getSpec<dataModel::spec::ViralRequestSpec>(util::ViralUtil::CHIP_GIFT_REQUEST_ID);
        const auto friends = _friends && kind ? _friends->getFriendListForRequest(*kind) : model::IMFSModel::Friends();
        if (_login->snSupportsFriends() && friends.empty())
            return (void)_showPopup->tell({.title = Translation::get("UI", "bustOutDialogViewLayout_11"),
                .message = Translation::get("UI", _player->friends().empty() ? "friends_none" : "BustOutDialogViewMediator_4")});
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = util::ViralUtil::CHIP_GIFT_REQUEST_ID;
        _chooseFriends->dispatch(*request, friends);
    }
    void offer(const char* what)
    {
        if (_interstitials)
            _interstitials->showSpecificInterstitial(what, true);
    }

    Inject<BaseSignal> _shop{"DisplayGiftShopDialogViewSignal"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<model::LoginModel> _login;
    Inject<signals::DisplayMFSPopupSignal> _chooseFriends;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<model::IMFSModel> _friends;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

// Congratulates the player on a new tier, which can be shared with friends.
class PlayersClubLevelUpDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void onMediatorRegister() override
    {
        const auto tier = VIPUtil::getVIPSpecByPoints(_specs->getSpecs<VIPSpec>(), _player->vipPoints);
        if (!tier)
            return;
        setContextText("level", tier->friendlyName); // part of the names of textures
        setContextText("tierName", ClubTab::nameOf(*tier));
        _index = tier->index;
    }

    void registerListeners() override
    {
        _shares = _limiter->allowFeedPublish();
        setShownIfThere("shareContainer", _shares);
        for (const char* id : {"checkBox", "shareText"}) {
            if (auto* control = _shares ? getControl(id, true) : nullptr)
                listen(*control, display::EventType::Touch, [this, control](const display::TouchEvent& event) {
                    if (event.touch(control, display::TouchPhase::Began))
                        toggleSharing();
                });
        }
        if (auto* sparks = getControl<ui::controls::ZAZParticleSystem>("discoParticle", true))
            sparks->start();
        addButtonListeners("okButton", [this] { onCloseClick(); });
    }

    void toggleSharing()
    {
        _shares = !_shares;
        if (const auto& sounds = view().localSoundManager())
            sounds->playSoundFromList("buttonClick");
        setShown("checkMark", _shares);
    }

    void onCloseClick() override
    {
        if (std::exchange(_shares, false)) {
            const auto news = make<dataModel::PublishFeedData>();
            news->appData = _index + 1;
            news->feedSpecId = 2000 + news->appData;
            _publish->dispatch(*news);
        }
        closeDialog();
    }

    bool _shares = false;
    int32_t _index = 0;
    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<signals::PublishFeedSignal> _publish;
};

class DisplayVIPLevelUpCommand : public Command {
public:
    void execute()
    {
        constexpr uint32_t beginner = 50; // experience
        if (_player->xp() <= beginner)
            return;
        stay();
        listenOnce(_login->onLogout, &DisplayVIPLevelUpCommand::finish);
        _celebrations->ask(view::ICelebrations::Level, bind([this] {
            _popups->open("PlayersClubLevelUpDialogView");
            finish();
        }));
    }

private:
    Inject<view::ICelebrations> _celebrations;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installClub(Kernel& k)
{
    k.classes.add<ui::controls::PCStatusTab, PCEarnTab, ui::controls::PCTiersTab, ui::controls::PCRewardsTab,
        view::VipStatusMeterView>();
    view::offerDialog<PlayersClubDialogViewMediator>(k, "PlayersClubDialogView", "playersClubViewLayout.json");
    view::offerDialog<PlayersClubLevelUpDialogViewMediator>(
        k, "PlayersClubLevelUpDialogView", "playersClubLevelUpDialogViewLayout.json");
    k.commands.map<BaseSignal, DisplayVIPLevelUpCommand>("DisplayVIPLevelUpSignal");
}

}
