#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/ChangeEvent.h"
#include "kit/TextRenderer.h"
#include "support/Fonts.h"
#include "support/TestScreen.h"

using namespace kit;

namespace {

class Buttons : public testing::Test {
protected:
    void SetUp() override { addTestFonts(display::Fonts::current()); }

    template <class B = Button> Ref<B> add(std::string name, double x = 0, double y = 0, display::Container* parent = nullptr)
    {
        auto button = make<B>();
        button->setName(name);
        button->setX(x);
        button->setY(y);
        button->setSize(100, 40);
        (parent ? *parent : screen.stage()).addChild(button);
        button->on("triggered", scope.bind([this, name] { said += name + "! "; }));
        hearChanges(*button, name);
        return button;
    }
    template <class T> void hearChanges(T& target, std::string name)
    {
        target.on("change", scope.bind([this, name, &target](ChangeEvent& event) {
            if constexpr (std::is_same_v<T, ToggleGroup>)
                said += name + std::to_string(target.selectedIndex());
            else
                said += name + (target.isSelected() ? "+" : "-");
            said += event.byPlayer ? " " : "* ";
        }));
    }
    std::string heard() { return std::exchange(said, {}); }

    TestScreen screen;
    Scope scope;
    std::string said;
};

}

TEST_F(Buttons, FollowTheFirstFinger)
{
    auto button = add("b");
    device::Input& input = screen.injector.get<device::Input>();
    auto finger
        = [&](int id, device::TouchPhase phase, Point at) { return [&input, id, phase, at] { input.touch(id, phase, at); }; };
    auto mouse = [&](void (Hand::*act)(Point), Point at) { return [this, act, at] { (screen.hand.*act)(at); }; };
    constexpr auto Began = device::TouchPhase::Began, Ended = device::TouchPhase::Ended,
                   Cancelled = device::TouchPhase::Cancelled;
    using enum ButtonState;
    const Point inside{50, 20}, edge{99, 39}, outside{150, 20};
    struct Step {
        const char* what;
        std::function<void()> act;
        ButtonState state;
        std::string said = "";
    };
    const std::vector<Step> steps{
        {"a pointer enters", mouse(&Hand::move, inside), Hover},
        {"and presses", [&] { screen.hand.press(inside); }, Down},
        {"moves out", mouse(&Hand::move, outside), Up},
        {"and in again", mouse(&Hand::move, edge), Down},
        {"and lets go", mouse(&Hand::release, edge), Hover, "b! "},
        {"leaves", mouse(&Hand::move, outside), Up},
        {"presses and lets go elsewhere", [&] { screen.hand.drag(inside, outside); }, Up},
        {"lets go and is elsewhere at once",
            [&] {
                screen.hand.move(inside);
                screen.hand.press(inside);
                input.touch(0, Ended, inside);
                input.hover(outside);
                screen.frames(2);
                screen.hand.release(outside);
            },
            Up, "b! "},
        {"presses twice in a row",
            [&] {
                screen.hand.tap(inside);
                screen.hand.press(inside);
                screen.frames(2);
            },
            Down, "b! "},
        {"", [&] { screen.hand.release(outside); }, Up},
        {"a finger", finger(5, Began, inside), Down},
        {"a second one counts for nothing", finger(6, Began, inside), Down},
        {"it goes", finger(6, Ended, inside), Down},
        {"the first one goes", finger(5, Ended, inside), Up, "b! "},
        {"a finger whose touch means nothing any more", finger(7, Began, inside), Down},
        {"", finger(7, Cancelled, inside), Up},
        {"a scroller takes the touch", finger(8, Began, inside), Down},
        {"", [&] { screen.stage().claimTouch(8, nullptr); }, Up},
        {"", finger(8, Ended, inside), Up},
        {"it is disabled under the finger", finger(9, Began, inside), Down},
        {"", [&] { button->setEnabled(false); }, Disabled},
        {"", finger(9, Ended, inside), Disabled},
        {"and hears nothing", [&] { screen.hand.tap(inside); }, Disabled},
        {"until it is enabled", [&] { button->setEnabled(true); }, Up},
        {"it leaves the stage under the finger", finger(10, Began, inside), Down},
        {"",
            [&] {
                button->removeFromParent();
                screen.stage().addChild(button);
            },
            Up},
        {"", finger(10, Ended, inside), Up},
        {"something covers it under the finger", finger(11, Began, inside), Down},
        {"", [&] { screen.stage().addChild(make<display::Quad>(200, 200)); }, Down},
        {"", finger(11, Ended, inside), Up},
    };
    for (const Step& step : steps) {
        SCOPED_TRACE(step.what);
        step.act();
        screen.frames(1);
        EXPECT_EQ(nameOf(button->state()), nameOf(step.state));
        EXPECT_EQ(heard(), step.said);
    }
}

