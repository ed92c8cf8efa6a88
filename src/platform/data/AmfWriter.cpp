#include "base/Error.h"
#include "data/Amf.h"
#include "data/AmfMarker.h"
#include "data/Limits.h"
#include <stdexcept>
#include <unordered_map>

namespace {

class Writer {
public:
    void write(const Value& value, std::string_view className = {})
    {
        switch (value.kind()) {
        case Value::Kind::Undefined:
            return _out.u8(amf::Undefined);
        case Value::Kind::Flag:
            return _out.u8(value.truth() ? amf::True : amf::False);
        case Value::Kind::Number:
            return writeNumber(value.toNumber());
        case Value::Kind::Text:
            _out.u8(amf::String);
            return writeText(value.text());
        case Value::Kind::Date:
            writeHead(amf::Date, 0);
            return _out.f64(value.date().milliseconds);
        case Value::Kind::Bytes:
            writeHead(amf::ByteArray, value.bytes().size());
            return _out.bytes(value.bytes());
        case Value::Kind::List:
        case Value::Kind::Map:
            if (++_depth > deepestNesting)
                throw DataError("a value is nested too deeply to be written");
            if (value.kind() == Value::Kind::List)
                writeList(value);
            else if (value.has(""))
                writeDictionary(value);
            else
                writeObject(value, className);
            --_depth;
            return;
        default:
            _out.u8(amf::Null);
        }
    }

    Bytes take() { return _out.take(); }

private:
    void writeU29(uint32_t number)
    {
        if (number >= 1 << 21) {
            for (int shift : {22, 15, 8})
                _out.u8(uint8_t(number >> shift | 0x80));
            return _out.u8(uint8_t(number));
        }
        for (int shift : {14, 7}) {
            if (number >> shift)
                _out.u8(uint8_t(number >> shift | 0x80));
        }
        _out.u8(number & 0x7F);
    }

    // The lowest bit tells a size (1) from a reference (0).
    void writeSize(size_t size)
    {
        if (size >= 1 << 28)
            throw std::length_error("a value is too long to be written");
        writeU29(uint32_t(size) << 1 | 1);
    }
    void writeHead(uint8_t marker, size_t size)
    {
        _out.u8(marker);
        writeSize(size);
    }

    void writeText(std::string_view text)
    {
        if (text.empty())
            return writeSize(0);
        auto [known, isNew] = _texts.try_emplace(text, uint32_t(_texts.size()));
        if (!isNew)
            return writeU29(known->second << 1);
        writeSize(text.size());
        _out.characters(text);
    }

    void writeNumber(double number)
    {
        constexpr int32_t limit = 1 << 28;
        if (number >= -limit && number < limit && number == int32_t(number) && !(number == 0 && std::signbit(number))) {
            _out.u8(amf::Integer);
            return writeU29(uint32_t(int32_t(number)) & 0x1FFFFFFF);
        }
        _out.u8(amf::Double);
        _out.f64(number);
    }

    void writeList(const Value& list)
    {
        writeHead(amf::Array, list.size());
        writeText("");
        for (const Value& item : list.items())
            write(item);
    }

    void writeObject(const Value& map, std::string_view className)
    {
        constexpr uint32_t newDynamic = 0b1011;
        _out.u8(amf::Object);
        auto [known, isNew] = _classes.try_emplace(className, uint32_t(_classes.size()));
        writeU29(isNew ? newDynamic : known->second << 2 | 1);
        if (isNew)
            writeText(className);
        for (const auto& [key, value] : map.entries()) {
            writeText(key);
            write(value);
        }
        writeText("");
    }

    // Only a dictionary can hold an empty key.
    void writeDictionary(const Value& map)
    {
        writeHead(amf::Dictionary, map.size());
        _out.u8(0);
        for (const auto& [key, value] : map.entries()) {
            _out.u8(amf::String);
            writeText(key);
            write(value);
        }
    }

    ByteWriter _out;
    std::unordered_map<std::string_view, uint32_t> _texts, _classes;
    size_t _depth = 0;
};

}

Bytes amf::write(const Value& value, std::string_view className)
{
    Writer writer;
    writer.write(value, className);
    return writer.take();
}
