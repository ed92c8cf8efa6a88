#include "slots/family/FamilyControls.h"
#include "slots/machine/SlotMachineView.h"
#include "slots/machine/WinDisplay.h"
#include "texts/LocUtil.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace view {

using ui::controls::OdometerLabel;
using util::LocUtil;

namespace {

constexpr Bangup bangups[] = {{0.3, "MinPrize", 0.2}, {0.75, "Bangup00", 0.666}, {1.55, "Bangup01", 1.03},
    {2.15, "Bangup02", 1.523}, {2.85, "Bangup03", 2.029}, {3.85, "Bangup04", 2.498}, {4.95, "Bangup05", 3.522},
    {5.65, "Bangup06", 4.57}, {8.05, "Bangup07", 5.026}, {11.25, "Bangup08", 7.526}, {15.85, "Bangup09", 10.116},
    {22.25, "Bangup10", 15.055}, {32.55, "Bangup11", 20.217}, {38.55, "Bangup12", 30.064}, {50.55, "Bangup13", 35.058},
    {55.55, "Bangup14", 40.087}, {std::numeric_limits<double>::infinity(), "Bangup15", 44.972}};

std::string digits(double amount)
{
    return numberText(std::trunc(amount));
}

}

const Bangup& bangupFor(double totalBets)
{
    return *std::ranges::lower_bound(bangups, std::isnan(totalBets) ? 0 : totalBets, {}, &Bangup::atMost);
}

FamilyControls::FamilyControls(SlotMachineView& view)
    : SlotsControls(view)
{
    for (const char* id : {"totalChips", "phoneTotalChips", "freeSpinTotalChips"}) {
        if (auto* label = view.getControl<OdometerLabel>(id, true))
            _totalChips.push_back(label);
    }
    for (const Counters* counters : std::initializer_list<const Counters*>{&_winAmount, &_freeSpinWinAmount, &_totalChips}) {
        for (OdometerLabel* label : *counters)
            label->formatFunction = digits;
    }
    if (auto* label = view.getControl<OdometerLabel>("socialSpinsWinAmount", true))
        label->formatFunction = digits;
}

// Counting

void FamilyControls::count(const Counters& counters, double value, double seconds) const
{
    for (OdometerLabel* label : counters) {
        label->configureTime(seconds, _digitTime);
        label->setTargetValue(value);
    }
}

void FamilyControls::force(const Counters& counters, double value)
{
    for (OdometerLabel* label : counters)
        label->forceValue(std::max(0., value));
}

double FamilyControls::playBangupSound(double win, bool isHeard)
{
    const double totalBet = _lineBet * _lines;
    const Bangup& bangup = bangupFor(totalBet > 0 ? win / totalBet : 0);
    if (isHeard && _view.localSoundManager()) {
        stopSpinSound();
        _bangup = _view.localSoundManager()->playSoundFromCollection(
            bangup.sounds, sounds::allCategories, bind(&FamilyControls::bangupEnded));
        _endOfCoins = later(bangup.seconds, [this] { stopCoins(); }); // no sound ends if the player has switched them off
    }
    return bangup.seconds;
}

// If the sound ends before the counters have reached their targets, they jump there.
void FamilyControls::bangupEnded()
{
    _bangup.reset();
    stopCoins();
    const Counters& counters = isShown(FreeSpins) ? _freeSpinWinAmount : _winAmount;
    force(counters, shown(counters));
}

void FamilyControls::stopBangupSound()
{
    stopCoins();
    if (_bangup && _view.localSoundManager())
        _view.localSoundManager()->stopSoundBySoundId(*std::exchange(_bangup, std::nullopt));
    if (isShown(FreeSpins))
        force(_freeSpinWinAmount, shown(_freeSpinWinAmount));
    force(_totalChips, totalChips());
}

void FamilyControls::stopSpinSound()
{
    if (spinSound && _view.localSoundManager())
        _view.localSoundManager()->stopSoundBySoundId(*spinSound);
    spinSound.reset();
}

void FamilyControls::stopCoins() const
{
    if (auto* coins = _view.getControl<ui::controls::ZAZParticleSystem>("coinSprayEmitter", true))
        coins->stop();
}

// Amounts

void FamilyControls::setWinAmount(double value)
{
    if (isShown(SocialSpins)) {
        force(_winAmount, value); // seen when the series is over
        return setFreeSpinWinAmount(value);
    }
    if (isShown(FreeSpins) || (value > 0 && value == shown(_winAmount)))
        return;
    if (value > 0)
        count(_winAmount, value, playBangupSound(value));
    else
        force(_winAmount, 0);
}

