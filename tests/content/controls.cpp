#include "content/Book.h"
#include "data/Json.h"
#include "doors/Profiles.h"
#include "kit/Button.h"
#include "kit/Gallery.h"
#include "kit/PageIndicator.h"
#include "kit/PickerList.h"
#include "kit/Slider.h"
#include "kit/ToggleSwitch.h"
#include "media/Sound.h"
#include "ui/controls/Countdown.h"
#include "ui/controls/Drawer.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/ZAZVideo.h"

// The default look of the kit's controls.
TEST(Content, PlainControlsWearTheTheme)
{
    Book book;
    auto page = make<display::Container>();
    book.stage().addChild(page);
    showControls(*page);
    auto button = make<kit::Button>();
    button->setPadding({4, 4, 4, 4});
    auto bar = make<kit::ScrollBar>();
    for (kit::Control* control : std::initializer_list<kit::Control*>{button.get(), bar.get()})
        book.stage().addChild(control);
    EXPECT_EQ(button->padding().left, 10) << "code speaks before the theme";
    EXPECT_FALSE(bar->thumb().skin(kit::ButtonSkin::Default)) << "its sheet is not there yet";
    book.frames(60);
    EXPECT_TRUE(bar->thumb().skin(kit::ButtonSkin::Default));
    EXPECT_EQ(book.asked, std::vector<std::string>());
    savePicture("plain controls", book.picture({.of = page.get(), .scale = 1.6, .background = behindControls}));
}

// Controls that only layouts create, in one layout, used by a player.
TEST(Content, ControlsThatOnlyLayoutsName)
{
    const struct {
        const char* name;
        const util::DeviceProfile& profile;
        Size pixels;
    } devices[] = {{"tablet", util::DEVICE_PROFILE_IPAD, {1024, 768}}, {"phone", util::DEVICE_PROFILE_IPHONE5, {1136, 640}}};
    for (const auto& device : devices) {
        Book book(device.profile, device.pixels);
        book.store().addLayoutData("choices.json", readJson("tests/content/choices.json"));
        auto view = book.injector.make<Page>("choices.json");
        book.stage().addChild(view);
        book.frames(90);
        auto tap = [&](display::DisplayObject& control, double x = 0.5, double y = 0.5) {
            const Rect place = control.bounds(&book.stage());
            book.hand.tap({place.x + place.width * x, place.y + place.height * y});
            book.frames(20);
        };
        auto control = [&](const char* id) -> display::DisplayObject& { return *view->layout().getControl(id); };
        tap(control("lamp"));
        EXPECT_FALSE(dynamic_cast<kit::ToggleSwitch&>(control("lamp")).isSelected());
        tap(control("pages"), 0.9);
        EXPECT_EQ(dynamic_cast<kit::PageIndicator&>(control("pages")).selectedIndex(), 5);
        tap(control("rows"), 0.8, 0.6);
        EXPECT_EQ(dynamic_cast<kit::List&>(control("rows")).selectedIndex(), 5) << "rows are as wide as their list";
        Scope scope;
        std::string answer;
        control("answers").on(
            display::EventType::Triggered, scope.bind([&](const display::Event& event) { answer = event.data().toText(); }));
        tap(control("answers"), 0.5, 0.5);
        EXPECT_EQ(answer, "Anchor");
        auto& berth = dynamic_cast<kit::PickerList&>(control("berth"));
        tap(berth);
        savePicture("choices, " + std::string(device.name), book.picture({.background = behindPages}));
        tap(berth.list(), 0.5, 0.9);
        EXPECT_EQ(berth.button().label(), "Dry dock");
        EXPECT_FALSE(berth.isOpen());
        const Rect far = control("far").bounds(&book.stage());
        EXPECT_LE(far.right(), book.stage().size().width) << "callouts stay in the window";
        view->dispose();
    }
}

// Pictures of a screen at three moments, one below the other.
TEST(Content, TheKeeperSparksAndFilmsMove)
{
    Book book;
    media::Mixer mixer(book.loop);
    book.injector.share(mixer);
    book.store().addLayoutData("moving.json", readJson("tests/content/moving.json"));
    auto view = book.injector.make<Page>("moving.json");
    book.stage().addChild(view);
    book.frames(60);
    auto* keeper = dynamic_cast<ui::controls::VAVIvade*>(view->layout().getControl("keeper"));
    auto* sparks = dynamic_cast<ui::controls::ZAZParticleSystem*>(view->layout().getControl("sparks"));
    auto* film = dynamic_cast<ui::controls::ZAZVideo*>(view->layout().getControl("film"));
    ASSERT_TRUE(keeper && sparks && film);
    EXPECT_TRUE(keeper->isPlaying());
    EXPECT_GT(sparks->numParticles(), 5);
    EXPECT_EQ(film->texture()->width(), 480);
    display::Bitmap strip(1056, 3 * 330);
    for (int moment = 0; moment < 3; ++moment) {
        strip.draw(book.picture({.of = view.get()}), display::Transform::moved(0, moment * 330));
        book.seconds(0.7);
    }
    savePicture("moving", strip);
    view->dispose();
}

