#pragma once
#include "player/KeyGuard.h"
#include "profiles/FriendVisit.h"
#include "profiles/ProfileTab.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class IMutedPlayers;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct SocialStateResponseSignal;
}
namespace service {
class IFriendService;
class IPlayerService;
class StatsService;
}
namespace util {
class ProfanityFilter;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

namespace view {

// The first tab: a player's picture, balances and texts. Players can edit their own texts. Others they can follow, join, mute, or
// send a gift.
class ProfileView : public ProfileTab {
public:
    ProfileView()
        : ProfileTab("profileViewLayout.json")
    {
    }
    void saveStatus(); // only if it is the player's own profile and a text has changed

    static void describe(Describe<ProfileView>&);

private:
    void fill() override;
    void removeFromStage() override;
    void fillBalances();
    void fillLevel();
    void fillTexts();
    void fillButtons();
    void showFollowed(bool);
    void toggleFollowed();
    void setMuted(bool);
    void showMuted();
    void showWhereabouts();
    void joinPlayer();
    void showLastGame();
    template <class F> void whenTouched(const char* id, F function);
    void explain(const char* what);
    void sendGift();

    static constexpr const char* inputs[] = {"cityInput", "birthdayInput", "statusInput"};
    std::string _texts[3]; // the texts before they were edited
    model::KeyGuard::Hold _keys; // from the first edited text on
    bool _isFollowed = false;
    bool _isFollowedKnown = false; // set by the server's answer or by the player's tap, whichever comes first
    model::FriendVisit::Place _place; // the current game; in the player's own profile the last one

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ExperimentModel> _experiments;
    Inject<service::IPlayerService> _players;
    Inject<service::IFriendService> _friends;
    Inject<util::ProfanityFilter> _profanities;
    Inject<sounds::ISoundManager> _sounds;
    Inject<PopupManager> _popups;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::SocialStateResponseSignal> _socialState;
    Inject<service::StatsService> _profiles;
    Inject<BaseSignal> _playerDataLoaded{"PlayerDataLoadedSignal"};
    Inject<model::FriendVisit> _visits;
    InjectOptional<IInterstitialManager> _interstitials;
    InjectOptional<model::IMutedPlayers> _muted;
};

}
