#include "animations/AnimationFactory.h"
#include "animations/AnimationUtil.h"
#include "animations/CardAnimations.h"
#include "animations/ChipAnimations.h"
#include "app/Features.h"
#include "core/ProcessManager.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "display/Container.h"
#include "support/TestScreen.h"
#include "ui/controls/ShakeContainer.h"
#include "ui/controls/ZAZAnimation.h"
#include "ui/controls/ZAZFrameClip.h"

using display::EventType;
using ui::controls::ZAZAnimation;
using ui::controls::ZAZFrameClip;

namespace {

struct Stage : TestScreen {
    Stage()
    {
        features::installCore(*this);
        features::installAnimations(*this);
    }
    template <class T> Ref<T> add()
    {
        auto made = make<T>();
        stage().addChild(made);
        return made;
    }
    auto countEnds()
    {
        return scope.bind([this] { ++ends; });
    }
    int ends = 0;
    Scope scope;
};

Ref<display::TextureAtlas> atlas()
{
    Value parts = Value::list();
    const std::pair<const char*, int> all[] = {{"coin_02", 2}, {"gem_01", 7}, {"coin_01", 1}, {"coin_03", 3}};
    for (const auto& [name, size] : all)
        parts.add(Value::map({{"name", name}, {"x", 0}, {"y", 0}, {"width", size}, {"height", size}}));
    return make<display::TextureAtlas>(display::Texture::empty(16, 16), Value::map({{"scale", 1}, {"SubTexture", parts}}));
}

}

TEST(FrameClips, TurnTheirPages)
{
    Stage screen;
    auto clip = screen.add<ZAZFrameClip>();
    clip->setProcessManagerName("global");
    clip->setTexturePrefix("coin_");
    clip->setFps(10);
    clip->setLoop(false);
    clip->setTextureAtlas(atlas());
    EXPECT_EQ(clip->numFrames(), 3);
    EXPECT_EQ(clip->texture()->width(), 1) << "in order of their names";
    clip->on(EventType::Complete, screen.countEnds());
    screen.seconds(0.15);
    EXPECT_EQ(clip->currentFrame(), 1) << "it plays by itself";
    EXPECT_EQ(clip->width(), 2);
    screen.seconds(0.25);
    EXPECT_EQ(clip->currentFrame(), 2);
    EXPECT_TRUE(clip->isComplete());
    EXPECT_EQ(screen.ends, 1);

    clip->setFps(20);
    EXPECT_NEAR(clip->totalTime(), 0.15, 1e-9);
    EXPECT_THROW(clip->setFps(0), std::invalid_argument);
    EXPECT_THROW(clip->removeFrameAt(3), std::invalid_argument);

    // A looping clip dispatches each repeat, even if a long frame contains several.
    clip->setLoop(true);
    clip->setCurrentFrame(0);
    clip->play();
    clip->advanceTime(0.5);
    EXPECT_EQ(screen.ends, 4);
    EXPECT_TRUE(clip->isPlaying());
    clip->stop();
    screen.seconds(1);
    EXPECT_EQ(clip->currentFrame(), 0);
    EXPECT_TRUE(animations::AnimationUtil::animate(clip.get(), "whatever"));
    screen.frames(5);
    EXPECT_GT(clip->currentFrame(), 0);
    clip->once(EventType::Complete, screen.scope.bind([&] { clip->dispose(); }));
    clip->advanceTime(60);

    auto empty = screen.add<ZAZFrameClip>();
    empty->setTexturePrefix("nothing");
    empty->setTextureAtlas(atlas());
    screen.seconds(0.1);
    EXPECT_EQ(screen.takeReported(), std::vector<std::string>{"No textures found for prefix nothing"});
}

