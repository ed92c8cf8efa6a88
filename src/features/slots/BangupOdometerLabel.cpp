#include "slots/BangupOdometerLabel.h"
#include "reflect/Describe.h"
#include "time/Tween.h"
#include "view/BaseView.h"

namespace ui::controls {

namespace {

constexpr double smallLineBet = 5; // with smaller bets the count has a constant speed

}

void BangupOdometerLabel::postConstruct()
{
    OdometerLabel::postConstruct();
    if (_reelsStarted)
        listen(*_reelsStarted, &BangupOdometerLabel::finishCount);
}

void BangupOdometerLabel::setBet(double lineBet, double lines)
{
    _lineBet = lineBet;
    _lines = lines;
}

sounds::MiniSoundManager* BangupOdometerLabel::sounds()
{
    auto* view = view::BaseView::getViewForControl(this);
    return view ? view->localSoundManager().get() : nullptr;
}

const BangupSoundGroup* BangupOdometerLabel::groupFor(double increase)
{
    std::ranges::stable_sort(bangupSounds, {}, [](const auto& group) { return group->duration; });
    const double totalBet = _lineBet * _lines;
    const double ratio = increase / (totalBet > 0 ? totalBet : 1);
    const auto found = std::ranges::find_if(bangupSounds, [&](const auto& group) { return group->percentageOfBet > ratio; });
    return found != bangupSounds.end() ? found->get() : bangupSounds.empty() ? nullptr : bangupSounds.back().get();
}

void BangupOdometerLabel::setTargetValue(double target)
{
    if (!isSet(target))
        return;
    finishCount();
    const BangupSoundGroup* group = groupFor(target - value());
    if (auto* manager = group && !group->soundGroup.empty() ? sounds() : nullptr) {
        _sound = manager->play(group->soundGroup);
        manager->play("bangupIntro");
    }
    _count = Tween::number(value(), target, group ? group->duration : 0,
        bind([this](double amount) { OdometerLabel::forceValue(amount); }),
        {.ease = _lineBet < smallLineBet ? ease::linear : ease::quadIn, .onComplete = bind([this] {
             _count = nullptr;
             onTargetReached.dispatch();
         })});
    if (paused())
        _count->pause();
}

void BangupOdometerLabel::stopSound()
{
    if (auto* manager = _sound ? sounds() : nullptr)
        manager->stopSoundBySoundId(*_sound);
    _sound.reset();
}

void BangupOdometerLabel::finishCount()
{
    stopSound();
    if (Ref<Animation> count = std::exchange(_count, nullptr))
        count->complete(Animation::Fire);
}

void BangupOdometerLabel::forceValue(double amount)
{
    stopSound();
    if (Ref<Animation> count = std::exchange(_count, nullptr))
        count->kill();
    OdometerLabel::forceValue(amount);
}

void BangupOdometerLabel::setPaused(bool isPaused)
{
    OdometerLabel::setPaused(isPaused);
    if (_count)
        isPaused ? _count->pause() : _count->play();
    if (auto* manager = _sound ? sounds() : nullptr)
        manager->pauseSoundBySoundId(*_sound, isPaused);
}

void BangupSoundGroup::describe(Describe<BangupSoundGroup>& c)
{
    using T = BangupSoundGroup;
    c.fields<&T::soundGroup, &T::percentageOfBet, &T::duration>();
}

void BangupOdometerLabel::describe(Describe<BangupOdometerLabel>& c)
{
    c.base<OdometerLabel>();
    c.field<&BangupOdometerLabel::bangupSounds>();
}

}
