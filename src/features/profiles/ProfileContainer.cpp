#include "device/Clipboard.h"
#include "device/LifeCycle.h"
#include "player/PlayerModel.h"
#include "popups/BaseHelpView.h"
#include "profiles/AchievementsView.h"
#include "profiles/MysteryChestView.h"
#include "profiles/ProfileContainerView.h"
#include "profiles/ProfileView.h"
#include "profiles/SlotStatsView.h"
#include "profiles/StatsService.h"
#include "records/PublishFeedData.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/offerDialog.h"
#include "viewLayout/LayoutGroup.h"

namespace {

using view::HelpPage;

constexpr const char* tabs[] = {"profile", "slots", "gift", "achievements", "mysteryChests"};

class ProfileContainerViewMediator : public mediator::DialogMediatorOf<view::ProfileContainerView> {
    void registerListeners() override
    {
        const auto& player = *view().playerProfile->playerSummary;
        _isOwn = _player->identity() && player.userId == _player->identity()->userId;
        setContextValue("isBot", player.isBot());
        for (const char* tab : tabs) {
            if (auto* content = getControl<view::ProfileTab>(std::string(tab) + "TabContent", true)) {
                content->initialize(view().playerProfile);
                listenOnce(content->closeAll, [this] { closeDialog(); });
            }
            addButtonListeners(std::string(tab) + "InactiveTab", [this, tab] { showTab(tab); });
        }
        if (!_isOwn && !player.isBot())
            _profiles->getSocialState(); // tells whether the player follows this one
        setShownIfThere("tabContentGroup", true);
        showTab(player.isBot() ? "profile" : view().initialTab);
        listen(_life->closing, [this] { saveTexts(); });
    }
    void onDialogRemoveFromStage() override { saveTexts(); } // however the dialog is closed
    void saveTexts()
    {
        if (auto* content = profileTab())
            content->saveStatus();
    }
    void onKeyUp(const display::KeyEvent& event) override
    {
        if (event.code != device::Key::Slash || !event.shift || _player->enteringChatText)
            return;
        const auto& player = *view().playerProfile->playerSummary;
        _clipboard->set(player.abbreviatedName() + " - " + player.userId);
        playSound("UI_Slots_AutoPlay");
    }

    view::ProfileView* profileTab() const { return getControl<view::ProfileView>("profileTabContent"); }
    void showTab(const std::string& tab)
    {
        const bool hasOthers = !view().playerProfile->playerSummary->isBot();
        for (const std::string each : tabs) {
            const bool isChosen = each == tab;
            for (const auto& [part, isVisible] :
                {std::pair{"ActiveTab", isChosen}, {"InactiveTab", !isChosen && hasOthers}, {"TabContent", isChosen}}) {
                setShownIfThere(each + part, isVisible);
            }
        }
        if (auto* others = getLayoutGroup("inactiveTabsGroup", true))
            others->invalidate();
        if (_help)
            std::exchange(_help, nullptr)->removeFromParent(true);
        if (auto* content = getControl<view::ProfileTab>(tab + "TabContent", true))
            content->showFTUE(view());
        if (tab == "profile")
            showFTUE();
    }

    // Shows the help once for the player's own profile, and once for another player's.
    void showFTUE()
    {
        const char* title = _isOwn ? "profileTabPlayer" : "profileTabOther";
        if (view().playerProfile->playerSummary->isBot() || _player->hasSeenHelp(title) || _player->showingTutorial)
            return;
        if (_isOwn)
            showHelp(
                {{"profileMain", "helpQuad"}, {"profileProfilePic", "profileImage"}, {"profileLocation", "locationInputGroup"},
                    {"profileBirthday", "birthdayInputGroup"}, {"profileStatus", "statusInputGroup"}});
        else {
            HelpPage gift("profileFriendSendGift", "sendGiftButton");
            gift.controlClick = true;
            showHelp({{"profileFriendMain", "helpQuad"}, gift});
        }
        _player->sawHelp(title);
        if (_isOwn) {
            listenOnce(_help->closeSignal, [this] {
                _help = make<view::BaseHelpView>(
                    "baseHelpLayout.json", std::vector<HelpPage>{{"profileTabs", "inactiveTabsGroup"}}, layout());
                _help->overHUD = true;
                view().addChild(_help);
            });
        }
    }
    void showHelp(std::vector<HelpPage> pages)
    {
        auto* content = profileTab();
        if (!content)
            return;
        _help = make<view::BaseHelpView>("baseHelpLayout.json", std::move(pages), content->layout());
        _help->overHUD = true;
        view().addChild(_help);
    }

    bool _isOwn = false;
    Ref<view::BaseHelpView> _help;
    Inject<model::PlayerModel> _player;
    Inject<service::StatsService> _profiles;
    Inject<device::Clipboard> _clipboard;
    Inject<device::LifeCycle> _life;
};

// Asks whether to share the player's new status with friends.
class ProfileShareView : public view::DialogFor<class ProfileShareViewMediator> {
public:
    explicit ProfileShareView(std::string status)
        : DialogFor("ProfileShareView", "profileShareViewLayout.json")
        , statusText(std::move(status))
    {
    }
    const std::string statusText;
};

class ProfileShareViewMediator : public mediator::DialogMediatorOf<ProfileShareView> {
    void registerListeners() override
    {
        if (const auto& player = _player->identity(); player && player->hasImageUrl())
            getZAZImage("profileImage")->setImageUrl(player->imageUrl);
        getLocLabel("statusText")->setPlainText(view().statusText);
        addButtonListeners("dismissButton", [this] { onCloseClick(); });
        addButtonListeners("shareButton", [this] { share(); });
    }
    void share()
    {
        auto feed = make<dataModel::PublishFeedData>();
        feed->feedSpecId = dataModel::PublishFeedData::PLAYER_PROFILE_UPDATE;
        feed->message = view().statusText;
        feed->customData = Value::map();
        _publish->dispatch(*feed);
        onCloseClick();
    }

    Inject<model::PlayerModel> _player;
    Inject<signals::PublishFeedSignal> _publish;
};

}

void view::offerProfiles(Kernel& k)
{
    k.classes.add<ProfileView, AchievementsView, MysteryChestView>();
    offerStats(k.classes);
    k.mediators.map<ProfileContainerView, ProfileContainerViewMediator>();
    k.mediators.map<ProfileShareView, ProfileShareViewMediator>();
    k.injector.value(
        MakeProfileShareView([](const std::string& status) { return make<ProfileShareView>(status); }), "ProfileShareView");
}
