#include "time/FramePlayback.h"
#include <gtest/gtest.h>

namespace {

// Steps the playback like its owner, and records the frames shown and an "end" for each callback.
std::string play(FramePlayback& frames, double step, int steps, bool isHeard)
{
    std::string shown;
    for (int i = 0; i < steps; ++i) {
        for (double rest = step; rest > 0;) {
            rest = frames.advance(rest, isHeard);
            shown += " " + std::to_string(frames.frame());
            if (frames.endReported())
                shown += " end";
        }
    }
    return shown;
}

std::vector<double> even(int count, double rate)
{
    return std::vector<double>(size_t(count), 1 / rate);
}

}

TEST(FramePlayback, KeyframesLeaveAtTheirStart)
{
    FramePlayback run(FramePlayback::Leave::AtFrameStart, even(4, 30));
    run.loop = false;
    EXPECT_EQ(play(run, 1. / 30, 5, true), " 1 2 3 3 end 3");
    EXPECT_TRUE(run.isComplete());
    EXPECT_NEAR(run.time(), 4. / 30, 1e-9);

    FramePlayback loop(FramePlayback::Leave::AtFrameStart, even(3, 30));
    EXPECT_EQ(play(loop, 1. / 30, 7, false), " 1 2 0 1 2 0 1") << "a cycle lasts three frames and tells nobody";
    FramePlayback heard(FramePlayback::Leave::AtFrameStart, even(3, 30));
    std::string three = play(heard, 9. / 30, 1, true);
    EXPECT_EQ(three, " 2 end 2 end 2 end") << "each cycle of one long step";

    FramePlayback back(FramePlayback::Leave::AtFrameStart, even(4, 30));
    back.loop = false;
    back.setDirection(false);
    back.seek(3);
    EXPECT_EQ(play(back, 1. / 30, 4, true), " 2 1 0 0 end");
}

TEST(FramePlayback, ClipsLeaveAtTheirEnd)
{
    FramePlayback clip(FramePlayback::Leave::AtFrameEnd, even(12, 12));
    clip.loop = false;
    EXPECT_EQ(play(clip, 1. / 24, 3, true), " 0 0 1") << "the first frame lasts a twelfth of a second";
    play(clip, 1. / 24, 20, true);
    EXPECT_FALSE(clip.isComplete());
    EXPECT_EQ(play(clip, 1. / 24, 1, true), " 11 end") << "on the step that reaches the end";
    EXPECT_EQ(play(clip, 1. / 24, 1, true), " 11");
    clip.seek(0);
    EXPECT_EQ(play(clip, 0.25, 4, true), " 2 5 8 11 end");

    clip.setDirection(false);
    clip.seek(11);
    EXPECT_EQ(play(clip, 0.25, 4, true), " 9 6 3 0 end");

    FramePlayback loop(FramePlayback::Leave::AtFrameEnd, {0.1, 0.3});
    loop.advance(0.55, false);
    EXPECT_EQ(loop.frame(), 1);
    EXPECT_EQ(std::vector(loop.entered().begin(), loop.entered().end()), (std::vector{1, 0, 1})) << "each with its sound";
    loop.setFrames({0.05, 0.15}, loop.time() / 2);
    EXPECT_NEAR(loop.totalTime(), 0.2, 1e-9);
    EXPECT_EQ(loop.frame(), 1);

    FramePlayback empty(FramePlayback::Leave::AtFrameEnd, {});
    EXPECT_EQ(play(empty, 0.1, 2, true), " 0 end 0");
}
