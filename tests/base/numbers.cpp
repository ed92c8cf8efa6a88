#include "base/Numbers.h"
#include "base/Random.h"
#include <gtest/gtest.h>

TEST(Numbers, AreWrittenInTheirShortestForm)
{
    const std::pair<double, const char*> cases[] = {
        {0.000001, "0.000001"},
        {0.0000012345, "0.0000012345"},
        {1e-7, "1e-7"},
        {1.25e-9, "1.25e-9"},
        {100000000000000000000., "100000000000000000000"},
        {123456789012345680000., "123456789012345680000"},
        {1e21, "1e+21"},
        {-1.5e300, "-1.5e+300"},
        {0.1 + 0.2, "0.30000000000000004"},
        {-1234.5, "-1234.5"},
        {5e-324, "5e-324"},
        {1.7976931348623157e308, "1.7976931348623157e+308"},
    };
    for (const auto& [number, text] : cases) {
        EXPECT_EQ(numberText(number), text);
        EXPECT_EQ(readNumber(text), number);
    }
}

TEST(Numbers, AreReadByTheirOwnGrammar)
{
    const double infinite = std::numeric_limits<double>::infinity();
    const std::pair<const char*, double> cases[] = {
        {"", 0},
        {" \n ", 0},
        {"+5", 5},
        {"-.5", -0.5},
        {"5.", 5},
        {"1e3", 1000},
        {"0x10", 16},
        {"0XfF", 255},
        {"1e999", infinite},
        {"-1e999", -infinite},
        {"1e-999", 0},
        {"0.0001e99999999999999999999", infinite},
        {"0e999", 0},
        {".", unset},
        {"e5", unset},
        {"1e", unset},
        {"0x", unset},
        {"-0x10", unset},
        {"0x1p3", unset},
        {"inf", unset},
        {"nan", unset},
        {"1 2", unset},
        {"--1", unset},
        {"1,5", unset},
        {"5px", unset},
    };
    for (const auto& [text, number] : cases) {
        double read = readNumber(text);
        EXPECT_TRUE(read == number || (std::isnan(read) && std::isnan(number))) << text << " gave " << read;
    }
}

TEST(Numbers, AreCutAndWrappedAt32Bits)
{
    const struct {
        double number;
        int32_t cut;
        uint32_t cutUnsigned;
        int32_t held;
    } cases[] = {
        {3.9, 3, 3, 3},
        {-3.9, -3, 4294967293, -3},
        {4294967301, 5, 5, INT32_MAX},
        {2147483648, INT32_MIN, 2147483648, INT32_MAX},
        {-1, -1, 4294967295, -1},
        {1e300, 0, 0, INT32_MAX},
        {unset, 0, 0, 0},
        {-1 / 0., 0, 0, INT32_MIN},
    };
    for (const auto& [number, cut, cutUnsigned, held] : cases) {
        EXPECT_EQ(toInt32(number), cut) << number;
        EXPECT_EQ(toUint32(number), cutUnsigned) << number;
        EXPECT_EQ(clampToInt32(number), held) << number;
    }
    EXPECT_EQ(clampToInt64(1e19), INT64_MAX);
    EXPECT_EQ(clampToInt64(-1e19), INT64_MIN);
    EXPECT_EQ(floorMod(-1, 3), 2);
    EXPECT_EQ(floorMod(-1.5, 1.), 0.5);
    EXPECT_EQ(floorMod(5, 0), 0);
    EXPECT_EQ(roundHalfUp(-2.5), -2);
    EXPECT_EQ(roundHalfUp(0.49999999999999994), 0);
}

TEST(Random, StaysWithinItsBoundsAndFollowsItsSeed)
{
    Random random(7), same(7);
    std::vector<int> seen(5);
    for (int i = 0; i < 1000; ++i) {
        int64_t drawn = random.whole(-2, 2);
        ASSERT_EQ(drawn, same.whole(-2, 2));
        ++seen.at(size_t(drawn + 2));
        double part = random.uniform();
        ASSERT_EQ(part, same.uniform());
        ASSERT_TRUE(part >= 0 && part < 1);
    }
    EXPECT_EQ(std::ranges::count(seen, 0), 0);
    EXPECT_EQ(random.whole(3, 2), 3);
    EXPECT_NE(secureBytes(16), secureBytes(16));
}
