#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Redact.h"
#include "base/Text.h"
#include <gtest/gtest.h>

TEST(Text, CountsAndComparesIn16BitUnits)
{
    EXPECT_EQ(utf16Length("aé€😀"), 5u);
    EXPECT_EQ(textHash("abc"), 96354);
    EXPECT_EQ(textHash("zzzzzzzz"), -1910022912);

    const char* sorted[] = {"", "10", "9", "B", "a", "ab", "é", "中", "😀", "\uE000", "\uFFFD"};
    for (size_t i = 0; i < std::size(sorted); ++i) {
        for (size_t j = 0; j < std::size(sorted); ++j)
            EXPECT_EQ(compareUtf16(sorted[i], sorted[j]), i <=> j) << sorted[i] << " " << sorted[j];
    }
}

TEST(Text, RestrictedKeepsWhatThePatternAllows)
{
    const struct {
        const char *text, *pattern, *kept;
    } cases[] = {
        {"a1b2", "0-9", "12"},
        {"a1b2", "^0-9", "ab"},
        {"aqz9", "a-z^q", "az"},
        {"a-b^c\\", "\\-\\^\\\\", "-^\\"},
        {"aé😀", " -~", "a"},
        {"aé😀", "\u0001-\uFFFF", "aé😀"},
        {"A\tb", "-Z", "A\t"},
        {"abc", "", ""},
    };
    for (const auto& [text, pattern, kept] : cases)
        EXPECT_EQ(restricted(text, pattern), kept) << pattern;
    EXPECT_EQ(restricted("abc", {}), "abc");
}

TEST(Text, BrokenUtf8IsMended)
{
    EXPECT_EQ(mendUtf8("plain and 😀"), "plain and 😀");
    EXPECT_EQ(mendUtf8("a long beginning \xC3 b \xED\xA0\x80"), "a long beginning \uFFFD b \uFFFD\uFFFD\uFFFD");
    EXPECT_FALSE(isUtf8("eight by\xFFte"));
}

TEST(Date, ReadsAndWritesW3CTexts)
{
    const std::pair<const char*, const char*> cases[] = {
        {"2012-09-05T10:20:30-07:00", "2012-09-05T17:20:30.000Z"},
        {"2012-09-05T10:20:30.25+02:00", "2012-09-05T08:20:30.250Z"},
        {"2012-09-05T10:20:30+0000", "2012-09-05T10:20:30.000Z"},
        {"2012-09-05T10:20:30-0730", "2012-09-05T17:50:30.000Z"},
        {"2012-09-05T10:20Z", "2012-09-05T10:20:00.000Z"},
        {"2012-09-05T10:20:30.1234Z", "2012-09-05T10:20:30.123Z"},
        {"1969-12-31T23:59:59.999Z", "1969-12-31T23:59:59.999Z"},
        {"2000-02-29T00:00Z", "2000-02-29T00:00:00.000Z"},
        {"2012-09-05", "Invalid Date"},
        {"2012-09-05T10:20:30", "Invalid Date"},
        {"2012-xx-05T10:20:30Z", "Invalid Date"},
        {"2012-09T10:20:30Z", "Invalid Date"},
        {"", "Invalid Date"},
    };
    for (const auto& [text, written] : cases)
        EXPECT_EQ(Date::readW3C(text).text(), written) << text;
    EXPECT_EQ(Date{8.64e15}.text(), "+275760-09-13T00:00:00.000Z");
    EXPECT_EQ(Date{-8.64e15}.text(), "-271821-04-20T00:00:00.000Z");
    EXPECT_EQ(Date::utc(2012, 14, 1), Date::utc(2013, 2, 1));
    EXPECT_FALSE(Date::utc(1e9, 1, 1).isSet());
    EXPECT_FALSE(Date{}.isSet());
}

TEST(Dictionary, KeepsTheOrderOfAdding)
{
    Dictionary<std::string, int> chips;
    for (int i = 0; i < 100; ++i)
        chips[std::to_string(i * 7 % 100)] = i;
    EXPECT_TRUE(chips.remove("7"));
    EXPECT_FALSE(chips.remove("7"));
    chips["0"] = 1000;
    EXPECT_EQ(chips.size(), 99u);
    EXPECT_EQ(chips.begin()->value, 1000);
    EXPECT_EQ((chips.begin() + 1)->key, "14");
    EXPECT_EQ(*chips.find("93"), 99);
    EXPECT_EQ(chips.find("nobody"), nullptr);

    Dictionary<int64_t, std::string> names;
    for (int64_t id = 40; id > -40; --id)
        names[id] = std::to_string(id);
    for (auto& [id, name] : names)
        name += "!";
    EXPECT_EQ(*names.find(-39), "-39!");
}

namespace {

[[gnu::noinline]] void breakDown()
{
    throw DataError("broken", Value::map({{"request", "spin"}}));
}

std::string traceOfABreakdown()
{
    try {
        breakDown();
    } catch (const Error& error) {
        EXPECT_EQ(error.name(), "DataError");
        EXPECT_STREQ(error.what(), "broken");
        EXPECT_EQ(error.details()["request"], "spin");
        return error.trace();
    }
    return {};
}

}

TEST(Error, TracesNameFunctionsAndStayTheSame)
{
    std::string traces[2];
    for (std::string& trace : traces)
        trace = traceOfABreakdown();
    EXPECT_EQ(traces[0], traces[1]);
    EXPECT_NE(traces[0].find("breakDown\ntraceOfABreakdown\n"), traces[0].npos) << traces[0];
    EXPECT_EQ(traces[0].find("0x"), traces[0].npos);
}

TEST(Log, TheFirstLinesWaitForTheConsole)
{
    std::vector<std::string> lines;
    auto keep = [&](Level, std::string_view text) { lines.emplace_back(text); };
    setLogSink(keep);
    setLogSink(nullptr);
    lines.clear();
    for (int i = 0; i < 1500; ++i)
        log(Level::DEBUG, std::to_string(i));
    setLogSink(keep);
    log(Level::ERROR, "now");
    setLogSink(nullptr);
    ASSERT_EQ(lines.size(), 1001u);
    EXPECT_EQ(lines[999], "999");
    EXPECT_EQ(lines[1000], "now");
}

TEST(Redact, HidesSecretsAndKeepsTheShape)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name":"Ann","password":"a\"b\\","otl": 5,"chips":7})", R"({"name":"Ann","password":"***","otl": "***","chips":7})"},
        {R"({"giftTickets":{"a":["}"],"b":{}},"id":1})", R"({"giftTickets":"***","id":1})"},
        {R"({"data":"{\"Sig\":\"x\\\"y\",\"id\":1}"})", R"({"data":"{\"Sig\":\"***\",\"id\":1}"})"},
        {"https://a.b/c?access_token=xyz&id=5 next", "https://a.b/c?access_token=***&id=5 next"},
        {"X-Amz-Signature=1&HandoffKey=2&design=3", "X-Amz-Signature=***&HandoffKey=***&design=3"},
        {"Set-Cookie: JSESSIONID=1; Path=/\r\nHost: a", "Set-Cookie: ***\r\nHost: a"},
        {R"({"password":"cut off)", R"({"password":"***")"},
        {"assignature=1 sig", "assignature=1 sig"},
        {"sig=", "sig=***"},
        {"", ""},
    };
    for (const auto& [text, redacted] : cases)
        EXPECT_EQ(redact(text), redacted);
}
