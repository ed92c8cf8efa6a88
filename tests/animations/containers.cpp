#include "animations/AnimationUtil.h"
#include "data/Json.h"
#include "support/game/Shown.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZFrameClip.h"
#include "view/BaseView.h"
#include "viewLayout/ILayoutDataModel.h"

using ui::controls::AnimatedDisplayObjectContainer;

namespace {

// A view with the given layout.
struct Screen : Shown {
    explicit Screen(const char* layout)
    {
        get<model::ILayoutDataModel>().addLayoutData("sample.json", json::read(layout));
        view = make<view::BaseView>("sample.json");
        stage().addChild(view);
        seconds(0.5);
    }
    AnimatedDisplayObjectContainer& box(const char* id = "box") { return *view->getControl<AnimatedDisplayObjectContainer>(id); }
    double x(const char* id) { return view->getControl(id)->x(); }
    auto note(std::string what)
    {
        return scope.bind([this, what = std::move(what)] { told += what + " "; });
    }

    Ref<view::BaseView> view;
    std::string told;
};

constexpr const char* sample = R"json({
    "animations": {
        "leave": {"_type": "Timeline", "tweens": [{"_type": "Tween", "target": "far", "duration": 0.5, "x": 33}]}
    },
    "controls": [
        {"id": "far", "_type": "display.Quad", "width": 10, "height": 10, "x": 0, "y": 200},
        {"id": "button", "_type": "Button", "width": 50, "height": 50, "x": 300, "y": 300},
        {"id": "box", "_type": "ui.controls.AnimatedDisplayObjectContainer", "processManagerName": "view", "x": 50,
         "children": [
            {"id": "coin", "_type": "display.Quad", "width": 10, "height": 10, "x": 0},
            {"id": "hat", "name": "top_hat", "_type": "display.Quad", "width": 10, "height": 10, "x": 0},
            {"id": "inner", "_type": "ui.controls.AnimatedDisplayObjectContainer", "animation": {
                "open": {"tweenType": "Tween", "target": "far", "duration": 0.5, "y": 99}}}],
         "animation": {
            "open": {"tweenType": "Tween", "target": "coin", "duration": 0.5, "x": 100, "ease": "Linear.easeNone"},
            "close": {"tweenType": "Tween", "target": "coin", "duration": 0.5, "y": 40, "ease": "Linear.easeNone"},
            "chosen": {"tweenType": "Tween", "target": "hat[(place)]", "duration": 0.1, "x": 1},
            "score": {"tweenType": "Tween", "target": "far", "duration": 0.5, "x": "(score)", "when": "(score > 2)",
                "stopCurrent": false},
            "pressed": {"tweenType": "Tween", "target": "hat", "duration": 0.1, "x": 77, "when": "button.touch"},
            "deal": {"tweenType": "Timeline", "tweens": [
                {"function": "arcFrom", "params": ["coin", "far", 0.5, {}, 0, 0, 0, 0, false]}]},
            "calls": {"tweenType": "Timeline", "target": "box", "tweens": [
                {"function": "setContext", "params": [{"score": 5}]},
                {"function": "move", "params": ["hat", "far"], "delay": 0.1},
                {"function": "AdoptChild", "params": ["view", "coin"], "delay": 0.2},
                {"function": "modifyControl", "params": ["far", {"alpha": 0.5}], "delay": 0.3}]}
         }}]})json";

}

