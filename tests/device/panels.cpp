#include "device/Panels.h"
#include "desktop/DrawnPanels.h"
#include "device/Alerts.h"
#include "device/PageView.h"
#include "device/Pictures.h"
#include "device/Script.h"
#include "device/Spinner.h"
#include "display/ImageFiles.h"
#include "display/Quad.h"
#include "display/Touch.h"
#include "support/Fonts.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"
#include <fstream>
#include <gtest/gtest.h>

using namespace device;

TEST(DrawnPanels, ACardTakesAllInputUntilItIsAnswered)
{
    TestScreen screen({640, 360});
    addTestFonts(display::Fonts::current());
    Panels& panels = screen.injector.get<Panels>();
    Spinner& spinner = screen.injector.get<Spinner>();
    Ref<Scoped> drawn = drawPanels(*screen.display, screen.injector);
    Scope scope;
    int presses = 0, keys = 0;
    std::vector<std::string> told;
    auto tell
        = scope.bind([&](int button, int choice) { told.push_back(std::to_string(button) + " " + std::to_string(choice)); });
    auto game = make<display::Quad>(640, 360, 0x306040);
    screen.stage().addChild(game);
    game->on("touch",
        scope.bind([&](const display::TouchEvent& event) { presses += event.touch(nullptr, TouchPhase::Began) != nullptr; }));
    screen.stage().on("keyDown", scope.bind([&] { ++keys; }));
    screen.stage().on("keyUp", scope.bind([&] { ++keys; }));

    spinner.show();
    screen.frames(1);
    screen.hand.tap({320, 180});
    EXPECT_EQ(presses, 1) << "the ring lets touches through";
    std::vector<std::string> people;
    for (int i = 0; i < 20; ++i)
        people.push_back("Person " + std::to_string(i));
    panels.show({.title = "Social network", .text = "Who are you?", .choices = people, .buttons = {"Log in", "Cancel"}}, tell);
    screen.hand.key(device::Key::Down);
    screen.hand.key(device::Key::Down);
    expectPicture(screen.display->picture({.of = &screen.display->topStage(), .background = 0x306040}), "device/card");
    screen.window->resized.dispatch({800, 600}); // the card is drawn anew, with the same choice
    screen.hand.tap({10, 10});
    screen.hand.key(device::Key::Enter);
    screen.frames(1);
    EXPECT_EQ(told, std::vector<std::string>({"0 2"}));
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(keys, 0);
    screen.hand.key('A');
    EXPECT_EQ(keys, 2) << "the game has its keys back";
}

TEST(Alerts, CloseWhenNobodyWaitsForTheirAnswer)
{
    TestScreen screen;
    Panels& panels = screen.injector.get<Panels>();
    screen.injector.get<Script>().askPlayer(&panels);
    Alerts& alerts = screen.injector.get<Alerts>();
    Scope first, second;
    alerts.show("First", "", {"OK"}, first.bind([](int) {}));
    alerts.show("Second", "", {"OK"}, second.bind([](int) {}));
    first.clear();
    ASSERT_TRUE(panels.shown());
    EXPECT_EQ(panels.shown()->title, "Second");
    second.clear();
    EXPECT_FALSE(panels.shown());
}

TEST(DrawnPanels, APageIsOneClickAway)
{
    TestScreen screen({640, 360});
    Ref<Scoped> drawn = drawPanels(*screen.display, screen.injector);
    Script& script = screen.injector.get<Script>();
    auto page = screen.injector.make<PageView>();
    page->setArea({0, 60, 640, 300});
    page->load("https://help.x.example/faq");
    screen.frames(1);
    screen.hand.tap({320, 225});
    screen.frames(1);
    EXPECT_EQ(script.journal().back().act, "browser.open");
    EXPECT_EQ(script.journal().back().fields["address"], Value("https://help.x.example/faq"));
    page->dispose();
    size_t acts = script.journal().size();
    screen.hand.tap({320, 225});
    EXPECT_EQ(script.journal().size(), acts) << "a page that is gone takes no touches";
}

TEST(DrawnPanels, TheCameraShowsThePictureBeforeItIsTaken)
{
    TestScreen screen({640, 360}, "build/content/app");
    addTestFonts(display::Fonts::current());
    Ref<Scoped> drawn = drawPanels(*screen.display, screen.injector);
    Panels& panels = screen.injector.get<Panels>();
    Pictures& pictures = screen.injector.get<Pictures>();
    EXPECT_FALSE(pictures.hasCamera()) << "nobody is there to look through it";
    screen.injector.get<Script>().askPlayer(&panels);
    ASSERT_TRUE(pictures.hasCamera());
    Scope scope;
    std::string told;
    Bytes taken;
    auto done = scope.bind([&](const std::string& status, const Bytes& picture) {
        told += status + " ";
        taken = picture;
    });
    pictures.takePhoto(done);
    screen.frames(1);
    const Bytes first = panels.shown()->picture;
    panels.press(1); // the button "Again"
    screen.frames(1);
    ASSERT_TRUE(panels.shown());
    const Bytes second = panels.shown()->picture;
    EXPECT_NE(first.text(), second.text());
    if (const char* folder = getenv("SCREENS"))
        std::ofstream(std::string(folder) + "/camera.png", std::ios::binary)
            << display::writePng(screen.display->picture({.of = &screen.display->topStage(), .background = 0x306040})).text();
    panels.press(0);
    screen.frames(1);
    EXPECT_EQ(taken.text(), second.text());
    pictures.takePhoto(done);
    panels.pressEscape();
    screen.frames(1);
    EXPECT_EQ(told, "OK CANCELED ");
    EXPECT_TRUE(taken.isEmpty());
}
