#include "slots/template/SlotsTemplateMediator.h"
#include "core/ConsoleModel.h"
#include "data/Json.h"
#include "device/Files.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "games/SignalJSONStateDecoder.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "slots/template/BonusRounds.h"
#include "slots/template/FreeSpinSeries.h"
#include "slots/template/SlotsBets.h"
#include "slots/template/SocialSpins.h"
#include "slots/template/SpinCycle.h"
#include "slots/template/SpinStates.h"
#include "slots/template/WinCelebrations.h"
#include "sounds/Presses.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace mediator {

using display::EventType;

namespace {

constexpr const char* statesFile = "states/slots_state_machine.json";

}

SlotsTemplateMediator::SlotsTemplateMediator() = default;
SlotsTemplateMediator::~SlotsTemplateMediator() = default;

void SlotsTemplateMediator::addParts()
{
    const std::optional<Bytes> definition = _files->read(device::Place::App, statesFile, 1 << 20);
    if (!definition)
        throw DataError(std::string(statesFile) + " is missing");
    util::statemachine::SignalJSONStateDecoder decoder(json::read(definition->text()), *_injector, *_commands);
    using namespace states::slots;
    decoder.addStateClass<SlotsBaseSpinState>();
    decoder.addStateClass<SlotsFreeSpinState>();
    decoder.addStateClass<SlotsSocialSpinState>();
    decoder.addStateClass<SlotsQuickStopRequestedState>();
    decoder.addStateClass<SlotsShowPaylinesState>();
    decoder.addStateClass<SlotsBigWinState>();
    decoder.addStateClass<SlotsJackpotWinState>();
    _states = decoder.build();
    tellMoments();
    _bets = add<SlotsBets>(*this); // setUp() is called in this order
    _spins = add<SpinCycle>(*this);
    _wins = add<WinCelebrations>(*this);
    _freeSpins = add<FreeSpinSeries>(*this);
    _bonuses = add<BonusRounds>(*this);
    add<SocialSpins>(*this);
}

// States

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
    state().processManager().clock().after(
        seconds, state().visit().bind([this, next = std::string(next)] { changeState(next); }));
}

// Calls the functions of MachinePart for parts that don't know the states.
void SlotsTemplateMediator::tellMoments()
{
    const auto turnTo = [this](SpinKind kind, std::initializer_list<const char*> states) {
        for (const char* name : states)
            listen(state(name).entered, [this, kind] { tell(&MachinePart::turnsTo, kind); });
    };
    turnTo(SpinKind::Bet, {"idle", "bet_spin", "show_paylines", "continue_auto_spins"});
    turnTo(SpinKind::Free, {"free_spins_intro", "free_spins_spin"});
    turnTo(SpinKind::Social, {"social_spins_spin"});
    listen(state("big_win").entered, [this] { tell(&MachinePart::greatWinShows, true); });
    listen(state("big_win").tearDown, [this] { tell(&MachinePart::greatWinShows, false); });
    listen(state("idle").entered, [this] { rest(); });
    listen(state("bet_spin").enteringGuard, [this] {
        if (!_spins->isInterrupted() && !std::ranges::all_of(parts(), &MachinePart::allowsBet))
            refuse("not_now");
    });
}

// In the next frame, since other listeners of the state may start something.
void SlotsTemplateMediator::rest()
{
    state().processManager().clock().after(0, state().visit().bind([this] { tell(&MachinePart::rests); }));
}

void SlotsTemplateMediator::comeToRest()
{
    if (state().name() == "idle")
        rest();
    else if (state().name() == "show_paylines")
        goBack();
}

void SlotsTemplateMediator::waitFor(const char* name, const std::function<void(Callback<> over)>& show)
{
    changeState(name);
    if (state().name() == name)
        show(state().visit().bind([this] { goBack(); }));
}

void SlotsTemplateMediator::stopAutoSpins()
{
    if (_bets->isAutoSpinning())
        _bets->killAutoSpin();
}

void SlotsTemplateMediator::enableBetSpinControls()
{
    _bets->enableBetSpinControls();
}

void SlotsTemplateMediator::disableBetSpinControls()
{
    _bets->disableBetSpinControls();
}

// The visit

void SlotsTemplateMediator::registerButtons()
{
    addButtonListeners("spinButton", &SlotsTemplateMediator::onSpin);
    addButtonListeners("helpPaysButton", [this] { paytableRequested.dispatch(); });
    addButtonListeners("betButton", [this] { _bets->changeLineBet(); });
    addButtonListeners("tooBigButton", [this] { _bets->lowerToBalance(); });
    addButtonListeners("autoSpinStopButton", [this] {
        _stoppedByHand = now();
        _bets->stopAutoSpinByHand();
    });
    listen(getButton("autoSpinButton", true), EventType::Triggered, [this] { _bets->toggleAutoSpinPicker(); });
    for (const char* id : {"helpPaysButton", "betButton"})
        soundOnHover(id, "buttonRollover");
    for (const char* id : {"spinButton", "tooBigButton"})
        soundOnHover(id, "spinButtonRollover");
    for (const char* skip : {"skipButton", "socialSkipButton"})
        addButtonListeners(skip, [this] { view().wins().kill(); });
    if (auto* reels = getControl("regular_reels"))
        view().stage()->gestures().swipe(*reels, 1, display::Gestures::Up | display::Gestures::Down, bind([this] { onSwipe(); }));
}

// Whoever presses "Stop" twice, at the end of automatic, given or free spins, wants no other one.
void SlotsTemplateMediator::onSpin()
{
    constexpr double pause = 1.2; // seconds
    const std::string_view what = state().name();
    const bool saysStop = _bets->isAutoSpinning() || what.starts_with("social_spins")
        || (what.starts_with("free_spins") && what != "free_spins_summary");
    if (saysStop)
        _stoppedByHand = now();
    else if (now() - _stoppedByHand < pause)
        return;
    sounds::Presses::answered(); // by the reels
    spinRequested.dispatch();
}

void SlotsTemplateMediator::begin()
{
    view().controls().setTotalChips(_player->tableBalance(), true);
    view().controls().showHotdog();
    if (view().soundBundleLoaded())
        startMusic();
    else
        listenOnce(view().soundBundleLoadedSignal, &SlotsTemplateMediator::startMusic);
}

void SlotsTemplateMediator::startMusic()
{
    if (spec().dynamicMusic)
        view().localSoundManager()->playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
    else
        _spins->playMusic("introMusic", SpinCycle::Music::UntilNextSpin);
}

void SlotsTemplateMediator::stopSpins()
{
    _bets->killAutoSpin();
    _freeSpins->cancelNext();
}

void SlotsTemplateMediator::onRemoveFromStage()
{
    const Ref<util::statemachine::ZAZStateMachine> states = _states;
    if (isSetUp())
        states->current().tearDown.dispatch({});
    log(Level::DEBUG, "Destroying state machine");
    SlotMachineMediator::onRemoveFromStage();
    states->dispose();
}

// Keys and gestures

void SlotsTemplateMediator::onKeyUp(const display::KeyEvent& key)
{
    if (!hearsKeys() || _popups->isModalShown())
        return;
    switch (key.code) {
    case ' ':
        if (const auto* button = getButton("spinButton"); spec().tournament && button && !button->isEnabled())
            return;
        return onSpin();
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
    if (button && button->isEnabled() && !isSplashShown())
        onSpin();
}

}
