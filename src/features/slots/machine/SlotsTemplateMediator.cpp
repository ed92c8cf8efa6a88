#include "slots/machine/SlotsTemplateMediator.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "data/Json.h"
#include "device/Files.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "games/SignalJSONStateDecoder.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/PlayerSettingsData.h"
#include "server/VersionModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/machine/BonusRounds.h"
#include "slots/machine/FreeSpinSeries.h"
#include "slots/machine/SlotsBets.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinCycle.h"
#include "slots/machine/WinCelebrations.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using display::EventType;
using model::MasterControlProgram;

namespace {

constexpr const char* statesFile = "states/slots_state_machine.json";
constexpr double keepAliveTime = 30, loadSampleTime = 10, bannerDelay = 3; // seconds

}

SlotsTemplateMediator::SlotsTemplateMediator() = default;
SlotsTemplateMediator::~SlotsTemplateMediator() = default;

// States

void SlotsTemplateMediator::postConstruct()
{
    BaseViewMediator::postConstruct();
    const std::optional<Bytes> definition = _files->read(device::Place::App, statesFile, 1 << 20);
    if (!definition)
        throw DataError(std::string(statesFile) + " is missing");
    _states = util::statemachine::SignalJSONStateDecoder(json::read(definition->text()), *_injector, *_commands).build();
    _service->setResponseClass(classOf<Answer>());
    _bets = add<SlotsBets>(); // they are set up in this order
    _spins = add<SpinCycle>();
    _wins = add<WinCelebrations>();
    _freeSpins = add<FreeSpinSeries>();
    _bonuses = add<BonusRounds>();
    for (const auto& make : _otherParts->makers)
        _parts.push_back(make(*_injector, *this));
}

template <class P> Ref<P> SlotsTemplateMediator::add()
{
    Ref<P> part = _injector->make<P>(*this);
    _parts.push_back(part);
    return part;
}

util::statemachine::ZAZState& SlotsTemplateMediator::state() const
{
    return static_cast<util::statemachine::ZAZState&>(_states->current());
}

util::statemachine::ZAZState& SlotsTemplateMediator::state(std::string_view name) const
{
    if (auto* state = _states->getState(name))
        return *state;
    throw DataError(std::string(statesFile) + " has no state " + std::string(name));
}

void SlotsTemplateMediator::changeState(std::string_view next)
{
    _console->logDebug("StateMachine changeState " + std::string(next) + " from " + _states->current().name());
    _states->perform(next);
    if (_states->isDisposed())
        return;
    setContextValue("CURRENT_STATE", state().name());
    if (auto* button = getButton("helpPaysButton", true))
        button->setEnabled(paytableRequested.hasListeners());
}

void SlotsTemplateMediator::refuse(const char* reason)
{
    _states->cancel(reason);
}

void SlotsTemplateMediator::changeStateAfter(double seconds, std::string_view next)
{
    state().processManager().clock().after(seconds, state().visit().bind([this, next = std::string(next)] { changeState(next); }));
}

bool SlotsTemplateMediator::hasFreeSpins() const
{
    return _bank->getFreeSpins(spec().id).spins > 0;
}

// Coming

void SlotsTemplateMediator::onAddedToStage()
{
    _keepAlive = every(keepAliveTime, [this] { _service->keepAlive(); });
    _loadSamples = every(loadSampleTime, [this] {
        if (_stats)
            _stats->event({"Load", "theme_progress", view().themeName()}, uint32_t(view().secondsSinceLoadStart()));
    });
}

// The seat may come after the picture.
void SlotsTemplateMediator::layoutComplete()
{
    if (_player->tableId() > 0)
        setUp();
    else
        listenOnce(_service->sitSuccessfulSignal, &SlotsTemplateMediator::setUp);
}

void SlotsTemplateMediator::setUp()
{
    if (std::exchange(_isSetUp, true))
        return;
    _keepAlive.cancel();
    _loadSamples.cancel();
    registerButtons();
    for (const char* name : {MasterControlProgram::STATE_SLOTS_SERVER_LEAVE, MasterControlProgram::STATE_MAP_SLOTS_SERVER_LEAVE})
        listen(*_mcp->getStateEnteredSignalByName(name), &SlotsTemplateMediator::hideTable);
    for (const char* name : {MasterControlProgram::STATE_SLOTS_PLAYER_LEAVE, MasterControlProgram::STATE_MAP_SLOTS_PLAYER_LEAVE})
        listen(*_mcp->getStateEnteredSignalByName(name), &SlotsTemplateMediator::playerLeaves);
    listen(*_startActions, &SlotsTemplateMediator::startProcessingActions);
    listen(*_stopActions, &SlotsTemplateMediator::stopProcessingActions);
    _themeEntered->dispatch(view().themeName());
    if (_stats)
        _stats->event({"Load", "funnel", "theme_interactive", view().themeName()}, uint32_t(view().secondsSinceLoadStart() * 1000));

    for (const auto& part : _parts)
        part->setUp();
    view().controls().setTotalChips(_player->tableBalance(), true);
    view().controls().showHotdog();
    if (!_version->pendingReset())
        startProcessingActions();
    later(bannerDelay, [this] { _wins->setUpBanner(); });
    if (view().soundBundleLoaded())
        startMusic();
    else
        listenOnce(view().soundBundleLoadedSignal, &SlotsTemplateMediator::startMusic);

    _bank->slotsViewLoadedSignal.dispatch();
    if (view().skipSplashScreen) {
        _hideLoading->dispatch();
        _bank->doIntroSignal.dispatchAsync();
    }
}

