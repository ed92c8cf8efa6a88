#include "slots/template/SlotsBets.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Slots.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/ExperimentModel.h"
#include "slots/AutoSpinSelectorView.h"
#include "slots/SlotsPaytableView.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/PopupManager.h"

namespace mediator {

namespace {

constexpr const char *SPIN_TEXT = "{UI.slots_spin}", *STOP_TEXT = "{UI.slots_spin_stop}";
constexpr double untilAutoSpins = 0.25; // seconds

}

SlotsBets::SlotsBets(SlotsTemplateMediator& machine)
    : TemplatePart(machine)
    , _bet(machine.spec())
{
    onEnter("continue_auto_spins", &SlotsBets::continueAutoSpins);
    onEnter("idle", [this] {
        if (_isAutoSpinning) // something else came before the first of them
            _machine.changeStateAfter(untilAutoSpins, "continue_auto_spins");
    });
    onEnter("show_paytable", &SlotsBets::showPaytable);
    onLeave("show_paytable", [this] { view().controls().showReelBlocker(false); });
}

void SlotsBets::setUp()
{
    _lines = int(spec().paylines().size());
    chooseFirstBet();
    showBet();
    view().setContextText("spinButtonText", SPIN_TEXT);
    listen(*_bustOut, [this] { _isBustOut = true; });
    listen((spec().tournament ? _player->tournamentChips : _player->chips).changed, [this](double chips) {
        if (isSet(chips))
            view().controls().setTotalChips(chips);
    });
    listen(_player->onLevelChanged, [this](int level) { levelChanged(level); });
}

// Bets

// The player's own one. Some players begin a tournament with a bet that is the same at all machines.
void SlotsBets::chooseFirstBet()
{
    _bet.chooseDefault();
    if (!spec().tournament || _lines <= 0)
        return;
    for (const auto& [tag, total] :
        {std::pair("exp.tournament_initialbet.25k", 25'000), {"exp.tournament_initialbet.10k", 10'000}}) {
        if (!_experiments->has(tag))
            continue;
        const auto& bets = _bet.all();
        const auto found = total % _lines ? bets.end() : std::ranges::find(bets, total / _lines);
        if (found != bets.end())
            _bet.choose(size_t(found - bets.begin()));
        return;
    }
}

double SlotsBets::leastBet() const
{
    return double(_bet.all().front()) * _lines;
}

std::vector<std::vector<int32_t>> SlotsBets::paylines() const
{
    const auto& all = spec().paylines();
    return {all.begin(), all.begin() + std::min<ptrdiff_t>(_lines, ptrdiff_t(all.size()))};
}

void SlotsBets::showBet()
{
    view().controls().setBet(lineBet(), _lines);
}

void SlotsBets::tellBet()
{
    showBet();
    view().playSound(_bet.isHighest() ? "maxBet" : "bet");
    view().playSound("incrBet" + std::to_string(_bet.index()));
    if (auto* sparks = view().getControl<ui::controls::ZAZParticleSystem>("levelUpBetPerLineSparks", true))
        sparks->stop(true);
    view().layout().context.broadcast("changeLineBet");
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
    showBet();
    view().wins().kill();
    view().playSound("maxBet");
    _service->keepAlive();
}

// At some levels a machine takes other bets.
void SlotsBets::levelChanged(int level)
{
    if (!_bet.takeLevel(level))
        return;
    showBet();
    if (auto* sparks = view().getControl<ui::controls::ZAZParticleSystem>("levelUpBetPerLineSparks", true))
        sparks->start();
    view().layout().context.broadcast("levelChanged");
}

// Buttons

void SlotsBets::enableSpin()
{
    showSpinText();
    if (!spec().tournament) {
        ++_player->slotsSpinCount;
        _impulseBuy->dispatch();
    }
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

// What it pays, and when the chips are gone

void SlotsBets::showPaytable()
{
    view().wins().kill();
    view().playSound("buttonClick");
    _service->keepAlive();
    view().controls().showReelBlocker(true);
    auto paytable = view::makeSlotPaytable(spec(), view().reelEngine(), view().window());
    listenOnceHere(paytable->removeFromStageSignal, [this] { _machine.goBack(); });
    _popups->addPopup(paytable, {.modal = false});
}

void SlotsBets::showBetLimit()
{
    if (_betLimit)
        _betLimit->dispatch({util::i18n::Translation("{UI.responsible_gaming_intial_bet_exceeded}")});
}

void SlotsBets::checkBustOutSoon()
{
    constexpr double afterWin = 3; // seconds
    if (_isBustOut)
        later(afterWin, &SlotsBets::checkBustOut);
}

void SlotsBets::checkBustOut()
{
    const Ref<const Answer> answer = _machine.answer;
    if (!_isBustOut || !answer)
        return;
    _isBustOut = false;
    if (!_popups->isOpen("NewBustOutDialogView") && _player->tableBalance() < answer->lineBet * answer->linesPlayed()) {
        _popups->open("NewBustOutDialogView");
        killAutoSpin();
    }
}

}
