#pragma once
#include "base/Object.h"
#include <map>

namespace util {

// Objects by their order(): the lowest leaves first, equal ones as they came.
template <class T> class PriorityQueue {
public:
    void enqueue(Ref<T> entry) { _entries.emplace(entry->order(), entry); }
    Ref<T> dequeue() // none when empty
    {
        Ref<T> head = peek();
        if (head)
            _entries.erase(_entries.begin());
        return head;
    }
    Ref<T> peek() const { return isEmpty() ? nullptr : _entries.begin()->second; }
    Ref<T> peekLast() const { return isEmpty() ? nullptr : _entries.rbegin()->second; }
    size_t size() const { return _entries.size(); }
    bool isEmpty() const { return _entries.empty(); }
    void clear() { _entries.clear(); }

private:
    std::multimap<decltype(std::declval<T&>().order()), Ref<T>> _entries;
};

}
