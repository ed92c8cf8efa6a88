#include "app/Features.h"
#include "display/ImageFiles.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "server/IsInteractive.h"
#include "support/VideoFile.h"
#include "ui/ControlScreen.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZStageVideo.h"
#include "ui/controls/ZAZVideo.h"

using namespace ui::controls;

namespace {

// A host with pictures of any size: "/20x10.png".
struct NetScreen : ControlScreen {
    NetScreen()
    {
        auto transport = std::make_unique<net::ScriptedTransport>(*this);
        server = transport.get();
        net::installNet(*this, std::move(transport));
        injector.value("https://game.example/", "serverUrl");
        injector.value("https://assets.example/", "assetUrls");
        injector.value("1", "buildStamp");
        injector.value("1.2.3", "appVersion");
        injector.value(time.epochMilliseconds(), "gameStartTime");
        features::installServer(*this);
        features::installResources(*this);
        injector.get<model::IsInteractive>().preloader = false;
        server->answerWith([this](const net::WireRequest& request) -> net::WireAnswer {
            const std::string& target = request.address.target;
            if (target.find("film") != target.npos)
                return {{.status = 200, .body = film}, 0.1};
            const double width = readNumber(target.substr(1, 2)), height = readNumber(target.substr(4, 2));
            if (!isSet(width) || !isSet(height))
                return {{.end = net::HttpAnswer::BadStatus, .status = 404}};
            display::Bitmap bitmap{int(width), int(height)};
            bitmap.fill(0xFFFFFF);
            return {{.status = 200, .body = display::writePng(bitmap)}, 0.1};
        });
    }
    net::ScriptedTransport* server;
    const Bytes film = VideoFile().write(10, [](display::Bitmap& picture, int) { picture.fill(Color(0xFF0000)); });
};

}

TEST(PicturesFromTheWeb, AreThoseThatWereAskedForLast)
{
    NetScreen screen;
    Scope scope;
    auto image = screen.add<ZAZImage>();
    auto size = [&] { return Size{image->width(), image->height()}; };
    auto waitFor = [&](const ZAZImage& waiting, double width) {
        for (int i = 0; i < 600 && waiting.texture()->width() != width; ++i)
            screen.frames(1);
        return waiting.texture()->width() == width;
    };
    int loaded = 0;
    image->setImageUrl("https://faces.example/20x10.png", scope.bind([&] { ++loaded; }));
    EXPECT_EQ(size(), (Size{4, 4})) << "nothing to see yet";
    ASSERT_TRUE(waitFor(*image, 20));
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(size(), (Size{20, 10}));

    // An image in a reused row changes its address while it loads.
    image->setImageUrl("https://faces.example/30x10.png");
    image->setImageUrl("https://faces.example/40x10.png");
    EXPECT_EQ(image->texture()->width(), 20) << "the old one until the new one is there";
    auto other = screen.add<ZAZImage>();
    other->setImageUrl("https://faces.example/30x10.png");
    ASSERT_TRUE(waitFor(*other, 30));
    ASSERT_TRUE(waitFor(*image, 40));
    screen.seconds(1);
    EXPECT_EQ(image->texture()->width(), 40);

    image->resizeOnLoad = true;
    image->setWidth(5);
    image->setImageUrl("https://faces.example/missing.png");
    ASSERT_TRUE(waitFor(*image, 64)) << "a broken one is transparent";
    EXPECT_EQ(size(), (Size{64, 64}));
    EXPECT_EQ(loaded, 1);
    other->setImageUrl("https://faces.example/missing.png");
    ASSERT_TRUE(waitFor(*other, 64)) << "a friend whose picture is lost shows the previous friend's face";
    image->setImageUrl("");
    EXPECT_EQ(image->texture(), ZAZImage::dummyTexture());
    const auto standIn = display::Texture::empty(8, 8);
    image->setTexture(standIn);
    image->setImageUrl("https://faces.example/gone.png");
    screen.seconds(5);
    EXPECT_EQ(image->texture(), standIn) << "what the layout shows instead stays";
    other->setImageUrl("https://faces.example/50x10.png");
    other->dispose();
    screen.seconds(1);
}

TEST(Buttons, TellHowOftenTheyAreUsed)
{
    NetScreen screen;
    screen.server->answer("/common/stats", {{.status = 200, .body = Bytes("{}")}});
    screen.show(R"({"controls": [{"id": "play", "_type": "ui.controls.ZAZButton", "width": 100, "height": 40}]})");
    screen.injector.get<service::StatsController>().startReports();
    screen.hand.tap({50, 20});
    screen.hand.tap({50, 20});
    Ref<ZAZButton> button = &screen.control<ZAZButton>("play");
    screen.view->removeChild(*button);
    screen.view->addChild(button);
    screen.hand.tap({50, 20}); // the button may be removed and added again
    screen.view->removeFromParent();
    screen.stage().addChild(screen.view);
    screen.hand.tap({50, 20}); // its view was removed once, which ends the count
    screen.seconds(10);
    std::string told;
    for (const net::WireRequest& request : screen.server->requests())
        told += request.body.text();
    size_t taps = 0;
    for (size_t at = told.find("PlainView-play"); at != told.npos; at = told.find("PlainView-play", at + 1))
        ++taps;
    EXPECT_EQ(taps, 3u) << told;
}

TEST(Films, PlayAmongTheControls)
{
    NetScreen screen;
    media::Mixer mixer(screen.loop);
    screen.injector.share(mixer);
    Scope scope;
    int ends = 0;
    auto count = [&] { return scope.bind([&] { ++ends; }); };
    auto video = screen.add<ZAZVideo>();
    video->on("complete", count());
    video->setVolume(0.5);
    EXPECT_EQ(video->volume(), 0) << "of no film";
    video->setVideoId("film.mp4");
    video->setVolume(0.5);
    video->pause();
    screen.seconds(2);
    EXPECT_EQ(video->texture()->width(), 4) << "it waits";
    video->play();
    for (int i = 0; i < 600 && ends == 0; ++i)
        screen.frames(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(video->texture()->width(), 64);
    EXPECT_EQ(video->volume(), 0.5);
    EXPECT_NEAR(video->duration(), 0.4, 0.05);

    video->setVideoId("missing.mp4");
    EXPECT_EQ(video->texture()->width(), 4) << "the picture of the last film went with it";
    screen.seconds(60);
    EXPECT_EQ(ends, 2) << "nothing waits for a film that never comes";

    auto whole = make<ZAZStageVideo>(mixer);
    screen.display->topStage().addChild(whole);
    whole->videoCompleteSignal.add(count());
    whole->playVideo("film.mp4");
    EXPECT_TRUE(whole->isPlaying());
    whole->stage()->setSize({500, 300});
    whole->stage()->dispatch(display::EventType::Resize);
    EXPECT_EQ(whole->width(), 500) << "it follows its window";
    for (int i = 0; i < 600 && ends == 2; ++i)
        screen.frames(1);
    whole->playVideo("missing.mp4");
    screen.seconds(60);
    EXPECT_EQ(ends, 4);
    EXPECT_FALSE(whole->isPlaying());
}
