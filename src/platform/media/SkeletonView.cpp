#include "display/Corners.h"
#include "media/Skeleton.h"
#include "reflect/Describe.h"
#include "time/Moment.h"

namespace media {

namespace {

constexpr double mostCycles = 1000; // in one frame

Color product(Color a, Color b)
{
    auto times = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
    return Color::of(times(a.red(), b.red()), times(a.green(), b.green()), times(a.blue(), b.blue()));
}

}

void SkeletonView::setData(Ref<SkeletonData> data)
{
    clearAnimation();
    _data = std::move(data);
    _pose = _data ? SkeletonPose(_data->parts()) : SkeletonPose();
    measure();
    changed();
}

void SkeletonView::setSkin(std::string_view name)
{
    if (!_data)
        return;
    const SkeletonParts::Skin* skin = _data->skin(name);
    _pose.setSkin(skin ? *skin : _data->parts().skins.front());
    measure();
    changed();
}

void SkeletonView::resetPose()
{
    _pose.reset();
    changed();
}

void SkeletonView::measure()
{
    _box = {};
    if (!_data)
        return;
    if (_data->parts().box) {
        _box = *_data->parts().box;
        return;
    }
    SkeletonPose setup(_pose);
    setup.reset();
    std::array<display::Vertex, 4> corners;
    for (size_t slot = 0; slot < _data->parts().slots.size(); ++slot)
        if (setup.picture(slot, corners))
            _box = _box.united(display::boundsOf(corners, {}));
}

void SkeletonView::setTint(Color tint)
{
    if (tint == _tint)
        return;
    _tint = tint;
    changed();
}

void SkeletonView::setAnimation(const SkeletonAnimation& animation, bool loop)
{
    const std::string name = animation.name;
    clearAnimation();
    _animation = _data ? _data->find(name) : nullptr;
    if (!_animation)
        return;
    _loops = loop;
    _isPlaying = true;
    show();
}

void SkeletonView::clearAnimation()
{
    ++_run;
    _animation = nullptr;
    _isPlaying = false;
    _time = 0;
    _cycles = 0;
}

void SkeletonView::show()
{
    _pose.apply(*_animation, _time);
    changed();
}

void SkeletonView::advanceTime(double seconds)
{
    if (!_isPlaying)
        return;
    const Ref<SkeletonView> held = this; // a listener may drop the last Ref to it
    const uint32_t run = _run;
    const double length = _animation->seconds, passed = seconds * timeScale;
    if (passed > 0)
        _time += std::min(passed, length * mostCycles);
    while (_time > length - sameMoment) {
        const double rest = _time - length;
        const bool isOver = !_loops || length == 0;
        _time = length;
        _isPlaying = !isOver;
        show();
        onCompleted.dispatch(0, ++_cycles);
        if (_run != run || isOver)
            return;
        _time = length < shortestCycle ? 0 : std::max(rest, 0.);
        if (_time == 0)
            break;
    }
    show();
}

Rect SkeletonView::boundsThrough(const display::Transform& transform) const
{
    return transform.boundsOf(_box);
}

void SkeletonView::paint(display::Painter& painter)
{
    std::array<display::Vertex, 4> corners;
    for (const int i : _pose.order()) {
        const SlotLook& look = _pose.slot(size_t(i));
        const display::Texture* picture = look.alpha > 0 ? _pose.picture(size_t(i), corners) : nullptr;
        if (!picture)
            continue;
        const auto color = display::Pixel::of(product(look.color, _tint), look.alpha);
        for (display::Vertex& corner : corners)
            corner.color = color;
        const display::BlendMode mode = _data->parts().slots[size_t(i)].blendMode;
        if (mode == display::BlendMode::Auto) {
            painter.quads(corners, picture);
            continue;
        }
        display::Painter::Saved saved(painter);
        painter.setBlendMode(mode);
        painter.quads(corners, picture);
    }
}

void SkeletonView::disposing()
{
    leaveClocks();
    clearAnimation();
    _pose = {};
    _data = nullptr;
    onCompleted.removeAll();
    DisplayObject::disposing();
}

void SkeletonView::describe(Describe<SkeletonView>& c)
{
    using T = SkeletonView;
    c.base<DisplayObject>();
    c.fields<&T::timeScale>();
    c.property<&T::tint, &T::setTint>();
}

}
