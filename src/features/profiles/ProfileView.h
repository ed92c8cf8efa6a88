#pragma once
#include "profiles/FriendVisit.h"
#include "profiles/ProfileTab.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class IMutedPlayers;
class PlayerModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct SocialStateResponseSignal;
}
namespace service {
class IFriendService;
class IPlayerService;
}
namespace util {
class ProfanityFilter;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

namespace view {

// Who a player is and what he has. His own texts he may change; others he can follow, and give something.
class ProfileView : public ProfileTab {
public:
    ProfileView()
        : ProfileTab("profileViewLayout.json")
    {
    }
    void saveStatus(); // of the player's own profile, if he has changed it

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
    void show(const char* id, bool isShown);
    template <class F> void whenTouched(const char* id, F function);
    void explain(const char* what);
    void sendGift();

    static constexpr const char* inputs[] = {"cityInput", "birthdayInput", "statusInput"};
    std::string _texts[3]; // as they were shown first
    bool _isOwn = false, _isFollowed = false;
    bool _isFollowedKnown = false; // from the server or from the player, whoever was first
    model::FriendVisit::Place _place; // where he is now, or was last

    Inject<model::PlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ExperimentModel> _experiments;
    Inject<service::IPlayerService> _players;
    Inject<service::IFriendService> _friends;
    Inject<util::ProfanityFilter> _profanities;
    Inject<PopupManager> _popups;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::SocialStateResponseSignal> _socialState;
    Inject<model::FriendVisit> _visits;
    InjectOptional<IInterstitialManager> _interstitials;
    InjectOptional<model::IMutedPlayers> _muted;
};

}
