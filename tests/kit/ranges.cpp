#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/ChangeEvent.h"
#include "kit/SlicedImage.h"
#include "kit/Slider.h"
#include "reflect/PropertyRef.h"
#include "support/TestScreen.h"

using namespace kit;

namespace {

class Ranges : public testing::Test {
protected:
    // The thumb has 20 x 30 points on a track of 10; it can move by 200.
    template <class T> Ref<T> add(Direction direction = Direction::Horizontal)
    {
        auto range = make<T>();
        range->setDirection(direction);
        bool isHorizontal = direction == Direction::Horizontal;
        isHorizontal ? range->setWidth(220) : range->setHeight(220);
        range->thumb().setSkin(ButtonSkin::Default, isHorizontal ? make<display::Quad>(20, 30) : make<display::Quad>(30, 20));
        if constexpr (requires { range->minimumTrack(); })
            range->minimumTrack().setSkin(ButtonSkin::Default, make<display::Quad>(10, 10));
        range->on("beginInteraction", scope.bind([this] { said += "( "; }));
        range->on("endInteraction", scope.bind([this] { said += ") "; }));
        hear(*range);
        screen.stage().addChild(range);
        screen.frames(1);
        return range;
    }
    void hear(RangeControl& range)
    {
        range.on("change", scope.bind([this, &range](ChangeEvent& event) {
            said += numberText(range.value()) + (event.byPlayer ? " " : "* ");
        }));
    }
    std::string heard()
    {
        screen.frames(1);
        return std::exchange(said, {});
    }

    TestScreen screen;
    Scope scope;
    std::string said;
};

}

TEST_F(Ranges, MayBeWrittenInAnyOrder)
{
    auto bar = make<ProgressBar>();
    hear(*bar);
    screen.stage().addChild(bar);
    for (auto [name, value] : {std::pair{"value", 45}, {"minimum", 10}, {"maximum", 60}})
        PropertyRef(classOf<ProgressBar>(), name).set(*bar, value);
    EXPECT_EQ(bar->value(), 45);
    EXPECT_EQ(heard(), "1* 45* ") << "a bound tells with the next picture";
    bar->setRange(0, 30, 45);
    EXPECT_EQ(heard(), "30* ");
    bar->setRange(0, 100, 45);
    EXPECT_EQ(heard(), "45* ");
    bar->setValue(unset);
    bar->setMinimum(45);
    EXPECT_EQ(heard(), "");
    bar->setRange(50, 20, 30);
    EXPECT_EQ(heard(), "50* ") << "an empty range";
}

// A slider for a raise: from 40 to 470 in steps of 20, from bottom to top.
TEST_F(Ranges, ASliderRoundsOnlyWhatThePlayerDoes)
{
    auto slider = add<Slider>(Direction::Vertical);
    EXPECT_EQ(slider->actualWidth(), 30);
    slider->setRange(40, 470, 45);
    slider->setStep(20);
    EXPECT_EQ(heard(), "45* ");

    auto at = [](double value) { return Point{15, 210 - (value - 40) / 430 * 200}; };
    screen.hand.press(at(45));
    EXPECT_EQ(heard(), "( ") << "taking hold of the thumb moves nothing";
    screen.hand.move(at(64));
    screen.hand.move(at(66));
    screen.hand.move(at(96));
    EXPECT_EQ(heard(), "60 100 ");
    EXPECT_EQ(slider->thumb().state(), ButtonState::Down);
    screen.hand.move({500, -300});
    EXPECT_EQ(heard(), "470 ") << "the end is always its maximum, and the finger may be anywhere";
    screen.hand.release(at(464));
    EXPECT_EQ(heard(), "460 ) ");
    screen.hand.tap(at(250));
    EXPECT_EQ(heard(), "( 260 ) ") << "halves go up";
    EXPECT_EQ(slider->thumb().state(), ButtonState::Hover);

    slider->on("change", scope.bind([&] { slider->setEnabled(false); }));
    screen.hand.drag(at(260), at(400));
    EXPECT_EQ(heard(), "( 280 ) ");
    EXPECT_EQ(slider->thumb().state(), ButtonState::Disabled);
}

