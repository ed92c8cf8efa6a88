#include "base/Numbers.h"
#include "core/MathUtil.h"
#include "core/PriorityQueue.h"
#include "core/StringUtil.h"
#include "core/TTLCache.h"
#include "core/TimeUtil.h"
#include "support/TestKernel.h"
#include <numeric>
#include <set>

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
        if (expected.starts_with("February")) // the server's texts have this misspelling
            expected.replace(0, 8, "Feburary");
        EXPECT_EQ(TimeUtil::getRelativeDate({reference.milliseconds - seconds * 1000}, reference), expected) << seconds;
    }
    EXPECT_EQ(TimeUtil::getRelativeDateFromNow({kernel.epochMilliseconds()}, true), "Just now");

    EXPECT_EQ(ZAZDateUtil::parseW3CDTF("2012-09-05T10:20:30-07:00"), Date::utc(2012, 9, 5, 17, 20, 30));
    EXPECT_THROW(ZAZDateUtil::parseW3CDTF("2012-09-05"), Error);

    const Value span = "1347000000000-1347086400000";
    EXPECT_EQ(Interval(span).jsonValue(), span);
    EXPECT_EQ(Interval(span).to, Date{1347086400000});
    EXPECT_FALSE(Interval("soon").from == Interval("").from);
    EXPECT_EQ(Interval().from, Date::utc(2020, 9, 13, 1)); // midnight in this time zone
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

TEST(Numbers, AreRoundedAndMeasuredQuickly)
{
    using namespace MathUtil;
    const struct {
        uint32_t value;
        int digits;
        uint32_t floor, nearest, ceiling;
    } cases[] = {{123456, 2, 123000, 123000, 124000}, {125500, 2, 125000, 126000, 126000}, {1000, 0, 1000, 1000, 1000},
        {1999, 0, 1000, 2000, 2000}, {47, 3, 47, 47, 47}, {0, 2, 0, 0, 0}};
    for (const auto& [value, digits, floor, nearest, ceiling] : cases) {
        EXPECT_EQ(aestheticRound(value, digits), floor);
        EXPECT_EQ(aestheticRound(value, digits, ROUND_UP), nearest);
        EXPECT_EQ(aestheticRound(value, digits, ROUND_CEILING), ceiling);
    }
    const double multiples[][3] = {{7, 5, 5}, {7.5, 5, 10}, {-8, 5, -5}, {10, 5, 10}, {3, 0, 3}};
    for (const auto& [value, multiple, nearest] : multiples)
        EXPECT_EQ(roundToNearestMultiple(value, multiple), nearest);
    for (double angle = -20; angle < 20; angle += 0.1) {
        EXPECT_NEAR(fastSin(angle), std::sin(angle), 0.0012) << angle;
        EXPECT_NEAR(fastCos(angle), std::cos(angle), 0.0012) << angle;
    }
}

TEST(Chance, StaysWithinItsBounds)
{
    TestKernel kernel;
    std::set<int> drawn;
    for (int i = 0; i < 200; ++i) {
        drawn.insert(MathUtil::randInt(1, 6));
        const double pause = MathUtil::randNumber(0.5, 0.502);
        EXPECT_TRUE(pause == 0.5 || pause == 0.501 || pause == 0.502) << pause;
    }
    EXPECT_EQ(drawn, (std::set{1, 2, 3, 4, 5, 6}));
    EXPECT_NE(MathUtil::secureRandomId(), MathUtil::secureRandomId());

    XORShift chance(1, 2, 3, -4);
    EXPECT_EQ(chance.generate(), 2058); // 2049 ^ 2049 >> 8 ^ -4 ^ -4 >> 19
    for (int i = 0; i < 1000; ++i) {
        const double fraction = chance.uniform();
        ASSERT_TRUE(fraction >= 0 && fraction < 1);
    }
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

TEST(Versions, OfTheRuntimeAreReadInParts)
{
    using namespace RuntimeVersionUtil;
    for (const char* version : {"LNX 21,0,3b,174", "LNX"})
        EXPECT_EQ(getPlatform(version), "LNX");
    const auto numbers = [](const char* version) {
        return std::vector{getMajorVersion(version), getMinorVersion(version), getBuildNumber(version)};
    };
    EXPECT_EQ(numbers("LNX 21,0,3b,174"), std::vector({21.0, 0.0, 3.0}));
    EXPECT_TRUE(std::ranges::none_of(numbers("LNX"), isSet) && std::ranges::none_of(numbers(""), isSet));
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
    EXPECT_EQ(StringUtil::trimArrayElements(" a , b,", ','), "a,b,");
    EXPECT_EQ(StringUtil::repeat("ab", 3) + StringUtil::repeat("c", 0) + StringUtil::repeat("d", -1), "abababd");
    const char* filled[][2]
        = {{"{0} and {0}", "{1} and {1}"}, {"{1}{2}{x}{", "b{2}{x}{"}, {"{}{-1}{{1}}", "{}{-1}{b}"}, {"", ""}};
    for (const auto& [text, expected] : filled)
        EXPECT_EQ(StringUtil::substitute(text, {"{1}", "b"}), expected);
}

TEST(Times, SpansFallIntoParts)
{
    const TimeSpan span(86400000 + 3600000 + 60000 + 1000 + 1.9), back = TimeSpan::fromSeconds(-90);
    EXPECT_EQ(std::vector({span.days(), span.hours(), span.minutes(), span.seconds(), span.milliseconds()}), std::vector(5, 1));
    EXPECT_EQ(std::vector({back.hours(), back.minutes(), back.seconds()}), (std::vector{0, -1, -30}));
    EXPECT_EQ(TimeSpan(-1.5).totalMilliseconds(), -2);
    EXPECT_EQ(TimeSpan::fromDates({1000}, {3500}).totalSeconds(), 2.5);
    EXPECT_EQ(TimeSpan::fromDays(2).add({5}), Date{172800005});
    EXPECT_EQ(TimeSpan::fromHours(36).totalDays(), 1.5);
    EXPECT_EQ(TimeSpan::fromMinutes(90).totalHours(), 1.5);
}

TEST(Queues, KeepTheirBoundAndTheirOrder)
{
    struct Guest : Object {
        explicit Guest(int place)
            : place(place)
        {
        }
        int order() const { return place; }
        void setPriority(int value) { place = value; }
        int place;
    };
    PriorityQueue<Guest> queue(3);
    const auto first = make<Guest>(1), second = make<Guest>(2), alsoSecond = make<Guest>(2);
    EXPECT_TRUE(queue.enqueue(alsoSecond) && queue.enqueue(second) && queue.enqueue(first));
    EXPECT_FALSE(queue.enqueue(make<Guest>(0)));
    EXPECT_EQ(queue.multiPeek(10), (std::vector{first, alsoSecond, second}));
    EXPECT_TRUE(queue.reprioritize(*second, 0));
    EXPECT_EQ(queue.dequeue(), second);
    EXPECT_FALSE(queue.remove(*second) || queue.reprioritize(*second, 5));
    EXPECT_EQ(second->place, 0);
    EXPECT_TRUE(queue.remove(*alsoSecond));
    EXPECT_EQ(queue.multiPeek(10), std::vector{first});
}

TEST(CachedItems, AreForgottenWhenNobodyTouchesThem)
{
    TestKernel kernel;
    TTLCache<std::string, int> cache(kernel.time, 15);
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
    cache.removeItem("asked");
    EXPECT_FALSE(cache.hasItem("asked"));
    BaseTTLCache::clearAll();
    EXPECT_FALSE(cache.hasItem("read"));
}