TEST(Content, ClocksRunOut)
{
    Book book;
    Scope scope;
    const auto pie = book.injector.make<ui::controls::TimerPie>(), second = book.injector.make<ui::controls::TimerPie>();
    const auto ball = book.injector.make<ui::controls::TimerBall>();
    int updates = 0, ends = 0;
    double x = 20;
    for (ui::controls::Countdown* clock : std::initializer_list<ui::controls::Countdown*>{pie.get(), second.get(), ball.get()}) {
        book.stage().addChild(clock);
        clock->setX(x);
        clock->setY(20);
        x += 110;
    }
    pie->play(10, scope.bind([&] { ++ends; }), scope.bind([&] { ++updates; })); // the time also runs while the picture loads
    book.frames(30);
    EXPECT_EQ(ball->progress(), 0);
    ball->play(10, scope.bind([&] { ++ends; }));
    book.seconds(2.5);
    second->play(10, scope.bind([&] { ++ends; }));
    book.seconds(3);
    EXPECT_NEAR(pie->progress(), 0.6, 0.01);
    EXPECT_NEAR(pie->layout().evaluate("(view.timerPercent)").toNumber(), 0.4, 0.01) << "layouts count down";
    EXPECT_GT(updates, 100);
    EXPECT_NEAR(ball->progress(), 0.55, 0.01);
    savePicture("clocks", book.picture({.scale = 2, .background = behindControls}));

    ball->play(10, scope.bind([&] { ends += 10; }));
    book.seconds(5);
    EXPECT_EQ(ends, 1) << "only the last one that was started counts";
    second->complete();
    EXPECT_EQ(ends, 2);
    second->complete();
    EXPECT_EQ(ends, 2);
    ball->removeFromParent(true);
    book.seconds(6);
    EXPECT_EQ(ends, 2) << "nobody sees it any more";

    pie->play(10);
    book.frames(1, 3);
    EXPECT_NEAR(pie->progress(), 0.3, 0.01) << "time passes also while a device stands still";
}

TEST(Content, ProfilePicturesLeadToTheirPlayers)
{
    struct Profiles : service::IStatsService {
        void getPlayerProfile(const std::string& userId, bool force, const std::string&) override
        {
            opened += userId + (force ? "! " : " ");
        }
        void getMovers(const std::string&) override { }
        std::string opened;
    } profiles;
    Book book;
    book.injector.share<service::IStatsService>(profiles);
    auto player = make<dataModel::PlayerIdentity>();
    player->userId = "42";
    player->setFirstName("Marlow");
    player->lastName = "Finch";
    std::vector<Ref<ui::controls::ProfilePic>> pictures;
    for (int i = 0; i < 4; ++i) {
        pictures.push_back(book.injector.make<ui::controls::ProfilePic>());
        pictures[i]->setX(20 + i * 100);
        pictures[i]->setY(20);
        pictures[i]->setPlayerId(i < 3 ? player : nullptr);
        pictures[i]->circularMask = i == 1;
        pictures[i]->profileFrameVisible = i != 1;
        pictures[i]->setNameBannerVisible(i != 1);
        pictures[i]->openProfileOnClick = i != 2;
        book.stage().addChild(pictures[i]);
    }
    book.frames(60);
    EXPECT_FALSE(pictures[3]->visible()) << "nobody is there";
    for (int i = 0; i < 4; ++i)
        book.hand.tap({(60. + i * 100) * pixelsPerPoint, 60 * pixelsPerPoint});
    EXPECT_EQ(profiles.opened, "42! 42! ");
    savePicture("players", book.picture({.scale = 2, .background = behindPages}));
    pictures[0]->setPlayerId(nullptr);
    book.frames(2);
    EXPECT_FALSE(pictures[0]->visible());
}

TEST(Content, DrawersSlideOut)
{
    Book book;
    book.store().addLayoutData("drawers.json", json::read(R"({"extends": "lantern.json", "controls": [
        {"style": "panel", "id": "upper", "x": 40, "y": 0, "width": 400, "height": 300},
        {"style": "coral", "id": "upperHandle", "label": "Quests", "x": 140, "y": 280, "width": 200, "height": 66},
        {"style": "panel", "id": "left", "x": 0, "y": 350, "width": 500, "height": 220},
        {"style": "teal", "id": "leftHandle", "label": "Friends", "x": 470, "y": 430, "width": 180, "height": 66}]})"));
    auto view = book.injector.make<Page>("drawers.json");
    book.stage().addChild(view);
    book.frames(60);
    auto drawer = [&](const std::string& content, ui::controls::Drawer::Side side) {
        return make<ui::controls::Drawer>(
            view->layout().getControl(content + "Handle"), view->layout().getControl(content), side);
    };
    const auto upper = drawer("upper", ui::controls::Drawer::SIDE_TOP), left = drawer("left", ui::controls::Drawer::SIDE_LEFT);
    book.frames(2);
    book.hand.tap({240 * pixelsPerPoint, 33 * pixelsPerPoint});
    book.seconds(0.2);
    book.hand.tap({90 * pixelsPerPoint, 460 * pixelsPerPoint});
    book.seconds(0.25);
    EXPECT_GT(view->layout().getControl("upperHandle")->y(), 100);
    EXPECT_GT(view->layout().getControl("leftHandle")->x(), 50);
    savePicture("drawers", book.picture({.scale = pixelsPerPoint, .background = behindPages}));
}
