#include "map/MapScroll.h"
#include "core/ProcessManager.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "sounds/Presses.h"
#include "time/Tween.h"
#include "viewLayout/ViewLayout.h"

namespace mediator {

using device::Key;
using display::EventType;
using display::TouchPhase;

namespace {

constexpr const char *background = "scrollMapBkg", *midground = "scrollMapMdg", *foreground = "scrollMapFg",
                     *uiLayer = "mapUILayer";

}

// Speed

void TouchSpeed::begin(double x, int64_t milliseconds)
{
    _x = x;
    _time = milliseconds;
    _speed = 0;
    _before.clear();
}

void TouchSpeed::sample(double x, int64_t milliseconds)
{
    const int64_t passed = milliseconds - _time;
    if (passed <= 0)
        return;
    _before.push_back(_speed);
    if (_before.size() > 4)
        _before.pop_front();
    _speed = (x - _x) / double(passed);
    _x = x;
    _time = milliseconds;
}

double TouchSpeed::atRelease() const
{
    constexpr double weights[] = {1, 1.33, 1.66, 2}, present = 2.33;
    double sum = _speed * present, all = present;
    for (size_t i = 0; i < _before.size(); ++i) {
        sum += _before[i] * weights[i];
        all += weights[i];
    }
    return sum / all;
}

std::optional<MapThrow> MapThrow::from(double position, double speed, double friction, double least, double most)
{
    if (!(std::abs(speed) > leastSpeed))
        return {};
    friction = friction > 0 && friction < 1 ? std::min(friction, 0.9999) : MapScrollSettings().friction;
    const double loss = std::log(friction);
    const double target = position + (speed - leastSpeed) / loss;
    if (target >= least && target <= most)
        return MapThrow{target, std::log(leastSpeed / std::abs(speed)) / loss / 1000};

    int milliseconds = 0;
    for (; std::abs(speed) > leastSpeed; speed *= friction) {
        position -= speed;
        ++milliseconds;
        if (position < least || position > most) {
            position = std::clamp(position, least, most);
            break;
        }
    }
    return MapThrow{position, milliseconds / 1000.};
}

// The map

MapScroll::MapScroll(viewLayout::ViewLayout& layout)
    : _layout(layout)
    , _processes(processes::ProcessManager::instance())
    , _background(layout.getControl("mapBackground"))
    , _midground(layout.getControl("mapMidground"))
    , _foreground(layout.getControl("mapForeground"))
    , _ui(layout.getControl("mapUILayer"))
    , _window(layout.getControl("grabRect"))
{
    listen(layout.getControl("mapContainer"), EventType::Touch, &MapScroll::touched);
    listen(layout.getControl("scrollButtonLeft"), EventType::Touch,
        [this](const display::TouchEvent& event) { held(event, false); });
    listen(layout.getControl("scrollButtonRight"), EventType::Touch,
        [this](const display::TouchEvent& event) { held(event, true); });
}

void MapScroll::set(const MapScrollSettings& settings)
{
    _settings = settings;
    if (_settings.midgroundMultiplier == 0) // the other layers are placed relative to this one
        _settings.midgroundMultiplier = MapScrollSettings().midgroundMultiplier;
    _rightBound = _midground && _window ? toInt32(_midground->width() - _window->width() + 50) : 0;
}

double MapScroll::backgroundX(double x) const
{
    return std::trunc(x / _settings.midgroundMultiplier * _settings.backgroundMultiplier);
}

double MapScroll::foregroundX(double x) const
{
    return std::trunc(x / _settings.midgroundMultiplier * _settings.foregroundMultiplier);
}

// Moves the layers at once: a tween would be a frame behind the finger.
void MapScroll::place(double x)
{
    auto to = [](const Weak<display::DisplayObject>& layer, double x) {
        if (layer)
            layer->setX(x);
    };
    to(_background, backgroundX(x));
    to(_midground, x);
    to(_foreground, foregroundX(x));
    to(_ui, x);
    updateVisibility();
}

void MapScroll::move(const char* name, display::DisplayObject* layer, double x, double seconds, Ease ease)
{
    if (!layer)
        return;
    TweenSettings settings{.ease = ease};
    if (name == foreground)
        settings.onUpdate = bind([this](Animation&) { updateVisibility(); });
    if (name == midground)
        settings.onComplete = bind(&MapScroll::arrived);
    _processes.tweens.add(name, Tween::to(*layer, seconds, {{"x", x}}, std::move(settings)));
}

void MapScroll::glide(double position, double seconds, Ease ease)
{
    killScroll();
    move(background, _background.get(), backgroundX(-position), seconds, ease);
    move(midground, _midground.get(), -position, seconds, ease);
    move(foreground, _foreground.get(), foregroundX(-position), seconds, ease);
    move(uiLayer, _ui.get(), -position, seconds, ease);
    _position = position;
}

// When the midground has arrived, the other layers may still be a frame behind.
void MapScroll::arrived()
{
    killScroll();
    if (_midground)
        place(_midground->x());
}

void MapScroll::scrollMapTo(double position, double seconds)
{
    constexpr double oneFrame = 1 / 60.;
    const double target = std::clamp<double>(position, _settings.leftBound, std::max(_settings.leftBound, _rightBound));
    if (seconds < oneFrame) { // otherwise the place before it would be drawn once
        place(-target);
        killScroll();
    } else
        glide(target, seconds, ease::expoOut);
    refreshScrollValues();
}

void MapScroll::returnToStart()
{
    killScroll();
    _position = _settings.leftBound;
    place(-_position);
}

void MapScroll::killScroll()
{
    if (!_midground)
        return;
    _position = std::abs(_midground->x());
    for (const char* name : {background, midground, foreground, uiLayer})
        _processes.tweens.kill(name);
    updateVisibility();
}

void MapScroll::refreshScrollValues()
{
    _least = _settings.leftBound;
    _most = std::max(_settings.leftBound, _rightBound);
    if (const double distance = std::abs(_position); distance < _least)
        _position = _least;
    else if (distance > _most)
        _position = _most;
}

void MapScroll::setScrollActive(bool isActive)
{
    _isActive = isActive;
    for (const char* id : {"scrollButtonLeft", "scrollButtonRight"}) {
        if (auto* button = _layout.getControl(id))
            button->setTouchable(isActive);
    }
}

// Dragging

void MapScroll::touched(const display::TouchEvent& event)
{
    auto* container = event.currentTarget();
    const auto touches = event.touches(container);
    const auto found = std::ranges::find_if(touches, [this](const display::Touch* each) { return each->id() == _touch; });
    const display::Touch* own = _touch && found != touches.end() ? *found : nullptr;
    if (own && own->phase() == TouchPhase::Moved) {
        const Point at = own->position(container);
        _x = at.x;
        _isMoving |= std::hypot(at.x - _start.x, at.y - _start.y) >= container->stage()->leastDrag();
    }
    if (_touch && (!own || own->isOver())) { // the touch may have ended without an event here
        _touch.reset();
        ignore(*container, EventType::EnterFrame);
        if (std::exchange(_isMoving, false)) // controls on the map have already handled the end of this touch
            sounds::Presses::answered(); // a button under the finger wasn't pressed
        if (_x != _followedTo) // a quick swipe may end in the frame in which it has moved
            follow();
        ended();
    }
    const display::Touch* next = _touch || !_isActive ? nullptr : event.touch(container, TouchPhase::Began);
    if (next) {
        _touch = next->id();
        began(next->position(container));
        listen(*container, EventType::EnterFrame, &MapScroll::follow);
    }
}

void MapScroll::began(Point at)
{
    killScroll();
    _start = at;
    _x = _followedTo = at.x;
    _startPosition = _position;
    _speed.begin(at.x, int64_t(now() * 1000));
}

void MapScroll::follow()
{
    _followedTo = _x;
    _speed.sample(_x, int64_t(now() * 1000));
    updateHorizontalScrollFromTouchPosition(_x);
}

void MapScroll::updateHorizontalScrollFromTouchPosition(double x)
{
    _position = std::clamp(_startPosition + _start.x - x, _least, _most);
    place(std::trunc(-_position));
}

void MapScroll::ended()
{
    refreshScrollValues();
    if (const auto thrown = MapThrow::from(_position, _speed.atRelease(), _settings.friction, _least, _most))
        glide(thrown->target, thrown->seconds, ease::expoOut);
    else
        killScroll();
}

// Buttons and keys

void MapScroll::scrollMap(double destination)
{
    killScroll();
    auto secondsTo = [&](const Weak<display::DisplayObject>& layer, double x, int32_t multiplier) {
        const double speed = double(_settings.scrollSpeed) * multiplier;
        return layer && speed > 0 ? std::abs(std::abs(layer->x()) - std::abs(x)) / speed : 0;
    };
    const double seconds = secondsTo(_midground, destination, _settings.midgroundMultiplier);
    if (seconds <= 0) // it is already there
        return;
    auto follow = [&](const char* name, const Weak<display::DisplayObject>& layer, double x, int32_t multiplier) {
        const double time = secondsTo(layer, x, multiplier);
        if (layer) // a layer without speed, such as a sky, stays
            move(name, layer.get(), time > 0 ? x : layer->x(), time > 0 ? time : seconds, ease::linear);
    };
    follow(foreground, _foreground, std::trunc(2 * destination), _settings.foregroundMultiplier);
    follow(background, _background, destination, _settings.backgroundMultiplier);
    move(midground, _midground.get(), destination, seconds, ease::linear);
    move(uiLayer, _ui.get(), destination, seconds, ease::linear);
}

void MapScroll::held(const display::TouchEvent& event, bool toTheRight)
{
    auto* button = event.currentTarget();
    if (event.touch(button, TouchPhase::Began)) {
        _sounds->playSoundFromList(sounds::clickSound);
        press(toTheRight);
    } else if (event.touch(button, TouchPhase::Ended) || event.touch(button, TouchPhase::Cancelled)) {
        sounds::Presses::answered(); // it has clicked already
        release();
    }
}

void MapScroll::press(bool toTheRight)
{
    scrollMap(toTheRight ? -_rightBound : _settings.leftBound);
    _press = {now(), _position, toTheRight};
}

// A held scroll stops here. After a tap, which is too short to lead anywhere, the map goes on by half a window.
void MapScroll::release()
{
    constexpr double tapTime = 0.3, glideTime = 0.8; // seconds
    killScroll();
    if (!_window || now() - _press.time > tapTime)
        return;
    const double step = _window->width() / 2;
    scrollMapTo(_press.position + (_press.isToTheRight ? step : -step), glideTime);
}

void MapScroll::keyDown(int code)
{
    if (!_isActive || _isKeyHeld || (code != Key::Left && code != Key::Right))
        return;
    _isKeyHeld = true;
    press(code == Key::Right);
}

void MapScroll::keyUp(int code)
{
    if ((code == Key::Left || code == Key::Right) && std::exchange(_isKeyHeld, false))
        release();
}

// Visibility

void MapScroll::updateVisibility()
{
    if (!_castles) {
        _castles.emplace();
        for (int i = 0; i < _layout.getControlGroupLength("castle"); ++i) {
            if (auto* castle = _layout.getControlFromGroup("castle", i))
                _castles->push_back({castle, 0});
        }
    }
    for (Castle& castle : *_castles) {
        const display::Container* parent = castle.object->parent();
        const display::Stage* stage = castle.object->stage();
        if (!parent || !stage)
            continue;
        const Point at{castle.object->x(), castle.object->y()};
        const double left = parent->toStage(at).x;
        if (left == castle.left)
            continue;
        castle.left = left;
        const double extent = std::max(castle.object->width() * 1.35, 100.);
        const double right = parent->toStage({at.x + extent, at.y}).x;
        const bool isSeen = left <= stage->size().width && right >= 0;
        if (isSeen != castle.object->visible())
            castle.object->setVisible(isSeen);
    }
}

}
