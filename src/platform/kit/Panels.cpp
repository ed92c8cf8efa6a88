#include "kit/Panels.h"
#include "display/Stage.h"
#include "kit/PartLabel.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

using display::DisplayObject;

void Screen::draw()
{
    const Size size = stage() ? stage()->size() : Size();
    setMeasuredSize(size.width, size.height);
}

void Screen::describe(Describe<Screen>& c)
{
    c.base<Control>();
    c.fields<&Screen::originalDPI>();
}

// Panels

void Panel::disposing()
{
    Control::disposing();
    _background.clear();
}

void Panel::setBackgroundSkin(Ref<DisplayObject> skin)
{
    if (!isDisposed() && _background.set(0, std::move(skin)))
        invalidate(Dirty::Skin);
}

void Panel::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

Ref<DisplayObject> Panel::addChildAt(Ref<DisplayObject> child, int index)
{
    if (child && child != _background.shown() && child->parent() != this)
        listen(*child, display::EventType::Resize, [this] { invalidate(Dirty::Size); });
    return Control::addChildAt(std::move(child), index);
}

Size Panel::measureContent() const
{
    Size size;
    for (int i = 0; i < numChildren(); ++i) {
        const DisplayObject* child = childAt(i);
        if (child == _background.shown() || !child->visible())
            continue;
        const Rect place = child->bounds(this);
        size = {std::max(size.width, place.right()), std::max(size.height, place.bottom())};
    }
    return size;
}

void Panel::draw()
{
    _background.show(*this, 0, {0});
    for (int i = 0; i < numChildren(); ++i) {
        if (auto* control = dynamic_cast<Control*>(childAt(i)))
            control->validate(); // which may change its size
    }
    const Size content = measureContent(), own = _background.ownSize();
    setMeasuredSize(std::max(own.width, content.width + _padding.right), std::max(own.height, content.height + _padding.bottom));
    _background.stretch({0, 0, actualWidth(), actualHeight()});
}

void Panel::describe(Describe<Panel>& c)
{
    c.base<Control>();
    c.property<&Panel::backgroundSkin, &Panel::setBackgroundSkin>();
    describePadding(c);
}

// Headers

Header::Header()
    : _title(make<PartLabel>())
{
    addChild(_title);
}

Header::~Header() = default;

const std::string& Header::title() const
{
    return _title->text();
}

void Header::setTitle(std::string_view title)
{
    _title->setText(title);
    invalidate(Dirty::Data);
}

TextRenderer& Header::titleRenderer()
{
    return _title->textRenderer();
}

void Header::setTitleAlign(HorizontalAlign align)
{
    if (std::exchange(_align, align) != align)
        invalidate(Dirty::Styles);
}

Size Header::measureContent() const
{
    return {padding().left + _title->width(), padding().top + _title->height()};
}

void Header::draw()
{
    _title->validate();
    Panel::draw();
    const double room = actualWidth() - padding().width();
    placeAt(*_title, padding().left + aligned(_align, room, _title->width()), (actualHeight() - _title->height()) / 2);
}

void Header::describe(Describe<Header>& c)
{
    using T = Header;
    c.base<Panel>();
    c.property<&T::title, &T::setTitle>();
    c.property<&T::titleAlign, &T::setTitleAlign>();
    c.part<&T::titleRenderer>("titleProperties");
}

// Callouts

void Callout::disposing()
{
    Panel::disposing();
    _arrows.clear();
}

void Callout::setArrowPosition(Side side)
{
    if (std::exchange(_side, side) != side)
        invalidate(Dirty::Styles);
}

void Callout::setArrowSkin(Side side, Ref<DisplayObject> skin)
{
    if (!isDisposed() && _arrows.set(size_t(side), std::move(skin)))
        invalidate(Dirty::Skin);
}

void Callout::draw()
{
    _arrows.show(*this, numChildren(), {}); // hide the arrow first: it isn't part of the size
    Panel::draw();
    _arrows.show(*this, numChildren(), {size_t(_side)});
    if (DisplayObject* arrow = _arrows.shown()) {
        const double middleX = (actualWidth() - arrow->width()) / 2, middleY = (actualHeight() - arrow->height()) / 2;
        const Point places[]
            = {{middleX, -arrow->height()}, {actualWidth(), middleY}, {middleX, actualHeight()}, {-arrow->width(), middleY}};
        placeAt(*arrow, places[size_t(_side)].x, places[size_t(_side)].y);
    }
    if (!stage() || !parent())
        return;
    const Size window = stage()->size();
    const Rect place = bounds(stage());
    auto inside = [this](double begin, double length, double room) {
        return std::max(stagePadding, std::min(begin, room - stagePadding - length));
    };
    const Point wanted{inside(place.x, place.width, window.width), inside(place.y, place.height, window.height)};
    if (wanted != Point{place.x, place.y}) {
        const Point by = parent()->fromStage(wanted) - parent()->fromStage({place.x, place.y});
        setX(x() + by.x);
        setY(y() + by.y);
    }
}

namespace {

template <Callout::Side side> void describeArrow(Describe<Callout>& c, std::string_view name)
{
    c.template writeOnly<[](Callout& callout, Ref<DisplayObject> skin) { callout.setArrowSkin(side, std::move(skin)); }>(name);
}

}

void Callout::describe(Describe<Callout>& c)
{
    c.base<Panel>();
    c.property<&Callout::arrowPosition, &Callout::setArrowPosition>();
    c.fields<&Callout::stagePadding>();
    describeArrow<Side::Top>(c, "topArrowSkin");
    describeArrow<Side::Right>(c, "rightArrowSkin");
    describeArrow<Side::Bottom>(c, "bottomArrowSkin");
    describeArrow<Side::Left>(c, "leftArrowSkin");
}

}
