#include "slots/machine/SlotsControls.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "display/Filters.h"
#include "kit/Label.h"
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

constexpr double stepByStep = 30; // up to this amount the meters count in single steps, above it for a fixed time
constexpr double digitTime = 0.1, countTime = 3, shortCountTime = 1; // seconds

// Ignores whether the view itself is visible: it is hidden until it is complete.
bool isShownIn(const SlotMachineView& view, const display::DisplayObject& control)
{
    const display::DisplayObject* node = &control;
    while (node && node != &view && node->visible())
        node = node->parent();
    return node == &view;
}

}

// Finds controls by id, otherwise the first one of the group with that name.
template <class T> SlotsControls::Twins<T>::Twins(const SlotMachineView& view, std::initializer_list<const char*> names)
{
    for (const char* name : names) {
        T* control = view.getControl<T>(name, true);
        if (!control)
            control = view.getFromGroup<T>(name, 0, true);
        if (control && std::ranges::find(*this, control) == this->end())
            this->push_back(control);
    }
}

SlotsControls::SlotsControls(SlotMachineView& view)
    : _view(view)
    , _winAmount(view, {"winAmount", "phoneWinAmount"})
    , _freeSpinsRemaining(view, {"freeSpinsRemainingAmount", "freeSpinControls_freeSpinsRemainingAmount", "freeSpinsRemaining"})
    , _freeSpinWinAmount(view, {"freeSpinWinAmount", "freeSpinControls_freeSpinWinAmount", "freeSpinWinAmmount"})
    , _socialSpinsRemaining(view, {"socialSpinsRemainingAmount"})
    , _totalWinAmount(view, {"totalWinAmount"})
    , _lineWinAmount(view, {"lineWinAmount"})
{
    for (const char* id : {"controls", "phoneControls"}) {
        if (auto* control = view.getControl(id, true); control && isShownIn(view, *control))
            _main = control;
    }
}

// Amounts

double SlotsControls::shown(const Counters& counters)
{
    if (counters.empty())
        return 0;
    const double target = counters.front()->targetValue();
    return isSet(target) ? target : counters.front()->value();
}

void SlotsControls::count(const Odometers& labels, double value)
{
    for (OdometerLabel* label : labels) {
        if (value > 0 && value == shown({label}))
            continue;
        if (value <= 0) {
            label->forceValue(0);
            continue;
        }
        if (value <= stepByStep)
            label->configureStep(1, digitTime);
        else
            label->configureTime(countTime, digitTime);
        label->setTargetValue(value);
    }
}

void SlotsControls::pauseWinAmount(bool isPaused)
{
    for (OdometerLabel* label : _winAmount)
        label->setPaused(isPaused);
}

void SlotsControls::silenceWinAmount()
{
    for (OdometerLabel* label : _winAmount) {
        if (auto* bangup = dynamic_cast<ui::controls::BangupOdometerLabel*>(label)) {
            for (const auto& group : bangup->bangupSounds)
                group->soundGroup.clear();
        }
    }
}

Signal<>* SlotsControls::payoutCompleted() const
{
    return _winAmount.empty() ? nullptr : &_winAmount.front()->onTargetReached;
}

void SlotsControls::setWinAmount(double value)
{
    count(_winAmount, value);
    if (value <= 0 || _winAmount.empty())
        return;
    if (_view.spec().isTemplateSlotsSpec()) { // at hand-built machines the music plays on
        sounds::MiniSoundManager& sounds = *_view.localSoundManager();
        _view.spec().dynamicMusic ? sounds.fadeOutMusic() : sounds.duckMusic();
    }
    _view.playAnimation("showWinAmountContainer");
}

void SlotsControls::setTotalWinAmount(double value)
{
    for (AnimatedLabel* label : _totalWinAmount)
        label->setText(value > 0 ? LocUtil::numberToCurrency(value, false, false) : "");
    if (value > 0) {
        _isWinHeard = true;
        _view.playSound("winSound");
        showInfoMessage("infoMessage2", "{UI.playbar_message_2}", LocUtil::numberWithGrouping(std::trunc(value)));
    } else if (std::exchange(_isWinHeard, false) && _view.localSoundManager()) {
        _view.localSoundManager()->stopSoundBySoundId("winSound");
    }
}

void SlotsControls::setLineWinAmount(double value, int32_t multiplier)
{
    const std::string times = multiplier > 1 ? " X" + std::to_string(multiplier) : "";
    for (AnimatedLabel* label : _lineWinAmount)
        label->setText(value > 0 ? LocUtil::numberToCurrency(value, false, false) + times : "");
    if (value > 0)
        showInfoMessage("infoMessage1", "{UI.playbar_message_1}", LocUtil::numberWithGrouping(std::trunc(value)));
}

