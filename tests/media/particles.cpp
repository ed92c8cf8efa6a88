#include "data/Xml.h"
#include "display/Container.h"
#include "display/DrawList.h"
#include "media/ParticleSystem.h"
#include "support/TestKernel.h"
#include <numbers>

using namespace media;
using display::Vertex;

namespace {

class Particles : public testing::Test {
protected:
    void SetUp() override
    {
        sparks->setTexture(display::Texture::empty(20, 10));
        sparks->on("complete", scope.bind([this] { ++completed; }));
        sparks->emitterXVariance = sparks->emitterYVariance = 0;
    }
    // The corners of all particles as they are drawn.
    std::vector<Vertex> drawn()
    {
        list.clear();
        display::Painter(list, {-1000, -1000, 2000, 2000}, {}).draw(*sparks);
        return {list.vertices().begin(), list.vertices().end()};
    }
    Point centre(size_t particle)
    {
        auto corners = drawn();
        const Vertex &a = corners.at(particle * 4), &b = corners.at(particle * 4 + 3);
        return {(a.x + b.x) / 2, (a.y + b.y) / 2};
    }

    TestKernel kernel;
    Scope scope;
    display::DrawList list;
    Ref<ParticleSystem> sparks = make<ParticleSystem>();
    int completed = 0;
};

}

TEST_F(Particles, CompleteOnceAStart)
{
    kernel.clock.add(*sparks);
    kernel.frames(10);
    EXPECT_EQ(completed, 0) << "nothing was started";

    sparks->start(0.5);
    kernel.seconds(0.5);
    EXPECT_EQ(sparks->emissionTimeLeft(), 0);
    EXPECT_NEAR(sparks->numParticles(), 25, 1) << "fifty a second";
    kernel.seconds(0.9);
    EXPECT_GT(sparks->numParticles(), 0);
    EXPECT_EQ(completed, 0);
    kernel.seconds(2);
    EXPECT_EQ(completed, 1);

    sparks->start();
    kernel.seconds(5);
    EXPECT_NEAR(sparks->numParticles(), 50, 1);
    EXPECT_EQ(completed, 1);
    sparks->stop(true);
    EXPECT_EQ(sparks->numParticles(), 0);
    sparks->start(0.1);
    kernel.frames(1);
    EXPECT_EQ(completed, 1) << "it went on";
    sparks->stop(true);
    kernel.frames(3);
    EXPECT_EQ(completed, 2);

    scope.clear();
    sparks->on("complete", scope.bind([this] { sparks->dispose(); }));
    sparks->start(0);
    kernel.frames(3);
    EXPECT_TRUE(sparks->isDisposed());
}

TEST_F(Particles, MoveAsTheSettingsSay)
{
    // A single particle that starts at once and moves for a second.
    auto after = [&](double seconds) {
        sparks->stop(true);
        sparks->advanceTime(0);
        sparks->maxNumParticles = 1;
        sparks->lifespan = 10;
        sparks->start(0.1);
        sparks->advanceTime(seconds);
        return centre(0);
    };
    auto expectAt = [](Point at, double x, double y, const char* what) {
        EXPECT_NEAR(at.x, x, 0.5) << what;
        EXPECT_NEAR(at.y, y, 0.5) << what;
    };
    sparks->setEmitterXY(10, 20);
    expectAt(after(1), 10, 20, "nothing moves it");
    sparks->speed = 100;
    sparks->emitAngle = std::numbers::pi / 2;
    expectAt(after(1), 10, 120, "down");
    sparks->gravityX = 40;
    expectAt(after(1), 30, 120, "pulled aside");
    sparks->setEmitterXY(500, 500);
    expectAt(centre(0), 30, 120, "left behind by its emitter");
    sparks->setEmitterXY(0, 0);
    sparks->gravityX = 0;
    sparks->radialAcceleration = -200;
    expectAt(after(1), 0, 0, "and back");
    sparks->maxRadius = 100;
    sparks->minRadius = 50;
    sparks->rotatePerSecond = std::numbers::pi / 5;
    expectAt(after(5), 0, -75, "half way inwards, after half a turn");
}

TEST_F(Particles, LookAsTheSettingsSay)
{
    sparks->configure(xml::read(R"(<spray><maxNumParticles value="1"/><lifespan value="2"/><startSize value="40"/><x value="7"/>
        <endSize value="20"/><startColor red="1" green="0.5" blue="0" alpha="1"/><endColor alpha="0"/><argbDelay value="1"/>
        <blendMode value="add"/><unheardOf value="1"/><speed value="10"/><emitAngle value="1.5707963"/></spray>)"));
    EXPECT_EQ(sparks->x(), 0) << "no setting of a spray";
    EXPECT_EQ(sparks->blendMode(), display::BlendMode::Add);
    sparks->start(0.1);
    sparks->advanceTime(1);
    auto corners = drawn();
    ASSERT_EQ(corners.size(), 4u);
    EXPECT_NEAR(corners[1].x - corners[0].x, 30, 0.1);
    EXPECT_NEAR(corners[2].y - corners[0].y, 15, 0.1) << "as high as its picture";
    EXPECT_EQ(corners[0].color, (display::Pixel{255, 128, 0, 255})) << "not yet fading";
    sparks->advanceTime(0.5);
    EXPECT_NEAR(drawn()[0].color.alpha, 128, 1);
    sparks->facing = 0;
    corners = drawn();
    EXPECT_GT(corners[1].y - corners[0].y, 20) << "points down, where it moves";
}

TEST_F(Particles, FillThePictureAtOnceAndStayWithinTheirNumber)
{
    sparks->lifespan = 3;
    sparks->start();
    sparks->advanceTime(3);
    EXPECT_NEAR(sparks->numParticles(), 50, 1);
    sparks->setEmissionRate(1e9);
    sparks->maxNumParticles = 1'000'000;
    sparks->advanceTime(1);
    EXPECT_EQ(sparks->numParticles(), 2000);
    EXPECT_EQ(drawn().size(), 8000u);
    EXPECT_EQ(list.calls().size(), 1u);

    sparks->particlesDie = false;
    sparks->advanceTime(30);
    EXPECT_EQ(sparks->numParticles(), 2000);
    sparks->stop();
    sparks->advanceTime(0.1);
    EXPECT_EQ(sparks->numParticles(), 0) << "the old ones stayed only while new ones came";
    EXPECT_EQ(completed, 1);

    sparks->speed = sparks->lifespan = sparks->startSize = std::numeric_limits<double>::quiet_NaN();
    sparks->lifespanVariance = std::numeric_limits<double>::infinity();
    sparks->start(1);
    sparks->advanceTime(1e12);
    EXPECT_EQ(completed, 2) << "even with impossible settings";
}
