#include "data/Json.h"
#include "media/Chest.h"
#include "ui/ControlScreen.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/ZAZParticleTouch.h"
#include "ui/controls/support/SkeletonStore.h"
#include "viewLayout/SampleBundle.h"

using namespace ui::controls;

namespace {

Ref<ZAZParticleSystem> sparks(ControlScreen& screen)
{
    auto system = screen.add<ZAZParticleSystem>();
    system->lifespan = 0.5;
    system->setProcessManagerName("global");
    return system;
}

}

TEST(Sparks, BeginWithTheirPicture)
{
    ControlScreen screen;
    auto system = sparks(screen);
    system->duration = 2;
    system->prePopulate = true;
    system->start(0.4);
    screen.frames(2);
    EXPECT_EQ(system->numParticles(), 0);
    system->setTexture(ControlScreen::texture(8, 8));
    EXPECT_NEAR(system->numParticles(), 50, 1) << "all that can be seen at once";
    EXPECT_NEAR(system->emissionTimeLeft(), 1.5, 0.01) << "for as long as it does when nobody says how long";

    screen.view->setVisible(false);
    screen.seconds(5);
    EXPECT_NEAR(system->emissionTimeLeft(), 1.5, 0.01) << "nobody sees it";
    screen.view->setVisible(true);
    screen.seconds(2.2);
    EXPECT_EQ(system->numParticles(), 0);

    system->moveEmitter = true;
    system->setX(50);
    EXPECT_EQ(system->x(), 50);
    EXPECT_EQ(system->emitterX, 50);
    EXPECT_EQ(system->placement().apply({0, 0}).x, 0);
}

TEST(Sparks, OfOneShotAreGoneAfterIt)
{
    ControlScreen screen;
    auto system = sparks(screen);
    system->setTexture(ControlScreen::texture(8, 8));
    system->oneShot = true;
    system->start(0.1);
    screen.seconds(0.4);
    EXPECT_FALSE(system->isDisposed());
    EXPECT_GT(system->numParticles(), 0);
    screen.seconds(0.4);
    EXPECT_TRUE(system->isDisposed());
    EXPECT_FALSE(system->parent());
}

TEST(Sparks, FollowTheFingers)
{
    ControlScreen screen;
    screen.show(R"({"styles": {"touchEffect": {"_type": "ui.controls.ZAZParticleSystem", "emitterX": 5, "emitterY": 7}},
        "controls": []})");
    EXPECT_FALSE(make<ZAZParticleTouch>(&screen.view->layout(), "another")->isEnabled());
    auto trails = make<ZAZParticleTouch>(&screen.view->layout(), "touchEffect");
    ASSERT_TRUE(trails->isEnabled());
    screen.stage().addChild(make<display::Quad>(2000, 2000, 0x000000)); // covers the screen, as a machine would
    screen.stage().addChild(trails);
    std::vector<ZAZParticleSystem*> systems;
    for (int i = 0; i < trails->numChildren(); ++i) {
        systems.push_back(dynamic_cast<ZAZParticleSystem*>(trails->childAt(i)));
        systems.back()->setTexture(ControlScreen::texture(8, 8));
    }
    ASSERT_EQ(systems.size(), 4u);
    Scope scope;
    screen.stage().on("touch",
        scope.bind([&](const display::Event& event) { trails->onTouchEvent(static_cast<const display::TouchEvent&>(event)); }));
    auto active = [&] { return std::ranges::count_if(systems, [](auto* each) { return each->emissionTimeLeft() > 0; }); };

    screen.hand.press({100, 100}, 1, true);
    screen.hand.move({110, 110}); // brings the second finger
    screen.hand.move({130, 140});
    EXPECT_EQ(active(), 2);
    screen.hand.release({130, 140});
    screen.frames(1);
    EXPECT_EQ(active(), 0);

    trails->mouseTracking = true;
    screen.hand.move({200, 150});
    EXPECT_EQ(active(), 1);
    EXPECT_GT(systems[0]->emitterX, 5);
    screen.seconds(0.2);
    EXPECT_EQ(active(), 0) << "the pointer stands still";
    trails->pause = true;
    screen.hand.move({210, 150});
    EXPECT_EQ(active(), 0);
}

