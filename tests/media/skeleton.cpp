#include "Chest.h"
#include "display/DrawList.h"
#include "support/TestKernel.h"

using namespace media;

namespace {

class Skeletons : public testing::Test {
protected:
    void SetUp() override
    {
        view->setData(data);
        view->onCompleted.add(scope.bind([this](int track, int cycles) {
            EXPECT_EQ(track, 0);
            completed.push_back(cycles);
        }));
    }
    void play(const char* animation, bool loop) { view->setAnimation(*data->find(animation), loop); }

    TestKernel kernel;
    Scope scope;
    Ref<SkeletonData> data = chest::make();
    Ref<SkeletonView> view = make<SkeletonView>();
    std::vector<int> completed;
};

}

TEST_F(Skeletons, StandAsTheirKeyFramesSay)
{
    struct {
        double time, lidTipX, lidTipY; // a point 100 to the right of the hinge
        double coinY, coinScaleX, coinScaleY;
        int coinAlpha; // percent
        uint32_t coinColor;
        int topmost; // slot
    } cases[] = {
        {0, 50, -30, 0, 2, 2, 0, 0x000000, 2},
        {0.2, 26.6, -94.28, 0, 2, 2, 0, 0x000000, 2}, // raised by 40 degrees
        {0.4, -32.64, -128.48, 0, 2, 2, 0, 0x000000, 2},
        {0.5, -32.64, -128.48, -12.5, 2, 2, 50, 0x804000, 0}, // a quarter of the way, because of the easing
        {0.6, -32.64, -128.48, -50, 1, 4, 100, 0xFF8000, 0},
        {9, -32.64, -128.48, -50, 1, 4, 100, 0xFF8000, 0},
    };
    SkeletonPose pose(data->parts());
    EXPECT_EQ(pose.slot(2).alpha, 0.5);
    for (const auto& wanted : cases) {
        SCOPED_TRACE(wanted.time);
        pose.apply(*data->find("open"), wanted.time);
        const Point tip = pose.bone(1).apply({100, 0});
        EXPECT_NEAR(tip.x, wanted.lidTipX, 0.01);
        EXPECT_NEAR(tip.y, wanted.lidTipY, 0.01);
        EXPECT_NEAR(pose.bone(2).ty, wanted.coinY, 0.01);
        EXPECT_NEAR(pose.bone(2).a, wanted.coinScaleX, 1e-9);
        EXPECT_NEAR(pose.bone(2).d, wanted.coinScaleY, 1e-9);
        EXPECT_NEAR(pose.slot(2).alpha * 100, wanted.coinAlpha, 0.01);
        EXPECT_EQ(pose.slot(2).color, Color(wanted.coinColor));
        EXPECT_EQ(pose.order().back(), wanted.topmost);
        std::array<display::Vertex, 4> corners;
        EXPECT_EQ(bool(pose.picture(2, corners)), wanted.time >= 0.4) << "the coin is there from then on";
    }
    pose.reset();
    EXPECT_EQ(pose.bone(1).b, 0);
    EXPECT_EQ(pose.order().back(), 2);
}

TEST_F(Skeletons, TellEachEnd)
{
    kernel.clock.add(*view);
    view->setVisible(false);
    play("open", false);
    kernel.seconds(0.55);
    EXPECT_EQ(completed, std::vector<int>());
    kernel.seconds(2);
    EXPECT_EQ(completed, std::vector{1});
    play("shake", true);
    view->timeScale = 2;
    kernel.seconds(1.5);
    EXPECT_EQ(completed, (std::vector{1, 1, 2, 3}));
    completed.clear();
    view->advanceTime(1e300);
    EXPECT_LE(completed.size(), 1001u);

    completed.clear();
    play("still", true);
    kernel.seconds(1);
    EXPECT_EQ(completed, std::vector{1}) << "without a length it ends once";

    view->onCompleted.add(scope.bind([this](int, int cycles) {
        if (cycles == 2)
            view->dispose();
    }));
    play("shake", true);
    view->advanceTime(10);
    EXPECT_TRUE(view->isDisposed());
}

TEST_F(Skeletons, ChangeSkinsAndKeepTheirSize)
{
    const Rect size{-100, -80, 200, 160};
    EXPECT_EQ(view->bounds(view.get()), size);
    std::array<display::Vertex, 4> corners;
    SkeletonPose pose(data->parts());
    const display::Texture* plain = pose.picture(0, corners);
    const display::Texture* lid = pose.picture(1, corners);
    pose.setSkin(*data->skin("red"));
    EXPECT_NE(pose.picture(0, corners), plain);
    EXPECT_EQ(pose.picture(1, corners), lid) << "what a skin lacks comes from \"default\"";
    view->setSkin("unheard of");
    EXPECT_TRUE(data->hasSkin("default"));

    Value json = chest::description();
    json.remove("size");
    view->setData(SkeletonData::read(json, *chest::atlas(), "chest"));
    const Rect measured = view->bounds(view.get());
    EXPECT_EQ(measured, (Rect{-50, -60, 100, 90}));
    play("open", false);
    view->advanceTime(1);
    EXPECT_EQ(view->bounds(view.get()), measured) << "layouts measure it";
}

TEST_F(Skeletons, RefuseBrokenFiles)
{
    auto broken = [](std::string_view part, Value value) {
        Value json = chest::description();
        json.set(part, std::move(value));
        EXPECT_THROW(SkeletonData::read(json, *chest::atlas(), "broken"), DataError) << part;
    };
    auto one
        = [](std::initializer_list<std::pair<std::string_view, Value>> entries) { return Value::list({Value::map(entries)}); };
    broken("bones", 5);
    broken("bones", one({{"name", "a"}, {"parent", "a"}}));
    broken("bones", one({{"name", "root"}, {"x", "wide"}}));
    broken("slots", one({{"name", "base"}, {"bone", "none"}}));
    broken("skins", Value::map({{"red", Value::map({{"none", Value::map({{"a", Value::map()}})}})}}));
    const Value late = Value::list({Value::map({{"time", 2}}), Value::map({{"time", 1}})});
    broken("animations", Value::map({{"a", Value::map({{"order", late}})}}));
    EXPECT_THROW(SkeletonData::read("text", *chest::atlas(), "broken"), DataError);
}