void SlotsControls::showInfoMessage(const char* id, const char* text, const std::string& amount)
{
    auto* label = _view.getLocLabel(id, true);
    if (!label)
        return;
    label->setTranslation(util::i18n::Translation(text));
    label->setData({amount});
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
    for (const Odometers* labels : {&_winAmount, &_freeSpinWinAmount}) {
        for (OdometerLabel* label : *labels) {
            if (auto* bangup = dynamic_cast<ui::controls::BangupOdometerLabel*>(label))
                bangup->setBet(lineBet, lines);
        }
    }
    const std::string text = LocUtil::numberToCurrency(lineBet, true, false, 4, 1);
    for (const char* id : {"lineBet", "phoneBetText", "betPerLine"})
        _view.writeIfThere(id, text);
    for (const char* id : {"numLinesNumber", "freeSpin_reels_numLinesNumber"})
        _view.writeIfThere(id, std::to_string(int(lines)));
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
    if (!_freeSpinWinAmount.empty() && value > _freeSpinWinAmount.front()->value())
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
    if (which == SocialSpins && _hiddenBefore != SocialSpins) { // otherwise they go on after free spins
        _view.setContextValue("socialSpinsWinAmount", 0);
        if (auto* sum = _view.getControl<OdometerLabel>("socialSpinsWinAmount", true))
            sum->forceValue(0); // without counting down from the last series
    }
    _view.machineClock().tweens.complete(group.hiding);
    const char* id = which == FreeSpins ? "freeSpinControls" : "socialSpinControls";
    if (which != Main)
        _view.setShownIfThere(id, true); // not all layouts do it in the animation
    move(group.showing, group.shown);
    if (which == FreeSpins)
        moveBanner("hideControls");
}

void SlotsControls::hide(Group which)
{
    GroupState& group = _groups[which];
    if (!std::exchange(group.isShown, false))
        return;
    if (which != FreeSpins)
        _hiddenBefore = which;
    _view.machineClock().tweens.complete(group.showing);
    move(group.hiding, group.hidden);
    if (which == FreeSpins)
        moveBanner("showJackpotControls");
}

// Animations that name no target move the main controls.
void SlotsControls::move(const char* animation, Signal<>* complete)
{
    const animations::Targets targets(
        [view = Weak<SlotMachineView>(&_view), main = Weak<display::DisplayObject>(_main)](const std::string& name) -> Object* {
            return name.empty() ? main.get() : view ? view->getControl(name) : nullptr;
        });
    const Callback<> moved = complete ? bind([complete] { complete->dispatch(); }) : Callback<>();
    if (auto running = _view.layout().animation.playAnimation(animation, targets, moved, _view.layout()))
        _view.machineClock().tweens.add(animation, running);
}

// With the banner's own animation if it has one, otherwise with the layout's, at worst with that of the other controls.
void SlotsControls::moveBanner(const std::string& animation)
{
    auto* banner = _view.getControl("progressiveJackpotBanner", true);
    if (!progressiveEnabled || !banner || animations::AnimationUtil::animate(banner, animation))
        return;
    const auto& known = _view.layout().animation;
    const char* usual = animation == "showJackpotControls" ? "showControls" : "hideControls";
    auto running = known.playAnimation(
        known.hasAnimation(animation) ? animation : usual, animations::Targets(*banner), {}, _view.layout());
    _view.machineClock().tweens.complete("moveBanner");
    if (running)
        _view.machineClock().tweens.add("moveBanner", running);
}

void SlotsControls::styleLineCount(const char* number, const std::string& sheet)
{
    if (!_view.hasControl(number))
        return;
    for (const auto& [id, color] : {std::pair(number, "/FontColorNumber"), {"numLinesText", "/FontColorLines"}}) {
        _view.layout().colorControl(id, sheet + color);
        if (auto* label = _view.getControl(id))
            label->setFilter(make<display::DropShadowFilter>(1, 45, 0, 1, 0, 0)); // hard, without blur
    }
}

void SlotsControls::showFreeSpinPrompt()
{
    _view.machineClock().tweens.complete("hideFreeSpinPrompt");
    _view.setShownIfThere("freeSpinPrompt", true); // not all layouts do it in the animation
    _view.play("showFreeSpinPrompt", "showFreeSpinPrompt", bind([this] { showFreeSpinPromptCompleteSignal.dispatch(); }));
    moveBanner("hideJackpotControls");
}

void SlotsControls::hideFreeSpinPrompt()
{
    _view.machineClock().tweens.complete("showFreeSpinPrompt");
    _view.machineClock().tweens.kill("hideFreeSpinPrompt"); // the signal comes once, when the prompt has gone
    _view.play("hideFreeSpinPrompt", "hideFreeSpinPrompt", bind([this] {
        _view.setShownIfThere("freeSpinPrompt", false);
        hideFreeSpinPromptCompleteSignal.dispatch();
    }));
}

void SlotsControls::showReelBlocker(bool isShown)
{
    auto* background = _view.getControl("paytableBackground", true);
    if (!_view.playAnimation(isShown ? "showPaytableBackground" : "hidePaytableBackground") && background)
        background->setVisible(isShown);
    if (isShown)
        hide(Main);
    else
        show(Main);
    for (const Labels* labels : {&_totalWinAmount, &_lineWinAmount}) {
        for (AnimatedLabel* label : *labels)
            label->setVisible(!isShown);
    }
}

// Intro and hints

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
    const int shown = std::exchange(_hotdog, (_hotdog + 1) % notes);
    const auto play = [&](const char* animation, const char* group, const animations::Vars& vars) {
        _view.machineClock().tweens.kill(animation);
        if (auto running = _view.layout().animation.playAnimation(
                animation, animations::Targets(*_view.getControlFromGroup(group, shown)), vars, _view.layout()))
            _view.machineClock().tweens.add(animation, running);
    };
    if (shown < _view.getControlGroupLength("hotDogTitle")) // only some layouts have titles
        play("showHotdogTitle", "hotDogTitle", {});
    play("showHotdog", "hotdog", bind([this] { showHotdog(); }));
}

void SlotsControls::stopHotdogs()
{
    _view.machineClock().tweens.complete("showHotdog", Animation::Silent);
}

}
