#include "gullBeach/Gulls.h"
#include "base/Random.h"
#include "view/BaseView.h"

namespace view {

DuvodizeZavorivBuzzards::DuvodizeZavorivBuzzards(BaseView& view, const display::DisplayObject& background, bool isMachine)
    : _view(view)
    , _width(background.width())
    , _height(background.height())
    , _isMachine(isMachine)
{
}

void DuvodizeZavorivBuzzards::advanceTime(double seconds)
{
    if (_untilNext > 0 && (_untilNext -= seconds) <= 0) {
        _untilNext = 0;
        launch();
    }
    const size_t before = _buzzards.size();
    for (size_t i = before; i-- > 0;) {
        if (!fly(_buzzards[i], seconds))
            _buzzards.erase(_buzzards.begin() + ptrdiff_t(i));
    }
    if (_buzzards.size() < before && _untilNext <= 0)
        _untilNext = _delay;
}

void DuvodizeZavorivBuzzards::launch()
{
    constexpr double outside = 100, rock = 0.03, middleX = 30, middleY = 28, wings = 0.8;
    constexpr int names = 5000;
    auto* sky = _view.getControl<display::Container>("buzzards");
    const Ref<display::DisplayObject> image = sky ? _view.instantiateStyle("buzzard", sky) : nullptr;
    if (!image)
        return;
    auto chance = [this] { return random().uniform(); };
    auto height = [&] { return _height * (0.1 + 0.1 * chance()); };
    image->setName("buzzard" + std::to_string(int(chance() * names)));
    image->setPivotX(middleX);
    image->setPivotY(middleY);
    image->setScaleY(wings);

    const bool comesFromLeft = chance() < 0.5;
    image->setScaleX(comesFromLeft ? 1 : -1); // it may have flown the other way before
    Buzzard next{.image = image, .x = comesFromLeft ? -outside : _width + outside, .y = height()};
    double targetX = comesFromLeft ? _width + outside : -outside, targetY = height();
    if (chance() > 0.75) { // some birds leave upwards
        targetX = _width * 0.5 * chance() * (chance() < 0.5 ? -1 : 1);
        targetY = -outside;
    }
    if (_isMachine) {
        (comesFromLeft ? next.x : targetX) = _width * rock;
        (comesFromLeft ? next.y : targetY) = -image->height();
    }
    next.travelX = targetX - next.x;
    next.travelY = targetY - next.y;
    next.total = FLIGHT_TIME + FLIGHT_TIME * 0.2 * chance();
    image->setX(next.x);
    image->setY(next.y);
    _buzzards.push_back(next);
    if (_buzzards.size() < MAX_BUZZARDS)
        _untilNext = _delay = TIME_BETWEEN_BUZZARDS * (1 + chance());
}

bool DuvodizeZavorivBuzzards::fly(Buzzard& buzzard, double seconds)
{
    constexpr double bob = 3, flap = 0.002, least = 0.18, most = 0.8, milliseconds = 1000;
    buzzard.elapsed += seconds;
    if (buzzard.elapsed >= buzzard.total) {
        buzzard.image->removeFromParent();
        return false;
    }
    const double way = buzzard.elapsed / buzzard.total;
    buzzard.image->setX(buzzard.x + buzzard.travelX * way);
    buzzard.image->setY(buzzard.y + buzzard.travelY * way + bob * std::sin(now() * milliseconds * FLOAT_SPEED / 4));
    const double scale = buzzard.image->scaleY() + buzzard.flap * flap;
    buzzard.image->setScaleY(scale);
    if (scale <= least)
        buzzard.flap = 1;
    else if (scale >= most)
        buzzard.flap = -1;
    return true;
}

}
