#include "slots/machine/Applause.h"
#include "machines/SlotsBetResponse.h"
#include "slots/machine/WinDisplay.h"
#include "sounds/AnnouncerModel.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"

namespace mediator {

Applause::Applause(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

bool Applause::hasJackpotWin(const Answer& answer)
{
    constexpr const char* entry = "ProgressiveWin";
    return std::ranges::any_of(answer.outcomes, [](const auto& outcome) {
        return outcome && outcome->pteName == entry && outcome->payout > 0
            && outcome->outcome == data::betable::SlotsOutcome::JACKPOT;
    });
}

const char* Applause::horn(double amount, double bet, int32_t threshold)
{
    const double size = amount / bet / threshold;
    return size >= 2 ? "bigWinHornSoundLarge" : size >= 1.5 ? "bigWinHornSoundMedium" : "bigWinHornSound";
}

void Applause::won()
{
    constexpr int usualStreak = 4;
    if (++_wins >= (spec().onFireWinThreshold ? spec().onFireWinThreshold : usualStreak))
        setOnFire(true);
}

void Applause::lost()
{
    _wins = 0;
    setOnFire(false);
}

void Applause::setOnFire(bool isOnFire)
{
    auto* flames = view().getControl<ui::controls::ZAZParticleSystem>("effectHolder", true);
    if (!flames)
        flames = view().getControl<ui::controls::ZAZParticleSystem>("controls_effectHolder", true);
    if (!flames)
        return;
    if (!isOnFire)
        return flames->stop();
    const auto* button = view().getButton("spinButton", true);
    if (!button)
        button = view().getButton("playButton", true);
    if (button) {
        flames->emitterXVariance = button->width() / 3;
        flames->startSize = button->width();
    }
    flames->start();
    if (!spec().dynamicMusic && flames->visible()) // free spins hide them
        view().playSound("onFire");
}

// The words for a full line get a glow, those for a shorter one a shadow.
void Applause::light(ui::controls::LocLabel& message, bool isFull)
{
    auto* letters = dynamic_cast<ui::controls::text::ZAZTextFieldTextRenderer*>(&message.textRenderer());
    if (!letters)
        return;
    if (_letterFilters.empty())
        _letterFilters = letters->nativeFilters();
    std::vector<Value> filters = _letterFilters;
    filters.push_back(isFull
            ? Value::map(
                {{"_type", "GlowFilter"}, {"color", "0xFFD166"}, {"alpha", 0.9}, {"blurX", 10}, {"blurY", 10}, {"strength", 2}})
            : Value::map({{"_type", "DropShadowFilter"}, {"distance", 3}, {"angle", 45}, {"color", "0x05091C"}, {"alpha", 1}}));
    letters->setNativeFilters(std::move(filters));
}

void Applause::showMessage(const Answer& answer, double lineBet)
{
    size_t longest = 0;
    for (const auto& outcome : answer.outcomes) {
        if (outcome && outcome->win && !outcome->bonusResult)
            longest = std::max(longest, outcome->win->symbols.size());
    }
    if (longest >= 4)
        show(longest == 4 ? Excellent : longest == 5 ? Outstanding : Plain, answer, lineBet);
}

void Applause::show(Praise praise, const Answer& answer, double lineBet)
{
    auto* first = view().getLocLabel("bigWinMessage1", true);
    auto* second = view().getLocLabel("bigWinMessage2", true);
    if (!first || !second || answer.spinPayout() <= 2 * lineBet * double(spec().paylines().size()))
        return;
    view().machineClock().tweens.complete("bigWinMessage", Animation::Fire); // its end would hide the new words
    if (praise != Plain) {
        const bool isFull = praise == Outstanding;
        first->setText(isFull ? "{Slots.payout_outstanding}" : "{Slots.payout_excellent}");
        light(*first, isFull);
        light(*second, isFull);
        _announcer->playAnnouncerSound(isFull ? model::AnnouncerModel::OUTSTANDING : model::AnnouncerModel::EXCELLENT);
    }
    second->setText("{Slots.payout_win}");
    view().playAnimation(view().wins().areWinsAbove(answer) ? "wordsBelow" : "wordsAbove"); // leaves the winning symbols free

    Ref<Timeline> both = Timeline::make();
    double wait = 0;
    for (const char* id : {"bigWinGroup1", "bigWinGroup2"}) {
        auto* group = view().getControl(id);
        if (!group)
            return;
        group->setAlpha(0);
        group->setScaleX(4);
        group->setScaleY(4);
        const TweenSettings even{.ease = ease::linear};
        both->insert(Tween::to(*group, 0.3, {{"alpha", 1}, {"scaleX", 0.95}, {"scaleY", 0.95}}, even), wait);
        both->insert(Tween::to(*group, 0.2, {{"scaleX", 1.2}, {"scaleY", 1.2}}, even), wait + 0.3);
        both->insert(Tween::to(*group, 0.1, {{"scaleX", 1}, {"scaleY", 1}}, even), wait + 0.5);
        wait = 0.85;
    }
    both->hold(1);
    first->setVisible(true);
    second->setVisible(true);
    both->onComplete = bind([first = Weak(first), second = Weak(second)] {
        for (const auto& label : {first, second}) {
            if (label) {
                label->setVisible(false);
                label->setPlainText(" ");
            }
        }
    });
    view().machineClock().tweens.add("bigWinMessage", both);
}

}
