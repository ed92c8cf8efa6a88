/*
 * Keeps a counted header and its elements in one allocation. The capacity is fixed by make(), so a
 * caller that needs more room has to build another row, and add() relies on the caller to stay
 * within capacity(). Elements exist only up to size(); the memory behind them is raw.
 */
#pragma once
#include "base/KeyIndex.h"
#include "base/Value.h"
#include <memory>
#include <stdexcept>

// The memory of a long text, a list or a map in a value tree: one block with the elements directly behind this header.
template <class T> class alignas(8) Row : public Counted {
public:
    static Row* make(size_t capacity)
    {
        if (capacity > UINT32_MAX)
            throw std::length_error("a value grew too long");
        auto* row = new (::operator new(sizeof(Row) + capacity * sizeof(T))) Row;
        row->_capacity = uint32_t(capacity);
        // The caller receives the row with this one reference already counted.
        row->retain();
        return row;
    }
    void free()
    {
        // The elements go first, because their number is in the header.
        std::destroy_n(begin(), _size);
        this->~Row();
        ::operator delete(this);
    }

    // The alignment of 8 makes the header's size a multiple of 8, so elements that need up to 8
    // can follow directly.
    T* begin() { return reinterpret_cast<T*>(this + 1); }
    const T* begin() const { return reinterpret_cast<const T*>(this + 1); }
    T* end() { return begin() + _size; }
    const T* end() const { return begin() + _size; }
    uint32_t size() const { return _size; }
    uint32_t capacity() const { return _capacity; }

    void add(T element) { new (begin() + _size++) T(std::move(element)); }
    template <class Iterator> void add(Iterator first, Iterator last)
    {
        std::uninitialized_copy(first, last, end());
        _size += uint32_t(last - first);
    }
    void remove(uint32_t place)
    {
        // Later elements move down one place and keep their order; the emptied last one is then
        // destroyed.
        std::move(begin() + place + 1, end(), begin() + place);
        std::destroy_at(begin() + --_size);
    }

    struct Nothing { };
    [[no_unique_address]] std::conditional_t<std::is_same_v<T, Value::Entry>, KeyIndex, Nothing> index;

private:
    Row() = default;
    ~Row() = default;

    uint32_t _size = 0, _capacity = 0;
};

using ListRow = Row<Value>;
using MapRow = Row<Value::Entry>;
using TextRow = Row<char>;

// The function refers to the map, so it must not outlive it.
inline auto keysOf(const MapRow& map)
{
    return [&map](uint32_t place) { return std::string_view(map.begin()[place].key); };
}
