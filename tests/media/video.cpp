#include "media/Video.h"
#include "Chest.h"
#include "display/Image.h"
#include "media/AudioOutput.h"
#include "media/ParticleSystem.h"
#include "support/Pictures.h"
#include "support/SoundFile.h"
#include "support/TestScreen.h"
#include "support/VideoFile.h"

using namespace media;

namespace {

// The brightness of each picture is its number.
void grey(display::Bitmap& bitmap, int i)
{
    bitmap.fill(Color::of(uint8_t(i * 8), uint8_t(i * 8), uint8_t(i * 8)));
}

class Videos : public testing::Test {
protected:
    void SetUp() override
    {
        silence.open(mixer);
        screen.loop.on(MainLoop::Results, scope.bind([this](const Frame& frame) {
            silence.advance(frame.elapsed);
            mixer.deliverEnds();
        }));
    }
    void TearDown() override { scope.close(); }

    Ref<VideoPlayer> play(const MediaFile& file)
    {
        started = screen.time.now();
        ends.clear();
        auto player = VideoPlayer::open(file, mixer);
        player->onReady = scope.bind([this] { ++ready; });
        player->onEnd = scope.bind([this](VideoEnd end) {
            ends.push_back(end);
            lasted = screen.time.now() - started;
        });
        return player;
    }
    int brightness(const Ref<VideoPlayer>& player)
    {
        image->setTexture(player->texture());
        screen.stage().addChild(image);
        return int(std::lround(screen.picture().pixel(20, 20).red / 8.));
    }

    TestScreen screen{{400, 240}};
    Mixer mixer{screen.loop};
    SilentAudioDevice silence;
    Scope scope;
    Ref<display::Image> image = make<display::Image>();
    std::vector<VideoEnd> ends;
    double started = 0, lasted = 0;
    int ready = 0;
};

}

TEST_F(Videos, PlayInTimeAndEnd)
{
    struct {
        const char *format, *codec;
        double sound, lasts;
    } cases[] = {{"mp4", "libx264", 0, 1}, {"mp4", "libx264", 1.5, 1.5}, {"webm", "libvpx", 0, 1}, {"webm", "libvpx-vp9", 0, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.codec) + " " + std::to_string(c.sound));
        ready = 0;
        auto player = play(VideoFile{c.format, c.codec, 64, 48, 25, c.sound}.write(25, grey));
        EXPECT_EQ(player->texture(), nullptr);
        screen.frames(3);
        ASSERT_EQ(ready, 1);
        EXPECT_EQ(player->width(), 64);
        EXPECT_EQ(player->height(), 48);
        EXPECT_NEAR(player->duration(), 1, 0.05);
        screen.seconds(0.5);
        EXPECT_NEAR(brightness(player), 13, 1.5);
        player->pause();
        screen.seconds(1);
        EXPECT_NEAR(brightness(player), 13, 1.5);
        EXPECT_TRUE(ends.empty());
        player->play();
        screen.seconds(2);
        EXPECT_EQ(ends, std::vector{VideoEnd::Finished});
        EXPECT_NEAR(lasted, c.lasts + 1, 0.15);
        EXPECT_NEAR(brightness(player), 24, 1) << "the last picture stays";
        player->play();
        screen.seconds(0.2);
        EXPECT_NEAR(brightness(player), 4, 2) << "from the beginning";
        player->dispose();
    }
}

TEST_F(Videos, EndEvenWhenBroken)
{
    const Bytes whole = VideoFile().write(10, grey);
    std::vector<uint8_t> torn(whole.data(), whole.data() + whole.size());
    std::fill(torn.begin() + 40, torn.end(), uint8_t(0x55));
    for (const Bytes& file : {Bytes(), Bytes(std::string("no video")), Bytes(torn), SoundFile().write(0.5, tone(440)),
             VideoFile{"mp4", "libx264", 2000, 16}.write(2, grey)}) {
        auto player = play(file);
        screen.frames(5);
        EXPECT_EQ(ends, std::vector{VideoEnd::Failed}) << file.size();
        EXPECT_EQ(player->texture(), nullptr);
        player->play();
        screen.frames(5);
        EXPECT_EQ(ends.size(), 2u) << "there is always an end";
    }
}

namespace {

// A file that arrives in parts when the test says so.
struct SlowFile {
    explicit SlowFile(Bytes given)
        : file(std::move(given))
        , inflow(std::make_shared<Inflow>(file.size()))
    {
    }
    void come(double part) const
    {
        const size_t from = inflow->come();
        inflow->add(std::span(file.data() + from, size_t(double(file.size()) * part) - from));
    }
    const Bytes file;
    const std::shared_ptr<Inflow> inflow;
};

// Each brightness lasts half a second; noise makes the file as large as a real film's.
void busy(display::Bitmap& bitmap, int i)
{
    uint32_t dice = uint32_t(i) + 1;
    for (int y = 0; y < bitmap.height(); ++y) {
        for (display::Pixel& pixel : bitmap.row(y)) {
            dice = dice * 1664525 + 1013904223;
            pixel = {uint8_t(dice >> 24), uint8_t(dice >> 16), uint8_t(dice >> 8), 255};
        }
    }
    const auto grey = uint8_t(i / 5 * 8);
    bitmap.fill({0, 0, 48, 48}, Color::of(grey, grey, grey));
}

}

