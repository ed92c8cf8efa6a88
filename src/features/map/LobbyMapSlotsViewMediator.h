#pragma once
#include "doors/Slots.h"
#include "map/LobbyMapSlotsView.h"
#include "map/MapScroll.h"
#include "map/SlotsMapSpec.h"
#include "popups/BaseHelpView.h"
#include "view/BaseViewMediator.h"

namespace model {
class IGameSpecs;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class ICrossPromoService;
}
namespace processes {
class ProcessManager;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class IInterstitialManager;
class PopupManager;
class ViewLayerManager;
}

class Injector;

namespace mediator {

class MapCompany;
class MapJourney;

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
    void tellWhatIsMissing(int32_t machine);
    void enterSlot(int32_t index);

    void enableTournaments();
    void announceTournament(); // when the next one begins, or how long the player's own goes on without him
    void armTournamentButton(bool isArmed);
    void onTournamentButtonClick(const display::TouchEvent&);

    void updateProgress();

    void showMapFTUE();
    void showTorchFTUE();
    void showHelp(const char* name, std::vector<view::HelpPage>, void (LobbyMapSlotsViewMediator::*finished)());
    void showHelperContainer(bool);
    void ftueFinished();
    void ftueFinished2();

    Ref<MapScroll> _scroll;
    Ref<MapCompany> _company;
    Ref<MapJourney> _journey;
    Ref<const dataModel::spec::SlotsMapSpec> _spec; // none: the map is only to look at
    bool _isEntering = false; // a machine
    bool _isTorchHelpDue = false;
    Call _tournamentClock;
    double _tournamentAsked = 0; // for the next one, on the game's clock

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<sounds::SoundManager> _sounds;
    InjectOptional<service::ICrossPromoService> _campaigns;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingViewLoaded{"LoadingViewLoadedSignal"}, _gameInteractive{"GameInteractiveSignal"}, _hideLobby{"HideLobbySignal"},
        _displayLobby{"DisplayLobbySignal"}, _obtainedCollectible{"ObtainedCollectible"},
        _mapTicketNextStage{"MapTicketNextStageSignal"}, _getTournament{"GetTournamentThemeSignal"};
};

}