TEST(KeyframeAnimations, MoveTheirChildren)
{
    Stage screen;
    auto animation = screen.add<ZAZAnimation>();
    auto child = make<display::Container>();
    child->setName("box_hand");
    animation->addChild(child);
    animation->on(EventType::Complete, screen.countEnds());
    animation->play();
    EXPECT_EQ(screen.ends, 1) << "there is nothing to play yet";
    util::Serialization().copyFields(json::read(R"json({"numFrames": 4, "fps": 10, "loop": false, "processManagerName": "global",
        "data": {"hand": {"position_x": [0, 10, 20, 30], "position_y": [0, 0, 5, 5], "opacity": [1, 1, 1, 1],
            "visible": [1, 0, 1, 0.5], "start_scale_x": 2, "rotation": [0, 1]}, "nobody": {}}})json"),
        *animation);
    animation->play();
    EXPECT_EQ(child->scaleX(), 2);
    screen.seconds(0.1);
    EXPECT_EQ(child->x(), 10);
    EXPECT_EQ(child->alpha(), 0);
    EXPECT_EQ(child->rotation(), 1);
    screen.seconds(0.25);
    EXPECT_EQ(child->x(), 30);
    EXPECT_EQ(screen.ends, 2);
    EXPECT_NEAR(animation->currentTime(), 0.4, 1e-9);
    EXPECT_TRUE(animation->isComplete());
    animation->play();
    EXPECT_EQ(child->x(), 0);
    screen.seconds(0.1);
    EXPECT_EQ(child->x(), 10) << "again from the beginning";
    screen.seconds(0.3);
    animation->playReverse();
    EXPECT_EQ(child->x(), 30);
    screen.seconds(0.4);
    EXPECT_EQ(child->x(), 0) << "and back";
}

TEST(ShakeContainers, ComeBackToTheirPlaces)
{
    Stage screen;
    auto one = screen.add<ui::controls::ShakeContainer>(), other = screen.add<ui::controls::ShakeContainer>();
    one->setX(100);
    one->setY(50);
    one->shakeScreen(4, 0.05, 0.5);
    other->shakeScreen(4, 0.05, 5);
    double widest = 0;
    for (int i = 0; i < 20; ++i) {
        screen.frames(1);
        EXPECT_TRUE(i > 1 || one->x() == 100);
        widest = std::max(widest, std::abs(one->x() - 100));
    }
    EXPECT_GT(widest, 0.5);
    EXPECT_LE(widest, 2);
    one->shakeScreen(4, 0.05, 0.2); // during the first shake
    screen.seconds(0.3);
    EXPECT_EQ((Point{one->x(), one->y()}), (Point{100, 50}));
    EXPECT_NE(other->x(), 0);
    other->dispose();
    screen.seconds(0.1);
}