TEST(AnimatedContainers, PlayByName)
{
    Screen game(sample);
    AnimatedDisplayObjectContainer& box = game.box();
    EXPECT_EQ(box.animationNames(), (std::vector<std::string>{"calls", "chosen", "close", "deal", "open", "pressed", "score"}));
    EXPECT_EQ(box.processManagerName(), dynamic_cast<processes::MiniProcessManager&>(game.view->processManager()).id());
    box.on(display::EventType::Complete, game.note("complete"));

    box.play("open");
    game.seconds(0.25);
    EXPECT_NEAR(game.x("coin"), 50, 2);
    EXPECT_TRUE(box.isPlaying("open"));
    box.play("close"); // ends the other animation without its callback
    EXPECT_EQ(game.x("coin"), 100);
    EXPECT_FALSE(box.isPlaying("open"));
    game.seconds(1);
    EXPECT_EQ(game.told, "complete ");
    EXPECT_TRUE(box.isPlaying("close")) << "until somebody stops it";

    // Both animations run at once; playing one again restarts it.
    box.play("open", false, game.note("opened"));
    game.seconds(0.25);
    box.play("open", false);
    EXPECT_EQ(game.x("coin"), 0);
    box.stop("open");
    EXPECT_EQ(game.x("coin"), 100);
    game.seconds(1);
    EXPECT_EQ(game.told, "complete ");

    // The target's index comes from the context, and is read again each time.
    game.view->setContextValue("place", 1);
    EXPECT_THROW(box.play("chosen"), Error) << "there is one hat";
    game.view->setContextValue("place", 0);
    box.play("chosen");
    game.seconds(0.2);
    EXPECT_EQ(game.x("hat"), 1);

    try {
        box.play("unknown");
        ADD_FAILURE();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), "No animation named unknown found in box");
        EXPECT_EQ(error.details()["animation_name"], "unknown");
    }
    const Ref<AnimatedDisplayObjectContainer> held = &box;
    display::Container& around = *box.parent();
    box.startPlaying = "close";
    box.removeFromParent();
    around.addChild(held);
    box.play("open");
    game.seconds(0.1);
    EXPECT_TRUE(box.isPlaying("close")) << "it starts after three frames, whatever was played before";
    EXPECT_FALSE(box.isPlaying("open"));
    game.view->removeFromParent(true);
    box.play("open"); // the view is no longer on the stage
    game.seconds(1);
}

// A container may be held by what its own animation calls at the end.
TEST(AnimatedContainers, AreFreedWhenTheyHaveGone)
{
    Screen game(sample);
    auto farewell = std::make_shared<int>();
    const std::weak_ptr<int> isHeld = farewell;
    game.box().play("close", true,
        game.scope.bind([box = Ref(&game.box()), farewell = std::move(farewell)] { box->removeFromParent(true); }));
    game.seconds(1);
    game.view->removeFromParent(true);
    game.view = nullptr;
    EXPECT_TRUE(isHeld.expired());
}

TEST(AnimatedContainers, PlayForContextAndTouches)
{
    Screen game(sample);
    game.view->setContextValue("score", 1);
    game.seconds(0.6);
    EXPECT_EQ(game.x("far"), 0);
    game.view->setContextValue("score", 3);
    game.seconds(0.6);
    EXPECT_EQ(game.x("far"), 3);
    game.view->setContextValue("score", 4);
    game.seconds(0.6);
    EXPECT_EQ(game.x("far"), 4) << "made anew, as it depends on the score";

    game.tap(game.view->getControl("button"));
    game.seconds(0.3);
    EXPECT_EQ(game.x("hat"), 77);

    const Point before = game.view->getControl("coin")->toStage({0, 0});
    game.box().play("deal");
    game.frames(1);
    EXPECT_EQ(game.view->getControl("coin")->toStage({0, 0}), game.view->getControl("far")->toStage({0, 0}))
        << "nobody sees it at its end before it flies";
    game.seconds(1);
    EXPECT_EQ(game.view->getControl("coin")->toStage({0, 0}), before);
    game.box().play("calls");
    game.seconds(1);
    EXPECT_EQ(game.view->getContextValue("score"), 5);
    EXPECT_EQ(game.view->getControl("hat")->toStage({0, 0}).y, game.view->getControl("far")->toStage({0, 0}).y);
    EXPECT_EQ(game.view->getControl("coin")->parent(), game.view.get());
    EXPECT_EQ(game.view->getControl("coin")->toStage({0, 0}), before) << "it keeps its place on the screen";
    EXPECT_EQ(game.view->getControl("far")->alpha(), 0.5);
}

