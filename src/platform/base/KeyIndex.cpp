#include "base/KeyIndex.h"
#include <bit>
#include <cstring>
#include <random>

namespace {

__extension__ using Wide = unsigned __int128;

uint64_t fold(uint64_t a, uint64_t b)
{
    Wide product = Wide(a) * b;
    return uint64_t(product) ^ uint64_t(product >> 64);
}

struct Seed {
    uint64_t first, second;
};

const Seed& seed()
{
    static const Seed one = [] {
        std::random_device source;
        auto odd = [&] { return uint64_t(source()) << 32 | source() | 1; };
        return Seed{odd(), odd()};
    }();
    return one;
}

uint32_t shorten(uint64_t hash)
{
    return uint32_t(hash ^ hash >> 32);
}

}

uint32_t KeyIndex::hashOf(std::string_view text)
{
    const auto [first, second] = seed();
    uint64_t hash = first ^ text.size();
    for (; text.size() > 8; text.remove_prefix(8)) {
        uint64_t word;
        std::memcpy(&word, text.data(), 8);
        hash = fold(word ^ second, hash ^ first);
    }
    uint64_t word = 0;
    text.copy(reinterpret_cast<char*>(&word), 8);
    return shorten(fold(word ^ second, hash ^ first));
}

uint32_t KeyIndex::hashOfNumber(uint64_t number)
{
    return shorten(fold(number ^ seed().second, seed().first));
}

void KeyIndex::put(Slot slot)
{
    size_t at = slot.hash & mask();
    while (_slots[at].place != absent)
        at = (at + 1) & mask();
    _slots[at] = slot;
}

void KeyIndex::reserve(size_t count)
{
    if (count * 2 <= _slots.size())
        return;
    std::vector<Slot> old(std::bit_ceil(count * 4));
    old.swap(_slots);
    for (const Slot& slot : old) {
        if (slot.place != absent)
            put(slot);
    }
}

void KeyIndex::removing(uint32_t place, size_t count)
{
    if (count <= searched + 1)
        return _slots.clear();
    std::vector<Slot> old(_slots.size());
    old.swap(_slots);
    for (Slot slot : old) {
        if (slot.place == absent || slot.place == place)
            continue;
        if (slot.place > place)
            --slot.place;
        put(slot);
    }
}
