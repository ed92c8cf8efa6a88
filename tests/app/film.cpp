#include "app/VIVizedoRer.h"
#include "device/Window.h"
#include "display/ImageFiles.h"
#include "startup/SplashScreen.h"
#include "support/TestScreen.h"
#include "support/VideoFile.h"
#include "support/game/TestGame.h"
#include "ui/controls/ZAZStageVideo.h"
#include <fstream>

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

static void keepPicture(const std::string& name, const display::Bitmap& picture)
{
    if (const char* folder = getenv("SCREENS"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << display::writePng(picture).text();
}

// It lies over the splash screen, and nobody sees where the one ends and the other begins.
TEST(SplashVideo, EndsOnTheSplashScreen)
{
    for (const device::Screen& screen : {device::Screen{1280, 800, 160}, {1136, 640, 326}}) {
        TestGame game(TestGame::InProcess, nullptr, {.screen = screen});
        auto application = game.injector.make<app::VIVizedoRer>(game.options);
        display::Stage& stage = application->display().topStage();
        auto* splash = dynamic_cast<display::Container*>(stage.childByName(app::SplashScreen::NAME));
        auto film = [&] { return dynamic_cast<ui::controls::ZAZStageVideo*>(stage.childAt(stage.numChildren() - 1)); };
        ASSERT_TRUE(splash && film());

        display::Bitmap last;
        double seconds = 0;
        for (; film() && seconds < 30; seconds += 0.04) {
            if (const int frame = int(std::lround(seconds / 0.04)); frame % 10 == 0 || seconds > 2.8)
                last = application->display().picture({.of = &stage});
            if (seconds > 0 && int(std::lround(seconds / 0.04)) % 10 == 0)
                keepPicture("film " + std::to_string(seconds).substr(0, 3), last);
            game.frames(1, 0.04);
        }
        EXPECT_NEAR(seconds, 3, 0.3);
        for (const char* text : {"loadingText", "barrierText"})
            splash->childByName(text)->setVisible(false); // they come with it
        const display::Bitmap shown = application->display().picture({.of = splash});
        keepPicture("splash", shown);
        int differing = 0;
        for (int y = 0; y < shown.height(); ++y) {
            for (int x = 0; x < shown.width(); ++x) {
                const display::Pixel one = last.pixel(x, y), other = shown.pixel(x, y);
                differing += std::abs(one.red - other.red) + std::abs(one.green - other.green) > 90;
            }
        }
        EXPECT_LT(differing, shown.width() * shown.height() / 1000);
        application->dispose();
    }
}
