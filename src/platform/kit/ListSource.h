#pragma once
#include "display/Events.h"
#include <vector>

namespace kit {

// What a list shows: a view of records that stay where they are. Sends "change" when items come, go or change places, and
// "itemUpdated" with the index when one must be drawn again.
class ListSource : public display::EventTarget {
public:
    virtual int length() const = 0;
    virtual Value at(int index) const = 0;
    void updateItemAt(int index);
    static void describe(Describe<ListSource>&);
};

// Owns its items. Each change is told once.
class ListCollection : public ListSource {
public:
    ListCollection() = default;
    explicit ListCollection(std::vector<Value> items)
        : _items(std::move(items))
    {
    }
    explicit ListCollection(const Value& list); // its elements
    int length() const override { return int(_items.size()); }
    Value at(int index) const override; // undefined outside
    int indexOf(const Value&) const; // -1 for a stranger
    const std::vector<Value>& items() const { return _items; }

    void add(Value item) { addAt(std::move(item), length()); }
    void addAt(Value, int index); // cut to the valid range
    void addAll(std::vector<Value>);
    void setAt(Value, int index);
    bool remove(const Value&);
    Value removeAt(int index); // undefined when there is none
    void removeAll();
    void assign(std::vector<Value>);
    static void describe(Describe<ListCollection>&);

private:
    void tell() { dispatch(display::EventType::Change); }
    std::vector<Value> _items;
};

}
