#include "base/Numbers.h"
#include "core/MathUtil.h"
#include "core/PriorityQueue.h"
#include "core/StringUtil.h"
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
    EXPECT_EQ(TimeUtil::getRelativeDate(reference, reference, true), "Just now");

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
}

TEST(Chance, StaysWithinItsBounds)
{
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
    const RuntimeVersion whole("LNX 21,0,3b,174"), bare("LNX");
    EXPECT_EQ(whole.platform, "LNX");
    EXPECT_EQ(std::vector({whole.major, whole.minor, whole.build}), std::vector({21.0, 0.0, 3.0}));
    EXPECT_EQ(bare.platform, "LNX");
    EXPECT_FALSE(isSet(bare.major) || isSet(bare.minor) || isSet(bare.build));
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
    EXPECT_EQ(StringUtil::repeat("ab", 3) + StringUtil::repeat("c", 0) + StringUtil::repeat("d", -1), "abababd");
    const char* filled[][2]
        = {{"{0} and {0}", "{1} and {1}"}, {"{1}{2}{x}{", "b{2}{x}{"}, {"{}{-1}{{1}}", "{}{-1}{b}"}, {"", ""}};
    for (const auto& [text, expected] : filled)
        EXPECT_EQ(StringUtil::substitute(text, {"{1}", "b"}), expected);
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