// With a slow download, the video starts early and pauses for missing parts; it skips nothing.
TEST_F(Videos, PlayAsFarAsTheyHaveCome)
{
    const VideoFile files[] = {{"matroska", "libx264", 160, 120, 10}, {"matroska", "libx264", 160, 120, 10, 12},
        {"mp4", "libx264", 160, 120, 10, 12, true}};
    for (const VideoFile& file : files) {
        SCOPED_TRACE(std::string(file.format) + " " + std::to_string(file.soundSeconds));
        ready = 0;
        const SlowFile film(file.write(120, busy));
        film.come(0.001);
        auto player = play(MediaFile(film.inflow));
        screen.seconds(10);
        EXPECT_EQ(ready, 0);
        film.come(0.5);
        screen.seconds(2);
        EXPECT_EQ(ready, 1);
        EXPECT_NEAR(brightness(player), 4, 1);
        screen.seconds(10);
        const int late = brightness(player);
        EXPECT_GT(late, 6);
        EXPECT_LE(late, 12);
        film.come(0.55);
        screen.seconds(1);
        EXPECT_EQ(brightness(player), late) << "not for a moment";
        film.come(1);
        film.inflow->end();
        screen.seconds(1);
        EXPECT_NEAR(brightness(player), late + 2, 1) << "from where it stood";
        EXPECT_TRUE(ends.empty());
        screen.seconds(10);
        EXPECT_EQ(ends, std::vector{VideoEnd::Finished});
        player->dispose();
    }
}

// If the download breaks, the loaded part is shown; then the video waits for the next attempt, or ends if there is none.
TEST_F(Videos, SurviveABrokenLine)
{
    const Bytes whole = VideoFile{"matroska", "libx264", 160, 120, 10, 12}.write(120, busy);
    for (const double part : {0.001, 0.5}) {
        for (const bool comesAgain : {true, false}) {
            SCOPED_TRACE(std::to_string(part) + (comesAgain ? " again" : ""));
            const SlowFile film(whole);
            film.come(part);
            film.inflow->end();
            auto player = play(MediaFile(film.inflow));
            screen.seconds(20);
            EXPECT_TRUE(ends.empty());
            const int before = part < 0.1 ? 0 : brightness(player);
            comesAgain ? player->goOnWith(whole) : player->goOnWithout();
            screen.seconds(1);
            if (comesAgain) {
                EXPECT_NEAR(brightness(player), before + 2, 1);
            }
            screen.seconds(13);
            EXPECT_EQ(ends, std::vector{comesAgain || part > 0.1 ? VideoEnd::Finished : VideoEnd::Failed});
            player->dispose();
        }
    }
}

TEST_F(Videos, EndWithoutAPictureInTime)
{
    screen.loop.workers = 1;
    std::atomic<bool> isBusy = true;
    screen.loop.work([&] { isBusy.wait(true); }, scope.bind([] {}));
    auto player = play(VideoFile().write(10, grey));
    screen.seconds(4.9);
    EXPECT_TRUE(ends.empty());
    screen.seconds(0.2);
    EXPECT_EQ(ends, std::vector{VideoEnd::TimedOut});

    isBusy = false;
    isBusy.notify_all();
    player->play();
    for (int i = 0; i < 5000 && !ready; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        screen.frames(1, 1e-4);
    }
    EXPECT_EQ(ready, 1) << "the next try may do better";
    player->dispose(); // while another thread still reads
}

TEST(Letterbox, KeepsTheShape)
{
    EXPECT_EQ(letterbox({1136, 1136}, {1920, 1080}), (Rect{420, 0, 1080, 1080}));
    EXPECT_EQ(letterbox({1920, 1080}, {1000, 1000}), (Rect{0, 219, 1000, 562}));
    EXPECT_EQ(letterbox({0, 0}, {1000, 500}), (Rect{0, 0, 1000, 500}));
}

// A coin spray, chests with all four skins, and a video at the same time.
TEST_F(Videos, PlayBesideCoinsAndSkeletons)
{
    auto video = play(VideoFile{"mp4", "libx264", 160, 90}.write(50, [](display::Bitmap& bitmap, int i) {
        bitmap.fill(0x204080);
        bitmap.fill({i * 3., 30, 30, 30}, 0xFFE040);
    }));
    auto data = chest::make();
    int at = 0;
    for (const char* skin : {"default", "red", "default", "red"}) {
        auto view = make<SkeletonView>();
        view->setData(data);
        view->setSkin(skin);
        view->setAnimation(*data->find("open"), false);
        view->timeScale = at % 2 ? 1 : 0.4;
        if (at > 1)
            view->setTint(0x80FFC0);
        view->setX(60 + at++ * 95);
        view->setY(200);
        view->setScaleX(0.8);
        view->setScaleY(0.8);
        screen.stage().addChild(view);
        screen.clock.add(*view);
    }
    auto coins = make<ParticleSystem>();
    coins->setTextureAtlas(chest::atlas());
    coins->setTexturePrefix("coin");
    coins->setEmitterXY(290, 90);
    coins->emitAngle = -1.57;
    coins->emitAngleVariance = 0.9;
    coins->speed = 220;
    coins->speedVariance = 60;
    coins->gravityY = 700;
    coins->startSize = 24;
    coins->endSize = 14;
    coins->startRotationVariance = coins->endRotationVariance = 3;
    coins->lifespan = 1;
    coins->start();
    screen.stage().addChild(coins);
    screen.clock.add(*coins);
    screen.seconds(1);
    image->setTexture(video->texture());
    screen.stage().addChild(image);
    expectPicture(screen.picture(), "media/scene");
}