TEST_F(Ranges, ASlidersThumbMayStandOverItsEnds)
{
    auto slider = add<Slider>();
    slider->setMinimumPadding(-10);
    slider->setMaximumPadding(-10);
    slider->setHeight(10);
    screen.stage().addChild(slider);
    slider->setY(50);
    screen.frames(1);
    EXPECT_EQ(slider->thumb().x(), -10);
    EXPECT_EQ(slider->thumb().y(), -10);
    EXPECT_EQ(screen.stage().hitTest({5, 42}), slider.get());
    EXPECT_EQ(screen.stage().hitTest({30, 42}), &screen.stage());

    slider->thumb().setSkin(ButtonSkin::Default, make<display::Quad>(60, 10));
    slider->setTrackLayout(TrackLayout::Split);
    slider->maximumTrack().setSkin(ButtonSkin::Default, make<display::Quad>(10, 10));
    slider->setValue(0.5);
    screen.frames(1);
    EXPECT_EQ(slider->thumb().x(), 80);
    EXPECT_EQ(slider->minimumTrack().width(), 110);
    EXPECT_EQ(slider->maximumTrack().x(), 110);
}

TEST_F(Ranges, ABarGoesByStepsAndPages)
{
    auto bar = add<ScrollBar>();
    for (Button* button : {&bar->decrementButton(), &bar->incrementButton()})
        button->setSkin(ButtonSkin::Default, make<display::Quad>(10, 10));
    bar->setRange(0, 300, 0);
    bar->setPage(100);
    bar->setStep(7);
    screen.frames(1);
    EXPECT_EQ(bar->thumb().width(), 50) << "a quarter is seen";
    EXPECT_EQ(bar->minimumTrack().width(), 200);

    screen.hand.tap({215, 15});
    EXPECT_EQ(heard(), "( 7 ) ");
    screen.hand.press({215, 15});
    screen.seconds(0.62);
    screen.hand.release({215, 15});
    EXPECT_EQ(heard(), "( 14 21 28 35 ) ");
    screen.hand.press({150, 15});
    screen.seconds(1);
    screen.hand.release({150, 15});
    EXPECT_EQ(heard(), "( 135 235 ) ") << "until the thumb is there";
    screen.hand.tap({5, 15});
    EXPECT_EQ(heard(), "( 228 ) ");
    screen.hand.drag({170, 15}, {70, 15}, {.frames = 1});
    EXPECT_EQ(heard(), "( 28 ) ") << "a drag is not rounded";
    bar->setPage(100000);
    screen.frames(1);
    EXPECT_NEAR(bar->thumb().width(), 200, 1);
    screen.hand.drag({100, 15}, {150, 15});
    bar->setPage(0);
    screen.frames(1);
    EXPECT_EQ(bar->thumb().width(), 20) << "never below its skin's own size";

    bar->setDirection(Direction::Vertical);
    bar->setSize(unset, 220);
    bar->setPage(100);
    screen.frames(1);
    EXPECT_EQ(bar->bounds(nullptr), (Rect{0, 0, 20, 220}));
    EXPECT_EQ(bar->thumb().bounds(bar.get()), (Rect{0, 10 + 150, 20, 50}));
    bar->setDirection(Direction::Horizontal);
    bar->setSize(220, unset);

    // A listener can disable the bar after the first step.
    bar->setValue(100);
    heard();
    bar->on("change", scope.bind([&] { bar->setEnabled(false); }));
    screen.hand.press({215, 15});
    screen.seconds(1);
    EXPECT_EQ(heard(), "( 107 ) ");
}

TEST_F(Ranges, ABarFillsItsShare)
{
    auto texture = display::Texture::empty(10, 10);
    auto bar = make<ProgressBar>();
    auto fill = make<Scale9Image>(make<Scale9Textures>(texture, Rect{4, 4, 2, 2})),
         disabled = make<Scale9Image>(fill->textures());
    bar->setBackgroundSkin(make<display::Quad>(104, 14));
    bar->setFillSkin(fill);
    bar->setFillSkin(disabled, ProgressBar::Disabled);
    bar->setPadding({2, 2, 2, 2});
    screen.stage().addChild(bar);
    struct Case {
        double value, width;
    };
    for (Case each : {Case{0, 0}, {0.01, 8}, {0.5, 50}, {2, 100}}) {
        bar->setValue(each.value);
        screen.frames(1);
        EXPECT_EQ(fill->visible() ? fill->width() : 0, each.width) << each.value;
    }
    bar->setValue(0.25);
    bar->setDirection(Direction::Vertical);
    bar->setSize(14, 104);
    bar->setEnabled(false);
    screen.frames(1);
    EXPECT_EQ(fill->parent(), nullptr);
    EXPECT_EQ(disabled->bounds(bar.get()), (Rect{2, 77, 10, 25}));
}