TEST_F(Buttons, HeldLongEnoughTheyTriggerNothing)
{
    auto button = add("b");
    screen.hand.press({50, 20});
    screen.seconds(1);
    screen.hand.release({50, 20});
    EXPECT_EQ(heard(), "b! ") << "nobody waits for a long press";

    button->on("longPress", scope.bind([&] { said += "long "; }));
    screen.hand.press({50, 20});
    screen.seconds(0.4);
    EXPECT_EQ(heard(), "");
    screen.seconds(0.2);
    EXPECT_EQ(heard(), "long ");
    EXPECT_EQ(button->state(), ButtonState::Down);
    screen.hand.move({150, 20});
    screen.hand.move({50, 20});
    screen.seconds(1);
    screen.hand.release({50, 20});
    EXPECT_EQ(heard(), "");
    screen.hand.tap({50, 20});
    EXPECT_EQ(heard(), "b! ");
}

TEST_F(Buttons, AsTogglesTellWhoChangedThem)
{
    auto toggle = add("t");
    toggle->setToggle(true);
    screen.hand.tap({50, 20});
    EXPECT_EQ(heard(), "t! t+ ") << "selected after those who hear of the tap";
    toggle->setSelected(false);
    EXPECT_EQ(heard(), "t-* ");

    // If a listener sets the selection itself, the button doesn't toggle it again.
    Connection setting = toggle->on("triggered", scope.bind([&] { toggle->setSelected(true); }));
    screen.hand.tap({50, 20});
    EXPECT_EQ(heard(), "t! t+* ");
    setting.disconnect();

    toggle->on("triggered", scope.bind([&] { toggle->dispose(); }));
    screen.hand.tap({50, 20});
    EXPECT_EQ(heard(), "t! ");
    EXPECT_TRUE(toggle->isSelected());
}

TEST_F(Buttons, OfOneGroupAreSelectedOneAtATime)
{
    auto group = make<ToggleGroup>();
    hearChanges(*group, "group");
    auto a = add("a", 0), b = add("b", 100), c = add("c", 200);
    for (Button* button : {a.get(), b.get(), c.get()}) {
        button->setToggle(true);
        group->add(*button);
    }
    EXPECT_EQ(heard(), "group0* a+* ");
    screen.hand.tap({150, 20});
    EXPECT_EQ(heard(), "b! a-* group1 b+ ");
    screen.hand.tap({150, 20});
    EXPECT_EQ(heard(), "b! ") << "one stays selected";
    b->setSelected(false);
    EXPECT_EQ(heard(), "group-1* b-* ") << "but code may select none";

    group->setSelectionRequired(false);
    screen.hand.tap({250, 20});
    screen.hand.tap({250, 20});
    EXPECT_EQ(heard(), "c! group2 c+ c! group-1 c- ");
    group->setSelectedIndex(2);
    heard();
    group->remove(*a);
    EXPECT_EQ(heard(), "group1* ");
    c->dispose();
    EXPECT_EQ(group->selectedIndex(), -1);

    // Radio buttons without a group use the one of their parent.
    auto left = make<Control>(), right = make<Control>();
    screen.stage().addChild(left);
    screen.stage().addChild(right);
    auto d = add<Radio>("d", 0, 100, left.get()), e = add<Radio>("e", 100, 100, left.get()),
         f = add<Radio>("f", 0, 200, right.get());
    EXPECT_TRUE(d->isSelected() && !e->isSelected() && f->isSelected());
    screen.hand.tap({150, 120});
    EXPECT_TRUE(!d->isSelected() && e->isSelected() && f->isSelected());
    right->addChild(e);
    EXPECT_TRUE(!e->isSelected() && f->isSelected());
    group->add(*e);
    left->addChild(e);
    EXPECT_EQ(e->group(), group) << "it has one of its own";
}

