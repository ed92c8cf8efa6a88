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

// Controls the map: scrolling, the player's progress, entering machines and tournaments, and the help for new players.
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
    void showTickets(); // for tournaments
    void announceTournament(); // shows the time until the next tournament, or until the end of the one that the player has left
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
    Ref<const dataModel::spec::SlotsMapSpec> _spec; // null: an unknown map, which can only be scrolled
    bool _isEntering = false; // a machine is being entered
    bool _isExplainingTorches = false, _isOutdated = false; // the second: new progress came meanwhile
    Call _tournamentClock;
    double _tournamentAsked = 0; // when the server was last asked for the next tournament, in game time

    Inject<Injector> _injector;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<sounds::SoundManager> _sounds;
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
