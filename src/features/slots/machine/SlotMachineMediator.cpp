#include "slots/machine/SlotMachineMediator.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "games/ActionModel.h"
#include "games/ILeavableGame.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/VersionModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using model::MasterControlProgram;

namespace {

constexpr double keepAliveTime = 30, loadSampleTime = 10; // seconds

}

SlotMachineMediator::SlotMachineMediator() = default;
SlotMachineMediator::~SlotMachineMediator() = default;

void SlotMachineMediator::postConstruct()
{
    BaseViewMediator::postConstruct();
    _service->setResponseClass(classOf<Answer>());
    _extras = add<SpinExtras>(*this);
    addParts();
    for (const auto& make : _otherParts->makers)
        _parts.push_back(make(*_injector, *this));
}

int32_t SlotMachineMediator::numFreeSpinsAvailable() const
{
    return _bank->getFreeSpins(spec().id).spins;
}

std::optional<int32_t> SlotMachineMediator::showBeforeWin() const
{
    for (const auto& part : parts()) {
        if (const auto found = part->showsBeforeWin())
            return found;
    }
    return std::nullopt;
}

void SlotMachineMediator::bookWin()
{
    _player->tableChips().holdBack(0);
}

void SlotMachineMediator::displayFirstPlace(double)
{
    view().wins().kill();
}

// Entering

void SlotMachineMediator::onAddedToStage()
{
    _hasLeftLobby = !_mcp->isCurrentStateLobby();
    _keepAlive = every(keepAliveTime, [this] { _service->keepAlive(); });
    _loadSamples = every(loadSampleTime, [this] {
        _stats->event({"Load", "theme_progress", view().themeName()}, uint32_t(view().secondsSinceLoadStart()));
    });
}

// The server may confirm the seat after the layout is complete.
void SlotMachineMediator::layoutComplete()
{
    if (_player->tableId() > 0)
        setUp();
    else
        listenOnce(_service->sitSuccessfulSignal, &SlotMachineMediator::setUp);
}

void SlotMachineMediator::setUp()
{
    if (std::exchange(_isSetUp, true))
        return;
    _keepAlive.cancel();
    _loadSamples.cancel();
    registerButtons();
    for (const char* name : {MasterControlProgram::STATE_SLOTS_SERVER_LEAVE, MasterControlProgram::STATE_MAP_SLOTS_SERVER_LEAVE})
        listen(*_mcp->getStateEnteredSignalByName(name), &SlotMachineMediator::hideTable);
    for (const char* name : {MasterControlProgram::STATE_SLOTS_PLAYER_LEAVE, MasterControlProgram::STATE_MAP_SLOTS_PLAYER_LEAVE})
        listen(*_mcp->getStateEnteredSignalByName(name), [this] { _leaveQuestion->ask(); });
    listen(*_startActions, &SlotMachineMediator::startProcessingActions);
    listen(*_stopActions, &SlotMachineMediator::stopProcessingActions);
    _themeEntered->dispatch(view().themeName());
    _stats->event({"Load", "funnel", "theme_interactive", view().themeName()}, uint32_t(view().secondsSinceLoadStart() * 1000));

    tell(&MachinePart::setUp);
    if (!_version->pendingReset())
        startProcessingActions();
    begin();

    _bank->slotsViewLoadedSignal.dispatch();
    // The player has gone on to another game or a lobby while the machine was loading.
    if (_mcp->currentState().ends_with("_server_leave") || (_hasLeftLobby && _mcp->isCurrentStateLobby())) {
        if (auto* game = _injector->find<service::ILeavableGame>(_mcp->getCurrentGameType()))
            game->leave();
        return removeView();
    }
    if (view().skipSplashScreen) {
        _bank->doIntroSignal.dispatchAsync();
        _hideLoading->dispatchAsync(); // when the intro has begun: it moves the reels away first
    }
    if (_mcp->currentState().ends_with("_player_leave")) // the player has turned back by a key while the machine was loading
        _leaveQuestion->ask();
}

// Keys and sounds

bool SlotMachineMediator::hearsKeys() const
{
    return _isSetUp && _player->usesShortcuts();
}

bool SlotMachineMediator::isSplashShown() const
{
    return _layers->layerGetChildByName(view::Layer::OVERLAY, view::SlotsSplashView::NAME);
}

// Plays the sound once each time that the pointer enters the button.
void SlotMachineMediator::soundOnHover(std::string_view name, const char* sound)
{
    auto* button = getButton(name);
    if (!button)
        return;
    listen(*button, display::EventType::Touch, [this, button, sound](const display::TouchEvent& event) {
        if (event.touch(button)) {
            if (std::exchange(_hovered, button) != button)
                view().playSound(sound);
        } else if (_hovered == button) // the pointer may have gone straight to another button
            _hovered = nullptr;
    });
}

// Actions of the other players

void SlotMachineMediator::startProcessingActions()
{
    _console->logMessage("Start processing slots bank actions.");
    _bank->startSlotsBankUpdate();
    _actionTicks = every(0, [this] { _nextAction->dispatch(); });
}

void SlotMachineMediator::pauseProcessingActions()
{
    _console->logMessage("Stop processing slots bank actions.");
    _bank->stopSlotsBankUpdate();
    if (_actions->hasNextAction() && _actions->lastActionRevision > 0)
        // Makes the server send the actions again that were not played back.
        _bank->revision = std::min(_bank->revision, _actions->lastActionRevision);
    _service->abort();
    _actions->clearActionQueue();
    _actionTicks.cancel();
}

void SlotMachineMediator::stopProcessingActions()
{
    stopSpins();
    pauseProcessingActions();
}

// Leaving

void SlotMachineMediator::hideTable()
{
    stopProcessingActions();
    listenOnce(*_loadingShown, &SlotMachineMediator::removeView);
}

void SlotMachineMediator::removeView()
{
    view().localSoundManager()->stopMusic();
    _player->leaveTable();
    const Ref<model::SlotsBankModel> bank = _bank.get();
    _layers->layerRemoveChild(view::Layer::GAME, view(), true);
    bank->resetGame();
}

void SlotMachineMediator::onRemoveFromStage()
{
    if (_isSetUp)
        pauseProcessingActions();
    for (const auto& part : _parts)
        part->dispose();
}

void SlotMachineMediator::onMediatorRemove()
{
    _loadSamples.cancel();
}

}