TEST(AnimatedContainers, AreStartedWithAllThatIsInThem)
{
    Screen game(sample);
    EXPECT_TRUE(animations::AnimationUtil::animate(game.view.get(), "open", game.note("open")));
    EXPECT_EQ(game.told, "");
    game.seconds(1);
    EXPECT_EQ(game.told, "open ") << "the first one only";
    EXPECT_EQ(game.view->getControl("far")->y(), 200);
    EXPECT_TRUE(animations::AnimationUtil::animate(game.view.get(), "open", {}, true));
    game.seconds(1);
    EXPECT_EQ(game.view->getControl("far")->y(), 99);
    EXPECT_FALSE(animations::AnimationUtil::animate(game.view.get(), "nothing", {}, true));
}

TEST(Views, PlayTheAnimationsOfTheirLayouts)
{
    Screen game(sample);
    EXPECT_FALSE(game.view->playAnimation("open"));
    EXPECT_TRUE(game.view->playAnimation("leave", game.note("left")));
    game.seconds(0.6);
    EXPECT_EQ(game.x("far"), 33);
    EXPECT_EQ(game.told, "left ");
}

// A clip in a layout gets its textures last, then plays by itself.
TEST(FrameClips, PlayInLayouts)
{
    Screen game(R"json({"assets": {"VIPSheet": {"asset": "textureAtlas"}},
        "controls": [{"id": "badge", "_type": "ui.controls.ZAZFrameClip", "textureAtlasId": "VIPSheet",
        "texturePrefix": "Vip/PC_Badge_", "fps": 4, "processManagerName": "view", "width": 50}]})json");
    const Ref<ui::controls::ZAZFrameClip> clip = game.view->getControl<ui::controls::ZAZFrameClip>("badge");
    ASSERT_TRUE(clip);
    EXPECT_GT(clip->numFrames(), 2);
    const Ref<display::Texture> before = clip->texture();
    game.seconds(0.3);
    EXPECT_NE(clip->texture(), before);
    EXPECT_EQ(clip->width(), 50);
    game.view->removeFromParent(true);
    game.seconds(0.3);
}

// Turns the pages of the login screen. With SCREENS=folder, writes pictures of three moments.
TEST(LoginScreen, TurnsItsPages)
{
    Shown game;
    auto view = make<view::BaseView>("mobileLoginViewLayout2.json");
    game.stage().addChild(view);
    game.seconds(1);
    ASSERT_TRUE(view->isLoaded());
    auto& pages = *view->getControl<AnimatedDisplayObjectContainer>("mainContainer");
    auto isSeen = [&](const char* page) {
        const Rect box = view->getControl(page)->bounds(&game.stage());
        return box.x < game.stage().size().width * 0.9;
    };
    const std::tuple<const char*, const char*, const char*> turns[] = {
        {"mainToCreateAccount", "mainPage", "createAccountPage"},
        {"createAccountToMain", "createAccountPage", "mainPage"},
        {"mainToExistingAccount", "mainPage", "existingAccountPage"},
        {"existingAccountToCreateAccount", "existingAccountPage", "createAccountPage"},
        {"createAccountToMain", "createAccountPage", "mainPage"},
    };
    int ends = 0;
    for (const auto& [animation, from, to] : turns) {
        SCOPED_TRACE(animation);
        EXPECT_TRUE(isSeen(from));
        EXPECT_FALSE(isSeen(to));
        const std::string name = std::string("login-") + animation;
        game.keepPicture((name + "-0").c_str());
        pages.play(animation, true, game.scope.bind([&] { ++ends; }));
        game.seconds(0.15);
        game.keepPicture((name + "-1").c_str());
        game.seconds(0.5);
        game.keepPicture((name + "-2").c_str());
        EXPECT_FALSE(isSeen(from));
        EXPECT_TRUE(isSeen(to));
    }
    EXPECT_EQ(ends, 5);
}
