#include "slots/template/SlotsBets.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Slots.h"
#include "games/SlotsUtil.h"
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
{
    onEnter("continue_auto_spins", &SlotsBets::continueAutoSpins);
    onEnter("show_paytable", &SlotsBets::showPaytable);
    onLeave("show_paytable", [this] { view().controls().showReelBlocker(false); });
}

void SlotsBets::setUp()
{
    _lines = int(spec().paylines().size());
    setBet(defaultBet());
    view().setContextText("spinButtonText", SPIN_TEXT);
    listen(*_bustOut, [this] { _isBustOut = true; });
    listen((spec().tournament ? _player->tournamentChips : _player->chips).changed, [this](double chips) {
        if (isSet(chips))
            view().controls().setTotalChips(chips);
    });
    listen(_player->onLevelChanged, [this](int level) { levelChanged(level); });
}

// Bets

const std::vector<int32_t>& SlotsBets::bets() const
{
    static const std::vector<int32_t> least{1};
    return _player->validLineBets.empty() ? least : _player->validLineBets;
}

// The player's own one, else the next higher. Some players begin a tournament with a bet that is the same at all machines.
size_t SlotsBets::defaultBet() const
{
    if (spec().tournament && _lines > 0) {
        for (const auto& [tag, total] :
            {std::pair("exp.tournament_initialbet.25k", 25'000), {"exp.tournament_initialbet.10k", 10'000}}) {
            if (!_experiments->has(tag))
                continue;
            const auto found = total % _lines ? bets().end() : std::ranges::find(bets(), total / _lines);
            if (found != bets().end())
                return size_t(found - bets().begin());
            break;
        }
    }
    const auto found = std::ranges::find_if(bets(), [this](int32_t bet) { return bet >= _player->defaultLineBet; });
    return found == bets().end() ? bets().size() - 1 : size_t(found - bets().begin());
}

double SlotsBets::leastBet() const
{
    return double(bets().front()) * _lines;
}

std::vector<std::vector<int32_t>> SlotsBets::paylines() const
{
    const auto& all = spec().paylines();
    return {all.begin(), all.begin() + std::min<ptrdiff_t>(_lines, ptrdiff_t(all.size()))};
}

void SlotsBets::setBet(size_t index)
{
    _betIndex = index;
    _lineBet = bets()[index];
    view().controls().setBet(_lineBet, _lines);
}

void SlotsBets::choose(size_t index)
{
    setBet(index);
    view().playSound(index + 1 == bets().size() ? "maxBet" : "bet");
    view().playSound("incrBet" + std::to_string(index));
    if (auto* sparks = view().getControl<ui::controls::ZAZParticleSystem>("levelUpBetPerLineSparks", true))
        sparks->stop(true);
    view().layout().context.broadcast("changeLineBet");
}

void SlotsBets::changeLineBet()
{
    choose((_betIndex + 1) % bets().size());
}

void SlotsBets::raiseBet()
{
    choose(std::min(_betIndex + 1, bets().size() - 1));
}

void SlotsBets::lowerBet()
{
    choose(_betIndex - (_betIndex > 0));
}

void SlotsBets::setMaxBet()
{
    setBet(bets().size() - 1);
    view().wins().kill();
    view().playSound("maxBet");
    _service->keepAlive();
}

// At some levels a machine takes other bets.
void SlotsBets::levelChanged(int level)
{
    if (!util::SlotsUtil::hasNewValidLineBets(level, spec()))
        return;
    _player->defaultLineBet = _lineBet;
    _player->validLineBets = util::SlotsUtil::getValidLineBetsByLevel(level, spec());
    setBet(defaultBet());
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
    closeAutoSpinPicker();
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

// A tap beside it closes it, too.
void SlotsBets::toggleAutoSpinPicker()
{
    if (spec().tournament)
        return;
    if (_autoSpinPicker)
        return closeAutoSpinPicker();
    _commonSounds->playSoundFromList("UI_Slots_AutoPlay");
    _service->keepAlive();
    auto* button = view().getControl("autoSpinButton");
    _autoSpinPicker = make<view::AutoSpinSelectorView>();
    view().addChild(_autoSpinPicker);
    _autoSpinPicker->once(display::EventType::RemovedFromStage, bind([this] { closeAutoSpinPicker(); }));
    _otherTaps = listen(*view().stage(), display::EventType::Touch, [this, button](const display::TouchEvent& event) {
        constexpr auto ended = display::TouchPhase::Ended;
        if (event.touch(nullptr, ended) && !event.touch(_autoSpinPicker.get(), ended) && !event.touch(button, ended))
            closeAutoSpinPicker();
    });
}

void SlotsBets::closeAutoSpinPicker()
{
    _otherTaps.disconnect();
    if (_autoSpinPicker)
        std::exchange(_autoSpinPicker, nullptr)->removeFromParent(true);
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
