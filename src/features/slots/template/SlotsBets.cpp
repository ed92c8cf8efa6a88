#include "slots/template/SlotsBets.h"
#include "display/Stage.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Slots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsPaytableView.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/SpinExtras.h"
#include "slots/machine/WinDisplay.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace mediator {

namespace {

constexpr const char *SPIN_TEXT = "{UI.slots_spin}", *STOP_TEXT = "{UI.slots_spin_stop}";
constexpr double untilAutoSpins = 0.25; // seconds

}

SlotsBets::SlotsBets(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
    , _bet(machine.view())
{
    onEnter("continue_auto_spins", &SlotsBets::continueAutoSpins);
    onEnter("bet_spin", [this] { // after this one; the player may have stopped others while its reels turn
        listenHere(*_startAutoSpins, [this](int count) { startAutoSpins(count); });
    });
    onEnter("idle", [this] {
        if (_isAutoSpinning) // something else was shown before the first of them
            _machine.changeStateAfter(untilAutoSpins, "continue_auto_spins");
    });
    onEnter("show_paytable", &SlotsBets::showPaytable);
    onLeave("show_paytable", [this] { view().controls().showReelBlocker(false); });
}

void SlotsBets::setUp()
{
    _bet.setLines(_bet.allLines());
    chooseFirstBet();
    _bet.show();
    listen((spec().tournament ? _player->tournamentChips : _player->chips).changed, [this](double chips) {
        if (isSet(chips))
            view().controls().setTotalChips(chips);
    });
    listen(_player->onLevelChanged, [this](int level) {
        if (_bet.takeLevel(level))
            _machine.stopAutoSpins(); // the player has agreed to the lower price
    });
    listen(*_tournamentStarted, [this] { _bet.playAllLines(); });
}

// Bets

// The player's usual bet. Experiments let tournaments begin with the same total bet at all machines.
void SlotsBets::chooseFirstBet()
{
    _bet.chooseDefault();
    if (!spec().tournament || lines() <= 0)
        return;
    using Tags = enums::ActiveExperiments;
    for (const auto& [tag, total] :
        {std::pair(Tags::TOURNAMENT_INITIALBET_25K, 25'000), {Tags::TOURNAMENT_INITIALBET_10K, 10'000}}) {
        if (!_experiments->has(tag))
            continue;
        const auto& bets = _bet.all();
        const auto found = total % lines() ? bets.end() : std::ranges::find(bets, total / lines());
        if (found != bets.end())
            _bet.choose(size_t(found - bets.begin()));
        return;
    }
}

void SlotsBets::tellBet()
{
    _bet.killTooBigButton();
    _bet.setLines(_bet.allLines()); // lowerToBalance() may have taken some away
    _bet.tellChange();
    view().playSound(_bet.isHighest() ? "maxBet" : "bet");
    view().playSound("incrBet" + std::to_string(_bet.index()));
}

void SlotsBets::changeLineBet()
{
    _bet.chooseNext();
    tellBet();
}

void SlotsBets::raiseBet()
{
    _bet.raise();
    tellBet();
}

void SlotsBets::lowerBet()
{
    _bet.lower();
    tellBet();
}

void SlotsBets::setMaxBet()
{
    _bet.chooseHighest();
    _bet.setLines(_bet.allLines());
    _bet.show();
    view().wins().kill();
    view().playSound("maxBet");
    _service->keepAlive();
}

void SlotsBets::setBetAmount(int32_t lineBet)
{
    const auto found = std::ranges::find(_bet.all(), lineBet);
    if (found == _bet.all().end())
        return;
    _bet.choose(size_t(found - _bet.all().begin()));
    _bet.show();
    view().wins().kill();
    _service->keepAlive();
}

void SlotsBets::lowerToBalance()
{
    _bet.killTooBigButton();
    _bet.lowerToBalance();
    _bet.show();
    view().wins().kill();
    if (lines() < _bet.allLines())
        view().wins().highlightLines(lines());
    _service->keepAlive();
}

// Buttons

void SlotsBets::enableSpin()
{
    showSpinText();
    _machine.extras().countForOffers();
    showGameControls();
}

void SlotsBets::showSpinText()
{
    view().setContextText("spinButtonText", SPIN_TEXT);
}

void SlotsBets::showStopText()
{
    view().setContextText("spinButtonText", STOP_TEXT);
}

void SlotsBets::enableBetSpinControls()
{
    if (auto* button = view().getButton("spinButton"))
        button->setEnabled(true);
    showGameControls();
}

void SlotsBets::disableBetSpinControls()
{
    if (auto* button = view().getButton("spinButton"))
        button->setEnabled(false);
}

void SlotsBets::enableSkipping(const char* id, bool isEnabled)
{
    if (auto* button = view().getButton(id, true)) {
        button->setEnabled(isEnabled);
        button->setVisible(isEnabled);
    }
}

void SlotsBets::showGameControls()
{
    if (!_isAutoSpinning && !std::exchange(_areGameControlsShown, true))
        view().playAnimation("showGameControls");
}

void SlotsBets::hideGameControls()
{
    _picker->close();
    if (!std::exchange(_areGameControlsShown, false))
        view().playAnimation("hideWinAmountContainer");
    else
        view().playAnimation(_isAutoSpinning ? "autoPlayHideGameControls" : "hideGameControls");
}

// Auto-spin

void SlotsBets::offerAutoSpin()
{
    if (spec().tournament)
        return;
    if (auto* button = view().getButton("spinButton"))
        button->on(display::EventType::LongPress, whileHere([this] { startAutoSpins(-1); }));
    listenHere(*_startAutoSpins, [this](int count) { startAutoSpins(count); });
}

void SlotsBets::toggleAutoSpinPicker()
{
    if (spec().tournament)
        return;
    _commonSounds->playSoundFromList("UI_Slots_AutoPlay");
    _service->keepAlive();
    _picker->toggle(view(), *view().getControl("autoSpinButton"), /*isAbove=*/false);
}

void SlotsBets::startAutoSpins(int count)
{
    if (std::exchange(_isAutoSpinning, true))
        return;
    _autoSpinsLeft = count;
    view().setContextValue("autoSpinsLeft", std::max(0, count));
    _commonSounds->playSoundFromList("UI_Slots_AutoPlay");
    hideGameControls();
    _machine.changeStateAfter(untilAutoSpins, "continue_auto_spins");
}

void SlotsBets::continueAutoSpins()
{
    if (_autoSpinsLeft == 0)
        _isAutoSpinning = false;
    if (!_isAutoSpinning) {
        killAutoSpin();
        return _machine.changeStateAfter(0, "idle");
    }
    if (!std::ranges::all_of(_machine.parts(), &MachinePart::letsNextSpinFollow)) {
        constexpr double aMoment = 0.5; // seconds
        return (void)laterHere(aMoment, [this] { continueAutoSpins(); });
    }
    if (_autoSpinsLeft > 0)
        view().setContextValue("autoSpinsLeft", _autoSpinsLeft--);
    _machine.changeStateAfter(0, "bet_spin");
}

void SlotsBets::killAutoSpin()
{
    _isAutoSpinning = false;
    showSpinText();
    later(0.01, [this] { showGameControls(); });
}

void SlotsBets::stopAutoSpinByHand()
{
    _commonSounds->playSoundFromList("UI_Slots_AutoPlay_Stop");
    killAutoSpin();
}

// Paytable and bust-out

void SlotsBets::showPaytable()
{
    view().wins().kill();
    view().playAnimation("hideWinAmountContainer");
    view().playSound("buttonClick");
    _service->keepAlive();
    view().controls().showReelBlocker(true);
    const auto paytable = view::makeSlotPaytable(spec(), view().reelEngine(), view().window());
    listenOnceHere(paytable->removeFromStageSignal, [this] { _machine.goBack(); });
    if (spec().paytableViewLayout().empty()) // it covers only the reels, not the spin button
        listenHere(_machine.spinRequested, [this, paytable] {
            paytable->removeFromParent(true);
            _machine.changeState("RETURN");
            _machine.changeState("bet_spin");
        });
    _popups->addPopup(paytable, {.modal = false});
}

void SlotsBets::showBetLimit()
{
    if (_betLimit)
        _betLimit->dispatch({util::i18n::Translation("{UI.responsible_gaming_intial_bet_exceeded}")});
}

void SlotsBets::checkBustOutSoon()
{
    if (_machine.extras().isBustOut())
        later(SpinExtras::bustOutAfterWin, [this] { checkBustOut(); });
}

bool SlotsBets::checkBustOut()
{
    if (!_machine.extras().checkBustOut())
        return false;
    killAutoSpin();
    return true;
}

}
