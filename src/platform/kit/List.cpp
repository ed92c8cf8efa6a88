#include "kit/List.h"
#include "base/Error.h"
#include "base/Log.h"
#include "kit/ChangeEvent.h"
#include "kit/DefaultItemRenderer.h"
#include "kit/ListItems.h"
#include "reflect/Describe.h"
#include "reflect/PropertyRef.h"

namespace kit {

using display::EventType;

namespace {

constexpr int mostRows = 200;

bool isEmpty(Size size)
{
    return size.width == 0 || size.height == 0;
}

}

List::List()
    : Scroller(make<ListViewPort>())
    , _makeRow([] { return make<DefaultItemRenderer>(); })
{
    auto lines = make<VerticalLayout>();
    lines->setHorizontalAlign(HorizontalRowAlign::Justify);
    setLayout(lines);
}

List::~List() = default;

void List::disposing()
{
    Scroller::disposing();
    _source = nullptr;
    _makeRow = nullptr;
    _selection.clear();
}

// Items

int List::length() const
{
    return _source ? std::max(0, _source->length()) : 0;
}

Value List::itemAt(int index) const
{
    return index >= 0 && index < length() ? _source->at(index) : Value();
}

void List::setDataProvider(Ref<ListSource> source)
{
    if (source == _source || isDisposed())
        return;
    if (_source) {
        ignore(*_source, EventType::Change);
        ignore(*_source, "itemUpdated");
    }
    _source = std::move(source);
    if (_source) {
        listen(*_source, EventType::Change, &List::itemsChanged);
        listen(*_source, "itemUpdated", &List::itemUpdated);
    }
    _sizes = {};
    _areRowsBehind = true;
    invalidate(Dirty::Data);
    keepSelection();
}

void List::itemsChanged()
{
    // If all visible rows still have their items, others were only added or removed behind them, and the sizes stay valid.
    const ListViewPort& port = listDataViewPort();
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        const ItemRenderer& row = port.renderer(i);
        if (itemAt(row.index()) != row.data())
            _sizes.forget();
    }
    _areRowsBehind = true;
    invalidate(Dirty::Layout);
    followItems();
}

void List::itemUpdated(const display::Event& event)
{
    const int index = event.data().toInt32();
    ItemRenderer* row = rowFor(index);
    if (!row || index >= length())
        return;
    row->setData(itemAt(index));
    row->invalidate(Dirty::Data);
}

void List::setLayout(Ref<Layout> layout)
{
    if (!layout || layout == _layout || isDisposed())
        return;
    if (_layout)
        ignore(_layout->changed);
    _layout = std::move(layout);
    listen(_layout->changed, &List::layoutChanged);
    layoutChanged();
}

void List::layoutChanged()
{
    _sizes = {};
    invalidate(Dirty::Layout);
}

// Rows

void List::setItemRendererType(const Class& type)
{
    if (!type.isA<ItemRenderer>() || type.isAbstract())
        throw std::invalid_argument(type.printedName() + " makes no rows of lists");
    setItemRendererFactory([&type] { return Ref<ItemRenderer>(static_cast<ItemRenderer*>(type.make().get())); });
}

void List::setItemRendererFactory(std::function<Ref<ItemRenderer>()> makeRow)
{
    if (!makeRow || isDisposed())
        return;
    _makeRow = std::move(makeRow);
    _sizes = {};
    listDataViewPort()._numActive = 0;
    holder().removeChildren(0, -1, true);
    invalidate(Dirty::Data);
}

void List::setItemRendererProperties(Value properties)
{
    if (properties == _rowProperties)
        return;
    _rowProperties = std::move(properties);
    for (int i = 0; i < holder().numChildren(); ++i)
        setProperties(listDataViewPort().renderer(i));
    invalidate(Dirty::Layout);
}

void List::setProperties(ItemRenderer& row) const
{
    for (const auto& [name, value] : _rowProperties.entries())
        PropertyRef(row.exactClass(), name).set(row, value);
}

ItemRenderer* List::rowFor(int index) const
{
    const ListViewPort& port = listDataViewPort();
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        if (port.renderer(i).index() == index)
            return &port.renderer(i);
    }
    return nullptr;
}

// An unused row or a new one. Null if there are too many.
ItemRenderer* List::addRow()
{
    ListViewPort& port = listDataViewPort();
    if (port.numActiveRenderers() == port.numChildren()) {
        Ref<ItemRenderer> row = port.numChildren() < mostRows ? _makeRow() : nullptr;
        if (!row)
            return nullptr;
        port.addChild(row);
        setProperties(*row);
        listen(*row, EventType::Change, [this, row = row.get()](const display::Event& event) {
            const auto* change = dynamic_cast<const ChangeEvent*>(&event);
            rowChanged(*row, change && change->byPlayer);
        });
        listen(*row, EventType::Resize, &List::rowResized);
    }
    port.changed();
    return &port.renderer(port._numActive++);
}

