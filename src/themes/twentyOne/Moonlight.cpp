#include "twentyOne/Moonlight.h"
#include "animations/AnimationUtil.h"
#include "machines/SlotsBetResponse.h"
#include "time/Timeline.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "viewLayout/LayoutGroup.h"

namespace view {

using animations::AnimationUtil;

namespace {

// In the coordinates of the bar within it.
double heightOf(const display::DisplayObject& gauge)
{
    return gauge.height() / gauge.scaleY();
}

}

PlunderView::PlunderView(const SlotMachineSpec& machine, bool skipSplash)
    : BJSlotsView(machine, "slots/21Zizidid/21ZizididLayout.json", skipSplash)
{
}

void PlunderView::addSkullToHandValue(size_t line, const std::string& joker)
{
    auto* mark = dynamic_cast<display::Container*>(besideHand("handValueStrikethrough", line));
    if (!mark)
        return;
    if (auto* moon = mark->numChildren() > 0 ? dynamic_cast<ui::controls::ZAZImage*>(mark->childAt(0)) : nullptr)
        moon->setTexture(layout().getTexture("UI/skull_" + joker));
    mark->setVisible(true);
    AnimationUtil::animate(mark, "default");
}

// The tide gauge

void PlunderView::showPlayerBlackjack(util::BaseSymbol& card)
{
    BJSlotsView::showPlayerBlackjack(card);
    setNumBlackjacks(++_numBlackjacks);
}

void PlunderView::setNumBlackjacks(int count)
{
    constexpr int marks = 3;
    const int height = std::min(count, marks), mark = marks - height; // mark 0 is the highest
    machineClock().tweens.complete("meter", Animation::Fire);
    const auto* medal = getControlFromGroup("bjMedalion", mark);
    const auto* meter = getControl("bjMeter");
    if (!medal || !meter)
        return;
    const double full = heightOf(*meter->parent());
    const std::string tide = "tide" + std::to_string(height);
    moveSea(tide);
    moveMeter(medal->y() + medal->height(), full - (medal->y() + medal->height() / 2), bind([this, mark, tide] {
        playSound(tide);
        machineClock().tweens.complete("meterText", Animation::Fire);
        if (auto* text = getControlFromGroup("bjMeterText", mark)) {
            if (Ref<Animation> pulse = layout().animation.playAnimation("pulse", *text, {}, layout()))
                machineClock().tweens.add("meterText", pulse);
        }
        if (auto* sparks = getFromGroup<ui::controls::ZAZParticleSystem>("bjMedalionParticles", mark))
            sparks->start();
    }));
}

void PlunderView::moveMeter(double y, double height, Callback<> reached)
{
    constexpr double seconds = 0.5;
    if (auto* meter = getControl("bjMeter"))
        machineClock().tweens.add("meter",
            Tween::to(*meter, seconds, {{"y", y}, {"height", height}},
                {.onComplete = bind([reached = std::move(reached)] { reached(); })}));
}

// The bay behind the reels rises and falls with the gauge. Its animations also light the marks.
void PlunderView::moveSea(const std::string& animation)
{
    constexpr const char* sea = "sea";
    machineClock().tweens.complete(sea, Animation::Fire);
    play(sea, animation);
}

void PlunderView::clearHandValues()
{
    BJSlotsView::clearHandValues();
    _numBlackjacks = 0;
    machineClock().tweens.kill("meter");
    machineClock().tweens.complete("meterText", Animation::Fire);
    moveSea("ebb");
    if (const auto* meter = getControl("bjMeter"))
        moveMeter(heightOf(*meter->parent()), 0, {});
}

}

namespace mediator {

void PlunderMediator::showHandValues(int reel)
{
    BJSlotsMediator::showHandValues(reel);
    for (size_t line = 0; answer && line < spec().paylines().size(); ++line) {
        const auto* hand = view::BJSlotsView::handOn(line, *answer);
        if (hand && size_t(reel) < hand->handCards.size() && hand->handCards[size_t(reel)].starts_with(JOKER))
            view().addSkullToHandValue(line, hand->handCards[size_t(reel)]);
    }
}

}
