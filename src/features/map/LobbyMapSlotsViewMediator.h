#pragma once
#include "doors/Slots.h"
#include "map/LobbyMapSlotsView.h"
#include "map/MapProgress.h"
#include "map/MapScroll.h"
#include "map/SlotsMapSpec.h"
#include "view/BaseViewMediator.h"

namespace model {
class IGameSpecs;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace util {
class SlotsUtil;
}
namespace view {
class IInterstitialManager;
class PopupManager;
class ViewLayerManager;
}

class Injector;

namespace mediator {

class MapCompany;

// The map of the slot machines: it goes along the coast with the player's hand, and shows how far the player has come.
class LobbyMapSlotsViewMediator : public ViewMediatorOf<view::LobbyMapSlotsView> {
public:
    bool isComingSoon(int32_t machineSpecId) const;

private:
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyDown(const display::KeyEvent&) override;
    void onKeyUp(const display::KeyEvent&) override;

    void changeLobby();
    void hideLobby();
    void onRemoveView();
    void setupList();

    void onSlotsItemClick(int32_t index);
    void enterSlot(int32_t index);

    void enableTournaments();
    void armTournamentButton(bool isArmed);
    void onTournamentButtonClick(const display::TouchEvent&);
    void showMapFTUE();
    void ftueFinished();

    void updateProgress();
    MapProgress::Map currentMap() const;
    MapProgress::Machine machine(int32_t specId) const;
    void showCastle(int32_t index, const MapProgress::Castle&);
    void playAt(int32_t castle, const char* animation, Callback<> complete = {});
    void scrollToCastle(int32_t index, double seconds);
    void playProgressPopAnimations();

    Ref<MapScroll> _scroll;
    Ref<MapCompany> _company;
    Ref<const dataModel::spec::SlotsMapSpec> _spec; // none: the map is only to look at
    std::vector<int32_t> _pops; // castles that are still to come alight
    bool _isEntering = false; // a machine
    Scope _popping; // ends with each new look at the progress

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<sounds::SoundManager> _sounds;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingViewLoaded{"LoadingViewLoadedSignal"}, _gameInteractive{"GameInteractiveSignal"}, _hideLobby{"HideLobbySignal"},
        _displayLobby{"DisplayLobbySignal"}, _obtainedCollectible{"ObtainedCollectible"};
};

}
