#include "kit/Slider.h"
#include "display/Stage.h"
#include "kit/Button.h"
#include "reflect/Describe.h"

namespace kit {

using display::EventType;

namespace {
constexpr double secondsToRepeat = 0.5, secondsBetween = 0.05;
constexpr const char* partNames[] = {"minimumTrack", "maximumTrack", "decrementButton", "incrementButton", "thumb"};
}

ThumbRange::ThumbRange(const char* styleName, std::initializer_list<Part> parts)
    : _styleName(styleName)
    , _neededParts(parts)
{
}

ThumbRange::~ThumbRange() = default;

void ThumbRange::disposing()
{
    RangeControl::disposing();
    _parts = {};
}

// Parts

Button& ThumbRange::part(Part which)
{
    Ref<Button>& part = _parts[which];
    if (!part) {
        part = make<Button>();
        part->setStyleName(std::string(_styleName) + "-" + partNames[which]);
        part->setTouchable(false);
        addChildAt(
            part, int(std::count_if(_parts.begin(), _parts.begin() + which, [](const auto& below) { return bool(below); })));
        invalidate(Dirty::Skin);
    }
    return *part;
}

void ThumbRange::setStep(double step)
{
    if (step >= 0 && std::isfinite(step))
        _step = step;
}

void ThumbRange::setTrackLayout(TrackLayout layout)
{
    if (layout == _trackLayout)
        return;
    _trackLayout = layout;
    invalidate(Dirty::Layout);
}

bool ThumbRange::shows(Part which) const
{
    return _parts[which] && (which != MaximumTrack || _trackLayout == TrackLayout::Split);
}

ThumbRange::Part ThumbRange::partAt(Point local) const
{
    for (int which = NumParts - 1; which >= 0; --which) {
        if (!shows(Part(which)))
            continue;
        const Button& part = *_parts[which];
        if (Rect{part.x(), part.y(), part.width(), part.height()}.contains(local))
            return Part(which);
    }
    return None;
}

void ThumbRange::refreshStates()
{
    for (int which = 0; which < NumParts; ++which) {
        if (!_parts[which])
            continue;
        _parts[which]->setEnabled(isEnabled());
        if (isEnabled())
            _parts[which]->setState(which == _pressed ? ButtonState::Down
                    : which == _hovered               ? ButtonState::Hover
                                                      : ButtonState::Up);
    }
}

// Positions

double ThumbRange::lengthOf(Part which) const
{
    if (!_parts[which])
        return 0;
    return direction() == Direction::Horizontal ? _parts[which]->width() : _parts[which]->height();
}

ThumbRange::Way ThumbRange::track() const
{
    return {lengthOf(Decrement), length() - lengthOf(Decrement) - lengthOf(Increment)};
}

ThumbRange::Way ThumbRange::thumbWay() const
{
    const Way way = track();
    return {way.begin + _minimumPadding, way.length - _minimumPadding - _maximumPadding - lengthOf(Thumb)};
}

double ThumbRange::thumbPlace() const
{
    return thumbWay().begin + std::max(0., thumbWay().length) * share();
}

double ThumbRange::placeOf(Point local) const
{
    const double along = direction() == Direction::Horizontal ? local.x : local.y;
    return isBackwards() ? length() - along : along;
}

void ThumbRange::place(Part which, double begin)
{
    Button& part = *_parts[which];
    const double along = isBackwards() ? length() - begin - lengthOf(which) : begin;
    if (direction() == Direction::Horizontal)
        placeAt(part, along, (actualHeight() - part.height()) / 2);
    else
        placeAt(part, (actualWidth() - part.width()) / 2, along);
}

// Drawing

void ThumbRange::measure()
{
    const bool isHorizontal = direction() == Direction::Horizontal;
    Size size;
    double Size::*along = isHorizontal ? &Size::width : &Size::height;
    double Size::*across = isHorizontal ? &Size::height : &Size::width;
    const bool isFree = !isSet(isHorizontal ? explicitWidth() : explicitHeight());
    for (int which = 0; which < NumParts; ++which) {
        if (!shows(Part(which)))
            continue;
        Button& part = *_parts[which];
        const bool isTrack = which == MinimumTrack || which == MaximumTrack;
        if (isTrack && isFree) // the track's own length determines that of the control
            isHorizontal ? part.setWidth(unset) : part.setHeight(unset);
        part.validate();
        const Size own{part.width(), part.height()};
        size.*across = std::max(size.*across, own.*across);
        if (which != Thumb)
            size.*along += own.*along;
    }
    size.*along = std::max(size.*along, lengthOf(Thumb));
    setMeasuredSize(size.width, size.height);
}

// After a change of the direction: parts that were stretched in the old direction measure themselves there again.
void ThumbRange::forgetLengths()
{
    const bool wasVertical = direction() == Direction::Horizontal;
    for (Part track : {MinimumTrack, MaximumTrack}) {
        if (_parts[track])
            wasVertical ? _parts[track]->setHeight(unset) : _parts[track]->setWidth(unset);
    }
    if (isSet(thumbShare()))
        wasVertical ? _parts[Thumb]->setMinHeight(0) : _parts[Thumb]->setMinWidth(0);
}

void ThumbRange::draw()
{
    RangeControl::draw();
    for (Part needed : _neededParts)
        part(needed);
    if (_trackLayout == TrackLayout::Split)
        part(MaximumTrack);
    refreshStates();
    if (std::exchange(_laidOutAs, direction()).value_or(direction()) != direction())
        forgetLengths();
    measure();

    const bool isHorizontal = direction() == Direction::Horizontal;
    auto setLength = [&](Part which, double length) {
        isHorizontal ? _parts[which]->setWidth(std::max(0., length)) : _parts[which]->setHeight(std::max(0., length));
        _parts[which]->validate();
    };
    const Way way = track();
    if (double covered = thumbShare(); isSet(covered)) {
        const double least = std::max(0., way.length) * covered;
        isHorizontal ? _parts[Thumb]->setMinWidth(least) : _parts[Thumb]->setMinHeight(least);
        _parts[Thumb]->validate();
    }
    place(Thumb, thumbPlace());
    for (Part end : {Decrement, Increment}) {
        if (_parts[end])
            place(end, end == Decrement ? 0 : length() - lengthOf(Increment));
    }
    const double split = thumbPlace() + lengthOf(Thumb) / 2;
    if (_parts[MinimumTrack]) {
        setLength(MinimumTrack, _trackLayout == TrackLayout::Split ? split - way.begin : way.length);
        place(MinimumTrack, way.begin);
    }
    if (_parts[MaximumTrack]) {
        _parts[MaximumTrack]->setVisible(shows(MaximumTrack));
        setLength(MaximumTrack, way.begin + way.length - split);
        place(MaximumTrack, split);
    }
}

// Input

display::DisplayObject* ThumbRange::hitTest(Point local)
{
    if (DisplayObject* hit = RangeControl::hitTest(local))
        return hit;
    return isOpenTo(local) && partAt(local) != None ? isEnabled() ? this : static_cast<DisplayObject*>(parent()) : nullptr;
}

void ThumbRange::touched(const display::TouchEvent& event)
{
    if (!isEnabled())
        return;
    const bool wasHeld = _hold.isHeld();
    const display::Touch* touch = _hold.follow(event, *this);
    if (!wasHeld)
        _pointerCheck.cancel();
    if (touch && !wasHeld)
        begin(*touch);
    else if (touch) {
        if (_grabbedAt && touch->phase() != display::TouchPhase::Cancelled)
            dragTo(placeOf(touch->position(this)));
        if (touch->isOver())
            finish();
    } else if (!wasHeld) {
        const display::Touch* pointer = event.touch(this, display::TouchPhase::Hover);
        _hovered = pointer ? partAt(pointer->position(this)) : None;
        refreshStates();
    }
}

void ThumbRange::begin(const display::Touch& touch)
{
    if (!stage()->claimTouch(touch.id(), this))
        return _hold.drop();
    const Point at = touch.position(this);
    _pressed = _hovered = partAt(at);
    _isInteracting = true;
    refreshStates();
    dispatch(EventType::BeginInteraction);
    if (!_isInteracting)
        return;
    if (_pressed == Thumb)
        _grabbedAt = placeOf(at) - thumbPlace();
    else
        press(_pressed, placeOf(at));
}

void ThumbRange::grabThumb(double place)
{
    _pressed = Thumb;
    refreshStates();
    _grabbedAt = lengthOf(Thumb) / 2;
    dragTo(place);
}

void ThumbRange::dragTo(double place)
{
    const Way way = thumbWay();
    if (way.length <= 0)
        return;
    const double share = std::clamp((place - *_grabbedAt - way.begin) / way.length, 0., 1.);
    change(allowed(minimum() + share * (maximum() - minimum())), true);
}

void ThumbRange::finish()
{
    _hold.drop();
    _grabbedAt.reset();
    if (!std::exchange(_isInteracting, false))
        return;
    letGo();
    _pressed = None;
    refreshStates();
    // The next frame sends the pointer's position again, unless the pointer has left the window.
    _pointerCheck = afterFrames(1, [this] {
        _hovered = None;
        refreshStates();
    });
    dispatch(EventType::EndInteraction);
}

void ThumbRange::describe(Describe<ThumbRange>& c)
{
    c.base<RangeControl>();
    c.property<&ThumbRange::step, &ThumbRange::setStep>();
    c.part<&ThumbRange::thumb>("thumbProperties");
}

// Slider

Slider::Slider()
    : ThumbRange("slider", {MinimumTrack, Thumb})
{
}

void Slider::setMinimumPadding(double padding)
{
    if (Control::change(_minimumPadding, padding, "minimumPadding"))
        invalidate(Dirty::Layout);
}

void Slider::setMaximumPadding(double padding)
{
    if (Control::change(_maximumPadding, padding, "maximumPadding"))
        invalidate(Dirty::Layout);
}

double Slider::allowed(double value) const
{
    if (step() <= 0)
        return value;
    const double below = minimum() + std::floor((value - minimum()) / step()) * step();
    const double above = std::min(below + step(), maximum());
    const double slack = step() * 1e-9; // for rounding errors: exactly in the middle the upper step counts
    return value - below < above - value - slack ? below : above;
}

void Slider::press(Part, double place)
{
    grabThumb(place);
}

void Slider::describe(Describe<Slider>& c)
{
    using T = Slider;
    c.base<ThumbRange>();
    c.part<&T::minimumTrack>("minimumTrackProperties");
    c.part<&T::maximumTrack>("maximumTrackProperties");
    c.property<&T::trackLayout, &T::setTrackLayout>();
    c.property<&T::minimumPadding, &T::setMinimumPadding>();
    c.property<&T::maximumPadding, &T::setMaximumPadding>();
}

// Scroll bars

void PagedRange::setPage(double page)
{
    if (page >= 0 && Control::change(_page, page, "page"))
        invalidate(Dirty::Layout);
}

double PagedRange::thumbShare() const
{
    const double all = maximum() - minimum() + _page;
    return all > 0 ? _page / all : 0;
}

// Start the timer before the first move: a listener may end the press, which must also cancel the timer.
void PagedRange::press(Part part, double place)
{
    _repeating = later(secondsToRepeat, [this, part, place] {
        _repeating = every(secondsBetween, [this, part, place] { move(part, place); });
        move(part, place);
    });
    move(part, place);
}

void PagedRange::move(Part part, double place)
{
    double way = part == Decrement ? -step() : step();
    if (part != Decrement && part != Increment) // towards the finger until the thumb has reached it
        way = place < thumbPlace() ? -_page : place > thumbPlace() + thumbLength() ? _page : 0;
    change(std::clamp(value() + way, minimum(), std::max(minimum(), maximum())), true);
}

void PagedRange::describe(Describe<PagedRange>& c)
{
    c.base<ThumbRange>();
    c.property<&PagedRange::page, &PagedRange::setPage>();
}

SimpleScrollBar::SimpleScrollBar()
    : PagedRange("simpleScrollBar", {Thumb})
{
}

ScrollBar::ScrollBar()
    : PagedRange("scrollBar", {MinimumTrack, Decrement, Increment, Thumb})
{
}

void ScrollBar::describe(Describe<ScrollBar>& c)
{
    using T = ScrollBar;
    c.base<PagedRange>();
    c.part<&T::decrementButton>("decrementButtonProperties");
    c.part<&T::incrementButton>("incrementButtonProperties");
    c.part<&T::minimumTrack>("minimumTrackProperties");
    c.part<&T::maximumTrack>("maximumTrackProperties");
    c.property<&T::trackLayout, &T::setTrackLayout>();
}

}
