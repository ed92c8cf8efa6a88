#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// An immutable block of bytes. Copies and slices share the memory, also across threads.
class Bytes {
public:
    Bytes() = default;
    // Takes the block over without copying it.
    explicit Bytes(std::vector<uint8_t>);
    explicit Bytes(std::string);
    // Refers to memory that `owner` keeps alive, such as a mapped file, without copying it.
    Bytes(std::shared_ptr<const void> owner, std::span<const uint8_t>);

    const uint8_t* data() const { return _content.data(); }
    size_t size() const { return _content.size(); }
    bool isEmpty() const { return _content.empty(); }
    uint8_t operator[](size_t place) const { return _content[place]; }
    const uint8_t* begin() const { return data(); }
    const uint8_t* end() const { return data() + size(); }

    // The bytes as characters. Valid as long as the block lives.
    std::string_view text() const { return {reinterpret_cast<const char*>(data()), size()}; }
    // A part of the block, without copying. DataError if it reaches beyond the end.
    Bytes slice(size_t at, size_t count) const;

    bool operator==(const Bytes& other) const { return text() == other.text(); }

private:
    std::shared_ptr<const void> _owner;
    std::span<const uint8_t> _content;
};

// Reads big-endian numbers one after another. Reading past the end throws DataError.
class ByteReader {
public:
    explicit ByteReader(Bytes, size_t position = 0);

    uint8_t u8() { return *take(1); }
    uint16_t u16();
    int32_t i32() { return int32_t(u32()); }
    uint32_t u32();
    int64_t i64();
    double f64();
    std::string text16(); // its length in bytes as u16, then UTF-8
    std::string_view characters(size_t count); // valid as long as the block lives
    Bytes bytes(size_t count); // shares the block

    size_t position() const { return _position; }
    size_t remaining() const { return _bytes.size() - _position; }

private:
    const uint8_t* take(size_t count)
    {
        if (count > remaining())
            endReached();
        const uint8_t* taken = _bytes.data() + _position;
        _position += count;
        return taken;
    }
    [[noreturn]] void endReached() const;

    Bytes _bytes;
    size_t _position;
};

// Writes what ByteReader reads.
class ByteWriter {
public:
    void u8(uint8_t value) { _content.push_back(value); }
    void u16(uint16_t);
    void i32(int32_t value) { u32(uint32_t(value)); }
    void u32(uint32_t);
    void i64(int64_t);
    void f64(double);
    void text16(std::string_view); // std::logic_error above 65535 bytes
    void characters(std::string_view);
    void bytes(const Bytes& bytes) { characters(bytes.text()); }

    size_t position() const { return _content.size(); }
    Bytes take() { return Bytes(std::exchange(_content, {})); } // returns all written bytes and empties the writer

private:
    std::vector<uint8_t> _content;
};
