#pragma once
#include "base/Object.h"
#include <map>
#include <vector>

namespace util {

// Sorts objects by their order(): lowest first, equal ones in the order in which they were added. While an object is in the
// queue, change its order only with reprioritize().
template <class T> class PriorityQueue {
public:
    explicit PriorityQueue(size_t capacity = 0)
        : _capacity(capacity)
    {
    }
    size_t capacity() const { return _capacity; } // 0: unlimited
    bool bounded() const { return _capacity > 0; }

    bool enqueue(Ref<T> entry) // false when the queue is full
    {
        if (bounded() && size() >= _capacity)
            return false;
        _entries.emplace(entry->order(), entry);
        return true;
    }
    Ref<T> dequeue() // null if the queue is empty
    {
        Ref<T> head = peek();
        if (head)
            _entries.erase(_entries.begin());
        return head;
    }
    Ref<T> peek() const { return isEmpty() ? nullptr : _entries.begin()->second; }
    Ref<T> peekLast() const { return isEmpty() ? nullptr : _entries.rbegin()->second; }
    std::vector<Ref<T>> multiPeek(size_t count) const // the first ones, in order
    {
        std::vector<Ref<T>> next;
        for (auto at = _entries.begin(); at != _entries.end() && next.size() < count; ++at)
            next.push_back(at->second);
        return next;
    }
    bool remove(const T& entry) // false if it isn't in the queue
    {
        const auto place = find(entry);
        if (place == _entries.end())
            return false;
        _entries.erase(place);
        return true;
    }
    template <class Priority> bool reprioritize(T& entry, Priority priority) // false if it isn't in the queue
    {
        const auto place = find(entry);
        if (place == _entries.end())
            return false;
        auto node = _entries.extract(place);
        entry.setPriority(priority);
        node.key() = entry.order();
        _entries.insert(std::move(node));
        return true;
    }
    size_t size() const { return _entries.size(); }
    bool isEmpty() const { return _entries.empty(); }
    void clear() { _entries.clear(); }

private:
    using Entries = std::multimap<decltype(std::declval<T&>().order()), Ref<T>>;
    typename Entries::const_iterator find(const T& entry) const
    {
        auto [place, end] = _entries.equal_range(entry.order());
        while (place != end && place->second.get() != &entry)
            ++place;
        return place == end ? _entries.end() : place;
    }

    Entries _entries;
    size_t _capacity;
};

}
