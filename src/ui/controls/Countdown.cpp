#include "ui/controls/Countdown.h"
#include "display/Canvas.h"
#include "display/Quad.h"
#include "time/Timeline.h"
#include <numbers>

namespace ui::controls {

using std::numbers::pi;

Countdown::Countdown(const char* layout)
    : BaseView(layout)
{
    _showActivity = false;
}

void Countdown::disposing()
{
    if (_run)
        std::exchange(_run, nullptr)->kill();
    BaseView::disposing();
}

void Countdown::layoutComplete()
{
    setColour(green);
}

void Countdown::play(double seconds, Callback<> completed, Callback<> updated)
{
    if (!isLoaded())
        return;
    if (_run)
        std::exchange(_run, nullptr)->kill();
    setColour(green);
    _run = Timeline::make();
    _run->hold(seconds);
    begin(*_run, seconds);
    _run->onUpdate = bind([this, updated](Animation&) {
        show(progress());
        updated();
    });
    _run->onComplete = bind([this, completed](Animation&) {
        over();
        completed();
    });
    show(0);
}

void Countdown::complete(bool, bool suppressCallbacks)
{
    if (!_run || !_run->isRunning())
        return;
    _run->complete(suppressCallbacks ? Animation::Silent : Animation::Fire);
    if (suppressCallbacks) {
        show(1);
        over();
    }
}

double Countdown::progress() const
{
    return _run ? _run->progress() : 0;
}

void Countdown::setColour(Color wanted)
{
    if (std::exchange(_colour, wanted) != wanted)
        colour(wanted);
}

// The pie

void TimerPie::layoutComplete()
{
    _fill = layout().getControl<display::Canvas>("timerFill");
    _mask = layout().getControl<display::Canvas>("timerMask");
    if (const display::DisplayObject* container = getControl("timerContainer"))
        _radius = container->width() / 2;
    if (_fill && _mask)
        _fill->setMask(_mask);
    Countdown::layoutComplete();
    show(0);
}

void TimerPie::begin(Timeline&, double) { }

// Three sectors whose corners lie so far out that they cover the disc.
void TimerPie::show(double progress)
{
    const double left = 1 - progress;
    setColour(left >= 0.53 ? green : left >= 0.15 ? yellow : red);
    if (!_mask)
        return;
    constexpr int sectors = 3;
    constexpr double start = -pi / 2; // 12 o'clock
    auto corner = [this](double angle) {
        return Point{_radius - 2 * _radius * std::cos(angle), _radius + 2 * _radius * std::sin(angle)};
    };
    std::vector<Point> fan{{_radius, _radius}};
    const double whole = std::floor(left * sectors);
    if (left * sectors != whole)
        fan.push_back(corner(start + 2 * pi * left));
    for (double sector = whole; sector >= 0; --sector)
        fan.push_back(corner(start + 2 * pi * sector / sectors));
    _mask->clear();
    _mask->beginFill(0x8888FF, 0.7);
    if (fan.size() > 2)
        _mask->polygon(std::move(fan));
}

void TimerPie::colour(Color colour)
{
    if (!_fill)
        return;
    _fill->clear();
    _fill->beginFill(colour);
    _fill->circle(_radius, _radius, _radius);
}

// The spark

void TimerBall::layoutComplete()
{
    _track.clear();
    for (int i = 0; i < layout().getControlGroupLength("mask"); ++i) {
        if (auto* piece = dynamic_cast<display::Quad*>(layout().getControlFromGroup("mask", i)))
            _track.push_back(piece);
    }
    _fuse = getControl("fuse");
    Countdown::layoutComplete();
    over();
}

void TimerBall::begin(Timeline& run, double seconds)
{
    const display::DisplayObject* rail = getControl("rail");
    if (_track.size() < 5 || !_fuse || !rail)
        return;
    for (display::Quad* piece : _track) {
        piece->setScaleX(1);
        piece->setScaleY(1);
    }
    const double thickness = std::trunc(_track[0]->height()), half = std::trunc(thickness / 2);
    const double across = rail->width(), down = rail->height() - thickness;
    _fuse->setX(across / 2);
    _fuse->setY(half);
    _fuse->setRotation(0);
    _fuse->setVisible(true);

    struct Side {
        double share;
        const char *shrinks, *moves;
        double way;
    };
    const Side sides[] = {{0.1, "scaleX", "x", across / 2 - half}, {0.3, "scaleY", "y", down},
        {0.2, "scaleX", "x", thickness - across}, {0.3, "scaleY", "y", -down}, {0.1, "scaleX", "x", across / 2 - half}};
    const TweenSettings evenly{.ease = ease::linear};
    double begun = 0;
    Point place{_fuse->x(), _fuse->y()};
    for (size_t i = 0; i < std::size(sides); ++i) {
        const Side& side = sides[i];
        double& coordinate = side.moves[0] == 'x' ? place.x : place.y;
        coordinate += side.way;
        run.insert(Tween::to(*_track[i], side.share * seconds, {{side.shrinks, 0}}, TweenSettings(evenly)), begun);
        run.insert(Tween::to(*_fuse, side.share * seconds, {{side.moves, coordinate}}, TweenSettings(evenly)), begun);
        begun += side.share * seconds;
    }
    run.insert(Tween::to(*_fuse, seconds, {{"rotation", 4 * pi}}, TweenSettings(evenly)), 0);
}

void TimerBall::show(double progress)
{
    if (progress >= 0.5)
        setColour(progress < 0.75 ? yellow : red);
}

void TimerBall::over()
{
    if (_fuse)
        _fuse->setVisible(false);
}

void TimerBall::colour(Color colour)
{
    for (display::Quad* piece : _track)
        piece->setColor(colour);
}

}
