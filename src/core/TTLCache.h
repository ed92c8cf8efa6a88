#pragma once
#include "time/Time.h"
#include <map>
#include <set>

namespace util {

// What all expiring caches have in common.
class BaseTTLCache {
public:
    BaseTTLCache(const BaseTTLCache&) = delete;
    virtual void clear() = 0;
    static void clearAll()
    {
        for (BaseTTLCache* cache : _caches)
            cache->clear();
    }

protected:
    BaseTTLCache() { _caches.insert(this); }
    ~BaseTTLCache() { _caches.erase(this); }

private:
    inline static std::set<BaseTTLCache*> _caches;
};

// A cache whose values expire when they weren't used for the given time.
template <class K, class V> class TTLCache : public BaseTTLCache {
public:
    TTLCache(const Time& time, double seconds)
        : _time(time)
        , _seconds(seconds)
    {
    }

    void putItem(const K& key, V value)
    {
        const double now = _time.now();
        if (now >= _sweepAt) {
            std::erase_if(_entries, [&](const auto& entry) { return isOver(entry.second, now); });
            _sweepAt = now + std::max(10.0, _seconds / 10);
        }
        _entries.insert_or_assign(key, Entry{std::move(value), now});
    }
    // Restarts the value's time. Null if there is none; the pointer is valid until the next call.
    V* getItem(const K& key)
    {
        const double now = _time.now();
        auto found = _entries.find(key);
        if (found == _entries.end() || isOver(found->second, now))
            return nullptr;
        found->second.touched = now;
        return &found->second.value;
    }
    bool hasItem(const K& key) const // doesn't restart the value's time
    {
        auto found = _entries.find(key);
        return found != _entries.end() && !isOver(found->second, _time.now());
    }
    void removeItem(const K& key) { _entries.erase(key); }
    void clear() override { _entries.clear(); }

private:
    struct Entry {
        V value;
        double touched;
    };
    bool isOver(const Entry& entry, double now) const { return now - entry.touched >= _seconds; }

    const Time& _time;
    const double _seconds;
    double _sweepAt = 0;
    std::map<K, Entry> _entries;
};

}
