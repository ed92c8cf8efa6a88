#include "base/Bytes.h"
#include "base/Error.h"
#include "base/Text.h"
#include <bit>
#include <cstring>
#include <stdexcept>

namespace {

template <class T> T fromBigEndian(const uint8_t* bytes)
{
    T number = 0;
    for (size_t i = 0; i < sizeof(T); ++i)
        number = T(number << 8 | bytes[i]);
    return number;
}

template <class T> void appendBigEndian(std::vector<uint8_t>& out, T number)
{
    for (size_t i = sizeof(T); i-- > 0;)
        out.push_back(uint8_t(number >> 8 * i));
}

}

Bytes::Bytes(std::vector<uint8_t> block)
{
    auto owner = std::make_shared<const std::vector<uint8_t>>(std::move(block));
    _content = *owner;
    _owner = std::move(owner);
}

Bytes::Bytes(std::string block)
{
    auto owner = std::make_shared<const std::string>(std::move(block));
    _content = {reinterpret_cast<const uint8_t*>(owner->data()), owner->size()};
    _owner = std::move(owner);
}

Bytes::Bytes(std::shared_ptr<const void> owner, std::span<const uint8_t> content)
    : _owner(std::move(owner))
    , _content(content)
{
}

Bytes Bytes::slice(size_t at, size_t count) const
{
    if (at > size() || count > size() - at)
        throw DataError("a part reaches beyond the end of its bytes");
    return {_owner, _content.subspan(at, count)};
}

ByteReader::ByteReader(Bytes bytes, size_t position)
    : _bytes(std::move(bytes))
    , _position(position)
{
    if (_position > _bytes.size())
        endReached();
}

void ByteReader::endReached() const
{
    throw DataError("the data end too early");
}

uint16_t ByteReader::u16()
{
    return fromBigEndian<uint16_t>(take(2));
}

uint32_t ByteReader::u32()
{
    return fromBigEndian<uint32_t>(take(4));
}

int64_t ByteReader::i64()
{
    return int64_t(fromBigEndian<uint64_t>(take(8)));
}

double ByteReader::f64()
{
    return std::bit_cast<double>(fromBigEndian<uint64_t>(take(8)));
}

std::string_view ByteReader::characters(size_t count)
{
    return {reinterpret_cast<const char*>(take(count)), count};
}

std::string ByteReader::text16()
{
    return mendUtf8(characters(u16()));
}

Bytes ByteReader::bytes(size_t count)
{
    size_t at = _position;
    take(count);
    return _bytes.slice(at, count);
}

void ByteWriter::u16(uint16_t value)
{
    appendBigEndian(_content, value);
}

void ByteWriter::u32(uint32_t value)
{
    appendBigEndian(_content, value);
}

void ByteWriter::i64(int64_t value)
{
    appendBigEndian(_content, uint64_t(value));
}

void ByteWriter::f64(double value)
{
    appendBigEndian(_content, std::bit_cast<uint64_t>(value));
}

void ByteWriter::text16(std::string_view text)
{
    if (text.size() > UINT16_MAX)
        throw std::length_error("a text with a 16-bit length holds 65535 bytes at most");
    u16(uint16_t(text.size()));
    characters(text);
}

void ByteWriter::characters(std::string_view text)
{
    _content.insert(_content.end(), text.begin(), text.end());
}
