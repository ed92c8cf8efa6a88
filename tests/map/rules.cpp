#include "core/Serialization.h"
#include "map/MapProgress.h"
#include "map/MapScroll.h"
#include "map/SlotsMapSpec.h"
#include <gtest/gtest.h>

using mediator::MapProgress;
using mediator::MapThrow;
using mediator::TouchSpeed;

TEST(MapThrow, EndsWhereItsSpeedOrTheCoastEnds)
{
    const struct {
        double position, speed, target, seconds;
    } cases[] = {
        {1000, 2, 561, 1.021},
        {1000, -2, 1448, 1.021},
        {300, 2, 0, 0.25}, // stops at the end of the map
        {2000, -2, 2100, 0.057},
    };
    for (const auto& each : cases) {
        const auto thrown = MapThrow::from(each.position, each.speed, 0.9955, 0, 2100);
        ASSERT_TRUE(thrown);
        EXPECT_NEAR(thrown->target, each.target, 1) << each.position << " " << each.speed;
        EXPECT_NEAR(thrown->seconds, each.seconds, 0.002) << each.position << " " << each.speed;
    }
    EXPECT_FALSE(MapThrow::from(1000, 0.02, 0.9955, 0, 2100)) << "that is no throw";
    EXPECT_FALSE(MapThrow::from(1000, NAN, 0.9955, 0, 2100));
    for (double friction : {0., 1., 7., -1., double(NAN)}) { // any friction from the server must end the movement
        const auto thrown = MapThrow::from(1000, 2, friction, 0, 2100);
        EXPECT_TRUE(thrown && thrown->target >= 0 && thrown->seconds < 60) << friction;
    }
}

TEST(TouchSpeed, CountsTheLatestMost)
{
    TouchSpeed speed;
    speed.begin(100, 1000);
    EXPECT_EQ(speed.atRelease(), 0);
    speed.sample(116, 1016); // 1 point in a millisecond
    EXPECT_NEAR(speed.atRelease(), 2.33 / 3.33, 1e-9) << "before it, the finger rested";
    speed.sample(148, 1032); // 2 points in a millisecond
    speed.sample(148, 1032); // no time has passed
    EXPECT_NEAR(speed.atRelease(), (2 * 2.33 + 1 * 1.33) / (2.33 + 1 + 1.33), 1e-9);
    for (int64_t i = 1; i <= 10; ++i)
        speed.sample(148 + 8. * double(i), 1032 + 16 * i);
    EXPECT_NEAR(speed.atRelease(), 0.5, 1e-9) << "only four samples are remembered";
}

namespace {

MapProgress::Map coast(std::vector<int> collected, int torches, int previous)
{
    MapProgress::Map map{.torches = torches, .previous = previous};
    for (int machine = 0; machine < 4; ++machine) {
        const int count = size_t(machine) < collected.size() ? collected[size_t(machine)] : 0;
        map.machines.push_back({.isComplete = count == 12,
            .collected = count,
            .torchesNeeded = machine * 2, // 0, 2, 4, 6
            .isComingSoon = machine == 3});
        map.isFortress.insert(map.isFortress.end(), {true, false, false, false});
    }
    return map;
}

std::string shown(const MapProgress& progress)
{
    std::string letters;
    for (const auto& castle : progress.castles)
        letters += castle.showsTorches ? 'T' : castle.isComingSoon ? 'S' : castle.animation ? castle.animation[0] : '.';
    return letters;
}

}

TEST(MapProgress, GoesAlongTheCoast)
{
    const struct {
        const char* what;
        std::vector<int> collected;
        int torches, previous;
        const char* castles; // unlocked, locked, idle, with torches, coming soon
        int marker, reached;
        size_t pops;
        const char* torchCount;
    } cases[] = {
        {"a new player", {}, 0, -1, "............S...", 0, -1, 0, ""},
        {"the first visit pops nothing", {7}, 0, -1, "uuuiT.......S...", 2, 2, 0, "0 / 2"},
        {"two castles further", {7}, 1, 0, "ulliT.......S...", 2, 2, 2, "1 / 2"},
        {"complete, and no torches", {12}, 1, 4, "uuuuT.......S...", 3, 3, 0, "1 / 2"},
        {"the next fortress opens", {12}, 2, 3, "uuuuliiiT...S...", 4, 4, 1, "2 / 4"},
        {"more torches than it needs", {12}, 3, 4, "uuuuuiiiT...S...", 4, 4, 0, "3 / 4"},
        {"a machine that is not there yet", {12, 12, 12}, 9, 12, "uuuuuuuuuuuuT...", 11, 11, 0, "6 / 6"},
        {"things were given away", {3}, 0, 4, "..iiT.......S...", 1, -1, 0, "0 / 2"},
    };
    for (const auto& each : cases) {
        const MapProgress progress(coast(each.collected, each.torches, each.previous));
        EXPECT_EQ(shown(progress), each.castles) << each.what;
        EXPECT_EQ(progress.marker, each.marker) << each.what;
        EXPECT_EQ(progress.reached, each.reached) << each.what;
        EXPECT_EQ(progress.pops.size(), each.pops) << each.what;
        EXPECT_EQ(progress.torchCount, each.torchCount) << each.what;
    }
}

// Invalid numbers from the server are corrected when they are read.
TEST(MapSpec, HasNoFewerThanNoCheckpoints)
{
    for (const auto& [said, read] : {std::pair(-1, 0), {3, 3}, {2'000'000'000, 100}}) {
        const auto spec = make<dataModel::spec::SlotsMapSpec>();
        util::Serialization(util::Serialization::Lenient).copyFields(Value::map({{"mapProgressCheckpoints", said}}), *spec);
        EXPECT_EQ(spec->mapProgressCheckpoints, read);
    }
}
