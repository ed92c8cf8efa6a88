#include "data/Json.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "base/TreeBuilder.h"
#include "data/Limits.h"
#include <algorithm>
#include <charconv>
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>
#include <set>

namespace {

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

// For a number out of range: true if it is too large, false if it is too close to 0.
bool isLarge(std::string_view number)
{
    const size_t mark = std::min(number.find_first_of("eE"), number.size());
    const std::string_view digits = number.substr(0, mark);
    std::string_view power = number.substr(std::min(mark + 1, number.size()));
    if (power.starts_with('+'))
        power.remove_prefix(1);
    double exponent = power.starts_with('-') ? -1e9 : power.empty() ? 0 : 1e9;
    std::from_chars(power.data(), power.data() + power.size(), exponent);
    const size_t first = digits.find_first_of("123456789"), point = std::min(digits.find('.'), digits.size());
    return exponent + double(point) - double(first) > 0;
}

class Handler {
public:
    explicit Handler(json::Repeated keys)
        : _refusesRepeated(keys == json::Repeated::Refused)
    {
    }
    bool Null() { return add(nullptr); }
    bool Bool(bool flag) { return add(flag); }
    bool Int(int) { return false; } // numbers come as texts, because the reader converts some of them wrongly, like 0e99
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }
    bool RawNumber(const char* text, unsigned length, bool)
    {
        double number = 0;
        const auto result = std::from_chars(text, text + length, number);
        if (result.ec == std::errc::result_out_of_range) {
            if (_isTooLarge = isLarge({text, length}); _isTooLarge)
                return false;
            number = 0;
        }
        return add(number + 0.); // -0 is 0
    }
    bool String(const char* text, unsigned length, bool) { return add(std::string_view(text, length)); }
    bool Key(const char* text, unsigned length, bool)
    {
        if (_refusesRepeated && !_keys.back().emplace(text, length).second) {
            _repeated.assign(text, length);
            return false;
        }
        return add(std::string_view(text, length));
    }
    bool StartObject()
    {
        if (_refusesRepeated)
            _keys.emplace_back();
        return ++_depth <= deepestNesting;
    }
    bool StartArray() { return ++_depth <= deepestNesting; }
    bool EndObject(unsigned count)
    {
        --_depth;
        if (_refusesRepeated)
            _keys.pop_back();
        _tree.makeMap(count);
        return true;
    }
    bool EndArray(unsigned count)
    {
        --_depth;
        _tree.makeList(count);
        return true;
    }
    Value take() { return _tree.take(); }
    // The reason why the handler has stopped the reader.
    std::string fault() const
    {
        return _isTooLarge      ? rapidjson::GetParseError_En(rapidjson::kParseErrorNumberTooBig)
            : _repeated.empty() ? "The values are nested too deeply."
                                : "The key \"" + _repeated + "\" stands here again.";
    }

private:
    template <class T> bool add(T content)
    {
        _tree.add(content);
        return true;
    }

    TreeBuilder _tree;
    size_t _depth = 0;
    bool _isTooLarge = false;
    const bool _refusesRepeated;
    std::vector<std::set<std::string>> _keys; // the keys read so far in each enclosing map
    std::string _repeated;
};

// Replaces each half of a surrogate pair with U+FFFD: the reader would refuse the whole text or return broken UTF-8.
void mendSurrogates(std::string& text)
{
    auto unitAt = [&](size_t at) {
        unsigned unit = 0;
        if (text.compare(at, 2, "\\u") == 0 && at + 6 <= text.size())
            std::from_chars(text.data() + at + 2, text.data() + at + 6, unit, 16);
        return unit;
    };
    for (size_t at = text.find('\\'); at < text.size(); at = text.find('\\', at + 2)) {
        unsigned unit = unitAt(at);
        if (unit < 0xD800 || unit > 0xDFFF)
            continue;
        unsigned next = unit < 0xDC00 ? unitAt(at + 6) : 0;
        if (next >= 0xDC00 && next <= 0xDFFF)
            at += 6;
        else
            text.replace(at + 2, 4, "FFFD");
    }
}

