#include "display/Quad.h"
#include "kit/ChangeEvent.h"
#include "kit/ListSource.h"
#include "kit/PageIndicator.h"
#include "kit/PickerList.h"
#include "kit/ToggleSwitch.h"
#include "support/TestScreen.h"

using namespace kit;

// The controls for choosing a value, used by touch.
TEST(Choices, FollowTheHand)
{
    TestScreen screen({640, 360});
    Scope scope;
    std::string told;
    auto add = [&](const Ref<Control>& control, double x, double y, const char* name) {
        control->setX(x);
        control->setY(y);
        control->on(display::EventType::Change, scope.bind([&told, name](const ChangeEvent&) { told += name; }));
        screen.stage().addChild(control);
    };

    auto picker = make<PickerList>();
    picker->setSize(100, 30);
    picker->list().setItemRendererProperties(Value::map({{"width", 100}, {"height", 20}}));
    picker->list().setDataProvider(make<ListCollection>(std::vector<Value>{"Apple", "Fig", "Plum"}));
    add(picker, 20, 20, "picker ");
    auto low = make<PickerList>(); // its list must open upwards
    low->setSize(100, 30);
    low->list().setItemRendererProperties(Value::map({{"width", 100}, {"height", 20}}));
    low->list().setDataProvider(picker->list().dataProvider());
    add(low, 200, 320, "low ");
    screen.frames(2);
    screen.hand.tap({50, 30});
    EXPECT_TRUE(picker->isOpen());
    screen.hand.tap({400, 200});
    EXPECT_FALSE(picker->isOpen()) << "a tap beside it";
    screen.hand.tap({50, 30});
    screen.hand.tap({50, 80});
    EXPECT_FALSE(picker->isOpen());
    EXPECT_EQ(picker->button().label(), "Fig");
    screen.hand.tap({250, 330});
    screen.hand.tap({250, 310});
    EXPECT_EQ(low->button().label(), "Plum");
    EXPECT_EQ(told, "picker low ");

    told.clear();
    auto toggle = make<ToggleSwitch>();
    toggle->thumb().setSize(20, 20);
    toggle->setSize(60, 20);
    add(toggle, 300, 20, "toggle ");
    auto pages = make<PageIndicator>();
    auto dot = [] { return make<display::Quad>(10, 10); };
    pages->setSymbols(dot, dot);
    pages->setGap(10);
    pages->setPageCount(4);
    add(pages, 400, 20, "pages ");
    screen.frames(2);
    screen.hand.tap({310, 30});
    screen.seconds(0.3);
    EXPECT_TRUE(toggle->isSelected());
    EXPECT_EQ(toggle->thumb().x(), 40);
    screen.hand.tap({445, 25});
    EXPECT_EQ(pages->selectedIndex(), 2);
    EXPECT_EQ(told, "toggle pages ");
}
