#pragma once
#include <concepts>
#include <cstdint>
#include <string_view>
#include <vector>

// A hash index for keys in an array that keeps its own order. The keys stay in the array and are read with keyAt(place). Arrays
// of up to 12 keys are searched without an index. The hash is seeded for each run, so that nobody can build data that collide.
class KeyIndex {
public:
    static constexpr uint32_t absent = UINT32_MAX;

    template <class Key, class KeyAt> uint32_t find(const Key& key, size_t count, const KeyAt& keyAt) const
    {
        if (count <= searched) {
            for (uint32_t place = 0; place < count; ++place) {
                if (keyAt(place) == key)
                    return place;
            }
            return absent;
        }
        uint32_t hash = hashOf(key);
        for (size_t at = hash & mask();; at = (at + 1) & mask()) {
            const Slot& slot = _slots[at];
            if (slot.place == absent || (slot.hash == hash && keyAt(slot.place) == key))
                return slot.place;
        }
    }
    // Call this after a key was appended; count includes it.
    template <class KeyAt> void added(size_t count, const KeyAt& keyAt)
    {
        if (count <= searched)
            return;
        reserve(count);
        for (size_t place = count == searched + 1 ? 0 : count - 1; place < count; ++place)
            put({hashOf(keyAt(uint32_t(place))), uint32_t(place)});
    }
    // Call this before the key at `place` is removed and the later ones move up; count still includes it.
    void removing(uint32_t place, size_t count);
    void clear() { _slots.clear(); }

private:
    static constexpr size_t searched = 12;
    struct Slot {
        uint32_t hash = 0, place = absent;
    };

    static uint32_t hashOf(std::string_view);
    static uint32_t hashOf(std::integral auto number) { return hashOfNumber(uint64_t(number)); }
    static uint32_t hashOfNumber(uint64_t);
    size_t mask() const { return _slots.size() - 1; }
    void reserve(size_t count);
    void put(Slot);

    std::vector<Slot> _slots; // the size is a power of two; at most half of the slots are used
};
