#include "kit/Scroller.h"
#include "display/Stage.h"
#include "kit/ChangeEvent.h"
#include "kit/Slider.h"
#include "reflect/Describe.h"
#include "time/Tween.h"

namespace kit {

using display::EventType;

namespace {
constexpr double secondsForNotch = 0.15, secondsToFade = 0.3;

// True if the object lies in a scroller inside of this one that scrolls vertically.
bool isInColumn(const display::DisplayObject* object, const Scroller& outer)
{
    for (; object && object != &outer; object = object->parent()) {
        const auto* inner = dynamic_cast<const Scroller*>(object);
        if (inner && inner->verticalScrollPolicy() != ScrollPolicy::Off && inner->maxVerticalScrollPosition() > 0)
            return true;
    }
    return false;
}

}

Scroller::Scroller(Ref<ScrollContent> holder)
    : _window(make<display::Container>())
    , _holder(std::move(holder))
{
    _holder->_owner = this;
    _window->addChild(_holder);
    Container::addChildAt(_window, 0);
}

Scroller::~Scroller() = default;

void Scroller::disposing()
{
    Control::disposing();
    _holder->_owner = nullptr;
    _bars = {};
    _backgrounds.clear();
    _backdrop = nullptr;
}

Scroller* Scroller::ownerOf(const display::DisplayObject& parent)
{
    const auto* holder = dynamic_cast<const ScrollContent*>(&parent);
    return holder ? holder->owner() : nullptr;
}

// Settings

void Scroller::setWheelStep(double step)
{
    if (step >= 0 && std::isfinite(step))
        change(_wheelStep, step);
}

void Scroller::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

void Scroller::setBackgroundSkin(Ref<display::DisplayObject> skin, Look look)
{
    if (isDisposed() || !_backgrounds.set(look, std::move(skin)))
        return;
    if (!_backdrop) {
        _backdrop = make<display::Container>();
        Container::addChildAt(_backdrop, 0);
    }
    invalidate(Dirty::Skin);
}

void Scroller::setBarFactory(int axis, ScrollBarFactory factory)
{
    _barFactories[size_t(axis)] = std::move(factory);
    if (Ref<PagedRange> old = std::exchange(_bars[size_t(axis)], nullptr))
        old->removeFromParent(true);
    invalidate(Dirty::Styles);
}

// Drawing

bool Scroller::needsBar(int axis) const
{
    const ScrollPolicy policy = _policies[size_t(axis)];
    return _scrollBarDisplayMode != ScrollBarDisplayMode::None
        && (policy == ScrollPolicy::On || (policy == ScrollPolicy::Auto && _axes[size_t(axis)].maximum() > 0));
}

PagedRange* Scroller::makeBar(int axis)
{
    Ref<PagedRange>& bar = _bars[size_t(axis)];
    if (bar)
        return bar.get();
    const ScrollBarFactory& factory = _barFactories[size_t(axis)];
    bar = factory ? factory() : Ref<PagedRange>(make<SimpleScrollBar>());
    if (!bar)
        return nullptr;
    bar->setDirection(Direction(axis));
    listen(*bar, EventType::Change, [this, axis](const ChangeEvent& event) {
        if (!event.byPlayer)
            return;
        _axes[size_t(axis)].set(_bars[size_t(axis)]->value());
        moved();
        settle();
    });
    listen(*bar, EventType::BeginInteraction, [this] {
        ++_heldBars;
        dispatch(EventType::BeginInteraction);
    });
    listen(*bar, EventType::EndInteraction, [this] {
        --_heldBars;
        dispatch(EventType::EndInteraction);
        settle();
    });
    listen(*bar, EventType::Resize, [this, axis] { // it may get its skins later
        if (_takesRoom[size_t(axis)] && barThickness(axis) != _thickness[size_t(axis)])
            invalidate(Dirty::Layout);
    });
    Container::addChildAt(bar, Container::numChildren());
    return bar.get();
}

double Scroller::barThickness(int axis) const
{
    const PagedRange* bar = _bars[size_t(axis)].get();
    if (!bar || !_takesRoom[size_t(axis)])
        return 0;
    return axis == 0 ? bar->actualHeight() : bar->actualWidth();
}

double Scroller::roomAround(int axis) const
{
    return (axis == 0 ? _padding.width() : _padding.height()) + barThickness(!axis);
}

void Scroller::measure()
{
    _takesRoom = {};
    // A bar may leave so little room that the other one is needed too.
    for (int round = 0; round < 3; ++round) {
        auto seen = [this](double length, int axis) { return std::max(0., length - roomAround(axis)); };
        Size view{seen(explicitWidth(), 0), seen(explicitHeight(), 1)};
        if (!isSet(explicitWidth()))
            view.width = unset;
        if (!isSet(explicitHeight()))
            view.height = unset;
        Size content = measureContent(view);
        setMeasuredSize(content.width + roomAround(0), content.height + roomAround(1));
        const Size chosen = std::exchange(view, {seen(actualWidth(), 0), seen(actualHeight(), 1)});
        if ((!isSet(chosen.width) && view.width != content.width) || (!isSet(chosen.height) && view.height != content.height))
            content = measureContent(view);

        bool isComplete = true;
        for (int axis : {0, 1}) {
            // Content that would fit without the bar isn't scrolled. A small part of it then lies under the bar.
            double page = along(Direction(axis), view);
            if (along(Direction(axis), content) > page && along(Direction(axis), content) <= page + barThickness(!axis))
                page = along(Direction(axis), content);
            _axes[size_t(axis)].setLengths(along(Direction(axis), content), page);
            if (_takesRoom[size_t(axis)] || !needsBar(axis))
                continue;
            PagedRange* bar = makeBar(axis);
            if (!bar || _scrollBarDisplayMode != ScrollBarDisplayMode::Fixed)
                continue;
            bar->validate();
            _takesRoom[size_t(axis)] = true;
            _thickness[size_t(axis)] = barThickness(axis);
            isComplete = false;
        }
        if (isComplete)
            return;
    }
}

void Scroller::layOut()
{
    if (_backdrop) {
        if (isEnabled())
            _backgrounds.show(*_backdrop, 0, {Normal});
        else
            _backgrounds.show(*_backdrop, 0, {Disabled, Normal});
        _backgrounds.stretch({0, 0, actualWidth(), actualHeight()});
    }
    placeAt(*_window, _padding.left, _padding.top);
    if (_clipContent)
        _window->setClipRect(Rect{0, 0, viewSize().width, viewSize().height});
    else
        _window->setClipRect({});
    for (int axis : {0, 1}) {
        if (!_bars[size_t(axis)])
            continue;
        const bool floats = _scrollBarDisplayMode == ScrollBarDisplayMode::Float;
        const bool isWanted = _isScrolling || _policies[size_t(axis)] == ScrollPolicy::On;
        _bars[size_t(axis)]->setVisible(floats ? isWanted && needsBar(axis) : _takesRoom[size_t(axis)]);
        if (!floats)
            _bars[size_t(axis)]->setAlpha(1);
    }
}

void Scroller::refreshBars()
{
    for (int axis : {0, 1}) {
        PagedRange* bar = _bars[size_t(axis)].get();
        if (!bar)
            continue;
        const ScrollAxis& line = _axes[size_t(axis)];
        bar->setRange(0, line.maximum(), line.position());
        bar->setPage(line.page());
        bar->setStep(_wheelStep > 0 ? _wheelStep : contentStep(Direction(axis)));
        bar->setEnabled(isEnabled());
        bar->setTouchable(_interactionMode != InteractionMode::Touch);
        if (axis == 0) {
            bar->setWidth(std::max(0., actualWidth() - roomAround(0)));
            bar->validate();
            placeAt(*bar, _padding.left, actualHeight() - _padding.bottom - bar->actualHeight());
        } else {
            bar->setHeight(std::max(0., actualHeight() - roomAround(1)));
            bar->validate();
            placeAt(*bar, actualWidth() - _padding.right - bar->actualWidth(), _padding.top);
        }
    }
}

void Scroller::draw()
{
    if (isInvalid(Dirty::Data | Dirty::Styles | Dirty::Size | Dirty::State | Dirty::Skin | Dirty::Layout)) {
        measure();
        layOut();
    }
    const Point before = position();
    for (ScrollAxis& axis : _axes)
        axis.clamp();
    showContent({position().x, position().y, viewSize().width, viewSize().height});
    _holder->setX(-position().x);
    _holder->setY(-position().y);
    refreshBars();
    if (position() != before)
        dispatch(EventType::Scroll);
}

void Scroller::showBars(bool isMoving)
{
    if (_scrollBarDisplayMode != ScrollBarDisplayMode::Float)
        return;
    for (int axis : {0, 1}) {
        PagedRange* bar = _bars[size_t(axis)].get();
        if (!bar)
            continue;
        if (Ref<Animation> fade = std::exchange(_fades[size_t(axis)], nullptr))
            fade->kill();
        if (!isMoving && _policies[size_t(axis)] != ScrollPolicy::On)
            _fades[size_t(axis)] = Tween::to(*bar, secondsToFade, {{"alpha", 0}, {"visible", false}});
        else if (needsBar(axis)) {
            bar->setVisible(true);
            bar->setAlpha(1);
        }
    }
}

// Moving

void Scroller::write(int axis, double position)
{
    ScrollAxis& line = _axes[size_t(axis)];
    if (!std::isfinite(position) || position == line.position() || isDisposed())
        return;
    const bool wasHeld = line.isHeld();
    line.set(position);
    if (wasHeld) // the player goes on dragging from here
        line.hold();
    invalidate(Dirty::Scroll);
    dispatch(EventType::Scroll);
}

void Scroller::shiftContent(double x, double y)
{
    if (x == 0 && y == 0)
        return;
    _axes[0].shift(x);
    _axes[1].shift(y);
    invalidate(Dirty::Scroll);
}

void Scroller::scrollTo(double x, double y, double seconds)
{
    validate(); // for the present bounds
    const Point before = position();
    for (int axis : {0, 1}) {
        const double to = axis == 0 ? x : y;
        if (!std::isfinite(to))
            continue;
        if (stage())
            _axes[size_t(axis)].glide(to, seconds);
        else
            _axes[size_t(axis)].set(to); // off the stage nothing moves, and the bounds aren't known yet
    }
    if (position() != before)
        moved();
    settle();
}

void Scroller::scrollToPageIndex(int horizontal, int vertical, double seconds)
{
    validate();
    scrollTo(horizontal < 0 ? unset : horizontal * _axes[0].page(), vertical < 0 ? unset : vertical * _axes[1].page(), seconds);
}

void Scroller::stopScrolling()
{
    _hold.drop();
    for (ScrollAxis& axis : _axes)
        axis.stop();
    if (std::exchange(_isDragged, false))
        dispatch(EventType::EndInteraction);
    invalidate(Dirty::Scroll);
    settle();
}

void Scroller::interrupted()
{
    if (_isDragged || _isScrolling || _hold.isHeld())
        stopScrolling();
}

void Scroller::moved()
{
    invalidate(Dirty::Scroll);
    if (!std::exchange(_isScrolling, true)) {
        showBars(true);
        dispatch(EventType::ScrollStart);
    }
    dispatch(EventType::Scroll);
}

void Scroller::settle()
{
    if (_axes[0].isMoving() || _axes[1].isMoving()) {
        if (!isDisposed())
            clock().add(*this);
        return;
    }
    leaveClocks();
    if (_isDragged || _heldBars > 0)
        return;
    if (std::exchange(_isWheeled, false))
        dispatch(EventType::EndInteraction);
    if (std::exchange(_isScrolling, false)) {
        showBars(false);
        dispatch(EventType::ScrollComplete);
    }
}

void Scroller::advanceTime(double seconds)
{
    const Point before = position();
    for (ScrollAxis& axis : _axes)
        axis.advance(seconds);
    if (position() != before)
        moved();
    settle();
}

// Input

// If scrollers are nested, the innermost one that can still move in this direction takes the drag. If none can, it is the
// innermost one that scrolls at all.
bool Scroller::isForUs(int axis, double way) const
{
    if (!follows(axis))
        return false;
    if (_axes[size_t(axis)].hasRoom(way))
        return true;
    for (const display::Container* outer = parent(); outer; outer = outer->parent()) {
        const auto* scroller = dynamic_cast<const Scroller*>(outer);
        if (scroller && scroller->_interactionMode != InteractionMode::Mouse && scroller->isEnabled() && scroller->follows(axis)
            && scroller->_axes[size_t(axis)].hasRoom(way))
            return false;
    }
    return true;
}

void Scroller::touched(const display::TouchEvent& event)
{
    if (!isEnabled() || _interactionMode == InteractionMode::Mouse)
        return;
    const bool wasHeld = _hold.isHeld();
    const display::Touch* touch = _hold.follow(event, *this);
    if (!touch)
        return;
    const Point at = touch->position(this);
    if (!wasHeld) {
        _pressedAt = at;
        _track.begin(at, touch->time());
        if (_isScrolling) // a touch catches moving content
            grab(touch->id());
        return;
    }
    const Point before = _track.last();
    _track.add(at, touch->time());
    if (_isDragged)
        pull(before - at);
    else if (!touch->isOver()) {
        const double least = fromStage({stage()->leastDrag(), 0}).x - fromStage({0, 0}).x;
        Point by;
        for (int axis : {0, 1}) {
            const double way = along(Direction(axis), _pressedAt - at);
            if (std::abs(way) >= least && isForUs(axis, way))
                (axis == 0 ? by.x : by.y) = way - std::copysign(least, way);
        }
        if (by == Point{})
            return;
        grab(touch->id());
        pull(by);
    }
    if (touch->isOver() && _isDragged)
        letGo(touch->phase() == display::TouchPhase::Cancelled ? Point{} : _track.speed() * -1);
}

void Scroller::grab(int finger)
{
    if (!stage()->claimTouch(finger, this))
        return _hold.drop();
    _isDragged = true;
    for (int axis : {0, 1}) {
        if (follows(axis))
            _axes[size_t(axis)].hold();
    }
    dispatch(EventType::BeginInteraction);
}

void Scroller::pull(Point by)
{
    const Point before = position();
    for (int axis : {0, 1}) {
        if (_axes[size_t(axis)].isHeld())
            _axes[size_t(axis)].pull(along(Direction(axis), by));
    }
    if (position() != before)
        moved();
}

void Scroller::letGo(Point speed)
{
    _isDragged = false;
    for (int axis : {0, 1})
        _axes[size_t(axis)].release(along(Direction(axis), speed));
    dispatch(EventType::EndInteraction);
    settle();
}

void Scroller::wheeled(display::WheelEvent& event)
{
    if (!isEnabled() || _interactionMode == InteractionMode::Touch || _isDragged)
        return;
    Point notches{event.notches.x, -event.notches.y};
    // Ordinary wheels only turn vertically. But a list that has reached its end must not slide away to the side.
    if (notches.x == 0 && !follows(1) && !isInColumn(event.target(), *this))
        notches = {notches.y, 0};
    bool isUsed = false;
    for (int axis : {0, 1}) {
        ScrollAxis& line = _axes[size_t(axis)];
        const double way = along(Direction(axis), notches);
        if (!follows(axis) || !line.hasRoom(way))
            continue;
        line.glide(line.target() + way * (_wheelStep > 0 ? _wheelStep : contentStep(Direction(axis))), secondsForNotch);
        isUsed = true;
    }
    if (!isUsed)
        return;
    event.stop();
    if (!std::exchange(_isWheeled, true))
        dispatch(EventType::BeginInteraction);
    settle();
}

void Scroller::describe(Describe<Scroller>& c)
{
    using T = Scroller;
    using Skin = Ref<display::DisplayObject>;
    c.base<Control>();
    c.property<&T::horizontalScrollPosition, &T::setHorizontalScrollPosition>();
    c.property<&T::verticalScrollPosition, &T::setVerticalScrollPosition>();
    c.property<&T::horizontalScrollPolicy, &T::setHorizontalScrollPolicy>();
    c.property<&T::verticalScrollPolicy, &T::setVerticalScrollPolicy>();
    c.property<&T::interactionMode, &T::setInteractionMode>();
    c.property<&T::scrollBarDisplayMode, &T::setScrollBarDisplayMode>();
    c.property<&T::wheelStep, &T::setWheelStep>();
    c.property<&T::clipContent, &T::setClipContent>();
    auto add = [&](std::string_view name, auto get, auto set) { c.property(name, get, set); };
    add(
        "backgroundSkin", [](const T& scroller) { return scroller.backgroundSkin(); },
        [](T& scroller, Skin skin) { scroller.setBackgroundSkin(std::move(skin)); });
    add(
        "backgroundDisabledSkin", [](const T& scroller) { return scroller.backgroundSkin(Disabled); },
        [](T& scroller, Skin skin) { scroller.setBackgroundSkin(std::move(skin), Disabled); });
    describePadding(c);
}

}
