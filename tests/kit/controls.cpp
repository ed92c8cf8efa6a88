#include "base/Log.h"
#include "display/Quad.h"
#include "kit/Control.h"
#include "reflect/PropertyRef.h"
#include "support/TestScreen.h"

using namespace kit;

namespace {

// Records its calls, and runs the test's code within them.
class Probe : public Control {
public:
    std::function<void()> inDraw, inInitialize;
    std::string* said = nullptr;
    bool isSolid = false;
    using Control::clearInvalid;
    using Control::setMeasuredSize;

protected:
    void initialize() override
    {
        say("+");
        if (inInitialize)
            inInitialize();
    }
    void draw() override
    {
        say("");
        if (inDraw)
            inDraw();
    }
    void interrupted() override { say("-"); }
    bool ownsItsArea() const override { return isSolid; }

private:
    void say(std::string_view what)
    {
        if (said)
            *said += std::string(what) + name() + " ";
    }
};

class Controls : public testing::Test {
protected:
    std::string said; // declared first, because probes use it until they are destroyed
    TestScreen screen;
    Scope scope;

    Ref<Probe> probe(std::string name, display::Container* parent)
    {
        auto made = make<Probe>();
        made->setName(name);
        made->said = &said;
        if (parent)
            parent->addChild(made);
        return made;
    }
    std::string frame()
    {
        screen.frames(1);
        return std::exchange(said, {});
    }
};

}

TEST_F(Controls, AreDrawnOnceAPictureFromTheStageDown)
{
    auto a = probe("a", nullptr), c = probe("c", a.get());
    a->validate();
    EXPECT_EQ(said, "") << "nothing happens off the stage";
    auto b = probe("b", &screen.stage());
    screen.stage().addChild(a);
    EXPECT_EQ(frame(), "+b +a +c b a c ");
    EXPECT_EQ(frame(), "");

    c->invalidate(Dirty::Data);
    b->invalidate();
    a->setVisible(false);
    a->invalidate(Dirty::Size);
    a->invalidate(Dirty::Styles);
    EXPECT_TRUE(a->isInvalid(Dirty::Size | Dirty::Skin));
    EXPECT_FALSE(a->isInvalid(Dirty::Skin));
    EXPECT_EQ(frame(), "-a b a c ") << "hidden ones too";

    c->invalidate();
    c->validate();
    EXPECT_EQ(std::exchange(said, {}), "c ");
    c->invalidate();
    c->clearInvalid();
    b->invalidate();
    b->removeFromParent();
    EXPECT_EQ(frame(), "-b ");
    screen.stage().addChild(b);
    EXPECT_EQ(frame(), "b ") << "what gathered meanwhile is drawn, and it is set up only once";
}

TEST_F(Controls, TakeTurnsUntilNobodyIsInvalid)
{
    auto a = probe("a", &screen.stage()), b = probe("b", a.get());
    frame();
    a->inDraw = [&] { b->invalidate(Dirty::Data); };
    int turn = 0;
    b->inDraw = [&] {
        EXPECT_EQ(b->isInvalid(Dirty::Data), turn == 0);
        EXPECT_EQ(b->isInvalid(Dirty::Size), turn == 1) << "what it sets itself is for the next turn";
        b->validate();
        if (turn++ == 0)
            b->invalidate(Dirty::Size);
    };
    a->invalidate();
    EXPECT_EQ(frame(), "a b b ");
    b->inDraw = nullptr;

    // A control that invalidates itself each time doesn't block the frame or other controls, and is logged once.
    std::vector<std::string> lines;
    setLogSink([&](Level, std::string_view line) { lines.emplace_back(line); });
    a->inDraw = [&] { a->invalidate(); };
    b->invalidate();
    a->invalidate();
    EXPECT_EQ(frame(), "a a a a a a a a b ");
    EXPECT_EQ(frame(), "a a a a a a a a ");
    setLogSink(nullptr);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("\"a\""), std::string::npos);

    a->inDraw = [] { throw std::runtime_error("broken"); };
    b->invalidate();
    EXPECT_EQ(frame(), "a b ");
    EXPECT_EQ(screen.takeReported(), std::vector<std::string>({"broken"}));

    a->inDraw = [&] { a->dispose(); };
    a->invalidate();
    b->invalidate();
    EXPECT_EQ(frame(), "a -a -b ");
}