void List::use(ItemRenderer& row, int index)
{
    row.setOwner(this);
    row.setIndex(index);
    row.setData(itemAt(index));
    mark(row);
}

// Reports exceptions, so that the other rows are still drawn.
void List::drawRow(ItemRenderer& row)
{
    try {
        row.validate();
    } catch (...) {
        report(std::current_exception(), "drawing a row");
    }
}

void List::rowResized()
{
    if (!_isPlacing)
        invalidate(Dirty::Layout);
}

void List::assignRows(Range needed)
{
    ListViewPort& port = listDataViewPort();
    const bool isOther = isInvalid(Dirty::Data | Dirty::Layout); // items may have moved: find their rows by the item
    _rows.assign(size_t(needed.end - needed.begin), nullptr);
    _free.clear();
    auto rowOf = [&](int index) -> ItemRenderer*& { return _rows[size_t(index - needed.begin)]; };
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        ItemRenderer& row = port.renderer(i);
        const int index = row.index();
        const bool isNeeded = index >= needed.begin && index < needed.end && !rowOf(index);
        if (isNeeded && (!isOther || itemAt(index) == row.data()))
            rowOf(index) = &row;
        else
            _free.push_back(&row);
    }
    for (int index = needed.begin; isOther && index < needed.end && !_free.empty(); ++index) {
        if (rowOf(index))
            continue;
        const Value item = itemAt(index);
        auto same = std::find_if(_free.begin(), _free.end(), [&](ItemRenderer* row) { return row->data() == item; });
        if (same == _free.end())
            continue;
        rowOf(index) = *same;
        _free.erase(same);
        use(*rowOf(index), index);
    }
    // Rows that get another item stay where they are: a finger may be on one.
    std::erase_if(_free, [&](ItemRenderer* row) {
        const int index = row->index();
        if (!isOther || index < needed.begin || index >= needed.end || rowOf(index))
            return false;
        rowOf(index) = row;
        use(*row, index);
        return true;
    });
    size_t taken = 0;
    for (int index = needed.begin; index < needed.end; ++index) {
        if (rowOf(index))
            continue;
        ItemRenderer* row = taken < _free.size() ? _free[taken++] : addRow();
        if (!row)
            break;
        use(*row, index);
    }
    for (; taken < _free.size(); ++taken) {
        ItemRenderer& row = *_free[taken];
        if (port.childIndex(row) < 0 || port.childIndex(row) >= port.numActiveRenderers())
            continue; // a listener has removed it
        port.setChildIndex(row, --port._numActive);
        port.changed();
        use(row, -1);
    }
    if (std::exchange(_areRowsBehind, false))
        markRows();
    if (!isInvalid(Dirty::Data))
        return;
    for (int i = 0; i < port.numActiveRenderers(); ++i)
        port.renderer(i).invalidate(Dirty::Data);
}

// Positions

void List::findTypicalSize()
{
    Size typical{_layout->typicalItemWidth(), _layout->typicalItemHeight()};
    const Size known = _sizes.typical();
    // With variable sizes, takeSizes() finds it.
    const bool isFound = _layout->hasVariableItemDimensions() && known.width > 0 && known.height > 0;
    if (isFound)
        typical = {isSet(typical.width) ? typical.width : known.width, isSet(typical.height) ? typical.height : known.height};
    ListViewPort& port = listDataViewPort();
    if (_sizes.count() > 0 && !(isSet(typical.width) && isSet(typical.height))) {
        if (port.numActiveRenderers() == 0) {
            if (ItemRenderer* row = addRow())
                use(*row, 0);
        }
        if (port.numActiveRenderers() > 0) {
            ItemRenderer& row = port.renderer(0);
            drawRow(row);
            typical = {isSet(typical.width) ? typical.width : row.actualWidth(),
                isSet(typical.height) ? typical.height : row.actualHeight()};
        }
    }
    _sizes.setTypical({isSet(typical.width) ? typical.width : 0, isSet(typical.height) ? typical.height : 0});
}

Size List::measureContent(Size view)
{
    const Raised placing(_isPlacing);
    _sizes.setCount(length());
    findTypicalSize();
    return _layout->measure(_sizes, {{horizontalScrollPosition(), verticalScrollPosition()}, view});
}