void SlotsTemplateMediator::registerButtons()
{
    addButtonListeners("spinButton", [this] { spinRequested.dispatch(); });
    addButtonListeners("helpPaysButton", [this] { paytableRequested.dispatch(); });
    addButtonListeners("betButton", [this] { _bets->changeLineBet(); });
    addButtonListeners("autoSpinStopButton", [this] { _bets->stopAutoSpinByHand(); });
    if (auto* button = getButton("autoSpinButton", true))
        listen(*button, EventType::Triggered, [this] { _bets->toggleAutoSpinPicker(); });
    for (const char* id : {"helpPaysButton", "betButton", "spinButton"}) {
        if (auto* button = getButton(id))
            listen(*button, EventType::Touch, [this, button](const display::TouchEvent& event) { hover(*button, event); });
    }
    for (const char* skip : {"skipButton", "socialSkipButton"})
        addButtonListeners(skip, [this] { view().wins().kill(); });
    if (auto* reels = getControl("regular_reels"))
        view().stage()->gestures().swipe(*reels, 1, display::Gestures::Up | display::Gestures::Down, bind([this] { onSwipe(); }));
}

void SlotsTemplateMediator::hover(const display::DisplayObject& button, const display::TouchEvent& event)
{
    const display::DisplayObject* touched = event.touch(&button) ? &button : nullptr;
    if (std::exchange(_hovered, touched) != touched && touched)
        view().playSound(touched == getButton("spinButton") ? "spinButtonRollover" : "buttonRollover");
}

void SlotsTemplateMediator::startMusic()
{
    if (spec().dynamicMusic)
        view().localSoundManager()->playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
    else
        view().playMusic("introMusic");
    _spins->introMusicPlays = true;
}

// Keys and fingers

void SlotsTemplateMediator::onKeyUp(const display::KeyEvent& key)
{
    if (!_isSetUp || _console->consoleVisible || _player->enteringChatText)
        return;
    if (_player->settings && !_player->settings->keyboardEnabled)
        return;
    switch (key.code) {
    case ' ':
        if (const auto* button = getButton("spinButton"); spec().tournament && button && !button->isEnabled())
            return;
        return _popups->isModalShown() ? void() : spinRequested.dispatch();
    case 106:
        return _bets->setMaxBet();
    case 107:
        return _bets->changeLineBet();
    case 188:
        return _bets->lowerBet();
    case 190:
        return _bets->raiseBet();
    }
}

void SlotsTemplateMediator::onSwipe()
{
    const auto* button = getButton("spinButton");
    if (button && button->isEnabled() && !_layers->layerGetChildByName(view::Layer::OVERLAY, view::SlotsSplashView::NAME))
        spinRequested.dispatch();
}

// The others at the bank

void SlotsTemplateMediator::startProcessingActions()
{
    _bank->startSlotsBankUpdate();
    _actionTicks.cancel();
    _actionTicks = every(0, [this] {
        _nextAction->dispatch();
        _wins->growJackpot();
    });
}

void SlotsTemplateMediator::pauseProcessingActions()
{
    _bank->stopSlotsBankUpdate();
    if (_actions->hasNextAction() && _actions->lastActionRevision > 0)
        _bank->revision = std::min(_bank->revision, _actions->lastActionRevision); // what nobody has seen comes again
    _service->abort();
    _actions->clearActionQueue();
    _actionTicks.cancel();
}

void SlotsTemplateMediator::stopProcessingActions()
{
    _bets->killAutoSpin();
    _freeSpins->cancelNext();
    pauseProcessingActions();
}

// Leaving

void SlotsTemplateMediator::playerLeaves()
{
    log(Level::INFO, "[Click] Leave");
    for (const auto& part : _parts) {
        if (!part->letsPlayerGo())
            return;
    }
    leaveTable();
}

void SlotsTemplateMediator::leaveTable()
{
    _player->tournamentStarted = false;
    _leaveTable->dispatch();
}

void SlotsTemplateMediator::hideTable()
{
    stopProcessingActions();
    listenOnce(*_loadingShown, &SlotsTemplateMediator::removeView);
}

void SlotsTemplateMediator::removeView()
{
    view().localSoundManager()->stopMusic();
    _player->leaveTable();
    const Ref<model::SlotsBankModel> bank = _bank.get();
    _layers->layerRemoveChild(view::Layer::GAME, view(), true);
    bank->resetGame();
}

void SlotsTemplateMediator::onRemoveFromStage()
{
    const Ref<util::statemachine::ZAZStateMachine> states = _states;
    if (_isSetUp) {
        pauseProcessingActions();
        states->current().tearDown.dispatch({});
    }
    log(Level::DEBUG, "Destroying state machine");
    for (const auto& part : _parts)
        part->dispose();
    states->dispose();
}

void SlotsTemplateMediator::onMediatorRemove()
{
    _loadSamples.cancel();
}

}
