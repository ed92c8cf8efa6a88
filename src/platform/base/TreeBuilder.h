#pragma once
#include "base/Value.h"
#include <vector>

// Readers of data put a tree together from its leaves: values go onto a pile, and a list or map takes the last ones from it.
class TreeBuilder {
public:
    TreeBuilder() { _pile.reserve(256); }
    template <class T> void add(T&& content) { _pile.emplace_back(std::forward<T>(content)); }
    void makeList(size_t count);
    // Of pairs: a text as key, then its value. A key that comes again takes the later value at the first place.
    void makeMap(size_t count);
    const Value& last() const { return _pile.back(); }
    Value take(); // the last one

private:
    void closeOver(size_t taken, Value made);

    std::vector<Value> _pile;
};