Range List::neededRows(const Rect& seen) const
{
    const int end = std::min(length(), _sizes.count());
    Range needed{0, end};
    if (_layout->useVirtualLayout()) { // one line more on each side, so that rows load ahead
        // Move the view instead of enlarging it, because the number of tiles side by side depends on its size.
        const Point step{contentStep(Direction::Horizontal), contentStep(Direction::Vertical)}, at{seen.x, seen.y};
        const Size size{seen.width, seen.height};
        needed = {_layout->visible(_sizes, {at - step, size}).begin, _layout->visible(_sizes, {at + step, size}).end};
    }
    needed = {std::clamp(needed.begin, 0, end), std::clamp(needed.end, 0, end)};
    const bool isLoading = _layout->hasVariableItemDimensions() && isEmpty(_sizes.typical());
    if ((needed.begin == needed.end || isLoading) && end > 0) // the rows have no size yet: show one to measure it
        needed.begin = std::min(needed.begin, end - 1), needed.end = needed.begin + 1;
    return needed;
}

void List::showContent(const Rect& seen)
{
    if (length() != _sizes.count()) // the source has changed without an event
        invalidate(Dirty::Layout);
    const Raised placing(_isPlacing);
    Range needed = neededRows(seen);
    if (needed.end - needed.begin > mostRows) {
        if (!std::exchange(_isKnownLong, true))
            log(::Level::WARNING, "the list \"" + name() + "\" wants more than " + std::to_string(mostRows) + " rows at once");
        needed.end = needed.begin + mostRows;
    }
    assignRows(needed);

    ListViewPort& port = listDataViewPort();
    const Viewport view{{seen.x, seen.y}, {seen.width, seen.height}};
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        ItemRenderer& row = port.renderer(i);
        const Rect place = _layout->place(row.index(), _sizes, view);
        if (_layout->stretches(Direction::Horizontal))
            row.setWidth(place.width);
        if (_layout->stretches(Direction::Vertical))
            row.setHeight(place.height);
        drawRow(row);
    }
    if (_layout->hasVariableItemDimensions())
        takeSizes(view);
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        ItemRenderer& row = port.renderer(i);
        const Rect place = _layout->place(row.index(), _sizes, view);
        placeAt(row, place.x, place.y);
    }
}

// Takes over the sizes of the rows. The visible rows stay in their place, even if those above turn out larger or smaller.
void List::takeSizes(const Viewport& view)
{
    ListViewPort& port = listDataViewPort();
    const int first = _layout->visible(_sizes, view).begin;
    const Rect before = _layout->place(first, _sizes, view);
    Size all;
    int count = 0;
    bool isOther = false;
    for (int i = 0; i < port.numActiveRenderers(); ++i) {
        const ItemRenderer& row = port.renderer(i);
        const Size size{row.actualWidth(), row.actualHeight()};
        if (isEmpty(size)) // it is still loading
            continue;
        isOther |= _sizes[row.index()] != size;
        _sizes.set(row.index(), size);
        all = {all.width + size.width, all.height + size.height};
        ++count;
    }
    if (!isOther)
        return;
    // Rows that haven't been measured count with the average of these, so that the next update needs few others.
    const Size given{_layout->typicalItemWidth(), _layout->typicalItemHeight()};
    _sizes.setTypical(
        {isSet(given.width) ? given.width : all.width / count, isSet(given.height) ? given.height : all.height / count});
    const Rect after = _layout->place(first, _sizes, view);
    shiftContent(after.x - before.x, after.y - before.y);
    invalidate(Dirty::Layout);
}

double List::contentStep(Direction direction) const
{
    const double step = along(direction, _sizes.typical()) + _layout->gap();
    return step > 0 ? step : Scroller::contentStep(direction);
}

void List::scrollToIndex(int index, double seconds)
{
    validate();
    if (index < 0 || index >= _sizes.count())
        return;
    const Point to = _layout->scrollFor(index, _sizes, {{horizontalScrollPosition(), verticalScrollPosition()}, viewSize()});
    scrollTo(to.x, to.y, seconds);
}

void List::describe(Describe<List>& c)
{
    using T = List;
    c.base<Scroller>();
    c.property<&T::layout, &T::setLayout>();
    c.property(
        "dataProvider", [](const T& list) { return Value(list.dataProvider()); },
        [](T& list, const Value& items) { list.setDataProvider(listItems(items)); });
    c.property<&T::itemRendererProperties, &T::setItemRendererProperties>();
    c.property<&T::selectedIndex, &T::setSelectedIndex>();
    c.property<&T::isSelectable, &T::setSelectable>();
    c.property<&T::allowMultipleSelection, &T::setAllowMultipleSelection>();
}

}
