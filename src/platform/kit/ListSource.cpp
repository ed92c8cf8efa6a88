#include "kit/ListSource.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace kit {

void ListSource::updateItemAt(int index)
{
    dispatch("itemUpdated", index);
}

void ListSource::describe(Describe<ListSource>&) { }

ListCollection::ListCollection(const Value& list)
    : _items(list.items().begin(), list.items().end())
{
}

Value ListCollection::at(int index) const
{
    return index >= 0 && index < length() ? _items[size_t(index)] : Value();
}

int ListCollection::indexOf(const Value& item) const
{
    auto found = std::find(_items.begin(), _items.end(), item);
    return found == _items.end() ? -1 : int(found - _items.begin());
}

void ListCollection::addAt(Value item, int index)
{
    _items.insert(_items.begin() + std::clamp(index, 0, length()), std::move(item));
    tell();
}

void ListCollection::setAt(Value item, int index)
{
    if (index < 0 || index >= length())
        return;
    _items[size_t(index)] = std::move(item);
    tell();
}

bool ListCollection::remove(const Value& item)
{
    const int index = indexOf(item);
    removeAt(index);
    return index >= 0;
}

Value ListCollection::removeAt(int index)
{
    if (index < 0 || index >= length())
        return {};
    Value item = std::move(_items[size_t(index)]);
    _items.erase(_items.begin() + index);
    tell();
    return item;
}

void ListCollection::removeAll()
{
    assign({});
}

void ListCollection::assign(std::vector<Value> items)
{
    if (items.empty() && _items.empty())
        return;
    _items = std::move(items);
    tell();
}

void ListCollection::describe(Describe<ListCollection>& c)
{
    c.base<ListSource>();
}

}
