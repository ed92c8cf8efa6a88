#pragma once
#include "base/KeyIndex.h"
#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

template <class K>
concept DictionaryKey = std::same_as<K, std::string> || std::integral<K>;

// Values by key, in the order in which the keys were added. The key is a text or a whole number.
template <DictionaryKey K, class V> class Dictionary {
public:
    using Asked = std::conditional_t<std::integral<K>, K, std::string_view>;
    struct Entry {
        K key; // read only: the index relies on it
        V value;
    };

    V* find(Asked key) { return const_cast<V*>(std::as_const(*this).find(key)); }
    const V* find(Asked key) const
    {
        uint32_t place = placeOf(key);
        return place == KeyIndex::absent ? nullptr : &_entries[place].value;
    }
    bool has(Asked key) const { return find(key); }

    V& operator[](Asked key) // adds a default value for an absent key
    {
        if (V* value = find(key))
            return *value;
        _entries.push_back({K(key), V()});
        _index.added(_entries.size(), keyAt());
        return _entries.back().value;
    }
    bool remove(Asked key) // false if the key was absent
    {
        uint32_t place = placeOf(key);
        if (place == KeyIndex::absent)
            return false;
        _index.removing(place, _entries.size());
        _entries.erase(_entries.begin() + place);
        return true;
    }
    void clear()
    {
        _entries.clear();
        _index.clear();
    }

    size_t size() const { return _entries.size(); }
    bool isEmpty() const { return _entries.empty(); }
    // for (auto& [key, value] : dictionary)
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

private:
    auto keyAt() const
    {
        return [this](uint32_t place) { return Asked(_entries[place].key); };
    }
    uint32_t placeOf(Asked key) const { return _index.find(key, _entries.size(), keyAt()); }

    std::vector<Entry> _entries;
    KeyIndex _index;
};