TEST(Figures, ShowWhatTheyWereToldBefore)
{
    ControlScreen screen;
    screen.store().addLayoutData("chest", chest::description());
    auto figure = screen.add<VAVIvade>();
    figure->setSkin("red");
    figure->playAnimation("shake");
    figure->setLayoutName("chest");
    EXPECT_FALSE(figure->hasAnimation("shake"));
    const auto atlas = chest::atlas();
    figure->setTextureAtlas(atlas);
    EXPECT_TRUE(figure->hasAnimation("shake"));
    EXPECT_EQ(figure->animationNames(), (std::vector<std::string>{"open", "shake", "still"}));
    EXPECT_TRUE(figure->isPlaying());

    auto other = screen.add<VAVIvade>();
    other->setLayoutName("chest");
    other->setTextureAtlas(atlas);
    EXPECT_EQ(other->data(), figure->data()) << "read once";
    EXPECT_FALSE(other->isPlaying());
    EXPECT_EQ(other->play(), VAVIvade::NOTHING);
    other->setPlay("");
    EXPECT_EQ(other->play(), "open") << "the first one";
    other->stop();
    EXPECT_EQ(other->play(), "");
    EXPECT_FALSE(other->isPlaying());
    VAVIvade::clearCache();
    other->init();
    EXPECT_NE(other->data(), figure->data());

    // A dialog is opened twice, each time with a sheet of its own.
    Weak<media::SkeletonData> first;
    for (int i = 0; i < 2; ++i) {
        auto shown = screen.add<VAVIvade>();
        shown->setLayoutName("chest");
        shown->setTextureAtlas(chest::atlas());
        if (i == 0)
            first = Weak(shown->data());
        shown->removeFromParent(true);
        screen.frames(1);
    }
    EXPECT_FALSE(first) << "its pictures fill the memory";
}

TEST(Figures, PlayWithinTheTimeTheyAreGiven)
{
    ControlScreen screen;
    auto figure = screen.add<VAVIvade>();
    figure->setTextureAtlas(chest::atlas());
    figure->setData(chest::description());
    figure->timeScale = 2;
    Scope scope;
    int ends = 0;
    figure->playTimedAnimation("shake", 4, scope.bind([&] {
        ++ends;
        if (ends == 1)
            figure->playTimedAnimation("shake", 1, scope.bind([&] { ++ends; }));
    }));
    EXPECT_EQ(figure->timeScale, 0.25);
    screen.seconds(3.9);
    EXPECT_EQ(ends, 0);
    screen.seconds(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(figure->timeScale, 1) << "of the next one";
    screen.seconds(1);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(figure->timeScale, 2);

    figure->skipRestAnim = true;
    figure->playTimedAnimation("shake", 1, scope.bind([&] { ++ends; }));
    screen.seconds(1.1);
    EXPECT_EQ(ends, 3) << "though it was at rest after the same one";
    figure->playTimedAnimation("shake", 10);
    figure->playAnimation("open");
    EXPECT_EQ(figure->timeScale, 2) << "as before";
}

TEST(Figures, ServeSeveralSetsOfPictures)
{
    const support::SkeletonChoice choice{"SlotThemes/{theme}/bigWin", {"chest", "{theme}/{set}", "base", "{set}/Mummy/base"}};
    const auto themed = choice.withTheme("Mummy");
    EXPECT_EQ(themed.name, "SlotThemes/Mummy/bigWin");
    EXPECT_EQ(themed.substitute[1], "Mummy/Mummy");
    const Value skeleton = json::read(R"({"slots": [{"attachment": "base"}, {"name": "empty"}],
        "skins": {"default": {"lid": {"base": {"path": "chest/base"}}}},
        "animations": {"open": {"slots": {"lid": {"attachment": [{"time": 0}, {"name": "base base"}]}}}}})");
    EXPECT_EQ(themed.applyTo(skeleton), json::read(R"({"slots": [{"attachment": "{set}/Mummy_base"}, {"name": "empty"}],
        "skins": {"default": {"lid": {"{set}/Mummy_base": {"path": "Mummy/Mummy/{set}/Mummy/base"}}}},
        "animations": {"open": {"slots": {"lid": {"attachment": [{"time": 0}, {"name": "{set}/Mummy_base base"}]}}}}})"));

    ControlScreen screen;
    screen.store().addLayoutData("chest", chest::description());
    auto figure = screen.add<VAVIvade>(), red = screen.add<VAVIvade>();
    const auto atlas = chest::atlas();
    figure->setLayoutData(json::read(R"({"name": "chest"})"));
    red->setLayoutData(json::read(R"({"name": "chest", "substitute": ["chest/base", "chest/red"]})"));
    figure->setTextureAtlas(atlas);
    red->setTextureAtlas(atlas);
    EXPECT_NE(figure->data(), red->data());
    EXPECT_THROW(red->setLayoutData(json::read(R"({"name": "box"})")), Error);
}

// Only the figure itself is missing then.
TEST(Figures, WithoutASkeletonLeaveTheOthersTheirPlaces)
{
    ControlScreen screen;
    screen.bundle = make<SampleBundle>();
    screen.show(R"({"controls": [
        {"id": "figure", "_type": "ui.controls.VAVIvade", "layoutData": {"name": "nowhere"}, "textureAtlasId": "Lobby"},
        {"id": "panel", "_type": "display.Quad", "width": 10, "height": 10, "x": 30}]})");
    EXPECT_EQ(screen.takeReported(), std::vector<std::string>{"Layout: nowhere not found!"});
    EXPECT_EQ(screen.place("panel").x, 30);
}
