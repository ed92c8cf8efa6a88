#pragma once
#include "lobby/LobbyFloor.h"
#include "view/BaseViewMediator.h"

class Injector;

namespace model {
class DelayedEventsModel;
class ExperimentModel;
class IDailyChallenge;
class IMasterControlProgram;
struct LoadStartTime;
}
namespace service {
class ICrossPromoService;
class IStatsController;
}
namespace view {
class IInterstitialManager;
class ViewLayerManager;
}

namespace mediator {

// Shows the lobby of the current state. The new lobby appears while the old one fades out.
class LobbyViewMediator : public ViewMediatorOf<view::LobbyView> {
public:
    static const char* lobbyOf(std::string_view state); // the name under which its view is registered

private:
    void onMediatorRegister() override { _showLobby->dispatch(); } // logging out from a game waits for this signal
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

    void reveal();
    bool isPainted() const;
    void changeLobby();
    void fadeOut(display::DisplayObject&);
    bool hasOwnMusic() const; // the visible lobby
    void playMusic(); // in all other lobbies, unless it plays already
    void hideLobby(bool withoutLoadingView);
    void offerDialogs();

    std::string _state; // of the visible lobby
    Ref<LobbyFloor> _floor;
    double _builtAt = 0; // seconds
    Call _revealing;

    Inject<Injector> _injector;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PlayerModel> _player;
    Inject<service::IStatsController> _stats;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<model::IDailyChallenge> _challenge;
    InjectOptional<model::LoadStartTime> _loadStart;
    Inject<sounds::SoundManager> _sounds;
    InjectOptional<service::ICrossPromoService> _campaigns;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<BaseSignal> _showLobby{"ShowLobbySignal"}, _hideLobby{"HideLobbySignal"}, _gameInteractive{"GameInteractiveSignal"},
        _showLoading{"ShowLoadingViewSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _loadingViewLoaded{"LoadingViewLoadedSignal"};
};

}
