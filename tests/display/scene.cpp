#include "display/Gestures.h"
#include "display/Quad.h"
#include "display/Sprite3D.h"
#include "display/gl/Gpu.h"
#include "reflect/PropertyRef.h"
#include "support/TestScreen.h"
#include "wiring/MediatorMap.h"

using namespace display;

namespace {

struct Board : Record {
    std::string said;
};

class Card : public Quad {
public:
    Card()
        : Quad(100, 60, 0xFFFFFF)
    {
    }
    Inject<Board> board;

protected:
    void postConstruct() override { board->said += "made "; }
};

class CardMediator : public Mediator {
protected:
    void onRegister() override
    {
        auto& card = static_cast<Card&>(mediated());
        listen(card, "touch", [&](const TouchEvent& event) {
            if (const Touch* touch = event.touch(&card, TouchPhase::Ended))
                board->said += "tapped" + std::to_string(int(touch->position(&card).x)) + " ";
        });
        board->said += "in ";
    }
    void onRemove() override { board->said += "out "; }
    Inject<Board> board;
};

}

// A card of 100 x 60 points on a stage of 1000 x 500, scaled into a window of 640 x 360 pixels with black bars.
TEST(Scenes, ACardFromTheWindowToItsMediator)
{
    TestScreen screen;
    screen.injector.singleton<Board>();
    screen.mediators.map<Card, CardMediator>();
    std::string& said = screen.injector.get<Board>().said;
    Scope scope;

    std::vector<Size> resized;
    screen.stage().on("resize", scope.bind([&] { resized.push_back(screen.stage().size()); }));
    screen.stage().setSize({1000, 500});
    screen.display->setViewport({0, 20, 640, 320});
    screen.display->setViewport({0, 20, 640, 320});
    EXPECT_EQ(resized, std::vector<Size>({{1000, 500}}));

    auto card = make<Card>();
    card->setX(500);
    card->setY(250);
    screen.stage().addChild(card);
    EXPECT_EQ(std::exchange(said, {}), "made in ");
    screen.hand.tap({352, 200});
    EXPECT_EQ(std::exchange(said, {}), "tapped50 ");

    // Objects on the top stage use window pixels. They are hit first, and get the keys if they listen to them.
    auto notice = make<Quad>(200, 200);
    notice->setX(300);
    notice->setY(100);
    screen.display->topStage().addChild(notice);
    screen.stage().on("keyDown", scope.bind([&] { said += "key "; }));
    notice->on("touch", scope.bind([&](const TouchEvent& event) {
        if (event.touch(notice.get(), TouchPhase::Began))
            said += "notice ";
    }));
    screen.hand.drag({352, 200}, {100, 100});
    screen.hand.key(device::Key::Enter);
    EXPECT_EQ(std::exchange(said, {}), "notice key ");
    screen.display->topStage().setKeyTarget(notice.get());
    screen.hand.key(device::Key::Enter);
    EXPECT_EQ(said, "");
    notice->dispose();

    card->removeFromParent();
    screen.stage().addChild(card);
    screen.hand.tap({352, 200});
    EXPECT_EQ(std::exchange(said, {}), "out in tapped50 ");
    card->dispose();
    EXPECT_EQ(said, "out ");
}

TEST(Scenes, OneFrameHearsTheHandsThenTheClocksThenDraws)
{
    TestScreen screen;
    Scope scope;
    std::string said;
    auto button = make<Quad>(100, 100, 0xFF0000);
    screen.stage().addChild(button);
    screen.stage().gestures().tap(*button, 3, scope.bind([&] { said += "three "; }));
    button->on("touch", scope.bind([&] { said += "touch "; }));
    button->on("enterFrame", scope.bind([&](Event& event) { said += event.data().toNumber() > 0 ? "frame " : "? "; }));
    screen.clock.after(0, scope.bind([&] {
        said += "clock ";
        button->setColor(0x00FF00);
    }));
    screen.hand.press({50, 50});
    EXPECT_EQ(std::exchange(said, {}), "touch frame clock ");
    EXPECT_FALSE(screen.display->draw()) << "the frame has drawn it, and nothing has changed since";
    screen.hand.release({50, 50});
    said.clear();
    screen.hand.tap({50, 50}, 3);
    EXPECT_NE(said.find("three"), said.npos);

    button->setX(10);
    {
        auto pause = screen.loop.pauseDrawing();
        screen.frames(1);
    }
    EXPECT_TRUE(screen.display->draw()) << "a pause only waits";

    screen.stage().on("contextCreated", scope.bind([&] { said = "context "; }));
    screen.window->renewContext();
    screen.frames(1);
    EXPECT_EQ(said, "context frame ");
}

TEST(Scenes, AGpuWithoutMultisamplingShowsThem)
{
    setenv("GALLIUM_DRIVER", "softpipe", true); // has one sample per pixel
    TestScreen screen;
    unsetenv("GALLIUM_DRIVER");
    screen.display->dispose();
    Gpu gpu(false);
    EXPECT_NO_THROW(gpu.show({}, {{640, 360}, {0, 0, 640, 360}, 0}));
}

TEST(Scenes, DataReachTheTreeByName)
{
    TestScreen screen;
    const Class* type = screen.classes.find("display.Sprite3D");
    ASSERT_TRUE(type && type->isA<DisplayObject>());
    Ref<Object> made = type->make();
    auto set = [&](std::string_view name, const Value& value) { return PropertyRef(*type, name).set(*made, value); };
    EXPECT_TRUE(set("x", "12.5") && set("rotationY", 1) && set("blendMode", "add") && set("visible", false) && set("width", 30));
    auto& sprite = static_cast<Sprite3D&>(*made);
    EXPECT_EQ(sprite.x(), 12.5);
    EXPECT_EQ(sprite.rotationY(), 1);
    EXPECT_EQ(sprite.blendMode(), BlendMode::Add);
    EXPECT_FALSE(sprite.visible());
    screen.stage().addChild(&sprite);
    EXPECT_EQ(PropertyRef(*type, "stage").get(sprite).as<Stage>(), &screen.stage());
    EXPECT_EQ(PropertyRef(classOf<Stage>(), "color").kind(), PropertyRef::Color);
    std::vector<std::string_view> operations;
    for (const Operation& operation : type->operations())
        operations.push_back(operation.name());
    EXPECT_EQ(operations, std::vector<std::string_view>({"removeFromParent"}));
}
