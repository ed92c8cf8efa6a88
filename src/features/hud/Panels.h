#pragma once
#include "hud/HudPart.h"
#include "player/KeyGuard.h"

namespace device {
class Window;
}
namespace model {
class ExperimentModel;
class GenericToasterModel;
class IEncryptedStorage;
class IMasterControlProgram;
class LoginModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IFriendService;
class IPlayerService;
class IStatsService;
}
namespace view {
class IInterstitialManager;
}

namespace mediator::hud {

class Balances;

// The mini menu and the list of online players. Only one of them is open at a time, and the screen behind it is dimmed.
class Panels : public HudPart {
public:
    Panels(view::HUD&, Balances&);
    void registerListeners() override;
    void layoutComplete() override;

    void closeMenuNow(ui::controls::ZAZButton* pressed = nullptr);
    void closeConcurrents(); // if it is open
    void updateCollectionsButton();

protected:
    void disposing() override;

private:
    void onMenuButtonClick(bool isTap);
    void onConcurrentsButtonClick(bool isTap);
    void toggleBlurImage();
    void touchedOutside();
    void setMenuVisible(bool);
    void play(const char* id, const char* animation);

    void openInterstitial(ui::controls::ZAZButton*, const char* name);
    void openCollections();
    void updateChallengeButton();
    void onMuteButtonClick();
    void setupMuteButton();

    bool _menuVisible = false, _concurrentsVisible = false, _blurImageVisible = false;
    model::KeyGuard::Hold _keys; // while a panel is open
    Balances& _balances;

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::GenericToasterModel> _toasters;
    Inject<service::IPlayerService> _players;
    Inject<device::Window> _window;
    InjectOptional<model::IEncryptedStorage> _storage;
    InjectOptional<service::IFriendService> _friends;
    InjectOptional<service::IStatsService> _profiles;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<sounds::ISoundManager> _volumes;
};

}
