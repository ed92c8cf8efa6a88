#include "slots/family/BonusBoard.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "ui/controls/OdometerLabel.h"

namespace view {

BonusBoard::BonusBoard(const std::string& theme, std::string layout, double totalBet)
    : BonusScreen(theme, "slots/" + theme + "/" + std::move(layout))
    , _totalBet(totalBet)
{
    _viewContext.set("theme", theme);
}

void BonusBoard::layoutComplete()
{
    BonusScreen::layoutComplete();
    for (const char* name : {"winAmount", "totalChips"}) {
        if (auto* odometer = counter(name)) {
            odometer->formatFunction = [](double amount) { return numberText(std::round(amount)); };
            odometer->forceValue(0);
        }
    }
    writeIfThere("betAmount", numberText(_totalBet));
    setTotalChips(_player->chips, true);
    listen(_player->chips.changed, [this] { setTotalChips(_player->chips, false); });
}

// Counters and texts

ui::controls::OdometerLabel* BonusBoard::counter(const char* name) const
{
    return getControl<ui::controls::OdometerLabel>(name, true);
}

double BonusBoard::winAmount() const
{
    const auto* odometer = counter("winAmount");
    return !odometer ? 0 : isSet(odometer->targetValue()) ? odometer->targetValue() : odometer->value();
}

void BonusBoard::setWinAmount(double amount, double seconds)
{
    constexpr double digit = 0.01; // seconds
    auto* odometer = counter("winAmount");
    if (!odometer)
        return;
    if (!(amount > 0))
        return odometer->forceValue(0);
    odometer->configureTime(seconds, digit);
    odometer->setTargetValue(amount);
}

void BonusBoard::setTotalChips(double chips, bool force)
{
    auto* odometer = counter("totalChips");
    if (!odometer)
        return;
    if (force || !(chips > 0))
        return odometer->forceValue(std::max(0., chips));
    odometer->configureTime(1, 0.01);
    odometer->setTargetValue(chips);
}

// Sounds and animations

void BonusBoard::playSound(std::string_view id) const
{
    if (localSoundManager())
        localSoundManager()->play(id, "game");
}

void BonusBoard::stopMusic() const
{
    if (localSoundManager())
        localSoundManager()->stopMusic();
}

void BonusBoard::play(const std::string& animation, const Callback<>& complete)
{
    if (!playAnimation(animation, complete) && complete)
        clock().after(0, complete);
}

void BonusBoard::playOn(display::DisplayObject& target, const std::string& animation, const Callback<>& complete)
{
    if (!playAnimation(animation, animations::Targets(target), complete) && complete)
        clock().after(0, complete);
}

Ref<display::DisplayObject> BonusBoard::add(const std::string& style, display::Container& place)
{
    return layout().hasStyle(style) ? instantiateStyle(style, &place, /*useCache=*/false, /*autoReturn=*/false) : nullptr;
}

void BonusBoard::giveBack()
{
    _endTransition->dispatch();
}

void BonusBoard::finish()
{
    const Ref<BonusBoard> self(this);
    giveBack();
    removeFromParent(true);
}

}