TEST_F(Controls, SizesAreSetOrMeasured)
{
    auto control = make<Probe>();
    int resized = 0;
    control->on("resize", scope.bind([&] { ++resized; }));
    control->setMinWidth(50);
    control->setMaxHeight(80);

    struct Case {
        const char* what;
        std::function<void()> change;
        Size actual;
        int resized;
    };
    const double infinite = std::numeric_limits<double>::infinity();
    const std::vector<Case> cases{
        {"measured within the limits", [&] { control->setMeasuredSize(20, 100); }, {50, 80}, 1},
        {"set beyond them, at once", [&] { control->setSize(10, 200); }, {10, 200}, 1},
        {"what is set is not measured", [&] { control->setMeasuredSize(70, 70); }, {10, 200}, 0},
        {"no sizes", [&] { control->setSize(-5, infinite); }, {10, 200}, 0},
        {"no limits", [&] { control->setMinWidth(unset), control->setMinWidth(infinite), control->setMaxHeight(-1); }, {10, 200},
            0},
        {"to be measured again", [&] { control->setWidth(unset); }, {10, 200}, 0},
        {"one axis", [&] { control->setMeasuredSize(70, 70); }, {70, 200}, 1},
        {"measured nothing", [&] { control->setMeasuredSize(unset, 5); }, {70, 200}, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        resized = 0;
        each.change();
        EXPECT_EQ(control->actualWidth(), each.actual.width);
        EXPECT_EQ(control->actualHeight(), each.actual.height);
        EXPECT_EQ(resized, each.resized);
    }

    // width() includes the scale; setWidth() sets unscaled points; children don't change the size.
    control->addChild(make<display::Quad>(500, 500));
    control->setScaleX(-2);
    EXPECT_EQ(control->width(), -140);
    control->setWidth(30);
    EXPECT_EQ(control->width(), -60);
    EXPECT_EQ(control->bounds(nullptr), (Rect{-60, 0, 60, 200}));
    EXPECT_TRUE(PropertyRef(classOf<Control>(), "width").set(*control, "NaN"));
    EXPECT_FALSE(isSet(control->explicitWidth()));
}

TEST_F(Controls, TakeTouchesByTheirOwnRules)
{
    auto below = probe("below", &screen.stage()), above = probe("above", &screen.stage()), inner = probe("inner", above.get());
    below->isSolid = inner->isSolid = true;
    below->setSize(200, 200);
    above->setSize(200, 200);
    inner->setSize(20, 20);
    auto hit = [&](double x, double y) { return screen.stage().hitTest({x, y})->name(); };
    EXPECT_EQ(hit(10, 10), "inner");
    EXPECT_EQ(hit(50, 50), "below") << "a control lets touches through that hit nothing in it";
    inner->setMinTouchWidth(60);
    EXPECT_EQ(hit(39, 10), "inner");
    EXPECT_EQ(hit(41, 10), "below");
    auto beside = probe("beside", above.get());
    beside->isSolid = true;
    beside->setSize(20, 20);
    beside->setX(25);
    above->setChildIndex(*beside, 0);
    EXPECT_EQ(hit(22, 10), "inner");
    EXPECT_EQ(hit(27, 10), "beside") << "the margin of a small control takes nothing from its neighbours";
    beside->setEnabled(false);
    EXPECT_EQ(hit(27, 10), "above") << "also if they are disabled";
    beside->dispose();
    inner->setEnabled(false);
    EXPECT_EQ(hit(10, 10), "above") << "its parent hears of it, and nobody below";
    above->setEnabled(false);
    EXPECT_EQ(hit(10, 10), "");
    above->setTouchable(false);
    EXPECT_EQ(hit(10, 10), "below");
}
