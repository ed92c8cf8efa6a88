#include "app/VIVizedoRer.h"
#include "data/Json.h"
#include "device/Window.h"
#include "display/ImageFiles.h"
#include "startup/SplashScreen.h"
#include "support/TestScreen.h"
#include "support/VideoFile.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZStageVideo.h"
#include "ui/controls/ZAZVideo.h"
#include <fstream>

// The game's start waits for the film, so it must end for any file.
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

// The film's last picture must match the splash screen below it.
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
            splash->childByName(text)->setVisible(false); // the film doesn't contain these texts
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

namespace {

// A screen with a film that its server sends within so many seconds.
struct Cinema : Application {
    Cinema(Line line, const char* mishap, int filmSeconds, double comesIn)
        : Application(nullptr, line)
    {
        constexpr int rate = 10;
        const VideoFile maker{"mp4", "libx264", 320, 180, rate, double(filmSeconds), true};
        casino().pictures["films/Regatta.mp4"] = maker.write(filmSeconds * rate, [](display::Bitmap& picture, int i) {
            picture.fill(0x4A3A8C);
            for (int star = 0; star < 900; ++star) // many moving details make a large file
                picture.fill(
                    {double((star * 97 + i * 13) % 320), double((star * 53 + i * star) % 180), 3, 3}, 0xFFF0C0 - star * 151);
        });
        casino().plan().mishap({.path = "content/films/*",
            .kind = mishap == std::string("Cut") ? house::Mishap::Cut : house::Mishap::Trickle,
            .seconds = comesIn});
        open();
        seconds(4); // wait for the end of the splash film
        film = injector.make<ui::controls::ZAZVideo>();
        film->on("complete", scope.bind([this] { hasEnded = true; }));
        get<display::Display>().topStage().addChild(film);
        film->setVideoId("films/Regatta.mp4");
        began = now();
    }
    ~Cinema() { film->removeFromParent(true); }
    bool isShown() const { return film->texture()->width() == 320; }

    Ref<ui::controls::ZAZVideo> film;
    double began = 0;
    bool hasEnded = false;
    Scope scope;
};

}

// A film starts before it is loaded completely, and pauses for missing parts. If the connection breaks, loading continues where
// it ended.
TEST(Films, BeginWhileTheyCome)
{
    Cinema cinema(TestGame::InProcess, "Cut", 12, 16);
    EXPECT_TRUE(cinema.waitFor([&] { return cinema.isShown(); }, 4));
    EXPECT_TRUE(cinema.waitFor([&] { return cinema.hasEnded; }, 60));
    EXPECT_NEAR(cinema.now() - cinema.began, 17, 4);
    EXPECT_NEAR(cinema.film->duration(), 12, 0.1);
}

// With real connections and threads, and closed while loading.
TEST(Films, MayBeLeftWhileTheyCome)
{
    Cinema cinema(TestGame::Sockets, "Trickle", 12, 6);
    EXPECT_TRUE(cinema.waitFor([&] { return cinema.isShown(); }, 4));
    cinema.seconds(1);
    EXPECT_FALSE(cinema.hasEnded);
}
