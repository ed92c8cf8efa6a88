#include "hud/Panels.h"
#include "device/Window.h"
#include "doors/Accounts.h"
#include "doors/Collections.h"
#include "doors/Friends.h"
#include "doors/MakeView.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "games/IMasterControlProgram.h"
#include "hud/Balances.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/ActiveExperiments.h"
#include "server/EncryptedStorage.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"

namespace mediator::hud {

using ui::controls::ZAZButton;

namespace {

constexpr double soundingVolume = 0.6;

}

Panels::Panels(view::HUD& view, Balances& balances)
    : HudPart(view)
    , _balances(balances)
{
}

void Panels::registerListeners()
{
    whenTriggered("menuBtn", [this] { onMenuButtonClick(true); });
    whenTriggered("playerBtn", [this] { onConcurrentsButtonClick(true); });
    whenTouched("blurImage", [this] { touchedOutside(); });
    whenTouched("closeButtonGroup", [this] { touchedOutside(); });

    ui::controls::MiniMenuView* menu = view().miniMenu();
    if (!menu)
        return;
    auto whenPressed = [this](ZAZButton* button, auto function) {
        listen(button, display::EventType::Triggered, [button, function]() mutable { function(button); });
    };
    whenPressed(menu->inbox(), [this](ZAZButton* button) { openInterstitial(button, "inbox"); });
    whenPressed(menu->dailyChallenge(), [this](ZAZButton* button) { openInterstitial(button, "dailyChallenge"); });
    whenPressed(menu->profile(), [this](ZAZButton* button) {
        closeMenuNow(button);
        if (_profiles && _player->identity())
            _profiles->getPlayerProfile(_player->identity()->userId);
    });
    whenPressed(menu->leaderboard(), [this](ZAZButton* button) {
        closeMenuNow(button);
        if (_profiles)
            _profiles->getMovers();
    });
    whenPressed(menu->collections(), [this](ZAZButton* button) {
        if (_player->isCollectionsLevelUnlocked()) {
            closeMenuNow(button);
            openCollections();
        }
    });
    whenPressed(menu->fullScreen(), [this](ZAZButton* button) {
        closeMenuNow(button);
        _window->setFullScreen(!_window->isFullScreen());
    });
    whenPressed(menu->mute(), [this](ZAZButton*) { onMuteButtonClick(); });
    whenPressed(menu->settings(), [this](ZAZButton* button) {
        closeMenuNow(button);
        open("SettingsView");
    });
}

void Panels::disposing()
{
    if (_menuVisible || _concurrentsVisible) { // undo what the open panel has blocked
        _keys = {};
        _toasters->unpauseToasterQueue();
    }
    HudPart::disposing();
}

void Panels::layoutComplete()
{
    setupMuteButton();
    updateCollectionsButton();
    auto* menu = view().miniMenu();
    if (ZAZButton* button = menu ? menu->fullScreen() : nullptr)
        button->setVisible(_login->platform == model::LoginModel::PLATFORM_WEB);
    updateChallengeButton();
}

// Opening and closing

void Panels::play(const char* id, const char* animation)
{
    auto& tweens = view().processManager().tweens;
    tweens.complete(id);
    if (Ref<Animation> playing = view().playAnimation(animation))
        tweens.add(id, playing);
}

void Panels::setMenuVisible(bool isVisible)
{
    _menuVisible = isVisible;
    if (isVisible)
        updateChallengeButton();
    if (auto* menu = view().miniMenu())
        menu->setTouchable(isVisible);
    _keys = _player->enteringChatText.hold(isVisible);
    setContextValue("isMenuOpen", isVisible);
    if (auto* badge = getControl("notif", true)) // it would lie over the menu
        badge->setVisible(!isVisible && view().getContextValue("notifCount").toNumber() > 0);
}

void Panels::onMenuButtonClick(bool isTap)
{
    if (_concurrentsVisible)
        onConcurrentsButtonClick(false);
    setMenuVisible(!_menuVisible);
    play("menuTweenId", _menuVisible ? "miniMenuShowAnimation" : "miniMenuHideAnimation");
    if (isTap)
        toggleBlurImage();
}

void Panels::onConcurrentsButtonClick(bool isTap)
{
    if (_menuVisible)
        onMenuButtonClick(false);
    _concurrentsVisible = !_concurrentsVisible;
    if (_concurrentsVisible && _friends)
        _friends->getConcurrents();
    if (auto* panel = getControl("concurrentsView", true))
        panel->setTouchable(_concurrentsVisible);
    _keys = _player->enteringChatText.hold(_concurrentsVisible);
    play("concurrentsTweenId", _concurrentsVisible ? "concurrentsViewShowAnimation" : "concurrentsViewHideAnimation");
    if (isTap)
        toggleBlurImage();
}

void Panels::toggleBlurImage()
{
    const bool isDim = _menuVisible || _concurrentsVisible;
    if (isDim == _blurImageVisible)
        return;
    _blurImageVisible = isDim;
    isDim ? _toasters->pauseToasterQueue() : _toasters->unpauseToasterQueue(); // toasters would cover the panel
    for (const char* id : {"blurImage", "closeButtonGroup"}) {
        if (auto* control = getControl(id, true))
            control->setTouchable(isDim);
    }
    play("blurImageTweenId", isDim ? "blurImageShowAnimation" : "blurImageHideAnimation");
}

void Panels::touchedOutside()
{
    playSound(sounds::clickSound);
    if (_menuVisible)
        onMenuButtonClick(false);
    if (_concurrentsVisible)
        onConcurrentsButtonClick(false);
    toggleBlurImage();
}

void Panels::closeMenuNow(ZAZButton* pressed)
{
    if (pressed)
        pressed->resetCurrentTouchState();
    setMenuVisible(false);
    play("menuTweenId", "miniMenuHideAnimation");
    toggleBlurImage();
}

void Panels::closeConcurrents()
{
    if (!_concurrentsVisible)
        return;
    onConcurrentsButtonClick(false);
    toggleBlurImage();
}

// The menu's buttons

void Panels::openInterstitial(ZAZButton* button, const char* name)
{
    closeMenuNow(button);
    _balances.showAll();
    if (_interstitials)
        _interstitials->showSpecificInterstitial(name, true);
}

void Panels::openCollections()
{
    const auto& game = _player->inGame;
    const bool isPlaying = !_mcp->isCurrentStateLobby() && game && game->gameSpecId > 0;
    open<view::MakeCollectionsView>("CollectionMainDialogView", {}, isPlaying ? int32_t(game->gameSpecId) : -1);
}

void Panels::updateCollectionsButton()
{
    auto* menu = view().miniMenu();
    if (ZAZButton* button = menu ? menu->collections() : nullptr)
        button->setEnabled(_player->isCollectionsLevelUnlocked());
}

// Whoever stays in a game overnight keeps this bar, but the next day's login can bring the challenge or end it.
void Panels::updateChallengeButton()
{
    auto* menu = view().miniMenu();
    ZAZButton* button = menu ? menu->dailyChallenge() : nullptr;
    if (!button)
        return;
    button->setVisible(_experiments->has(enums::ActiveExperiments::DAILY_CHALLENGES_ON));
    for (display::Container* group = button->parent(); group && group != menu; group = group->parent()) {
        if (auto* control = dynamic_cast<kit::Control*>(group))
            control->invalidate(); // closes the gap
    }
}

void Panels::onMuteButtonClick()
{
    if (!_player->settings)
        _player->settings = make<dataModel::PlayerSettingsData>();
    const double volume = _player->settings->soundVolume > 0 ? 0 : soundingVolume;
    _player->settings->soundVolume = _player->settings->musicVolume = volume;
    _volumes->setSoundVolume(volume);
    _volumes->setMusicVolume(volume);
    if (_storage)
        _storage->setInt(model::LocalStorage::MUTED_KEY, volume == 0);
    _players->savePlayerSettings();
    setupMuteButton();
}

void Panels::setupMuteButton()
{
    auto* menu = view().miniMenu();
    ZAZButton* button = menu ? menu->mute() : nullptr;
    if (!button)
        return;
    const bool isMuted = _player->settings && _player->settings->soundVolume == 0;
    auto setIcon = [&](kit::ButtonIcon which, const char* texture) {
        const Ref<display::DisplayObject> before = button->icon(kit::ButtonIcon::Default),
                                          icon = menu->layout().getImage(texture);
        if (!icon)
            return;
        if (before) {
            icon->setScaleX(before->scaleX());
            icon->setScaleY(before->scaleY());
        }
        button->setIcon(which, icon);
    };
    setIcon(kit::ButtonIcon::Hover, isMuted ? "Common/Icon_SoundMute2_Selected" : "Common/Icon_SoundPlay2_Selected");
    setIcon(kit::ButtonIcon::Default, isMuted ? "Common/Icon_SoundMute2_NonFocus" : "Common/Icon_SoundPlay2_NonFocus");
    button->setTranslation(util::i18n::Translation(isMuted ? "{UI.mini_menu_unmute}" : "{UI.mini_menu_mute}"));
}

}