// Animations that game tables create by class name.
TEST(ClassNamedAnimations, RunAsTheyAreTold)
{
    Stage screen;
    auto card = screen.add<display::Image>(), follower = screen.add<display::Image>();
    const Ref<display::Texture> back = display::Texture::empty(40, 60), face = display::Texture::empty(40, 60);
    auto reset = [&] {
        for (const auto& each : {card, follower}) {
            each->setTexture(face);
            each->setScaleX(1);
            each->setScaleY(1);
            each->setAlpha(1);
            each->setRotation(0);
            animations::AnimationUtil::setPivotPoint(*each, 0.5, 0.5);
            each->setX(100);
            each->setY(100);
        }
        screen.ends = 0;
    };
    struct Case {
        const char* name;
        const char* settings;
        double seconds; // until its end
        Point place;
        double alpha = 1, scaleX = 1;
    } const cases[] = {
        {"BasicCardDealAnimation", R"({"duration": 0.4, "x": 12.9, "y": -12.9})", 0.4, {12, -12}},
        {"BasicCardDealAnimation", R"({"duration": 0.4, "x": 5, "skipFlip": true})", 0.4, {5, 0}},
        {"SpinCardDealAnimation", R"({"duration": 0.4, "x": 5, "beginFlipDurationPercent": 0.6, "endFlipDurationPercent": 0.4})",
            0.6, {5, 0}},
        {"BasicPlayerCardFlipAnimation", R"({"duration": 0.4, "endScale": 0.5, "startColor": 7})", 0.4, {100, 100}, 1, 0.5},
        {"BasicDealerCardFlipAnimation", R"({"duration": 0.4, "x": 30, "y": -20, "startRotation": 1})", 0.4, {100, 100}},
        {"DealerSpatulaCardFlipAnimation", R"({"duration": 0.4})", 0.4, {100, 100}},
        {"BasicDealerCheckCardAnimation", R"({"duration": 0.4})", 0.4, {100, 100}},
        {"BasicDiscardAnimation", R"({"duration": 0.4, "delay": 0.3, "x": 9, "y": 9, "endAlpha": 0})", 0.7, {9, 9}, 0},
        {"BasicCardFanAnimation", R"({"duration": 0.4, "x": 9, "y": 9, "startRotation": 1})", 0.4, {100, 100}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        reset();
        Value settings = json::read(each.settings);
        settings.set("image", card);
        settings.set("image2", follower);
        settings.set("cards", Ref<display::Container>(&screen.stage()));
        settings.set("startTexture", back);
        settings.set("endTexture", face);
        const auto made = animations::AnimationFactory::CreateAnimationFromTypeName(
            std::string("animations.") + each.name, settings, screen.countEnds(), &processes::ProcessManager::instance());
        ASSERT_TRUE(made);
        screen.seconds(each.seconds - 0.05);
        EXPECT_EQ(screen.ends, 0);
        screen.seconds(0.1);
        EXPECT_EQ(screen.ends, 1);
        EXPECT_NEAR(card->x(), each.place.x, 0.01);
        EXPECT_NEAR(card->y(), each.place.y, 0.01);
        EXPECT_NEAR(card->alpha(), each.alpha, 0.01);
        EXPECT_NEAR(card->scaleX(), each.scaleX, 0.01);
        EXPECT_NEAR(card->rotation(), 0, 0.01);
        EXPECT_EQ(card->texture(), face);
    }
    EXPECT_LT(screen.stage().childIndex(*card), screen.stage().childIndex(*follower)) << "swapped twice";
    EXPECT_FALSE(animations::AnimationFactory::CreateAnimationFromTypeName("animations.Unknown", {}));
    EXPECT_FALSE(animations::AnimationFactory::CreateAnimationFromTypeName("display.Image", {}));

    // A stack of chips, which move one after the other.
    std::vector<Ref<display::Image>> chips;
    Value stack = Value::list();
    for (int i = 0; i < 3; ++i) {
        chips.push_back(screen.add<display::Image>());
        chips.back()->setTexture(back);
        stack.add(chips.back());
    }
    Value settings = json::read(R"({"endX": 50, "endY": 80, "yOffset": 4, "width": 20, "height": 10, "duration": 9})");
    settings.set("chipStack", stack);
    screen.ends = 0;
    auto win
        = animations::AnimationFactory::CreateAnimationFromTypeName("animations.WinChipsAnimation", settings, screen.countEnds());
    screen.seconds(1.5);
    EXPECT_EQ(screen.ends, 0);
    EXPECT_EQ(chips[0]->y(), 80);
    EXPECT_LT(chips[2]->alpha(), 1);
    screen.seconds(0.2);
    EXPECT_EQ(screen.ends, 1);
    EXPECT_EQ(chips[2]->y(), 72);
    animations::AnimationFactory::CreateAnimationFromTypeName("animations.LoseChipsAnimation", {}, screen.countEnds());
    screen.frames(2);
    EXPECT_EQ(screen.ends, 2) << "no chips are soon gone";
    animations::AnimationFactory::CreateAnimationFromTypeName("animations.SentToasterAnimation", {}, screen.countEnds());
    screen.frames(2);
    EXPECT_EQ(screen.ends, 3) << "the table goes on when its data name another kind";

    win->restart();
    screen.seconds(0.5);
    win->complete();
    EXPECT_EQ(chips[2]->y(), 72);
    EXPECT_EQ(screen.ends, 3);
}
