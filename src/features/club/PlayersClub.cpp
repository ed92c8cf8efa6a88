#include "Kernel.h"
#include "club/VipStatusMeterView.h"
#include "display/Touch.h"
#include "doors/Celebrations.h"
#include "doors/Friends.h"
#include "doors/Offers.h"
#include "player/CTRLimiterModel.h"
#include "player/PlayerModel.h"
#include "records/FriendRequests.h"
#include "records/GameSettings.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/PublishFeedData.h"
#include "records/VIPUtil.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

namespace {

using dataModel::spec::VIPSpec;
using util::LocUtil;
using util::VIPUtil;
using util::i18n::Translation;

// friendlyName is part of the names of textures. The name for the player is translated.
std::string nameOf(const VIPSpec& tier)
{
    return Translation::get("UI", "club_" + tier.clubType);
}

double multiplier(const VIPSpec& tier, std::string_view feature)
{
    const double* found = tier.rewards.find(feature);
    return found ? *found : 1;
}

// Shows the player's tier in the club, how he can earn points, and what each tier brings.
class PlayersClub : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        constexpr const char* tabs[]
            = {"statusTabButtonInactive", "earnTabButtonInactive", "tiersTabButtonInactive", "rewardsTabButtonInactive"};
        for (int tab = 0; tab < int(std::size(tabs)); ++tab) {
            addButtonListeners(tabs[tab], [this, tab] {
                playSound(sounds::clickSound);
                setContextValue("tab", tab);
            });
        }
        setContextValue("tab", 0);
        _tiers = _specs->getSpecs<VIPSpec>();
        VIPUtil::sortOnRequiredPoints(_tiers);
        _own = VIPUtil::getVIPSpecByPoints(_tiers, _player->vipPoints);
        if (!_own)
            return;
        fillStatus();
        fillEarnings();
        fillTiers();
    }

    void fillStatus()
    {
        if (auto* picture = getControl<ui::controls::ZAZImage>("profilePic"); picture && !_player->imageUrl().empty())
            picture->setImageUrl(_player->imageUrl());
        setContextText("playerName", _player->name());
        const std::string& house = _player->houseSuit; // some servers send it only with the identity
        if (const auto* suit = dataModel::HouseSuit::find(house.empty() ? _player->identity()->getHouseSuit() : house))
            layout().skinControl("suitIcon", "MysteryChestPopup/Houseof" + std::string(suit->house));
        setContextText("tierName", nameOf(*_own));
        const auto next = VIPUtil::getNextVIPSpecByPoints(_tiers, _player->vipPoints);
        const int32_t span = next->pointsRequired - _own->pointsRequired;
        setContextValue("progress", span > 0 ? std::clamp(double(_player->vipPoints - _own->pointsRequired) / span, 0., 1.) : 1);
        setContextText("points", LocUtil::numberToCurrency(_player->vipPoints, false, false, 10));
        setContextText("road",
            span > 0 ? Translation::get("UI", "club_road", {next->pointsRequired - _player->vipPoints, nameOf(*next)})
                     : Translation::get("UI", "club_top"));
        layout().skinControl("pcBadgeImage", "Vip/LevelUp_" + _own->friendlyName);
        layout().skinControl("nextBadgeImage", "Vip/PC_Badge_" + next->friendlyName);
        auto percent = [](double multiplier) { return std::to_string(int((multiplier - 1) * 100)) + "%"; };
        setContextText("purchaseBonusPercent", percent(multiplier(*_own, "purchase")));
        setContextText("emailBonusPercent", percent(multiplier(*_own, "dailyEmail")));
        setContextText("levelupBonusPercent", percent(_own->prizeWheelVipMultiplier));
        setContextValue("isFirstTier",
            std::max({multiplier(*_own, "purchase"), multiplier(*_own, "dailyEmail"), double(_own->prizeWheelVipMultiplier)})
                <= 1);
    }

    void fillEarnings()
    {
        const auto& earn = _specs->settings().vip->earn;
        auto points = [&](std::string_view kind) {
            const int32_t* found = earn.find(kind);
            return found ? *found : 0;
        };
        const std::vector<Value> texts[] = {{points("dayOfPlay")}, {points("friendPlay")},
            {points("chipsPurchased"), points("zoltsPurchased")}, {points("friendInviteAccept")}};
        for (int i = 0; i < int(std::size(texts)); ++i) {
            if (auto* label = getLocLabelFromGroup("bodyTextGroup", i, true))
                label->setData(texts[i]);
        }
        const std::function<void()> ways[]
            = {{}, [this] { sendChips(); }, [this] { _shop->dispatch(); }, [this] { offer("inviteFriends"); }};
        for (int i = 0; i < int(std::size(ways)); ++i) {
            if (auto* button = getButtonFromGroup("rectButton", i, true))
                listen(*button, display::EventType::Triggered, [this, way = ways[i]] {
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
                .message = Translation::get("UI", "BustOutDialogViewMediator_4")});
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = util::ViralUtil::CHIP_GIFT_REQUEST_ID;
        _chooseFriends->dispatch(*request, friends);
    }
    void offer(const char* what)
    {
        if (_interstitials)
            _interstitials->showSpecificInterstitial(what, true);
    }

    // The list of all tiers, with the bonuses of each one.
    void fillTiers()
    {
        auto percent = [](double multiplier) {
            const double more = (multiplier * 10 - 10) * 10;
            return more > 1 ? std::to_string(int(more)) + "%" : "-";
        };
        const int own = int(std::ranges::find(_tiers, _own) - _tiers.begin());
        for (int row = 0; row < getControlGroupLength("tier"); ++row) {
            const bool isThere = row < int(_tiers.size());
            for (const char* group : {"tier", "reward"}) {
                if (auto* control = getControlFromGroup(group, row, true))
                    control->setVisible(isThere);
            }
            if (!isThere)
                continue;
            const VIPSpec& tier = *_tiers[size_t(row)];
            layout().skinControl("tierBadge", "Vip/PC_Badge_" + tier.friendlyName, "texture", row);
            layout().skinControl("badgeIcon", "Vip/PC_Icon_" + tier.friendlyName, "texture", row);
            const std::pair<const char*, std::string> texts[] = {{"tierName", nameOf(tier)}, {"rewardName", nameOf(tier)},
                {"pointsDisplay", LocUtil::numberToCurrency(tier.pointsRequired, false, false, 6)},
                {"purchase", percent(multiplier(tier, "purchase"))}, {"dailyEmail", percent(multiplier(tier, "dailyEmail"))},
                {"levelUp", percent(tier.prizeWheelVipMultiplier)}};
            for (const auto& [group, text] : texts) {
                auto* label = getLocLabelFromGroup(group, row, true);
                if (!label)
                    continue;
                label->setPlainText(text);
                if (row == own)
                    label->setColor(0xFEFEFE);
            }
            for (const auto& [group, isShown] :
                {std::pair{"indicatorFrame", row == own}, {"indicator", row == own}, {"lockkey", row > own}}) {
                if (auto* control = getControlFromGroup(group, row, true))
                    control->setVisible(isShown);
            }
        }
    }

    std::vector<Ref<const VIPSpec>> _tiers; // ascending
    Ref<const VIPSpec> _own;
    Inject<BaseSignal> _shop{"DisplayGiftShopDialogViewSignal"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<model::LoginModel> _login;
    Inject<signals::DisplayMFSPopupSignal> _chooseFriends;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<model::IMFSModel> _friends;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

// Congratulates the player on a new tier. He can share it with his friends.
class ClubLevelUp : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        const auto tier = VIPUtil::getVIPSpecByPoints(_specs->getSpecs<VIPSpec>(), _player->vipPoints);
        if (tier) {
            layout().skinControl("levelBadge", "Vip/LevelUp_" + tier->friendlyName);
            setContextText("level", nameOf(*tier));
            _index = tier->index;
        }
        _shares = _limiter->allowFeedPublish();
        if (auto* share = getControl("shareContainer", true))
            share->setVisible(_shares);
        for (const char* id : {"checkBox", "shareText"}) {
            if (auto* control = getControl(id, true))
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
        playSound(sounds::clickSound);
        if (auto* mark = getControl("checkMark"))
            mark->setVisible(_shares);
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
        _celebrations->ask(view::ICelebrations::Level, bind([this] {
            _popups->open("PlayersClubLevelUpDialogView");
            finish();
        }));
    }

private:
    Inject<view::ICelebrations> _celebrations;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installClub(Kernel& k)
{
    k.classes.add<view::VipStatusMeterView>();
    view::offerDialog<PlayersClub>(k, "PlayersClubDialogView", "playersClubViewLayout.json");
    view::offerDialog<ClubLevelUp>(k, "PlayersClubLevelUpDialogView", "playersClubLevelUpDialogViewLayout.json");
    k.commands.map<BaseSignal, DisplayVIPLevelUpCommand>("DisplayVIPLevelUpSignal");
}

}
