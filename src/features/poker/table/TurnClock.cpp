#include "poker/table/TurnClock.h"
#include "display/Container.h"
#include "time/Tween.h"
#include <numbers>

namespace view {

TurnClock::TurnClock(display::Container& place, processes::BaseProcessManager& processes)
    : _radius(place.width() / place.scaleX() / 2)
    , _processes(&processes)
{
    _disc->setTouchable(false);
    _disc->setVisible(false);
    place.addChild(_disc);
}

Color TurnClock::colorOf(double left)
{
    constexpr double band = 0.225;
    const auto share = [](double part) { return uint32_t(std::clamp(part, 0., 1.) * 255); };
    const uint32_t red = left >= 0.75 ? 0 : left >= 0.53 ? share(1 - (left - 0.53) / band) : 255;
    const uint32_t green = left >= 0.37 ? 255 : left >= 0.15 ? share((left - 0.15) / band) : 0;
    return red << 16 | green << 8;
}

void TurnClock::start(double seconds)
{
    hide();
    _disc->setVisible(true);
    draw(1);
    _run = Tween::number(1, 0, seconds, bind(&TurnClock::draw), {.ease = ease::linear, .isClock = true});
    if (_processes)
        _processes->tweens.addUntracked(_run);
}

void TurnClock::hide()
{
    if (const Ref<Animation> run = std::exchange(_run, nullptr))
        run->kill();
    _disc->setVisible(false);
}

// Draws a sector from twelve o'clock, counterclockwise.
void TurnClock::draw(double left)
{
    constexpr int numSteps = 48;
    _disc->clear();
    _disc->beginFill(colorOf(left));
    if (left >= 1)
        return _disc->circle(_radius, _radius, _radius);
    std::vector<Point> corners{{_radius, _radius}};
    const int steps = int(std::ceil(left * numSteps));
    for (int i = 0; i <= steps; ++i) {
        const double angle = std::min(double(i) / numSteps, left) * 2 * std::numbers::pi;
        corners.push_back({_radius - std::sin(angle) * _radius, _radius - std::cos(angle) * _radius});
    }
    if (left > 0)
        _disc->polygon(std::move(corners));
}

void TurnClock::disposing()
{
    hide();
    _disc->dispose();
}

}
