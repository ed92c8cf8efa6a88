#pragma once
#include "display/Events.h"
#include <vector>

namespace kit {

// The items of a list. Sends "change" when items are added, removed, replaced or moved, and "itemUpdated" with the index to
// draw an item again.
class ListSource : public display::EventTarget {
public:
    virtual int length() const = 0;
    virtual Value at(int index) const = 0;
    void updateItemAt(int index);
    static void describe(Describe<ListSource>&);
};

// A source that owns its items. Each change sends one event.
class ListCollection : public ListSource {
public:
    ListCollection() = default;
    explicit ListCollection(std::vector<Value> items)
        : _items(std::move(items))
    {
    }
    explicit ListCollection(const Value& list); // with the elements of this list
    int length() const override { return int(_items.size()); }
    Value at(int index) const override; // undefined outside
    int indexOf(const Value&) const; // -1 if it isn't in the list
    const std::vector<Value>& items() const { return _items; }

    void add(Value item) { addAt(std::move(item), length()); }
    void addAt(Value, int index); // the index is clamped to the valid range
    void setAt(Value, int index);
    bool remove(const Value&);
    Value removeAt(int index); // returns the item; undefined if there was none
    void removeAll();
    void assign(std::vector<Value>);
    static void describe(Describe<ListCollection>&);

private:
    void tell() { dispatch(display::EventType::Change); }
    std::vector<Value> _items;
};

}
