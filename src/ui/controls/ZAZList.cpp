#include "ui/controls/ZAZList.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Text.h"
#include "display/Touch.h"
#include "kit/ListSource.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"
#include "time/Tween.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "viewLayout/ILayoutDataModel.h"
#include "wiring/Injector.h"

namespace ui::controls {

using display::EventType;
using kit::Direction;
using kit::Dirty;

ZAZList::ZAZList()
{
    listen(*this, EventType::ScrollStart, &ZAZList::stopTween); // the player scrolls the list by hand
    listen(*this, EventType::ScrollComplete, &ZAZList::snap);
}

// Rows

namespace {

// Rows without a class of their own are named like a class, too: "ui.listItemRenderer.StatListItemRenderer" uses the layout
// "statListItemLayout.json".
std::string rowLayoutOf(std::string_view typeName)
{
    constexpr std::string_view ending = "Renderer";
    std::string name(typeName.substr(typeName.rfind('.') + 1));
    auto* layouts = KernelParts::current().injector.find<model::ILayoutDataModel>();
    if (!layouts || !name.ends_with(ending))
        return {};
    name.replace(name.size() - ending.size(), ending.size(), "Layout.json");
    name[0] = lowerCase(name[0]);
    return layouts->hasLayoutData(name) ? name : std::string();
}

}

void ZAZList::setItemRendererTypeName(std::string name)
{
    if (name == _itemRendererTypeName)
        return;
    _itemRendererTypeName = std::move(name);
    const Class* named = KernelParts::current().classes.find<kit::ItemRenderer>(_itemRendererTypeName);
    if (!named || named->isAbstract()) {
        if (const std::string layout = rowLayoutOf(_itemRendererTypeName); !layout.empty()) {
            setItemRendererLayout(layout);
            return;
        }
        report(std::make_exception_ptr(DataError("The list has an unknown row type \"" + _itemRendererTypeName + "\"")),
            this->name());
        return;
    }
    setItemRendererType(*named);
    _itemRendererLayout.clear();
    updateSize();
}

void ZAZList::setItemRendererLayout(std::string layout)
{
    if (layout == _itemRendererLayout)
        return;
    _itemRendererLayout = layout;
    setItemRendererFactory([layout] { return make<listItemRenderer::BaseListItemRenderer>(layout); });
    updateSize();
}

void ZAZList::setRowSize(const char* side, double& member, double value)
{
    if (value == member || !(value >= 0) || std::isinf(value))
        return;
    member = value;
    Value properties = itemRendererProperties();
    properties.set(side, value);
    setItemRendererProperties(properties);
    updateSize();
}

void ZAZList::setItemWidth(double width)
{
    setRowSize("width", _item.width, width);
    layout()->setTypicalItemWidth(_item.width);
}

void ZAZList::setItemHeight(double height)
{
    setRowSize("height", _item.height, height);
    layout()->setTypicalItemHeight(_item.height);
}

void ZAZList::setGap(double gap)
{
    layout()->setGap(gap);
    change(_gap, layout()->gap());
}

void ZAZList::setListPadding(const kit::Padding& padding)
{
    if (_listPadding.take(padding))
        updateSize();
}

void ZAZList::setPadding(const kit::Padding& padding)
{
    List::setPadding(padding);
    updateSize();
}

// Size

void ZAZList::updateSize()
{
    invalidate(Dirty::Styles);
    auto length = [this](double item, int count) { return item * count + _gap * (count - 1); };
    const bool turnsDown = _pageDirection == Direction::Vertical;
    const double line = length(turnsDown ? _item.width : _item.height, itemsInLine());
    if (isSet(_list.width) && isSet(_list.height)) {
        const double scale = (turnsDown ? _list.width : _list.height) / line;
        if (!(scale > 0) || std::isinf(scale))
            return;
        setScaleX(scale);
        setScaleY(scale);
        turnsDown ? setSize(line, _list.height / scale) : setSize(_list.width / scale, line);
        return;
    }
    if (linesOnPage() <= 0 || itemsInLine() <= 0)
        return;
    const double page = length(turnsDown ? _item.height : _item.width, linesOnPage());
    const Size shown = turnsDown ? Size{line, page} : Size{page, line};
    setSize(shown.width + padding().width() + _listPadding.width(), shown.height + padding().height() + _listPadding.height());
}

// Paging

bool ZAZList::canPageForward() const
{
    return dataProvider() && _scrollIndex + linesOnPage() < double(dataProvider()->length()) / std::max(1, itemsInLine());
}

double ZAZList::position() const
{
    return _pageDirection == Direction::Vertical ? verticalScrollPosition() : horizontalScrollPosition();
}

void ZAZList::scrollList(double seconds, int index, bool skipAnimation)
{
    if (index < 0)
        return;
    _scrollIndex = index;
    _wantedSeconds = skipAnimation ? 0 : seconds;
    invalidate(Dirty::Scroll);
}

void ZAZList::scrollToPageIndex(int horizontal, int vertical, double seconds)
{
    List::scrollToPageIndex(horizontal, vertical, seconds);
    const int index = _pageDirection == Direction::Vertical ? vertical : horizontal;
    if (index >= 0)
        _scrollIndex = index;
}

void ZAZList::setDataProvider(Ref<kit::ListSource> source)
{
    if (source == dataProvider())
        return;
    List::setDataProvider(source); // removes the listeners to the old one
    if (source)
        listen(*source, EventType::Change, [this] { _scrollIndex = 0; });
}

void ZAZList::draw()
{
    const bool isOther = isInvalid(Dirty::Size | Dirty::Styles);
    List::draw();
    if (isOther && isSet(along(_pageDirection, _list))) {
        const double count = along(_pageDirection, Size{explicitWidth(), explicitHeight()}) / along(_pageDirection, _item);
        setLinesOnPage(toInt32(count));
    }
    if (isSet(_wantedSeconds))
        showStep(std::exchange(_wantedSeconds, unset));
}

void ZAZList::showStep(double seconds)
{
    stopTween();
    const bool turnsDown = _pageDirection == Direction::Vertical;
    const double to = std::min(_scrollIndex * step(), turnsDown ? maxVerticalScrollPosition() : maxHorizontalScrollPosition());
    if (to == position())
        return;
    if (seconds > 0)
        _tween = Tween::to(*this, seconds, {{turnsDown ? "verticalScrollPosition" : "horizontalScrollPosition", to}},
            {.ease = ease::linear, .onComplete = bind([this] {
                 _tween = nullptr;
                 dispatch(EventType::ScrollComplete);
             })});
    else {
        turnsDown ? setVerticalScrollPosition(to) : setHorizontalScrollPosition(to);
        dispatch(EventType::ScrollComplete);
    }
}

void ZAZList::stopTween()
{
    if (Ref<Animation> tween = std::exchange(_tween, nullptr))
        tween->kill();
}

void ZAZList::touched(const display::TouchEvent& event)
{
    if (_tween && event.touch(this, display::TouchPhase::Began)) {
        stopTween();
        _isCaught = true;
    }
    List::touched(event);
    const bool isOver = event.touch(this, display::TouchPhase::Ended) || event.touch(this, display::TouchPhase::Cancelled);
    if (isOver && std::exchange(_isCaught, false) && !isScrolling()) // a tap has stopped the list between two rows
        snap();
}

// Scrolls to the nearest line. If the last page isn't full, the end of the list is beyond the beginning of its last line.
void ZAZList::snap()
{
    if (!(step() > 0))
        return;
    const double end = _pageDirection == Direction::Vertical ? maxVerticalScrollPosition() : maxHorizontalScrollPosition();
    int index = toInt32(std::floor(position() / step() + 0.5));
    if (position() == end && index * step() < end)
        ++index;
    if (layout()->hasVariableItemDimensions()) // lines have different sizes
        _scrollIndex = index;
    else
        scrollList(scrollTweenDuration, index);
}

void ZAZList::followEnd()
{
    constexpr double drawTime = 0.1; // seconds
    listen(*this, EventType::ScrollStart, [this] { _isAtEnd = false; });
    listen(*this, EventType::ScrollComplete, [this] { _isAtEnd = verticalScrollPosition() >= maxVerticalScrollPosition() - 1; });
    every(drawTime, [this] {
        if (_isAtEnd && verticalScrollPosition() < maxVerticalScrollPosition())
            setVerticalScrollPosition(maxVerticalScrollPosition());
    });
}

void ZAZList::onItemRendererLoaded(listItemRenderer::BaseListItemRenderer&)
{
    if (++_numLoaded == listDataViewPort().numActiveRenderers())
        onAllItemRenderersLoaded.dispatch();
}

void ZAZList::describe(Describe<ZAZList>& c)
{
    using T = ZAZList;
    c.base<List>();
    c.property<&T::itemRendererLayout, &T::setItemRendererLayout>();
    c.property<&T::itemRendererTypeName, &T::setItemRendererTypeName>();
    c.property<&T::itemWidth, &T::setItemWidth>();
    c.property<&T::itemHeight, &T::setItemHeight>();
    c.property<&T::listWidth, &T::setListWidth>();
    c.property<&T::listHeight, &T::setListHeight>();
    c.property<&T::gap, &T::setGap>();
    c.property<&T::itemsPerPage, &T::setItemsPerPage>();
    c.property<&T::pageDirection, &T::setPageDirection>();
    c.field<&T::scrollTweenDuration>();
    c.operation<&T::pageBack>();
    c.operation<&T::pageForward>();
    c.operation<&T::scrollList>();
    c.operation<&T::scrollToPageIndex>();
    auto addPadding = [&]<double kit::Padding::*side>(std::string_view name) {
        c.property(
            name, [](const T& list) { return list.listPadding().*side; },
            [](T& list, double value) {
                kit::Padding next = list.listPadding();
                next.*side = value;
                list.setListPadding(next);
            });
    };
    addPadding.template operator()<&kit::Padding::top>("listPaddingTop");
    addPadding.template operator()<&kit::Padding::right>("listPaddingRight");
    addPadding.template operator()<&kit::Padding::bottom>("listPaddingBottom");
    addPadding.template operator()<&kit::Padding::left>("listPaddingLeft");
}

// Kinds

ZAZHorizontalList::ZAZHorizontalList()
    : lines(make<kit::HorizontalLayout>())
{
    setLayout(lines);
    setPageDirection(Direction::Horizontal);
}

void ZAZHorizontalList::describe(Describe<ZAZHorizontalList>& c)
{
    c.base<ZAZList>();
    describeAligns(c);
    c.property(
        "hasVariableItemDimensions", [](const ZAZHorizontalList& list) { return list.lines->hasVariableItemDimensions(); },
        [](ZAZHorizontalList& list, bool variable) { list.lines->setHasVariableItemDimensions(variable); });
    c.property(
        "scrollPositionHorizontalAlign",
        [](const ZAZHorizontalList& list) { return list.lines->scrollPositionHorizontalAlign(); },
        [](ZAZHorizontalList& list, kit::HorizontalAlign align) { list.lines->setScrollPositionHorizontalAlign(align); });
}

ZAZVerticalList::ZAZVerticalList()
    : lines(make<kit::VerticalLayout>())
{
    setLayout(lines);
}

void ZAZVerticalList::describe(Describe<ZAZVerticalList>& c)
{
    c.base<ZAZList>();
    describeAligns(c);
    c.property(
        "hasVariableItemDimensions", [](const ZAZVerticalList& list) { return list.lines->hasVariableItemDimensions(); },
        [](ZAZVerticalList& list, bool variable) { list.lines->setHasVariableItemDimensions(variable); });
    c.property(
        "scrollPositionVerticalAlign", [](const ZAZVerticalList& list) { return list.lines->scrollPositionVerticalAlign(); },
        [](ZAZVerticalList& list, kit::VerticalAlign align) { list.lines->setScrollPositionVerticalAlign(align); });
}

}
