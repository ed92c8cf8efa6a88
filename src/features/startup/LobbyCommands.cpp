#include "startup/LobbyCommands.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "core/ElapsedTimer.h"
#include "core/ErrorManager.h"
#include "core/PreloaderProgressTracker.h"
#include "device/MemoryWatch.h"
#include "doors/Device.h"
#include "doors/MakeView.h"
#include "doors/Offers.h"
#include "games/IMasterControlProgram.h"
#include "games/MasterControlProgram.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "server/IsInteractive.h"
#include "server/LoginModel.h"
#include "server/PlayerEventModel.h"
#include "server/StatsController.h"
#include "startup/LoadingView.h"
#include "startup/SplashScreen.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace command::startup {

using view::Layer;

void InitializeLobbyCommand::execute()
{
    show(Layer::HUD, "HUD");
    show(Layer::POPUP, "GenericToasterView");
    show(Layer::FLOATER, "GenericFloaterView");
    show(Layer::HUD, "TournamentManagerView");
    if (isAtTournament()) {
        _mcp->setState(model::MasterControlProgram::STATE_BLACKJACK_TOURNAMENT);
        _hideLogin->dispatch();
        _sitAtTournament->dispatch(true);
        _events->startProcessingEvents();
        return;
    }
    if (_interstitials)
        _interstitials->useAppLink = _player->hasAppLink();
    show(Layer::POPUP, "AppEntryPopupsView");
    _displayLobby->dispatch();
    _events->startProcessingEvents();
}

void InitializeLobbyCommand::show(const char* layer, std::string_view view)
{
    const auto* make = _injector->find<view::MakeView>(view);
    if (!make)
        return;
    const auto made = (*make)();
    if (display::DisplayObject* before = made->name().empty() ? nullptr : _layers->layerGetChildByName(layer, made->name()))
        before->removeFromParent(true);
    _layers->layerAddChild(layer, made);
}

bool InitializeLobbyCommand::isAtTournament() const
{
    const dataModel::GameReference* game = _player->inGame.get();
    if (!game || game->gameSpecClass != dataModel::GameReference::TABLE_SPEC)
        return false;
    const auto table = _specs->getSpec("TableSpec", int32_t(game->gameSpecId));
    return table && PropertyRef(table->exactClass(), "tournament").get(*table).truth();
}

void HandleMobileGameInteractiveCommand::execute()
{
    using service::StatsController;
    _errors->isInteractive = true;
    _isInteractive->preloader = false;
    _nativeLog->dispatch(" HandleMobileGameInteractiveCommand time: " + numberText(now()));
    if (display::DisplayObject* splash = _root->childByName(app::SplashScreen::NAME)) {
        splash->removeFromParent(true);
        _activityIndicator->dispatch(false, {}); // it was visible since the start
    }
    _memory->start();
    _preloader->incrementProgress();
    _stats->event({"Load", "funnel", "interactive", "", "timer"}, toUint32(_stats->elapsedSinceLaunch()));
    if (_login->firstLoad)
        _stats->event({"Load", "funnel", "mobile_load_time"}, uint32_t(_loadTimer->elapsedSeconds()));
}

void ShowMobileLoadingViewCommand::execute()
{
    auto* view = dynamic_cast<view::LoadingView*>(_layers->layerGetChildByName(Layer::OVERLAY, view::LoadingView::NAME));
    if (!view) {
        _popups->clearAllPopups(); // what opens from now on is meant for the next screen
        _layers->layerAddChild(Layer::OVERLAY, make<view::LoadingView>());
    } else if (view->isLoaded()) // a listener may wait until the whole screen is covered
        _loaded->dispatchAsync();
    _isInteractive->loading = true;
}

void HideMobileLoadingViewCommand::execute()
{
    stay();
    hide();
}

void HideMobileLoadingViewCommand::hide()
{
    auto* view = dynamic_cast<view::LoadingView*>(_layers->layerGetChildByName(Layer::OVERLAY, view::LoadingView::NAME));
    if (view && !view->isLoaded()) {
        log(Level::DEBUG, "HideMobileLoadingCommand - delay call to hide loading view, waiting for view to load.");
        // The signal starts a new command, which waits instead of this one.
        listenOnce(*_hideLoadingView, &HideMobileLoadingViewCommand::finish);
        afterFrames(1, &HideMobileLoadingViewCommand::hide);
        return;
    }
    _isInteractive->loading = false;
    if (view) {
        view->removeFromParent(true);
        _popups->processNextPopup();
    }
    finish();
}

}
