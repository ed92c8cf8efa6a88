#include "data/Json.h"
#include "base/Bytes.h"
#include "base/Numbers.h"
#include "support/Printing.h"
#include <gtest/gtest.h>

TEST(Json, ReadsWhatItWrites)
{
    const std::pair<Value, const char*> cases[] = {
        {nullptr, "null"},
        {5, "5"},
        {-0.25, "-0.25"},
        {1e21, "1e+21"},
        {0.1 + 0.2, "0.30000000000000004"},
        {uint64_t(1) << 53, "9007199254740992"},
        {"a \"quoted\" \\ text\n\x01 with é and 😀", R"("a \"quoted\" \\ text\n\u0001 with é and 😀")"},
        {std::string_view("nul\0l", 5), R"("nul\u0000l")"},
        {Value::list(), "[]"},
        {Value::map(), "{}"},
        {Value::map({{"b", Value::list({1, true, nullptr})}, {"a", Value::map({{"", "empty key"}})}, {"10", 1}, {"9", 2}}),
            R"({"b":[1,true,null],"a":{"":"empty key"},"10":1,"9":2})"},
    };
    for (const auto& [value, text] : cases) {
        EXPECT_EQ(json::write(value), text);
        EXPECT_EQ(json::read(text), value);
        EXPECT_EQ(json::read(json::write(value, 2)), value);
    }
}

TEST(Json, WritesNullForWhatItCannotHold)
{
    const Value value = Value::map({{"nan", unset}, {"none", Value()}, {"bytes", Bytes(std::string("x"))},
        {"list", Value::list({Value(), 1 / 0.})}, {"date", Date{1346840430000}}, {"noDate", Date{}}});
    EXPECT_EQ(json::write(value), R"({"nan":null,"bytes":null,"list":[null,null],"date":1346840430000,"noDate":null})");
    EXPECT_EQ(json::write(Value::map({{"a", Value::list({1, Value::map()})}, {"b", 2}}), 2),
        "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": 2\n}");
}

TEST(Json, ReadsWhatServersReallySend)
{
    const std::pair<const char*, Value> cases[] = {
        {"\xEF\xBB\xBF [1]\r\n", Value::list({1})},
        {R"("cut \uD83D")", "cut \uFFFD"},
        {R"("\uDE00\uD83D\uDE00\uD83Dx\\uD83D")", "\uFFFD😀\uFFFDx\\uD83D"},
        {"\"bad \xC3 byte\"", "bad \uFFFD byte"},
        {R"({"a":1,"b":2,"a":3})", Value::map({{"a", 3}, {"b", 2}})},
        {"12345678901234567890", 12345678901234567890.},
        {"[0e99,0E-23,1e-400,-0,-0.5e+1,1E2,0.1,123456789012345678]",
            Value::list({0, 0, 0, 0, -5, 100, 0.1, 123456789012345678.})},
    };
    for (const auto& [text, value] : cases)
        EXPECT_EQ(json::read(text), value) << text;
    EXPECT_EQ(json::write(json::read(R"({"a":1,"b":2,"a":3})")), R"({"a":3,"b":2})") << "the first place, the later value";
}

TEST(Json, TellsWhereATextIsBroken)
{
    const struct {
        std::string text;
        int line, position;
    } cases[] = {
        {"", 1, 0},
        {"<html>", 1, 0},
        {"{\n \"name\": \"😀é\",\n \"chips\": ?\n}", 3, 28},
        {"[1,]", 1, 3},
        {"[1] 2", 1, 4},
        {"{\"a\":\"never ends", 1, 16},
        {std::string("[1]\0[2]", 7), 1, 3},
        {std::string(257, '['), 1, 256},
        {"[1e999]", 1, 1},
        {"[" + std::string(400, '9') + "]", 1, 1},
    };
    for (const auto& [text, line, position] : cases) {
        try {
            json::read(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.line(), line) << text << " " << error.what();
            EXPECT_EQ(error.position(), position) << text << " " << error.what();
        }
    }
    const std::string repeated = "{\"a\": {\"b\": 1},\n \"b\": 2,\n \"a\": 3}";
    EXPECT_EQ(json::read(repeated).size(), 2u);
    try {
        json::read(repeated, json::Repeated::Refused);
        ADD_FAILURE() << repeated;
    } catch (const JsonError& error) {
        EXPECT_EQ(error.line(), 3) << error.what();
    }
    EXPECT_EQ(json::read(std::string(256, '[') + std::string(256, ']')).size(), 1u);
}