JsonError errorAt(std::string_view text, size_t offset, std::string message)
{
    std::string before = mendUtf8(text).substr(0, offset);
    return {std::move(message), 1 + int(std::ranges::count(before, '\n')), int(utf16Length(before))};
}

void writeText(std::string& out, std::string_view text)
{
    constexpr std::string_view named = "\"\\\b\f\n\r\t", names = "\"\\bfnrt";
    out += '"';
    size_t done = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        auto c = uint8_t(text[at]);
        if (c >= 0x20 && c != '"' && c != '\\')
            continue;
        out.append(text, done, at - done);
        done = at + 1;
        if (size_t name = named.find(char(c)); name != named.npos)
            out.append({'\\', names[name]});
        else
            out.append("\\u00").append({"0123456789abcdef"[c >> 4], "0123456789abcdef"[c & 15]});
    }
    out.append(text, done).append("\"");
}

class JsonWriter {
public:
    explicit JsonWriter(int indent)
        : _indent(indent)
    {
    }

    void write(const Value& value)
    {
        switch (value.kind()) {
        case Value::Kind::Flag:
            out += value.truth() ? "true" : "false";
            return;
        case Value::Kind::Number:
        case Value::Kind::Date:
            out += std::isfinite(value.toNumber()) ? numberText(value.toNumber()) : "null";
            return;
        case Value::Kind::Text:
            return writeText(out, value.text());
        case Value::Kind::List:
            return writeAll(value.items(), "[]", [&](const Value& item) { write(item); });
        case Value::Kind::Map:
            return writeAll(value.entries(), "{}", [&](const Value::Entry& entry) {
                writeText(out, entry.key);
                out += _indent > 0 ? ": " : ":";
                write(entry.value);
            });
        default:
            out += "null";
        }
    }

    std::string out;

private:
    static bool isLeftOut(const Value&) { return false; }
    static bool isLeftOut(const Value::Entry& entry) { return entry.value.kind() == Value::Kind::Undefined; }

    template <class All, class Write> void writeAll(const All& all, const char* brackets, const Write& write)
    {
        if (_depth == deepestNesting)
            throw DataError("a value is nested too deeply to be written");
        out += brackets[0];
        ++_depth;
        bool isFirst = true;
        for (const auto& one : all) {
            if (isLeftOut(one))
                continue;
            if (!std::exchange(isFirst, false))
                out += ',';
            breakLine();
            write(one);
        }
        --_depth;
        if (!isFirst)
            breakLine();
        out += brackets[1];
    }
    void breakLine()
    {
        if (_indent > 0)
            out.append("\n").append(_depth * size_t(_indent), ' ');
    }

    const int _indent;
    size_t _depth = 0;
};

}

JsonError::JsonError(std::string message, int line, int position)
    : DataError(std::move(message), Value::map({{"line", line}, {"location", position}}))
    , _line(line)
    , _position(position)
{
}

Value json::read(std::string_view text, Repeated keys, size_t most)
{
    if (text.size() > most)
        throw DataError("a JSON text is too large");
    if (text.starts_with(byteOrderMark))
        text.remove_prefix(byteOrderMark.size());
    std::string content = mendUtf8(text); // the reader overwrites this copy
    mendSurrogates(content);

    Handler handler(keys);
    rapidjson::Reader reader;
    rapidjson::InsituStringStream stream(content.data());
    constexpr unsigned flags
        = rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag | rapidjson::kParseIterativeFlag;
    rapidjson::ParseResult result = reader.Parse<flags>(stream, handler);
    if (result.Code() == rapidjson::kParseErrorTermination)
        throw errorAt(text, result.Offset(), handler.fault());
    if (result.IsError())
        throw errorAt(text, result.Offset(), rapidjson::GetParseError_En(result.Code()));
    if (stream.Tell() != content.size())
        throw errorAt(text, stream.Tell(), "The text goes on after a null character.");
    return handler.take();
}

std::string json::write(const Value& value, int indent)
{
    JsonWriter writer(indent);
    writer.write(value);
    return std::move(writer.out);
}

std::string json::quote(std::string_view text)
{
    std::string out;
    writeText(out, text);
    return out;
}
