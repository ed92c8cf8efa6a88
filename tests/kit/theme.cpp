#include "kit/Theme.h"
#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "kit/TextRenderer.h"
#include "reflect/Class.h"
#include "support/TestScreen.h"

using namespace kit;

namespace {

class GreenButton : public Button { };

class Look : public Theme {
public:
    explicit Look(display::Container& root)
        : Theme(root)
    {
        auto names = [this](std::string what) { return [this, what](Control&) { said += what + " "; }; };
        setUp<Button>(names("button"));
        setUp<Button>("thumb", names("thumb"));
        setUp<Button>("step", names("step"));
        setUp<Check>([this](Check& check) {
            said += "check ";
            check.setPadding({8, 8, 8, 8});
        });
        setUpFamily<Button>(names("any-button"));
        setUpFamily<Control>(names("any-control"));
    }
    std::string said;
};

}

TEST(Themes, ChooseByExactClassAndStyleNameOnce)
{
    TestScreen screen;
    auto there = make<display::Container>(), early = make<display::Container>();
    early->addChild(make<Check>());
    there->addChild(early);
    screen.stage().addChild(there);
    auto look = screen.injector.make<Look>(screen.stage());
    auto heard = [&] { return std::exchange(look->said, {}); };
    EXPECT_EQ(heard(), "any-control any-button check ") << "what is there already";

    struct Case {
        Ref<Control> control;
        std::string styleName, said;
    };
    for (const Case& each : std::vector<Case>{
             {make<Button>(), "", "any-control any-button button "},
             {make<Button>(), "wide  step thumb", "any-control any-button step "},
             {make<Button>(), "wide thumbs", "any-control any-button button "},
             {make<GreenButton>(), "thumb", "any-control any-button "},
             {make<Label>(), "thumb", "any-control "},
         }) {
        each.control->setStyleName(each.styleName);
        screen.stage().addChild(each.control);
        EXPECT_EQ(heard(), each.said) << each.styleName;
        each.control->removeFromParent();
        screen.stage().addChild(each.control);
        EXPECT_EQ(heard(), "") << "only once in its life";
    }

    // The theme overwrites properties set before the control was added, not those set later.
    auto check = make<Check>();
    check->setPadding({1, 1, 1, 1});
    screen.stage().addChild(check);
    EXPECT_EQ(check->padding().left, 8);
}

TEST(Themes, ReachAsFarAsTheirRoot)
{
    TestScreen screen;
    auto root = make<display::Container>();
    root->addChild(make<Label>());
    auto look = screen.injector.make<Look>(*root);
    screen.stage().addChild(make<Button>());
    EXPECT_EQ(look->said, "");
    screen.stage().addChild(root);
    screen.stage().addChild(make<Button>());
    root->addChild(make<Check>());
    EXPECT_EQ(look->said, "any-control any-control any-button check ");
}

// Names in layouts that differ from the controls' own.
TEST(Names, LeadDataToControlsAndTheirParts)
{
    TestScreen screen;
    const Class* type = screen.classes.find<display::DisplayObject>("Button", "kit");
    ASSERT_TRUE(type);
    Ref<Object> made = type->make();
    auto& button = static_cast<Button&>(*made);
    auto skin = make<display::Quad>(50, 20);
    Typing typing;
    typing.fill(button,
        Value::map({{"id", "inbox"}, {"width", 120}, {"isEnabled", false}, {"styleName", "small"}, {"state", "hover"},
            {"isSelected", true}, {"gap", "6.5"}, {"paddingLeft", 4}, {"paddingTop", "wide"}, {"iconPosition", "top"},
            {"verticalAlign", "justify"}, {"hoverSkin", Value(skin)}, {"children", Value::list()},
            {"labelFormat", Value::map({{"size", 20}, {"color", "0xFF8000"}})},
            {"labelProperties", Value::map({{"wordWrap", true}, {"unknown", 1}})}}));
    EXPECT_EQ(button.explicitWidth(), 120);
    EXPECT_FALSE(button.isEnabled());
    EXPECT_EQ(button.styleName(), "small");
    EXPECT_EQ(button.state(), ButtonState::Hover);
    EXPECT_TRUE(button.isSelected());
    EXPECT_EQ(button.gap(), 6.5);
    EXPECT_EQ(button.padding().left, 4);
    EXPECT_EQ(button.padding().top, 0);
    EXPECT_EQ(button.iconPosition(), IconPosition::Top);
    EXPECT_EQ(button.verticalAlign(), VerticalAlign::Middle);
    EXPECT_EQ(button.skin(ButtonSkin::Hover), skin);
    ASSERT_TRUE(button.labelFormat());
    EXPECT_EQ(button.labelFormat()->size, 20);
    EXPECT_EQ(button.labelFormat()->color, Color(0xFF8000));
    EXPECT_TRUE(static_cast<FieldTextRenderer&>(button.textRenderer()).wordWrap());
}