TEST_F(Buttons, ChooseTheSkinOfTheirState)
{
    auto button = add("b");
    button->setSize(unset, unset);
    auto quad = [](double size) { return make<display::Quad>(size, size / 2); };
    auto shown = [&] {
        screen.frames(1);
        return button->numChildren() ? button->childAt(0) : nullptr;
    };
    auto plain = quad(100), hover = quad(120), selected = quad(80), selectedDown = quad(60);
    button->setSkin(ButtonSkin::Default, plain);
    EXPECT_EQ(shown(), plain.get());
    EXPECT_EQ(button->actualWidth(), 100);
    button->setSkin(ButtonSkin::Hover, hover);
    button->setSkin(ButtonSkin::Down, hover);
    for (ButtonState state : {ButtonState::Hover, ButtonState::Down}) {
        button->setState(state);
        EXPECT_EQ(shown(), hover.get()) << "one may serve two states";
        EXPECT_EQ(button->actualWidth(), 120);
    }
    button->setSelected(true);
    EXPECT_EQ(shown(), hover.get()) << "for want of any for the selection";
    button->setSkin(ButtonSkin::DefaultSelected, selected);
    button->setSkin(ButtonSkin::SelectedDown, selectedDown);
    EXPECT_EQ(shown(), selectedDown.get());
    button->setEnabled(false);
    EXPECT_EQ(shown(), selected.get());
    button->setSelected(false);
    EXPECT_EQ(shown(), plain.get());
    EXPECT_EQ(button->numChildren(), 1);

    button->setSize(200, 30);
    screen.frames(1);
    EXPECT_EQ(plain->width(), 200);
    EXPECT_EQ(plain->height(), 30);
    button->setSize(unset, unset);
    screen.frames(1);
    EXPECT_EQ(button->actualWidth(), 100) << "its own size stays known";
    button->setSkin(ButtonSkin::Default, nullptr);
    EXPECT_EQ(shown(), nullptr);
    EXPECT_EQ(button->actualWidth(), 0);
}

TEST_F(Buttons, MakeRoomForIconAndLabel)
{
    auto button = add("b");
    button->setSize(unset, unset);
    auto icon = make<display::Quad>(20, 10);
    button->setIcon(ButtonIcon::Default, icon);
    button->setPadding({1, 2, 3, 4});
    button->setGap(5);
    button->setLabel("Spin");
    screen.frames(1);
    TextRenderer& text = button->textRenderer();
    EXPECT_EQ(button->actualWidth(), 4 + 20 + 5 + text.width() + 2);
    EXPECT_EQ(button->actualHeight(), 1 + text.height() + 3);

    struct Case {
        const char* what;
        std::function<void()> change;
        Point icon, text;
    };
    const double width = text.width(), height = text.height();
    button->setSize(200, 100);
    button->setPadding({10, 10, 10, 10});
    const std::vector<Case> cases{
        {"beside one another, in the middle", [] {}, {100 - (25 + width) / 2, 45}, {125 - (25 + width) / 2, 50 - height / 2}},
        {"to the right", [&] { button->setHorizontalAlign(HorizontalAlign::Right); }, {190 - width - 25, 45},
            {190 - width, 50 - height / 2}},
        {"icon last, at the top",
            [&] {
                button->setIconPosition(IconPosition::Right);
                button->setVerticalAlign(VerticalAlign::Top);
            },
            {170, 10}, {165 - width, 10}},
        {"at the edges", [&] { button->setGap(std::numeric_limits<double>::infinity()); }, {170, 10}, {10, 10}},
        {"on one another",
            [&] {
                button->setIconPosition(IconPosition::Top);
                button->setGap(5);
            },
            {170, 10}, {190 - width, 25}},
        {"the icon alone", [&] { button->setLabel(""); }, {170, 10}, {190 - width, 25}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        each.change();
        screen.frames(1);
        EXPECT_NEAR(icon->x(), each.icon.x, 1e-6);
        EXPECT_NEAR(icon->y(), each.icon.y, 1e-6);
        EXPECT_NEAR(text.x(), each.text.x, 1e-6);
        EXPECT_NEAR(text.y(), each.text.y, 1e-6);
    }

    // A long label gets the space beside the icon.
    button->setIconPosition(IconPosition::Left);
    button->setLabel("Everything that I have, and all at once");
    screen.frames(1);
    EXPECT_EQ(text.maxWidth(), 155);
}
