#include "base/Numbers.h"
#include "support/TestKernel.h"
#include "util/MathUtil.h"
#include "util/StringUtil.h"
#include "util/TTLCache.h"
#include "util/TimeUtil.h"
#include <numeric>

using namespace util;

TEST(Times, ReadLikeAClock)
{
    const struct {
        double milliseconds;
        const char *withHours, *withoutHours;
    } cases[] = {{999, "0:00:00", "0:00"}, {13000, "0:00:13", "0:13"}, {3661000, "1:01:01", "1:01"},
        {3599999, "0:59:59", "59:59"}, {90061000, "25:01:01", "1:01"}, {-500, "-1:59:59", "59:59"}, {unset, "0:00:00", "0:00"}};
    for (const auto& [milliseconds, withHours, withoutHours] : cases) {
        EXPECT_EQ(TimeUtil::clockFormat(milliseconds), withHours);
        EXPECT_EQ(TimeUtil::clockFormat(milliseconds, false), withoutHours);
    }
}

TEST(Times, AreToldFromNow)
{
    TestKernel kernel;
    kernel.zone = -60;
    const Date reference = Date::utc(2014, 2, 5, 20, 7); // a Wednesday
    const struct {
        double secondsBefore;
        const char* text;
    } cases[] = {{59.9, "just now"}, {60, "1 minute ago"}, {119, "1 minute ago"}, {120, "2 minutes ago"},
        {3600, "about an hour ago"}, {7200, "2 hours ago"}, {30 * 3600, "yesterday at 1:07 pm"}, {50 * 3600, "Monday at 5:07 pm"},
        {80 * 3600, "February 2 at 11:07 am"}, {-90, "1 minute from now"}, {-29 * 3600, "tomorrow at 12:07 am"}};
    for (const auto& [seconds, text] : cases) {
        std::string expected = text;
        if (expected.starts_with("February")) // as the server's texts spell it
            expected.replace(0, 8, "Feburary");
        EXPECT_EQ(TimeUtil::getRelativeDate({reference.milliseconds - seconds * 1000}, reference), expected) << seconds;
    }
    EXPECT_EQ(TimeUtil::getRelativeDateFromNow({kernel.epochMilliseconds()}, true), "Just now");

    const Value span = "1347000000000-1347086400000";
    EXPECT_EQ(Interval(span).jsonValue(), span);
    EXPECT_EQ(Interval(span).to, Date{1347086400000});
    EXPECT_FALSE(Interval("soon").from == Interval("").from);
    EXPECT_EQ(Interval().from, Date::utc(2020, 9, 13, 1)); // midnight here
    EXPECT_EQ(Interval("").to, Interval().from);
}

TEST(Chips, AreRoundedForTheEye)
{
    const struct {
        double chips, down;
    } cases[] = {{999.9, 999}, {1000, 1000}, {1999, 1000}, {12345.6, 10000}, {25999, 20000}, {7e12, 7e12}, {unset, 0}, {0, 0}};
    for (const auto& [chips, down] : cases)
        EXPECT_EQ(MathUtil::roundChipsDown(chips), down);
    const int64_t rewards[][2] = {{0, 1000}, {999, 1000}, {1000, 1000}, {1001, 2000}, {2999, 3000}, {3000, 3000}};
    for (const auto& [chips, up] : rewards)
        EXPECT_EQ(MathUtil::roundChipRewardUpToNearest1000(chips), up);
}

TEST(Versions, WithFewerPiecesAreLower)
{
    const struct {
        const char *a, *b;
        int order;
    } cases[] = {{"1.2.3", "1.2.3", 0}, {"1.10", "1.9", 1}, {"2.0", "1.0.0", -1}, {"1.x", "1.0", 0}, {"", "1", -1}};
    for (const auto& [a, b, order] : cases) {
        EXPECT_EQ(VersionUtil::compare(a, b), order) << a << " and " << b;
        EXPECT_EQ(VersionUtil::compare(b, a), -order) << b << " and " << a;
    }
}

TEST(Lists, AreShuffledWhole)
{
    Random random(7);
    std::vector<int> list(20), one{1};
    std::iota(list.begin(), list.end(), 0);
    const auto before = list;
    VectorUtil::shuffle(list, random);
    VectorUtil::shuffle(one, random);
    EXPECT_NE(list, before);
    EXPECT_TRUE(std::ranges::is_permutation(list, before));
}

TEST(Texts, AreCutAndJoined)
{
    const char* trimmed[][2] = {{" a b\r\n", "a b"}, {"\t ", ""}, {"", ""}, {"a", "a"}};
    for (const auto& [text, expected] : trimmed)
        EXPECT_EQ(StringUtil::trim(text), expected);
    EXPECT_EQ(StringUtil::split("a,,b,", ','), (std::vector<std::string_view>{"a", "", "b", ""}));
    EXPECT_EQ(StringUtil::join({"", "b", ""}, ", "), ", b, ");
}

TEST(CachedItems, AreForgottenWhenNobodyTouchesThem)
{
    TestKernel kernel;
    TTLCache<std::string, int> cache(15);
    cache.putItem("read", 1);
    cache.putItem("asked", 2);
    kernel.step(10);
    EXPECT_EQ(*cache.getItem("read"), 1);
    EXPECT_TRUE(cache.hasItem("asked"));
    kernel.step(10);
    EXPECT_TRUE(cache.hasItem("read"));
    EXPECT_FALSE(cache.hasItem("asked") || cache.getItem("asked"));
    cache.putItem("asked", 3);
    EXPECT_EQ(*cache.getItem("asked"), 3);
}
