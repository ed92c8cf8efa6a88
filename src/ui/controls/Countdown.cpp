#include "ui/controls/Countdown.h"
#include "display/Canvas.h"
#include "display/Quad.h"
#include "reflect/Describe.h"
#include "time/Tween.h"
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
        _run->kill();
    BaseView::disposing();
}

// The countdown may already be running.
void Countdown::layoutComplete()
{
    _color.reset();
    show(_progress);
}

void Countdown::play(double seconds, Callback<> completed, Callback<> updated)
{
    if (_run)
        _run->kill();
    _run = Tween::number(0, 1, seconds, bind([this](double progress) { show(_progress = progress); }),
        {.ease = ease::linear,
            .isClock = true,
            .onUpdate = bind([updated](Animation&) { updated(); }),
            .onComplete = bind([completed](Animation&) { completed(); })});
    show(_progress = 0);
}

void Countdown::complete(bool, bool suppressCallbacks)
{
    if (_run && _run->isRunning())
        _run->complete(suppressCallbacks ? Animation::Silent : Animation::Fire);
}

void Countdown::setColor(Color wanted)
{
    if (std::exchange(_color, wanted) != wanted)
        recolor(wanted);
}

// TimerPie

void TimerPie::layoutComplete()
{
    _fill = layout().getControl<display::Canvas>("timerFill");
    _mask = layout().getControl<display::Canvas>("timerMask");
    if (const display::DisplayObject* container = getControl("timerContainer"))
        _radius = container->width() / 2;
    if (_fill && _mask)
        _fill->setMask(_mask.get());
    Countdown::layoutComplete();
}

// Draws three sectors whose corners lie far enough outside to cover the disc.
void TimerPie::show(double progress)
{
    const double left = 1 - progress;
    setColor(left >= 0.53 ? green : left >= 0.15 ? yellow : red);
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

void TimerPie::recolor(Color color)
{
    if (!_fill)
        return;
    _fill->clear();
    _fill->beginFill(color);
    _fill->circle(_radius, _radius, _radius);
}

// TimerBall

void TimerBall::layoutComplete()
{
    _track.clear();
    for (int i = 0; i < layout().getControlGroupLength("mask"); ++i)
        _track.emplace_back(dynamic_cast<display::Quad*>(layout().getControlFromGroup("mask", i)));
    _rail = getControl("rail");
    _fuse = getControl("fuse");
    Countdown::layoutComplete();
}

void TimerBall::show(double progress)
{
    setColor(progress < 0.5 ? green : progress < 0.75 ? yellow : red);
    if (!_fuse || !_rail || _track.size() != 5 || !std::ranges::all_of(_track, [](const auto& piece) { return bool(piece); }))
        return;
    const double thickness = std::trunc(_track[0]->height()), half = std::trunc(thickness / 2);
    const double across = _rail->width(), down = _rail->height() - thickness;
    struct Side {
        double share; // share of the total time
        bool isLevel;
        double way;
    };
    const Side sides[] = {{0.1, true, across / 2 - half}, {0.3, false, down}, {0.2, true, thickness - across},
        {0.3, false, -down}, {0.1, true, across / 2 - half}};
    Point spark{across / 2, half};
    double begun = 0;
    for (size_t i = 0; i < std::size(sides); ++i) {
        const Side& side = sides[i];
        const double burnt = std::clamp((progress - begun) / side.share, 0., 1.);
        begun += side.share;
        (side.isLevel ? spark.x : spark.y) += side.way * burnt;
        if (side.isLevel)
            _track[i]->setScaleX(1 - burnt);
        else
            _track[i]->setScaleY(1 - burnt);
    }
    _fuse->setX(spark.x);
    _fuse->setY(spark.y);
    _fuse->setRotation(4 * pi * progress);
    _fuse->setVisible(hasBegun() && progress < 1);
}

void TimerBall::recolor(Color color)
{
    for (const Weak<display::Quad>& piece : _track) {
        if (piece)
            piece->setColor(color);
    }
}

// Timelines can call these functions.
template <class T> void Countdown::describeRun(Describe<T>& c)
{
    c.template base<BaseView>();
    c.template readOnly<&T::progress>();
    c.operation("play", [](T& countdown, double seconds) { countdown.play(seconds); });
    c.operation("complete", [](T& countdown, bool, bool suppressCallbacks) { countdown.complete(false, suppressCallbacks); });
}

void TimerPie::describe(Describe<TimerPie>& c)
{
    describeRun(c);
    c.readOnly<&TimerPie::timerPercent>();
}

void TimerBall::describe(Describe<TimerBall>& c)
{
    describeRun(c);
}

}
