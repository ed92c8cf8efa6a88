#include "data/Amf.h"
#include "base/Error.h"
#include "base/Random.h"
#include "support/Printing.h"
#include <gtest/gtest.h>

namespace {

using namespace std::string_literals;

Value readAmf(std::string bytes)
{
    ByteReader reader{Bytes(std::move(bytes))};
    Value value = amf::read(reader);
    EXPECT_EQ(reader.remaining(), 0u);
    return value;
}

Value answer()
{
    Value seat = Value::map({{"_type", "SlotsSeat"}, {"name", "a name of some length 😀"}, {"chips", 1e12}, {"since", Date{5}}});
    return Value::map({{"seats", Value::list({seat, seat, nullptr})}, {"", "empty key"}, {"data", Bytes("\x01\x02"s)},
        {"numbers", Value::list({0, -1, 127, 128, 16383, 16384, 2097151, 2097152, 268435455, -268435456, 268435456, 0.5})},
        {"undefined", Value()}, {"nested", Value::map({{"flag", true}, {"name", ""}})}});
}

}

TEST(Amf, ReadsEachKindOfValue)
{
    const std::pair<std::string, Value> cases[] = {
        {"\x00"s, Value()},
        {"\x01", nullptr},
        {"\x03", true},
        {"\x04\xFF\xFF\xFF\xFF", -1},
        {"\x04\x81\x00"s, 128},
        {"\x05\x3F\xF8\0\0\0\0\0\0"s, 1.5},
        {"\x06\x05hi", "hi"},
        {"\x07\x09<a/>", "<a/>"},
        {"\x0B\x09<a/>", "<a/>"},
        {"\x08\x01\x40\x8F\x40\0\0\0\0\0"s, Date{1000}},
        {"\x09\x05\x01\x02\x04\x07", Value::list({false, 7})},
        {"\x09\x03\x03y\x04\x05\x01\x04\x06", Value::map({{"y", 5}, {"0", 6}})},
        {"\x0C\x05"
         "ab",
            Bytes("ab"s)},
        {"\x0D\x05\0\xFF\xFF\xFF\xFE\0\0\0\x02"s, Value::list({-2, 2})},
        {"\x0E\x03\0\xFF\xFF\xFF\xFF"s, Value::list({4294967295u})},
        {"\x0F\x03\0\x3F\xF0\0\0\0\0\0\0"s, Value::list({1})},
        {"\x10\x03\0\x07"
         "Foo\x0A\x13\x00\x03x\x04\x01"s,
            Value::list({Value::map({{"_type", "Foo"}, {"x", 1}})})},
        {"\x11\x05\0\x04\x05\x03\x06\x03k\x02"s, Value::map({{"5", true}, {"k", false}})},
        // An object with a member of its class and a dynamic one; the second object refers to the same class and texts.
        {"\x09\x05\x01\x0A\x1B\x07"
         "a.B\x03x\x04\x01\x03y\x04\x02\x01\x0A\x01\x04\x03\x01",
            Value::list({Value::map({{"_type", "a.B"}, {"x", 1}, {"y", 2}}), Value::map({{"_type", "a.B"}, {"x", 3}})})},
        // The data contain a "_type" of their own.
        {"\x0A\x0B\x07"
         "a.B\x0B_type\x06\x03"
         "C\x01",
            Value::map({{"_type", "C"}})},
        // An ArrayCollection, and a reference to it.
        {"\x09\x05\x01\x0A\x07\x43"
         "flex.messaging.io.ArrayCollection\x09\x03\x01\x04\x05\x0A\x02",
            Value::list({Value::list({5}), Value::list({5})})},
    };
    for (const auto& [bytes, value] : cases)
        EXPECT_EQ(readAmf(bytes), value);
}

TEST(Amf, ReadsWhatItWritesAndSharesItsBytes)
{
    Bytes written = amf::write(answer(), "com.casino.Answer");
    ByteReader reader(written);
    Value read = amf::read(reader);
    EXPECT_EQ(reader.remaining(), 0u);
    Value expected = answer(); // the empty key can only be written in an object without a class
    EXPECT_EQ(read, expected);
    EXPECT_EQ(json::write(read), json::write(expected)) << "keys keep their order";
    const uint8_t* data = read["data"].bytes().data();
    EXPECT_TRUE(data > written.begin() && data < written.end());

    expected.remove("");
    ByteReader named(amf::write(expected, "com.casino.Answer"));
    expected.set("_type", "com.casino.Answer");
    EXPECT_EQ(amf::read(named), expected);
}

TEST(Amf, BrokenDataEndInDataError)
{
    std::string deep = "\x0A\x0B\x01"s, bomb = "\x09\x5D\x01"s; // 46 lists, each containing the previous one twice
    for (int i = 0; i < 300; ++i)
        deep += "\x03x\x0A\x01"s;
    bomb += "\x09\x05\x01\x01\x01"s;
    for (char i = 1; i < 46; ++i)
        bomb += "\x09\x05\x01\x09"s + char(i * 2) + "\x09" + char(i * 2);
    auto number = [](int number) {
        return number < 128 ? std::string(1, char(number)) : std::string{char(number >> 7 | 128), char(number & 127)};
    };
    std::string chain = "\x09" + number(301 << 1 | 1) + "\x01\x09\x01\x01"; // 301 lists, each containing the previous one
    for (int i = 1; i <= 300; ++i)
        chain += "\x09\x03\x01\x09" + number(i << 1);
    const std::pair<const char*, std::string> cases[] = {
        {"nothing", ""},
        {"unknown marker", "\x12\x01"},
        {"text without its end", "\x06\x0Bhi"},
        {"reference to no text", "\x06\x02"},
        {"reference to no object", "\x0A\x02"},
        {"reference to no class", "\x0A\x05\x01"},
        {"list in itself", "\x09\x03\x01\x09\x00"s},
        {"list of 268 million", "\x09\xFF\xFF\xFF\xFF\x01"},
        {"vector longer than the rest", "\x0F\x05\0\x3F\xF0\0\0\0\0\0\0"s},
        {"dictionary of 268 million", "\x11\xFF\xFF\xFF\xFF\x01"},
        {"class of 33 million fields", "\x0A\xFF\xFF\xFF\xF3\x01"},
        {"bytes longer than the rest",
            "\x0C\x7F"
            "ab"},
        {"object that reads itself",
            "\x0A\x07\x07"
            "a.B\x04\x05"},
        {"300 levels", deep},
        {"300 levels by references", chain},
        {"references to references", bomb},
    };
    for (const auto& [name, bytes] : cases)
        EXPECT_THROW(readAmf(bytes), DataError) << name;
}

TEST(Amf, AnyDamageEndsInAValueOrADataError)
{
    const std::string whole(amf::write(answer()).text());
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_THROW(readAmf(whole.substr(0, size)), DataError) << size;

    Random random(5);
    int refused = 0;
    for (int i = 0; i < 20000; ++i) {
        std::string damaged = whole;
        for (int64_t left = random.whole(1, 4); left > 0; --left)
            damaged[size_t(random.whole(0, int64_t(whole.size()) - 1))] = char(random.whole(0, 255));
        try {
            ByteReader reader{Bytes(damaged)};
            amf::read(reader).toText();
        } catch (const DataError&) {
            ++refused;
        }
    }
    EXPECT_GT(refused, 1000);
}
