#include "support/TestScreen.h"
#include "support/VideoFile.h"
#include "ui/controls/ZAZStageVideo.h"

// The start waits for the film, so it must end whatever it is.
TEST(SplashVideo, EndsWhetherItPlaysOrNot)
{
    VideoFile maker;
    const Bytes film = maker.write(10, [](display::Bitmap& picture, int) { picture.fill(Color(0xFF0000)); });
    const std::pair<const char*, Bytes> films[] = {{"a film", film}, {"half a film", film.slice(0, film.size() / 2)},
        {"no film", Bytes("not a film")}, {"nothing", Bytes()}};
    for (const auto& [name, bytes] : films) {
        TestScreen screen;
        media::Mixer mixer(screen.loop);
        Scope scope;
        int ends = 0;
        auto video = make<ui::controls::ZAZStageVideo>(mixer);
        video->videoCompleteSignal.add(scope.bind([&] { ++ends; }));
        screen.display->topStage().addChild(video);
        video->playVideoFromBytes(bytes);
        screen.frames(3);
        EXPECT_EQ(ends, name == std::string("a film") ? 0 : ends) << "it plays first";
        screen.seconds(30);
        EXPECT_EQ(ends, 1) << name;
        video->removeFromParent(true);
    }
}
