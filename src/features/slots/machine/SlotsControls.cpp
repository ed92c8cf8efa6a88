#include "slots/machine/SlotsControls.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/BangupOdometerLabel.h"
#include "slots/machine/SlotMachineView.h"
#include "slots/machine/WinDisplay.h"
#include "texts/LocUtil.h"
#include "time/Timeline.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/VAVIvade.h"

namespace view {

using ui::controls::AnimatedLabel;
using ui::controls::OdometerLabel;
using util::LocUtil;

namespace {

constexpr double stepByStep = 30; // larger amounts take as long as any other
constexpr double digitTime = 0.1, countTime = 3, shortCountTime = 1; // seconds

}

// By its id, else the first of the group of that name.
template <class T> T* SlotsControls::find(const char* id) const
{
    T* control = _view.getControl<T>(id, true);
    return control ? control : _view.getFromGroup<T>(id, 0, true);
}

SlotsControls::SlotsControls(SlotMachineView& view)
    : _view(view)
    , _winAmount(find<OdometerLabel>("winAmount"))
    , _freeSpinsRemaining(find<OdometerLabel>("freeSpinsRemainingAmount"))
    , _freeSpinWinAmount(find<OdometerLabel>("freeSpinWinAmount"))
    , _socialSpinsRemaining(find<OdometerLabel>("socialSpinsRemainingAmount"))
    , _totalWinAmount(find<AnimatedLabel>("totalWinAmount"))
    , _lineWinAmount(find<AnimatedLabel>("lineWinAmount"))
{
}

// Amounts

void SlotsControls::count(OdometerLabel* label, double value) const
{
    if (!label)
        return;
    const double target = label->targetValue();
    if (value > 0 && value == (std::isnan(target) ? label->value() : target))
        return;
    if (value <= 0)
        return label->forceValue(0);
    if (value <= stepByStep)
        label->configureStep(1, digitTime);
    else
        label->configureTime(countTime, digitTime);
    label->setTargetValue(value);
}

void SlotsControls::pauseWinAmount(bool isPaused)
{
    if (_winAmount)
        _winAmount->setPaused(isPaused);
}

void SlotsControls::setWinAmount(double value)
{
    count(_winAmount, value);
    if (value <= 0 || !_winAmount)
        return;
    if (_view.spec().dynamicMusic)
        _view.localSoundManager()->fadeOutMusic();
    else
        _view.localSoundManager()->duckMusic();
    _view.playAnimation("showWinAmountContainer");
}

void SlotsControls::setTotalWinAmount(double value)
{
    if (_totalWinAmount)
        _totalWinAmount->setText(value > 0 ? LocUtil::numberToCurrency(value, false, false) : "");
    if (value > 0) {
        _view.playSound("winSound");
        showInfoMessage("infoMessage2", "{UI.playbar_message_2}", value);
    } else if (_view.localSoundManager()) {
        _view.localSoundManager()->stopSoundBySoundId("winSound");
    }
}

void SlotsControls::setLineWinAmount(double value, int32_t multiplier)
{
    if (_lineWinAmount) {
        const std::string times = multiplier > 1 ? " X" + std::to_string(multiplier) : "";
        _lineWinAmount->setText(value > 0 ? LocUtil::numberToCurrency(value, false, false) + times : "");
    }
    if (value > 0)
        showInfoMessage("infoMessage1", "{UI.playbar_message_1}", value);
}

void SlotsControls::showInfoMessage(const char* id, const char* text, double amount)
{
    auto* label = _view.getLocLabel(id, true);
    if (!label)
        return;
    label->setTranslation(util::i18n::Translation(text));
    label->setData({LocUtil::numberWithGrouping(std::trunc(amount))});
    label->setVisible(true);
    _view.machineClock().tweens.complete(id);
    _view.play(id, id);
}

void SlotsControls::resetWins()
{
    setWinAmount(0);
    setTotalChips(_player->tableBalance(), true);
    setTotalWinAmount(0);
    setLineWinAmount(0);
}

void SlotsControls::playWinVoiceDialog(const char* sound, int odds) const
{
    if (random().uniform() * odds < 1)
        _view.playSound(sound);
}

void SlotsControls::setBet(double lineBet, double lines)
{
    _lineBet = lineBet;
    _lines = lines;
    for (OdometerLabel* label : {_winAmount, _freeSpinWinAmount}) {
        if (auto* bangup = dynamic_cast<ui::controls::BangupOdometerLabel*>(label))
            bangup->setBet(lineBet, lines);
    }
    showTotalBet();
}

void SlotsControls::showTotalBet(double lineBet, double lines)
{
    _view.setContextValue("totalBet", LocUtil::numberToCurrency(lineBet * lines, true, false, 5, 1));
    if (auto* figure = _view.getControl<ui::controls::VAVIvade>("jackpotSpine", true))
        figure->setSkin(_view.spec().progressiveMinimumBet > lineBet * lines ? "disabled" : "enabled");
}

void SlotsControls::setTotalChips(double value, bool force)
{
    if (value == _totalCredits)
        return;
    const double growth = value - _totalCredits;
    const bool isAtOnce = force || growth < 0;
    _totalCredits = value;
    _view.setContextValue("totalCreditsTime", isAtOnce ? 0 : growth > _lineBet ? countTime : shortCountTime);
    _view.setContextValue("totalCreditsDigitSpeed", digitTime);
    _view.setContextValue("totalCredits", value);
}

void SlotsControls::setFreeSpinsRemaining(double value)
{
    count(_freeSpinsRemaining, value);
}

void SlotsControls::setFreeSpinWinAmount(double value)
{
    if (_freeSpinWinAmount && value > _freeSpinWinAmount->value())
        _view.setContextValue("freeSpinWinAmountProgress", value);
    count(_freeSpinWinAmount, value);
}

void SlotsControls::setSocialSpinsRemaining(double value)
{
    count(_socialSpinsRemaining, value);
}

// Groups

void SlotsControls::show(Group which)
{
    GroupState& group = _groups[which];
    if (std::exchange(group.isShown, true))
        return;
    if (which == SocialSpins)
        _view.setContextValue("socialSpinsWinAmount", 0);
    _view.machineClock().tweens.complete(group.hiding);
    _view.play(group.showing, group.showing);
    if (which == FreeSpins)
        moveBanner("hideControls");
}

void SlotsControls::hide(Group which)
{
    GroupState& group = _groups[which];
    if (!std::exchange(group.isShown, false))
        return;
    _view.machineClock().tweens.complete(group.showing);
    _view.play(group.hiding, group.hiding);
    if (which == FreeSpins)
        moveBanner("showJackpotControls");
}

void SlotsControls::moveBanner(const char* animation)
{
    if (progressiveEnabled)
        animations::AnimationUtil::animate(_view.getControl("progressiveJackpotBanner"), animation);
}

void SlotsControls::showFreeSpinPrompt()
{
    _view.machineClock().tweens.complete("hideFreeSpinPrompt");
    _view.play("showFreeSpinPrompt", "showFreeSpinPrompt");
    moveBanner("hideJackpotControls");
}

void SlotsControls::hideFreeSpinPrompt()
{
    _view.machineClock().tweens.complete("showFreeSpinPrompt");
    _view.play("hideFreeSpinPrompt", "hideFreeSpinPrompt");
}

void SlotsControls::showReelBlocker(bool isShown)
{
    _view.playAnimation(isShown ? "showPaytableBackground" : "hidePaytableBackground");
    if (isShown)
        hide(Main);
    else
        show(Main);
    for (AnimatedLabel* label : {_totalWinAmount, _lineWinAmount}) {
        if (label)
            label->setVisible(!isShown);
    }
}

// Intro and notes

void SlotsControls::doIntro(Callback<> complete)
{
    _view.wins().kill();
    _view.machineClock().tweens.kill("intro");
    if (!_view.play("intro", "intro", complete))
        _view.machineClock().clock().after(0, complete);
}

void SlotsControls::finishIntro()
{
    _view.machineClock().tweens.complete("intro");
}

void SlotsControls::showHotdog()
{
    const int notes = _view.getControlGroupLength("hotdog");
    if (notes == 0)
        return;
    animations::AnimationUtil::animate(
        _view.getControlFromGroup("hotdog", _hotdog), "showHotdog", bind([this] { showHotdog(); }));
    _hotdog = (_hotdog + 1) % notes;
}

}