void FamilyControls::setFreeSpinWinAmount(double value)
{
    const double before = shown(_freeSpinWinAmount);
    if (value == before)
        return;
    if (value > before && (isShown(FreeSpins) || isShown(SocialSpins)))
        count(_freeSpinWinAmount, value, playBangupSound(value - before));
    else
        force(_freeSpinWinAmount, value); // a series begins: its total isn't seen yet
}

void FamilyControls::forceSetFreeSpinWinAmount(double value)
{
    force(_freeSpinWinAmount, value);
}

void FamilyControls::resetWins()
{
    setWinAmount(0);
    for (const char* message : {"infoMessage1", "infoMessage2"})
        _view.machineClock().tweens.complete(message);
}

void FamilyControls::setTotalWinAmount(double value)
{
    if (!(value > 0))
        return;
    _view.playSound("winSound");
    showMessage(2, TOTAL_PAYOUT, value);
}

void FamilyControls::setLineWinAmount(double value, int32_t)
{
    if (value > 0)
        showMessage(1, LINE_PAYOUT, value);
}

void FamilyControls::setTotalChips(double value, bool isForced)
{
    constexpr double downTime = 1; // seconds
    SlotsControls::setTotalChips(value, isForced);
    const double growth = value - totalChips();
    if (isForced || !(value > 0))
        force(_totalChips, value);
    else
        count(_totalChips, value, growth > 0 ? playBangupSound(growth, false) : downTime);
}

std::string FamilyControls::betText(double amount) const
{
    return LocUtil::numberToCurrency(amount, true, false, 3, 1);
}

std::string PlainFamilyControls::betText(double amount) const
{
    return digits(amount);
}

void FamilyControls::setBet(double lineBet, double lines)
{
    _lineBet = lineBet;
    _lines = lines;
    const double total = lineBet * lines * _view.spec().betMultiplier;
    _view.writeIfThere("betPerLine", betText(lineBet));
    for (const char* id : {"betAmount", "freeSpinBetAmount"})
        _view.writeIfThere(id, betText(total));
    _view.writeIfThere("phoneTotalBet", digits(total));
    if (auto* badge = _view.getControl<ui::controls::VAVIvade>("jackpotSpine", true))
        badge->setSkin(_view.spec().progressiveMinimumBet > total ? "disabled" : "enabled");
}

// Bars

void FamilyControls::showBar(Group which, bool isShown)
{
    const std::initializer_list<const char*> main = {"playbarContainer", "phoneControls", "effectHolder"},
                                             series = {"freeSpinPlaybarContainer"};
    for (const char* id : which == Main ? main : series)
        _view.setShownIfThere(id, isShown);
    if (which == Main || !isShown)
        return;
    for (const auto& [id, group] : {std::pair{"freeSpinsWin", FreeSpins}, {"socialSpinsWin", SocialSpins}})
        _view.setShownIfThere(id, group == which);
}

void FamilyControls::show(Group which)
{
    if (std::exchange(_groups[which].isShown, true))
        return;
    if (which == Main && _hidden == SocialSpins) {
        _played[SocialSpins] = 0;
        _view.setContextValue("socialSpinsWinAmount", 0);
    }
    if (which == SocialSpins)
        showPlayed(which, _played[which]);
    showBar(which, true);
    if (Signal<>* shown = _groups[which].shown)
        shown->dispatch();
}

void FamilyControls::hide(Group which)
{
    if (!std::exchange(_groups[which].isShown, false))
        return;
    _hidden = which;
    showBar(which, false);
    if (Signal<>* hidden = _groups[which].hidden)
        hidden->dispatch();
}

void FamilyControls::setFreeSpinsRemaining(double value)
{
    _view.writeIfThere("freeSpinsRemaining", digits(value));
    if (!isShown(FreeSpins))
        _view.writeIfThere("freeSpinsStartAmount", digits(value));
}

void FamilyControls::beginSeries()
{
    _played[FreeSpins] = 0;
    showPlayed(FreeSpins, 0);
}

void FamilyControls::showPlayed(Group, int spins)
{
    _view.writeIfThere("freeSpinsTotalSpins", std::to_string(spins));
}

void FamilyControls::countSpin()
{
    if (!isShown(FreeSpins) && !isShown(SocialSpins))
        return;
    const Group series = isShown(FreeSpins) ? FreeSpins : SocialSpins;
    showPlayed(series, ++_played[series]);
    if (series == FreeSpins)
        showMessage(2, BONUS_REELS);
}

// Texts

void FamilyControls::showMessage(int line, const char* text, double amount)
{
    showInfoMessage(line == 2 ? "infoMessage2" : "infoMessage1", text, isSet(amount) ? digits(amount) : "");
}

void FamilyControls::doIntro(Callback<> complete)
{
    _view.wins().kill();
    later(0, [complete = std::move(complete)] { complete(); });
}

}
