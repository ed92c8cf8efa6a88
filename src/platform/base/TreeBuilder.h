#pragma once
#include "base/Value.h"
#include <vector>

// Builds a value tree from its leaves, for the readers of data: values are pushed onto a stack, and makeList() and makeMap()
// combine the last ones.
class TreeBuilder {
public:
    TreeBuilder() { _pile.reserve(256); }
    template <class T> void add(T&& content) { _pile.emplace_back(std::forward<T>(content)); }
    void makeList(size_t count);
    // Takes `count` pairs of key and value. A repeated key keeps its first place and takes the last value.
    void makeMap(size_t count);
    const Value& last() const { return _pile.back(); }
    Value take(); // removes and returns the last value

private:
    void closeOver(size_t taken, Value made);

    std::vector<Value> _pile;
};
